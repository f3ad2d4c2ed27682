#pragma once

// Goes through the fields that a class lists and gives them what the properties of a block say.

#include "engine/assets/language/ValueReader.h"

#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class FieldFiller : public FieldVisitor {
public:
    FieldFiller(const std::vector<Statement>& properties, PathScope& scope);

    /// Reports the properties that no field took. `owner` is the class as messages call it.
    void ReportUnknown(const std::string& owner) const;

    /// The required fields that are still empty.
    const std::vector<std::string>& Missing() const { return _missing; }

protected:
    void VisitField(std::string_view name, void* value, const FieldType& type, FieldUse use) override;
    void VisitOperation(std::string_view, EngineObject*, const OperationType&) override {}

private:
    const std::vector<Statement>& _properties;
    PathScope& _scope;
    std::vector<bool> _isTaken;
    std::vector<std::string_view> _names;
    std::vector<std::string> _missing;
};

} // namespace Engine
