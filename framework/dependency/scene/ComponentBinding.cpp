/*
 * Finds a component on a host scene object, or adds it there, and holds it for later calls.
 * `Resolve` goes through `FindOrAdd`, which gets the host from `FindHost`; `OnResolved` then runs
 * the setup and the injection. `OnAdded` must come before both, as it stores the listener they
 * call.
 */
#include "framework/dependency/scene/ComponentBinding.h"

#include "framework/dependency/IResolutionContainer.h"
#include "framework/dependency/Listeners.h"

#include "engine/base/TypeName.h"

namespace Brindle::Dependency {

// Destroys the component even where it was found and not added. Of the hosts, only the fallback
// object goes with it; one from a tag or from `_sceneObjectBinding` stays.
ComponentBinding::~ComponentBinding() {
    if (_instance)
        _instance->Destroy();
    if (_sceneObject)
        _sceneObject->Destroy();
}

std::string ComponentBinding::DefaultSceneObjectName() const {
    const std::string tag = _key.Tag.value_or("");
    // A type name "Player" with the tag "main" gives "Player (main)"; without a tag it is just
    // "Player".
    return TypeName(*_key.Type) + (tag.empty() ? "" : " (" + tag + ")");
}

EngineSceneObjectBinding& ComponentBinding::ToSceneObject() {
    // Later calls return the same binding, so a name set in between is not overwritten by the
    // default.
    if (!_sceneObjectBinding) {
        _sceneObjectBinding = std::make_unique<EngineSceneObjectBinding>();
        _sceneObjectBinding->WithName(DefaultSceneObjectName());
    }
    return *_sceneObjectBinding;
}

void ComponentBinding::ToSceneObject(Tag tag, bool inChildren) {
    _sceneObjectTag = std::move(tag);
    _inChildren = inChildren;
}

void ComponentBinding::OnAdded(IBindingContainer&, IDependencyBindingListener& listener) {
    _listener = &listener;
    _listener->OnBind(_key, *_key.Type, "engine-component");
}

bool ComponentBinding::Initialize(IResolutionContainer&) { return _instance; }

Instance ComponentBinding::Resolve(IResolutionContainer& container) {
    _listener->BeforeResolution(_key);
    // While a component is held, only the two resolution events are raised.
    if (!_instance) {
        _listener->BeforeInstantiation(_key);
        _instance = &FindOrAdd(container);
        _listener->AfterInstantiation(_key, _instance.Get());
    }
    _listener->AfterResolution(_key, _instance.Get());
    return Instance(_instance.Get());
}

Component& ComponentBinding::FindOrAdd(IResolutionContainer& container) {
    SceneObject& host = FindHost(container);
    Component* found = _find(host, _inChildren);
    // A component that is already there wins, so a template that carries one does not get a
    // second. A new one goes on the host itself, even when the children were searched.
    return found ? *found : host.Add(_type);
}

SceneObject& ComponentBinding::FindHost(IResolutionContainer& container) {
    if (_sceneObjectBinding)
        return _sceneObjectBinding->GetOrCreate(container);
    // With an empty tag this asks for the untagged scene object, such as "Services" from
    // `SetUpEnvironment`.
    if (auto* bound = container.Resolve<SceneObject>(_sceneObjectTag))
        return *bound;
    if (!_sceneObject) {
        _sceneObject = &SceneObject::Create(DefaultSceneObjectName());
        _sceneObject->KeepAcrossScenes();
    }
    return *_sceneObject;
}

void ComponentBinding::OnResolved(IResolutionContainer& container, Object* instance) {
    // Replaces what `Resolve` stored. If the cast yields nothing, setup, injection and both events
    // are skipped.
    _instance = CastTo<Component>(instance);
    if (!_instance)
        return;
    _listener->BeforeSetup(_key);
    if (_setup)
        _setup(container, *_instance);
    container.Inject(*_instance);
    _listener->AfterSetup(_key);
}

std::string ComponentBinding::ToString() const {
    return "[EngineComponentBinding " + _key.ToString() +
           " SceneObjectBinding=" + (_sceneObjectBinding ? _sceneObjectBinding->ToString() : "") +
           " SceneObjectTag=" + _sceneObjectTag.value_or("") + "]";
}

} // namespace Brindle::Dependency
