#pragma once

// The kinds of components: how to make one, and the name that templates use for it (see Registry.h).

#include "engine/scene/Forward.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

namespace Engine {

class ComponentType {
public:
    using Factory = std::unique_ptr<Component> (*)();

    ComponentType(const std::type_info& type, Factory factory, bool hasUpdate, bool hasLateUpdate)
        : _type(type), _factory(factory), _hasUpdate(hasUpdate), _hasLateUpdate(hasLateUpdate) {}

    const std::type_info& Type() const { return _type; }
    /// Counts the kinds from 0.
    size_t Index() const { return _index; }
    std::unique_ptr<Component> Make() const;
    // Whether the class overrides the hook: else it need not be called every frame.
    bool HasUpdate() const { return _hasUpdate; }
    bool HasLateUpdate() const { return _hasLateUpdate; }

    template <class T>
    static const ComponentType& Of() {
        constexpr bool hasUpdate = !requires { requires IsComponentsOwn<decltype(&T::OnUpdate)>; };
        constexpr bool hasLateUpdate = !requires { requires IsComponentsOwn<decltype(&T::OnLateUpdate)>; };
        static const ComponentType type(
            typeid(T), []() -> std::unique_ptr<Component> { return std::make_unique<T>(); }, hasUpdate, hasLateUpdate);
        return type;
    }

private:
    template <class Hook>
    static constexpr bool IsComponentsOwn = std::is_same_v<Hook, void (Component::*)()>;

    static inline size_t _count = 0;

    const std::type_info& _type;
    Factory _factory;
    bool _hasUpdate;
    bool _hasLateUpdate;
    size_t _index = _count++;
};

class ComponentRegistry {
public:
    static ComponentRegistry& Current();

    template <class T>
    void Add(const std::string& name) {
        Add(name, ComponentType::Of<T>());
    }
    /// Refuses a name that another class has.
    void Add(const std::string& name, const ComponentType& type);

    /// None when no module has listed the name.
    const ComponentType* Find(const std::string& name) const;
    /// The name that a template uses for the component; empty when it is listed nowhere.
    std::string_view NameOf(const Component& component) const;
    std::vector<std::string> Names() const;

private:
    std::map<std::string, const ComponentType*> _types;
};

} // namespace Engine
