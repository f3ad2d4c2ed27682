#pragma once

// The configuration's plain objects by their class, and how sources fill them in:
//
//     BindConfigNode<ShopSettings>(container);                 // in an installer: tables may fill it
//     config->GetComponent<ShopSettings>().Items;              // in a service

#include "framework/config/objects/PlainObject.h"
#include "framework/dependency/IBindingContainer.h"
#include "framework/dependency/IInjectable.h"

#include <concepts>
#include <memory>
#include <typeindex>
#include <vector>

namespace Brindle::GameData {

class IGameConfig {
public:
    virtual ~IGameConfig() = default;

    /// Raises a `KeyNotFoundException` when there is none.
    template <class T>
    T& GetComponent() const {
        return *static_cast<T*>(FindComponent(typeid(T)));
    }

protected:
    virtual void* FindComponent(const std::type_info& type) const = 0;
};

class GameConfig : public Object, public IGameConfig {
public:
    std::vector<PlainObject> Components() const;
    bool HasComponent(const std::type_info& type) const;
    /// A second one of its class is an `ArgumentException`.
    void AddComponent(PlainObject component) { Add({component.Type(), component.Address(), component}); }
    /// The same for one that services know by its base `T`.
    template <class T, std::derived_from<T> Component>
    void AddComponentAs(const std::shared_ptr<Component>& component) {
        Add({typeid(T), static_cast<T*>(component.get()), component});
    }
    void Clear() { _modelComponents.clear(); }

private:
    struct ModelComponent {
        const std::type_info& Type;
        /// As that type.
        void* Address;
        PlainObject Object;
    };
    void Add(ModelComponent component);
    void* FindComponent(const std::type_info& type) const override;

    std::vector<ModelComponent> _modelComponents;
};

/// What a source sees of the load that it takes part in.
class GameConfigBuilder {
public:
    explicit GameConfigBuilder(GameConfig& config) : _config(config) {}

    GameConfigBuilder& RegisterComponentType(const std::type_info& type);
    /// Whether the program asks for such objects.
    bool HasComponent(const std::type_info& type) const;
    void AddInstance(PlainObject object) { _config.AddComponent(std::move(object)); }
    std::vector<PlainObject> Components() const { return _config.Components(); }

private:
    GameConfig& _config;
    std::vector<std::type_index> _componentsTypes;
};

class IConfigSource {
public:
    virtual ~IConfigSource() = default;
    virtual void Load(GameConfigBuilder& builder) = 0;
};

/// Says that the program wants plain objects of a class.
class ConfigNodeDescriptor : public Object {
public:
    explicit ConfigNodeDescriptor(const std::type_info& type) : _type(type) {}
    const std::type_info& Type() const { return _type; }

private:
    const std::type_info& _type;
};

template <class T>
void BindConfigNode(Dependency::IBindingContainer& container) {
    container.Bind<ConfigNodeDescriptor>().ToInstance(std::make_unique<ConfigNodeDescriptor>(typeid(T)));
}

class DataLoader : public Object, public Dependency::IInjectable {
public:
    void SetupConfigSources(std::vector<IConfigSource*> sources) { _configSources = std::move(sources); }

    /// What `config` held before is gone. A source that fails is logged and ends the load: false.
    bool Load(GameConfig& config) const;
    /// A new one, loaded as far as it went.
    std::unique_ptr<GameConfig> Create() const;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    std::vector<ConfigNodeDescriptor*> _configNodes;
    std::vector<IConfigSource*> _configSources;
};

} // namespace Brindle::GameData
