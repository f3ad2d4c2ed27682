#pragma once

// A part of a scene object: what it shows, how it behaves, what it knows.
//
// The hooks run in this order: OnCreate inside the call that makes or first activates the object, OnEnable, OnStart in
// the first frame in which the object is active (after whoever made it has set it up), OnUpdate and OnLateUpdate every
// frame, OnDisable, OnDestroy at the end of the frame in which it was destroyed. An error that leaves a hook is logged.

#include "engine/base/Ref.h"
#include "engine/base/Routine.h"
#include "engine/scene/Forward.h"

#include <memory>
#include <string>

namespace Engine {

class Component : public EngineObject {
public:
    SceneObject& Object() const { return *_object; }
    Transform& GetTransform() const;
    const std::string& Name() const;
    std::string_view LogName() const override;

    /// The component's own switch, apart from whether its object is active.
    bool IsEnabled() const { return _isEnabled; }
    void SetEnabled(bool isEnabled);
    /// Enabled, and its object active in the hierarchy.
    bool IsActiveAndEnabled() const;

    // Routines of the component end when its object is deactivated or destroyed; on an inactive object none starts.
    // So they are the place to wait for a task that may outlast the component:
    //     _image->SetSprite(co_await Resources::LoadAsync<Sprite>(_picture));
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutine(const RoutineHandle& routine) { routine.Stop(); }
    void StopRoutines();

    /// Takes the component alone off its object: out of action at once, gone at the end of the frame.
    void Destroy();
    /// True from the call that destroys the component or its object; handles read as none only when it has gone.
    bool IsDying() const;

    /// The component as a class or interface; none when it is no such thing. Far cheaper than a cast.
    template <class T>
    T* To();

    // Look-ups on the own object; see SceneObject.h for more.
    template <class T>
    T* Get() const;
    template <class T>
    T& GetOrAdd() const;

    // The hooks. The engine calls them; overriding one is all it takes.
    virtual void OnCreate() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    /// A child came, went, changed its place or was switched on or off.
    virtual void OnChildrenChanged() {}
    /// The object, or one above it, got another parent.
    virtual void OnParentChanged() {}

private:
    friend class SceneObject;
    friend class World;

    void Create();
    void RefreshLive();

    SceneObject* _object = nullptr;
    const ComponentType* _type = nullptr;
    std::unique_ptr<RoutineRunner> _routines;
    size_t _liveIndex = 0;
    bool _isEnabled = true;
    bool _isCreated = false;
    bool _isLive = false; // OnEnable has run, OnDisable not yet
    bool _isStarted = false;
    bool _isDying = false;
};

} // namespace Engine

#include "engine/scene/SceneObject.h" // the look-ups' bodies
