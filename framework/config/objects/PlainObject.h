#pragma once

#include "framework/Forward.h"

#include "engine/base/Fields.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace Brindle::GameData {

/// An object of any class with saved fields, and the knowledge which.
class PlainObject {
public:
    PlainObject() = default;
    template <class T>
    PlainObject(std::shared_ptr<T> object) : _object(std::move(object)), _fields(&FieldTypeOf<T>()) {}

    explicit operator bool() const { return _object != nullptr; }
    const std::type_info& Type() const { return _fields ? _fields->type : typeid(void); }
    void* Address() const { return _object.get(); }
    /// How its class is read, written and copied.
    const FieldType& Fields() const { return *_fields; }

    /// None for another class.
    template <class T>
    std::shared_ptr<T> As() const {
        return Type() == typeid(T) ? std::static_pointer_cast<T>(_object) : nullptr;
    }

private:
    std::shared_ptr<void> _object;
    const FieldType* _fields = nullptr;
};

/// The classes of plain objects by the names that stored data uses.
class PlainClasses {
public:
    template <class T>
    static void Add(const std::string& name) {
        All()[name] = [] { return PlainObject(std::make_shared<T>()); };
    }

    /// A new one; none for an unknown name.
    static PlainObject Make(const std::string& name);
    /// Empty when the class has none.
    static std::string NameOf(const PlainObject& object);

private:
    static std::map<std::string, std::function<PlainObject()>>& All();
};

} // namespace Brindle::GameData
