#pragma once

#include "framework/dependency/IBinding.h"

#include "engine/scene/SceneObject.h"

#include <functional>

namespace Brindle::Dependency {

/// Makes a scene object when it is first asked for, and a new one when that was destroyed.
/// Objects at the root survive scene loads.
class EngineSceneObjectBinding final : public IBinding {
public:
    using Setup = std::function<void(IResolutionContainer&, SceneObject&)>;

    /// `key` is none for an object that only a component binding knows.
    explicit EngineSceneObjectBinding(std::optional<BindingKey> key = {}) : _key(std::move(key)) {}
    ~EngineSceneObjectBinding() override;

    EngineSceneObjectBinding& WithName(std::string name);
    /// The object to clone; without one it starts out empty.
    EngineSceneObjectBinding& WithTemplate(SceneObject* sceneTemplate);
    EngineSceneObjectBinding& WithTemplate(Component* component);
    EngineSceneObjectBinding& WithRoot(bool root = true);
    /// Puts it under the scene object bound with that tag; at the root when there is none.
    EngineSceneObjectBinding& WithParent(Tag tag = {});
    /// Runs once the object is finished.
    EngineSceneObjectBinding& WithSetup(Setup setup);

    /// The object, made when it is missing.
    SceneObject& GetOrCreate(IResolutionContainer& container);

    void OnAdded(IBindingContainer& container, IDependencyBindingListener& listener) override;
    bool Initialize(IResolutionContainer&) override { return false; }
    Instance Resolve(IResolutionContainer& container) override;
    void OnResolved(IResolutionContainer& container, Object* instance) override;
    std::string ToString() const override;

private:
    SceneObject& Create(IResolutionContainer& container) const;
    SceneObject* FindParent(IResolutionContainer& container) const;

    std::optional<BindingKey> _key;
    Ref<SceneObject> _template;
    std::string _name;
    bool _root = true;
    Tag _parentTag;
    Setup _setup;
    Ref<SceneObject> _instance;
    IDependencyBindingListener* _listener = nullptr;
};

} // namespace Brindle::Dependency
