#pragma once

// Makes scene objects and components resolvable like any other service:
//
//     BindEngineSceneObject(container, "event_system").WithName("Events");
//     BindEngineComponent<TouchInput>(container).ToSceneObject("event_system");
//     BindEngineComponent<AppEventsView>(container);        // on an object of its own that survives scene loads

#include "framework/dependency/IBindingContainer.h"
#include "framework/dependency/scene/ComponentBinding.h"

namespace Brindle::Dependency {

template <class T>
class EngineComponentBinding {
public:
    explicit EngineComponentBinding(ComponentBinding& binding) : _binding(binding) {}

    /// `setup(container, component)` runs before the component's members are filled.
    template <class Setup>
    const EngineComponentBinding& WithSetup(Setup setup) const {
        _binding.WithSetup([setup = std::move(setup)](IResolutionContainer& container, Component& component) {
            setup(container, static_cast<T&>(component));
        });
        return *this;
    }

    /// The component on a clone of the object, or on one of its children.
    template <class Template>
    const EngineComponentBinding& WithTemplate(Template* original, bool inChildren = false) const {
        ToSceneObject().WithTemplate(original);
        _binding.SetInChildren(inChildren);
        return *this;
    }
    template <class Template>
    const EngineComponentBinding& WithRootTemplate(Template* original, bool inChildren = false) const {
        ToRootSceneObject();
        return WithTemplate(original, inChildren);
    }

    /// An object of its own, to be described further.
    EngineSceneObjectBinding& ToSceneObject() const { return _binding.ToSceneObject(); }
    EngineSceneObjectBinding& ToRootSceneObject(std::string name = {}) const {
        EngineSceneObjectBinding& sceneObject = ToSceneObject().WithRoot();
        return name.empty() ? sceneObject : sceneObject.WithName(std::move(name));
    }
    /// The scene object bound with that tag.
    const EngineComponentBinding& ToSceneObject(Tag tag, bool inChildren = true) const {
        _binding.ToSceneObject(std::move(tag), inChildren);
        return *this;
    }

private:
    ComponentBinding& _binding;
};

template <class T>
EngineComponentBinding<T> BindEngineComponent(IBindingContainer& container, Tag tag = {},
                                              int priority = IBindingContainer::kPriority) {
    const auto key = BindingKey::Create<T>(std::move(tag));
    const auto find = [](const SceneObject& host, bool inChildren) -> Component* {
        return inChildren ? host.GetInChildren<T>(Search::WithInactive) : host.Get<T>();
    };
    auto binding = std::make_unique<ComponentBinding>(key, ComponentType::Of<T>(), find);
    ComponentBinding& added = *binding;
    container.AddBinding(std::move(binding), key, priority);
    return EngineComponentBinding<T>(added);
}

/// Counts only where nobody else binds the component.
template <class T>
EngineComponentBinding<T> BindEngineComponentDefault(IBindingContainer& container, Tag tag = {}) {
    return BindEngineComponent<T>(container, std::move(tag), IBindingContainer::kDefaultPriority);
}

EngineSceneObjectBinding& BindEngineSceneObject(IBindingContainer& container, Tag tag = {},
                                                int priority = IBindingContainer::kPriority);

} // namespace Brindle::Dependency
