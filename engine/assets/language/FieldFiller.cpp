/*
 * Matches the properties of a block to the fields of a class: each visited field looks for the
 * property with its name and reads the value into itself. ReportUnknown has to come after the
 * visit, which marks what was taken and gathers the names for the hints.
 */
#include "engine/assets/language/FieldFiller.h"

namespace Engine {

FieldFiller::FieldFiller(const std::vector<Statement>& properties, PathScope& scope)
    : _properties(properties), _scope(scope), _isTaken(properties.size()) {}

void FieldFiller::VisitField(std::string_view name, void* value, const FieldType& type, FieldUse use) {
    _names.push_back(name);
    for (size_t i = 0; i < _properties.size(); ++i) {
        const Statement& property = _properties[i];
        if (property.kind != Statement::Kind::Property || property.name != name)
            continue;
        // Marked before reading, so a value that can't be read gives its own fault and isn't
        // reported as unknown too.
        _isTaken[i] = true;
        _scope.faults.Collect(property.line, [&] {
            ValueReader reader(property.value, _scope);
            type.read(value, reader);
        });
        return;
    }
    // A field that already holds a value, say from a template, isn't missing.
    if (use == FieldUse::Required && type.isEmpty(value))
        _missing.emplace_back(name);
}

void FieldFiller::ReportUnknown(const std::string& owner) const {
    for (size_t i = 0; i < _properties.size(); ++i) {
        const Statement& property = _properties[i];
        const std::string name(property.name);
        if (_isTaken[i])
            continue;
        if (property.kind == Statement::Kind::Property)
            _scope.faults.Add(property.line,
                              owner + " has no '" + name + "'" + NearestOf(name, {_names.begin(), _names.end()}));
        else
            _scope.faults.Add(property.line, "'" + name + "' can't stand inside " + owner);
    }
}

} // namespace Engine
