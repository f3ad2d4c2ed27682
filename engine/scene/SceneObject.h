#pragma once

// A named node of a scene: a rectangle, components and children.
//
//     SceneObject& card = SceneObject::Create("Card", parent);
//     card.Add<Image>().SetColor(kWhite);
//     SceneObject& copy = card.Clone(parent);      // the whole subtree, as it is now
//     copy.Destroy();                              // gone from its parent at once, freed at the frame's end
//
// Parents own their children and scenes their roots. Everybody else holds a `Ref`.

#include "engine/base/Ref.h"
#include "engine/scene/Component.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Forward.h"
#include "engine/scene/Transform.h"

#include <cstddef>
#include <limits>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace Engine {

enum class Placement { KeepLocal, KeepWorld };
enum class Search { Active, WithInactive };

class SceneObject final : public EngineObject {
public:
    /// A new active object, under `parent` or at the root of the active scene.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);
    /// An object that belongs to no scene and so is never active: the root of a template.
    static std::unique_ptr<SceneObject> CreateDetached(std::string name);
    ~SceneObject() override;

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }
    std::string_view LogName() const override { return _name; }
    const std::string& Tag() const { return _tag; }
    void SetTag(std::string tag) { _tag = std::move(tag); }
    int Layer() const { return _layer; }
    void SetLayer(int layer) { _layer = layer; }

    Transform& GetTransform() { return _transform; }
    const Transform& GetTransform() const { return _transform; }

    /// The object's own switch.
    bool IsActive() const { return _isActive; }
    void SetActive(bool isActive);
    /// Active itself and under active parents in a loaded scene.
    bool IsActiveInHierarchy() const { return _isActiveInHierarchy; }

    SceneObject* Parent() const { return _parent; }
    void SetParent(SceneObject* parent, Placement placement = Placement::KeepLocal);
    /// Takes in a detached object; its hooks run.
    SceneObject& AddChild(std::unique_ptr<SceneObject> child);
    const std::vector<std::unique_ptr<SceneObject>>& Children() const { return _children; }
    size_t ChildCount() const { return _children.size(); }
    SceneObject& Child(size_t index) const { return *_children.at(index); }
    bool IsDescendantOf(const SceneObject& ancestor) const;
    Scene* GetScene() const { return _scene; }

    size_t SiblingIndex() const;
    /// Past the end counts as last.
    void SetSiblingIndex(size_t index);
    void MoveToFront() { SetSiblingIndex(static_cast<size_t>(-1)); }

    /// A copy of the subtree in its present state, named "<name>(Clone)", whose inner references lead to the copy.
    SceneObject& Clone(SceneObject* parent = nullptr, Placement placement = Placement::KeepLocal) const;
    /// The same under its own name and in no scene yet, to be set up before its hooks run.
    std::unique_ptr<SceneObject> CloneDetached() const;

    /// Leaves the parent at once; the hooks run and the memory goes at the end of the frame.
    void Destroy();
    void DestroyAfter(double seconds);
    void DestroyChildren();
    /// Runs the hooks and frees the object now. Only where nothing up the call stack still uses it.
    void DestroyImmediately();
    /// True from the call that destroys it or an object above it.
    bool IsDying() const;

    /// Survives scene loads from now on; a child becomes a root first.
    void KeepAcrossScenes();

    template <class T>
    T& Add() {
        return static_cast<T&>(Add(ComponentType::Of<T>()));
    }
    Component& Add(const ComponentType& type);
    const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }

    /// The first component of a class or interface; none when there is none. Destroyed ones don't count.
    template <class T>
    T* Get() const;
    template <class T>
    T& GetOrAdd();
    template <class T>
    std::vector<T*> GetAll() const;
    /// On this object or below, in hierarchy order, the own ones first.
    template <class T>
    T* GetInChildren(Search search = Search::Active) const;
    template <class T>
    std::vector<T*> GetAllInChildren(Search search = Search::Active) const;
    /// On this object or the nearest one above that has it.
    template <class T>
    T* GetInParents() const;

    /// Follows child names separated by "/"; none when one is missing.
    SceneObject* Find(std::string_view path) const;

    void VisitFields(FieldVisitor& fields) override;

    /// Calls the operation of that name on every component that lists it.
    void Send(std::string_view operation, const std::string& argument = {});

