/*
 * Keeps the object tree consistent while hooks run in the middle of its changes. Ownership moves
 * as a unique_ptr: TakeFromOwner lifts an object out of its parent's or scene's list, and
 * AddChild, a scene or the world's list of dying objects takes it in. Whether an object is active
 * in the hierarchy is cached; RefreshActivity brings the cache up to date and runs the hooks of
 * the objects whose state flipped. Hooks may add components or children, so the loops around them
 * go by index and read the size anew.
 */
#include "engine/scene/SceneObject.h"

#include "engine/base/Console.h"
#include "engine/base/Exception.h"
#include "engine/base/Fields.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <unordered_map>
#include <utility>

namespace Engine {
namespace {

/// Where the parts of a cloned subtree went.
class CopiedParts : public CloneMap {
public:
    void Add(EngineObject* original, EngineObject* copy) { _copies.emplace(original, copy); }

    EngineObject* Find(EngineObject* original) const override {
        const auto found = _copies.find(original);
        // What lies outside the cloned subtree has no copy, so references to it stay as they are.
        return found == _copies.end() ? original : found->second;
    }

private:
    std::unordered_map<EngineObject*, EngineObject*> _copies;
};

Routine DestroyLater(Ref<SceneObject> object, double seconds) {
    co_await Seconds(seconds);
    // The Ref reads as none if the object has gone during the wait.
    if (object)
        object->Destroy();
}

} // namespace

SceneObject::SceneObject(std::string name) : _name(std::move(name)), _transform(*this) {}

SceneObject::~SceneObject() = default;

SceneObject& SceneObject::Create(std::string name, SceneObject* parent) {
    auto object = CreateDetached(std::move(name));
    return parent ? parent->AddChild(std::move(object)) : World::Current().ActiveScene().Add(std::move(object));
}

std::unique_ptr<SceneObject> SceneObject::CreateDetached(std::string name) {
    return std::unique_ptr<SceneObject>(new SceneObject(std::move(name)));
}

template <class Visit>
void SceneObject::ForEachInSubtree(const Visit& visit) {
    visit(*this);
    for (size_t i = 0; i < _children.size(); ++i)
        _children[i]->ForEachInSubtree(visit);
}

// --- Activity --------------------------------------------------------------------------------------------------------

void SceneObject::SetActive(bool isActive) {
    if (_isActive == isActive)
        return;
    _isActive = isActive;
    Transform::MarkWorldChanged();
    RefreshActivity();
    if (_parent)
        _parent->NotifyChildrenChanged();
}

void SceneObject::CollectActivityChanges(std::vector<SceneObject*>& changed) {
    // A child reads its parent's cached state, so parents must be settled before their children. A
    // root counts as active only in a scene, which keeps detached templates asleep.
    const bool isActive = _isActive && (_parent ? _parent->_isActiveInHierarchy : _scene != nullptr);
    // An unchanged state ends the descent, as nothing below can have changed through it: switching
    // on a child of an inactive parent collects nothing.
    if (isActive == _isActiveInHierarchy)
        return;
    _isActiveInHierarchy = isActive;
    changed.push_back(this);
    for (const auto& child : _children)
        child->CollectActivityChanges(changed);
}

/// Runs the hooks that follow from a change above: first every creation, then enabling.
void SceneObject::RefreshActivity() {
    // The list is complete before the first hook runs. Its bare pointers survive a Destroy in a
    // hook, since that object is kept until the end of the frame.
    std::vector<SceneObject*> changed;
    CollectActivityChanges(changed);
    if (changed.empty())
        return;
    const auto forEachComponent = [&](const auto& action) {
        for (SceneObject* object : changed)
            for (size_t i = 0; i < object->_components.size(); ++i)
                action(*object->_components[i]);
    };
    // The objects collected all flipped the same way as this one, so its state decides for the
    // whole list. Creating them in a pass of their own lets an OnEnable rely on the OnCreate of
    // the others.
    if (_isActiveInHierarchy)
        forEachComponent([](Component& component) { component.Create(); });
    else
        forEachComponent([](Component& component) { component.StopRoutines(); });
    forEachComponent([](Component& component) { component.RefreshLive(); });
}

// --- Hierarchy -------------------------------------------------------------------------------------------------------

std::vector<std::unique_ptr<SceneObject>>& SceneObject::Siblings() const {
    // A detached root has neither parent nor scene; whatever comes through here needs one of them.
    return _parent ? _parent->_children : _scene->_roots;
}

std::unique_ptr<SceneObject> SceneObject::TakeFromOwner() {
    // Leaves _parent and _scene as they were, for callers that still need them. The object must be
    // in the list, and dropping the result frees it.
    auto& siblings = Siblings();
    const auto found =
        std::find_if(siblings.begin(), siblings.end(), [&](const auto& own) { return own.get() == this; });
    auto self = std::move(*found);
    siblings.erase(found);
    Transform::MarkWorldChanged();
    return self;
}

SceneObject& SceneObject::AddChild(std::unique_ptr<SceneObject> child) {
    SceneObject& object = *child;
    object._parent = this;
    _children.push_back(std::move(child));
    // Parent and scene must be set before RefreshActivity, which derives the new state from both
    // and may run hooks that look at them.
    object.SetScene(_scene);
    object._transform.Changed();
    object.RefreshActivity();
    NotifyChildrenChanged();
    return object;
}

void SceneObject::SetParent(SceneObject* parent, Placement placement) {
    if (parent == _parent || _isDying)
        return;
    // A loop of parents would own itself and make the walks up and down the tree endless.
    if (parent && (parent == this || parent->IsDescendantOf(*this)))
        throw InvalidOperationException("'" + _name + "' can't be put below itself.");
    // Must be read before the object leaves its parent, whose transform is part of it.
    const Transform::WorldPlacement place = _transform.GetWorldPlacement();

    SceneObject* previous = _parent;
    // The cached activity isn't refreshed between the two owners, so a move from one active parent
    // to another runs neither OnDisable nor OnEnable.
    auto self = TakeFromOwner();
    _parent = nullptr;
    _transform.Changed();
    if (parent)
        parent->AddChild(std::move(self));
    else
        World::Current().ActiveScene().Add(std::move(self));

    // Has to wait for the new parent, as the local values are worked out against it. Hooks that
    // AddChild sets off still see the old local values.
    if (placement == Placement::KeepWorld)
        _transform.SetWorldPlacement(place);
    // The former parent hears of the loss only now, when the object has its new place.
    if (previous)
        previous->NotifyChildrenChanged();
    NotifyParentChanged();
}

void SceneObject::SetScene(Scene* scene) {
    _scene = scene;
    for (const auto& child : _children)
        child->SetScene(scene);
}

bool SceneObject::IsDescendantOf(const SceneObject& ancestor) const {
    for (const SceneObject* above = _parent; above; above = above->_parent)
        if (above == &ancestor)
            return true;
    return false;
}

size_t SceneObject::SiblingIndex() const {
    const auto& siblings = Siblings();
    // An object that has left its list, as a destroyed one has, gets the list's size as its index;
    // SetSiblingIndex takes that as a sign to do nothing.
    const auto found =
        std::find_if(siblings.begin(), siblings.end(), [&](const auto& own) { return own.get() == this; });
    return static_cast<size_t>(found - siblings.begin());
}

void SceneObject::SetSiblingIndex(size_t index) {
    auto& siblings = Siblings();
    const size_t from = SiblingIndex(), to = std::min(index, siblings.size() - 1);
    if (from == to || from == siblings.size())
        return;
    const auto at = [&](size_t i) { return siblings.begin() + static_cast<std::ptrdiff_t>(i); };
    // Rotating moves one entry and keeps the order of the rest. In A B C D, moving 1 to 3 gives A
    // C D B, and moving 3 to 1 gives A D B C.
    if (from < to)
        std::rotate(at(from), at(from + 1), at(to + 1));
    else
        std::rotate(at(to), at(from), at(from + 1));
    Transform::MarkWorldChanged();
    if (_parent)
        _parent->NotifyChildrenChanged();
}

void SceneObject::NotifyChildrenChanged() {
    for (size_t i = 0; i < _components.size(); ++i)
        if (_components[i]->_isCreated)
            Guard([&] { _components[i]->OnChildrenChanged(); });
}

void SceneObject::NotifyParentChanged() {
    ForEachInSubtree([](SceneObject& object) {
        for (size_t i = 0; i < object._components.size(); ++i)
            if (object._components[i]->_isCreated)
                Guard([&] { object._components[i]->OnParentChanged(); });
    });
}

void SceneObject::KeepAcrossScenes() {
    // Does nothing for an object that is a root already.
    SetParent(nullptr, Placement::KeepWorld);
    Scene& persistent = *World::Current().Scenes().front();
    // Hooks run by SetParent may have destroyed the object; it would then be in no list to take it
    // from.
    if (_scene == &persistent || IsDying())
        return;
    auto self = TakeFromOwner();
    // Goes into the list directly, without a refresh of activity: the object only changes scenes,
    // so no hooks run.
    persistent._roots.push_back(std::move(self));
    SetScene(&persistent);
}

SceneObject* SceneObject::Find(std::string_view path) const {
    const size_t slash = path.find('/');
    for (const auto& child : _children) {
        if (child->_name != path.substr(0, slash))
            continue;
        if (slash == std::string_view::npos)
            return child.get();
        // Siblings may share a name. For "card/title", a first "card" without a "title" doesn't
        // end the search; the next "card" is tried.
        if (SceneObject* found = child->Find(path.substr(slash + 1)))
            return found;
    }
    return nullptr;
}

void SceneObject::VisitFields(FieldVisitor& fields) {
    fields.Operation<&SceneObject::SetActive>("SetActive", this);
    fields.Operation<&SceneObject::Destroy>("Destroy", this);
}

void SceneObject::Send(std::string_view operation, const std::string& argument) {
    for (size_t i = 0; i < _components.size(); ++i)
        CallOperation(*_components[i], operation, argument);
}

// --- Components ------------------------------------------------------------------------------------------------------

Component& SceneObject::Add(const ComponentType& type) {
    Component& component = *_components.emplace_back(type.Make());
    // Set before any hook runs, since a component reaches its object, name and look-ups through
    // these two.
    component._object = this;
    component._type = &type;
    Transform::MarkWorldChanged();
    // On an inactive object the hooks wait until RefreshActivity finds it active.
    if (_isActiveInHierarchy) {
        component.Create();
        component.RefreshLive();
    }
    return component;
}

void SceneObject::FreeComponent(Component& component) {
    // The component goes out of action before its OnDestroy, and is freed last; the reference is
    // dead after the erase.
    component.StopRoutines();
    component.RefreshLive();
    if (component._isCreated)
        Guard([&] { component.OnDestroy(); });
    Transform::MarkWorldChanged();
    std::erase_if(_components, [&](const auto& own) { return own.get() == &component; });
}

// --- Copies ----------------------------------------------------------------------------------------------------------

std::unique_ptr<SceneObject> SceneObject::CloneDetached() const {
    // Copies in two passes. The first makes the objects and components and notes where each went;
    // the second copies the fields, when a reference to a part further down the tree can already
    // be led to its copy.
    CopiedParts parts;
    std::vector<std::pair<const Component*, Component*>> components;
    const auto copyTree = [&](const auto& self, const SceneObject& original) -> std::unique_ptr<SceneObject> {
        auto copy = CreateDetached(original._name);
        copy->_tag = original._tag;
        copy->_layer = original._layer;
        copy->_isActive = original._isActive;
        copy->_transform.CopyPlacement(original._transform);
        parts.Add(const_cast<SceneObject*>(&original), copy.get());
        for (const auto& component : original._components) {
            if (component->_isDying)
                continue;
            // The copy is in no scene and so inactive, which means that adding components runs no
            // hooks here.
            Component& made = copy->Add(*component->_type);
            made._isEnabled = component->_isEnabled;
            parts.Add(component.get(), &made);
            components.emplace_back(component.get(), &made);
        }
        for (const auto& child : original._children) {
            auto childCopy = self(self, *child);
            // Linked by hand rather than by AddChild, as there is no scene to pass on and nobody
            // to notify yet.
            childCopy->_parent = copy.get();
            copy->_children.push_back(std::move(childCopy));
        }
        return copy;
    };
    auto root = copyTree(copyTree, *this);
    for (const auto& [original, copy] : components)
        CopyFields(*copy, *original, parts);
    return root;
}

SceneObject& SceneObject::Clone(SceneObject* parent, Placement placement) const {
    auto detached = CloneDetached();
    detached->_name += "(Clone)";
    SceneObject& copy =
        parent ? parent->AddChild(std::move(detached)) : World::Current().ActiveScene().Add(std::move(detached));
    // Comes after the copy has been taken in, so an OnCreate or OnEnable run by that sees the
    // copied local placement, not this one.
    if (placement == Placement::KeepWorld)
        copy._transform.SetWorldPlacement(_transform.GetWorldPlacement());
    return copy;
}

// --- Destruction -----------------------------------------------------------------------------------------------------

bool SceneObject::IsDying() const { return _isDying || (_parent && _parent->IsDying()); }

void SceneObject::Destroy() {
    if (_isDying)
        return;
    // Set first, so that a second call returns before it looks for the object in a list it has
    // left.
    _isDying = true;
    // The parent stays known until the hooks have run, but no longer lists this object.
    World::Current()._dyingObjects.push_back(TakeFromOwner());
    if (_parent)
        _parent->NotifyChildrenChanged();
}

// The wait belongs to the world, not to a component, so it goes on while the object is inactive.
void SceneObject::DestroyAfter(double seconds) { World::Current().StartRoutine(DestroyLater(this, seconds)); }

void SceneObject::DestroyChildren() {
    // Destroy shortens the list at once; going from the end leaves the lower indices valid.
    for (size_t i = _children.size(); i-- > 0;)
        if (i < _children.size()) // whoever hears of a change may remove more
            _children[i]->Destroy();
}

void SceneObject::DestroyImmediately() {
    if (_isDying)
        return;
    _isDying = true;
    // Holds the object until this method returns, so _parent can still be read after its hooks
    // have run and its handles were cut.
    const auto self = TakeFromOwner();
    self->RunDestroyHooks();
    self->EndLives();
    if (_parent)
        _parent->NotifyChildrenChanged();
}

void SceneObject::RunDestroyHooks() {
    // Switching the top off lets RefreshActivity stop the routines and disable whatever was active
    // below, before the first OnDestroy.
    _isActive = false;
    RefreshActivity();
    ForEachInSubtree([](SceneObject& object) {
        object._isDying = true; // until now it could be moved out of what is destroyed
        for (size_t i = 0; i < object._components.size(); ++i) {
            Component& component = *object._components[i];
            // Components whose object was never active had no OnCreate and so get no OnDestroy.
            if (component._isCreated)
                Guard([&] { component.OnDestroy(); });
        }
    });
}

/// From here on every handle to the subtree reads as none.
void SceneObject::EndLives() {
    ForEachInSubtree([](SceneObject& object) {
        for (const auto& component : object._components)
            component->EndLife();
        object.EndLife();
    });
}

} // namespace Engine
