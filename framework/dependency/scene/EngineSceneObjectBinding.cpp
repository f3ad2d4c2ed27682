/*
 * Makes a scene object on demand, as a clone of a template or empty, then names it and places it
 * under a parent or keeps it across scenes. Name, template and parent are read only while an
 * object is being made, so later changes do not touch an existing one. `Resolve` wraps
 * `GetOrCreate` in listener events and needs a key and a listener; a component binding calls
 * `GetOrCreate` directly and needs neither.
 */
#include "framework/dependency/scene/EngineSceneObjectBinding.h"

#include "framework/dependency/IResolutionContainer.h"
#include "framework/dependency/Listeners.h"

#include "engine/base/Exception.h"

namespace Brindle::Dependency {

EngineSceneObjectBinding::~EngineSceneObjectBinding() {
    // Only an object bound under a key goes with its binding; one made for a component binding is
    // left alone.
    if (_key && _instance)
        _instance->Destroy();
}

EngineSceneObjectBinding& EngineSceneObjectBinding::WithName(std::string name) {
    _name = std::move(name);
    return *this;
}

EngineSceneObjectBinding& EngineSceneObjectBinding::WithTemplate(SceneObject* sceneTemplate) {
    _template = sceneTemplate;
    return *this;
}

EngineSceneObjectBinding& EngineSceneObjectBinding::WithTemplate(Component* component) {
    // Null must be refused here because the component is dereferenced below. The other overload
    // takes null as no template.
    if (!component)
        throw Exception("invalid template");
    return WithTemplate(&component->Object());
}

EngineSceneObjectBinding& EngineSceneObjectBinding::WithRoot(bool root) {
    // After `WithRoot(false)` the tag is empty, so `FindParent` looks for the untagged scene
    // object.
    _parentTag.reset();
    _root = root;
    return *this;
}

EngineSceneObjectBinding& EngineSceneObjectBinding::WithParent(Tag tag) {
    _parentTag = std::move(tag);
    // Needed because `_root` starts as true and would override the tag in `FindParent`.
    _root = false;
    return *this;
}

EngineSceneObjectBinding& EngineSceneObjectBinding::WithSetup(Setup setup) {
    _setup = std::move(setup);
    return *this;
}

SceneObject& EngineSceneObjectBinding::GetOrCreate(IResolutionContainer& container) {
    if (!_instance)
        _instance = &Create(container);
    return *_instance;
}

SceneObject& EngineSceneObjectBinding::Create(IResolutionContainer& container) const {
    SceneObject* parent = FindParent(container);
    SceneObject& object = _template ? _template->Clone() : SceneObject::Create(_name);
    // Without a name of its own, a clone keeps the one that `Clone` gave it.
    if (!_name.empty())
        object.SetName(_name);
    if (parent)
        object.SetParent(parent, Placement::KeepWorld);
    else
        object.KeepAcrossScenes();
    return object;
}

SceneObject* EngineSceneObjectBinding::FindParent(IResolutionContainer& container) const {
    // Stops the binding from resolving itself as its own parent without end. An untagged binding
    // with `WithParent()` has two empty tags, which match, so its object goes to the root.
    const bool isItself = _key && _key->Tag == _parentTag;
    return _root || isItself ? nullptr : container.Resolve<SceneObject>(_parentTag);
}

// Dereferences `_key`, so a binding made without one must not be added to a container.
void EngineSceneObjectBinding::OnAdded(IBindingContainer&, IDependencyBindingListener& listener) {
    _listener = &listener;
    _listener->OnBind(*_key, *_key->Type, "engine-object");
}

Instance EngineSceneObjectBinding::Resolve(IResolutionContainer& container) {
    _listener->BeforeResolution(*_key);
    if (!_instance) {
        _listener->BeforeInstantiation(*_key);
        GetOrCreate(container);
        _listener->AfterInstantiation(*_key, _instance.Get());
    }
    _listener->AfterResolution(*_key, _instance.Get());
    return Instance(_instance.Get());
}

void EngineSceneObjectBinding::OnResolved(IResolutionContainer& container, Object*) {
    _listener->BeforeSetup(*_key);
    // Setup gets the held object; the one passed in is ignored. Both events are raised even when
    // there is no setup.
    if (_setup && _instance)
        _setup(container, *_instance);
    _listener->AfterSetup(*_key);
}

std::string EngineSceneObjectBinding::ToString() const {
    return "[EngineSceneObjectBinding " + (_key ? *_key : BindingKey()).ToString() +
           " Template=" + (_template ? _template->Name() : "") + " Name=" + _name +
           " Root=" + (_root ? "True" : "False") + " ParentTag=" + _parentTag.value_or("") + "]";
}

} // namespace Brindle::Dependency