private:
    friend class Scene;
    friend class Transform;
    friend class World;
    friend class Component;

    explicit SceneObject(std::string name);

    std::vector<std::unique_ptr<SceneObject>>& Siblings() const;
    std::unique_ptr<SceneObject> TakeFromOwner();
    void SetScene(Scene* scene);
    void RefreshActivity();
    void CollectActivityChanges(std::vector<SceneObject*>& changed);
    void NotifyChildrenChanged();
    void NotifyParentChanged();
    void RunDestroyHooks();
    void EndLives();
    void FreeComponent(Component& component);
    template <class Visit>
    void ForEachInSubtree(const Visit& visit);
    bool IsSearched(Search search) const { return search == Search::WithInactive || _isActive; }

    std::string _name;
    std::string _tag;
    int _layer = 0;
    bool _isActive = true;
    bool _isActiveInHierarchy = false;
    bool _isDying = false;
    SceneObject* _parent = nullptr;
    Scene* _scene = nullptr;
    Transform _transform;
    std::vector<std::unique_ptr<SceneObject>> _children;
    std::vector<std::unique_ptr<Component>> _components;
};

// ---------------------------------------------------------------------------------------------------------------------

template <class T>
T* Component::To() {
    if constexpr (std::is_convertible_v<Component*, T*>) {
        return this;
    } else {
        // Where the class or interface lies in a component depends on the kind alone, so each kind is asked once.
        constexpr std::ptrdiff_t kUnknown = std::numeric_limits<std::ptrdiff_t>::min(), kNone = kUnknown + 1;
        static std::vector<std::ptrdiff_t> offsets;
        const size_t kind = _type->Index();
        if (kind >= offsets.size())
            offsets.resize(kind + 1, kUnknown);
        char* const start = reinterpret_cast<char*>(this);
        if (offsets[kind] == kUnknown) {
            T* found = dynamic_cast<T*>(this);
            offsets[kind] = found ? reinterpret_cast<char*>(found) - start : kNone;
        }
        return offsets[kind] == kNone ? nullptr : reinterpret_cast<T*>(start + offsets[kind]);
    }
}

template <class T>
T* SceneObject::Get() const {
    for (const auto& component : _components)
        if (!component->_isDying)
            if (T* found = component->To<T>())
                return found;
    return nullptr;
}

template <class T>
T& SceneObject::GetOrAdd() {
    T* found = Get<T>();
    return found ? *found : Add<T>();
}

template <class T>
std::vector<T*> SceneObject::GetAll() const {
    std::vector<T*> all;
    for (const auto& component : _components)
        if (!component->_isDying)
            if (T* found = component->To<T>())
                all.push_back(found);
    return all;
}

template <class T>
T* SceneObject::GetInChildren(Search search) const {
    if (T* own = Get<T>())
        return own;
    for (const auto& child : _children)
        if (child->IsSearched(search))
            if (T* found = child->GetInChildren<T>(search))
                return found;
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetAllInChildren(Search search) const {
    std::vector<T*> all = GetAll<T>();
    for (const auto& child : _children) {
        if (!child->IsSearched(search))
            continue;
        const auto below = child->GetAllInChildren<T>(search);
        all.insert(all.end(), below.begin(), below.end());
    }
    return all;
}

template <class T>
T* SceneObject::GetInParents() const {
    for (const SceneObject* object = this; object; object = object->_parent)
        if (T* found = object->Get<T>())
            return found;
    return nullptr;
}

template <class T>
T* Component::Get() const {
    return _object->Get<T>();
}

template <class T>
T& Component::GetOrAdd() const {
    return _object->GetOrAdd<T>();
}

} // namespace Engine
