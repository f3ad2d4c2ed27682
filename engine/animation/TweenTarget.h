#pragma once

// What a tween moves: a scene object, named by itself, by one of its components or by a handle to either. A component
// also owns the tween: with `this`, callbacks may use it freely.
// Without an object there is nothing to move; the tween's time passes all the same and its callbacks come.

#include "engine/scene/SceneObject.h"

#include <concepts>

namespace Engine {

class TweenTarget {
public:
    TweenTarget(SceneObject* object) : _object(object) {}
    TweenTarget(SceneObject& object) : _object(&object) {}
    TweenTarget(Component* component) : _object(component ? &component->Object() : nullptr), _component(component) {}
    TweenTarget(Component& component) : TweenTarget(&component) {}
    template <class T>
    TweenTarget(const Ref<T>& handle) : TweenTarget(handle.Get()) {}

    SceneObject* Object() const { return _object; }
    Component* Owner() const { return _component; }

private:
    SceneObject* _object;
    Component* _component = nullptr;
};

/// The component itself, for tweens that change its own values.
template <std::derived_from<EngineObject> T>
T* ComponentOf(T& component) {
    return &component;
}
template <class T>
T* ComponentOf(T* component) {
    return component;
}
template <class T>
T* ComponentOf(const Ref<T>& handle) {
    return handle.Get();
}

} // namespace Engine
