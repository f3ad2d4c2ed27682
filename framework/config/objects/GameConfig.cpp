/*
 * Gathers the components of a configuration from its sources and finds them by type. The loader
 * first tells the builder all component types that the nodes describe, then lets the sources fill
 * the configuration one after another.
 */
#include "framework/config/objects/GameConfig.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"

#include <algorithm>

namespace Brindle::GameData {

std::vector<PlainObject> GameConfig::Components() const {
    std::vector<PlainObject> objects;
    for (const ModelComponent& component : _modelComponents)
        objects.push_back(component.Object);
    return objects;
}

// Types must match exactly: a component held as a derived class isn't found under its base.
bool GameConfig::HasComponent(const std::type_info& type) const {
    return std::ranges::any_of(_modelComponents, [&](const ModelComponent& held) { return held.Type == type; });
}

void GameConfig::Add(ModelComponent component) {
    if (!component.Address) // a pointer that the game hasn't filled: whoever asks for it hears what is missing
        return;
    // `FindComponent` gives the first match, so a second component of the same type could never be
    // reached.
    if (HasComponent(component.Type))
        throw ArgumentException("The configuration has a " + ShortTypeName(component.Type) + " already");
    _modelComponents.push_back(std::move(component));
}

void* GameConfig::FindComponent(const std::type_info& type) const {
    const auto found = std::ranges::find_if(_modelComponents, [&](const auto& held) { return held.Type == type; });
    if (found == _modelComponents.end())
        throw KeyNotFoundException("The configuration has no " + ShortTypeName(type));
    return found->Address;
}

GameConfigBuilder& GameConfigBuilder::RegisterComponentType(const std::type_info& type) {
    _componentsTypes.emplace_back(type);
    return *this;
}

// Answers for the types registered with the builder, whether or not a component of that type has
// been loaded.
bool GameConfigBuilder::HasComponent(const std::type_info& type) const {
    return std::ranges::find(_componentsTypes, std::type_index(type)) != _componentsTypes.end();
}

void DataLoader::InjectMembers(Dependency::Injector& injector) { injector.OptionalList(_configNodes); }

// The first exception ends the loading. If the second of three sources throws, the third isn't
// asked, and nothing here takes back what the first one added.
bool DataLoader::Load(GameConfig& config) const {
    config.Clear();
    GameConfigBuilder builder(config);
    try {
        // Types come before sources, so that each source can ask the builder about all of them.
        for (const ConfigNodeDescriptor* node : _configNodes)
            builder.RegisterComponentType(node->Type());
        for (IConfigSource* source : _configSources)
            source->Load(builder);
        return true;
    } catch (...) {
        Log::x(std::current_exception());
        return false;
    }
}

// Gives a configuration even when loading failed; the failure shows only in the log. Call `Load`
// where the outcome matters.
std::unique_ptr<GameConfig> DataLoader::Create() const {
    auto config = std::make_unique<GameConfig>();
    Load(*config);
    return config;
}

} // namespace Brindle::GameData
