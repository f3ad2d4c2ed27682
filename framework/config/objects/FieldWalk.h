#pragma once

// Looks at saved fields without reading or writing them.

#include "framework/Forward.h"

#include "engine/base/Fields.h"

#include <functional>
#include <memory>

namespace Brindle::GameData {

/// Shows `visitor` the fields of a value that has some. Gives the asset that the value is, or none.
std::shared_ptr<Asset> LookAt(const void* value, const FieldType& type, FieldVisitor& visitor);

/// Calls an action for each field.
class FieldWalk : public FieldVisitor {
public:
    using Action = std::function<void(std::string_view name, void* value, const FieldType& type)>;

    explicit FieldWalk(Action action) : _action(std::move(action)) {}

protected:
    void VisitField(std::string_view name, void* value, const FieldType& type, FieldUse) override {
        _action(name, value, type);
    }
    void VisitOperation(std::string_view, EngineObject*, const OperationType&) override {}

private:
    Action _action;
};

/// Finds values of all classes derived from `T`. They make themselves known in their `VisitFields`:
///
///     if (Finder<BaseConfigList>::Meets(fields, this))
///         return;
template <class T>
class Finder : public FieldVisitor {
public:
    static T* In(const void* value, const FieldType& type) {
        Finder finder;
        LookAt(value, type, finder);
        return finder._found;
    }
    static bool Meets(FieldVisitor& visitor, T* value) {
        auto* finder = dynamic_cast<Finder*>(&visitor);
        if (finder)
            finder->_found = value;
        return finder != nullptr;
    }

protected:
    void VisitField(std::string_view, void*, const FieldType&, FieldUse) override {}
    void VisitOperation(std::string_view, EngineObject*, const OperationType&) override {}

private:
    T* _found = nullptr;
};

} // namespace Brindle::GameData
