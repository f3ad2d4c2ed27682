/*
 * Keeps one component for a key, together with the choice of its host: an object described by a
 * scene object binding, one bound under a tag, or a fallback. The concrete type enters only
 * through `ComponentType` and the finder, so this class needs no template.
 */
#pragma once

// The binding behind `EngineComponentBinding<T>`, with the type taken out.

#include "framework/dependency/scene/EngineSceneObjectBinding.h"

#include <memory>

namespace Brindle::Dependency {

class ComponentBinding final : public IBinding {
public:
    using Setup = std::function<void(IResolutionContainer&, Component&)>;

    /// How components of the bound type are found.
    using Finder = Component* (*)(const SceneObject& host, bool inChildren);

    ComponentBinding(BindingKey key, const ComponentType& type, Finder find)
        : _key(std::move(key)), _type(type), _find(find) {}
    ~ComponentBinding() override;

    void WithSetup(Setup setup) { _setup = std::move(setup); }
    EngineSceneObjectBinding& ToSceneObject();
    void ToSceneObject(Tag tag, bool inChildren);
    void SetInChildren(bool inChildren) { _inChildren = inChildren; }

    void OnAdded(IBindingContainer& container, IDependencyBindingListener& listener) override;
    bool Initialize(IResolutionContainer& container) override;
    Instance Resolve(IResolutionContainer& container) override;
    void OnResolved(IResolutionContainer& container, Object* instance) override;
    std::string ToString() const override;

private:
    std::string DefaultSceneObjectName() const;
    Component& FindOrAdd(IResolutionContainer& container);
    SceneObject& FindHost(IResolutionContainer& container);

    BindingKey _key;
    // Held by reference, so the type object must outlive the binding.
    const ComponentType& _type;
    Finder _find;
    Setup _setup;
    // Null until `ToSceneObject()` is called; from then on it takes precedence over
    // `_sceneObjectTag`.
    std::unique_ptr<EngineSceneObjectBinding> _sceneObjectBinding;
    Tag _sceneObjectTag;
    bool _inChildren = false;
    Ref<Component> _instance;
    /// Made when no other object is there to host the component.
    Ref<SceneObject> _sceneObject;
    // Not owned, and null until `OnAdded`.
    IDependencyBindingListener* _listener = nullptr;
};

} // namespace Brindle::Dependency
