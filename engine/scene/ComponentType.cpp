/*
 * Holds the table that leads from a name to a kind of component and back. The table stores bare
 * pointers, so a kind must live as long as the registry, as the static ones from ComponentType::Of
 * do.
 */
#include "engine/scene/ComponentType.h"

#include "engine/base/Exception.h"
#include "engine/scene/Component.h"

namespace Engine {

std::unique_ptr<Component> ComponentType::Make() const { return _factory(); }

ComponentRegistry& ComponentRegistry::Current() {
    static auto& registry = *new ComponentRegistry;
    return registry;
}

void ComponentRegistry::Add(const std::string& name, const ComponentType& type) {
    // try_emplace keeps an entry that is there, so listing one class twice under a name passes.
    if (_types.try_emplace(name, &type).first->second->Type() != type.Type())
        throw InvalidOperationException("Two components are registered as '" + name + "'.");
}

const ComponentType* ComponentRegistry::Find(const std::string& name) const {
    const auto found = _types.find(name);
    return found == _types.end() ? nullptr : found->second;
}

std::string_view ComponentRegistry::NameOf(const Component& component) const {
    for (const auto& [name, type] : _types)
        if (type->Type() == typeid(component))
            return name;
    return {};
}

std::vector<std::string> ComponentRegistry::Names() const {
    std::vector<std::string> names;
    for (const auto& [name, type] : _types)
        names.push_back(name);
    return names;
}

} // namespace Engine
