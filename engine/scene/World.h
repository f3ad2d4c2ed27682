#pragma once

// All loaded scenes and the steps of a frame that concern their objects.

#include "engine/base/Event.h"
#include "engine/scene/Forward.h"
#include "engine/scene/SceneObject.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class Scene {
public:
    explicit Scene(std::string name) : _name(std::move(name)) {}

    const std::string& Name() const { return _name; }

    /// Takes a detached object, a loaded template's root for example, into the scene; its hooks run.
    SceneObject& Add(std::unique_ptr<SceneObject> root);
    /// Takes in a detached object's children; the hooks run when all are there.
    void AddChildrenOf(SceneObject& detached);

private:
    friend class SceneObject;
    friend class World;

    std::string _name;
    std::vector<std::unique_ptr<SceneObject>> _roots;
};

enum class SceneMode { Single, Additive };

class World {
public:
    /// The new world is the current one until it is destroyed.
    World();
    ~World();
    World(const World&) = delete;
    World& operator=(const World&) = delete;

    static World& Current();

    // The steps of a frame, in this order.
    void RunStarts();
    void RunUpdates();
    void RunRoutines();
    void RunLateUpdates();
    void EndFrame(); // resumes what waits for the frame's end, then frees what was destroyed

    /// A routine that outlives the object it was started for.
    RoutineHandle StartRoutine(Routine routine) { return _routines.Start(std::move(routine)); }

    Scene& CreateScene(std::string name);
    /// Destroys the scene's objects at the frame's end.
    void UnloadScene(Scene& scene);
    std::vector<Scene*> Scenes() const;
    /// Where new root objects go.
    Scene& ActiveScene() { return *_activeScene; }
    void SetActiveScene(Scene& scene);
    Event<Scene*, Scene*> activeSceneChanged; // old, new
    Event<Scene&, SceneMode> sceneLoaded;

    /// Runs the destroy hooks that are due at the frame's end now. The memory still goes then.
    void FinishDestroyed();

    /// The first active object with exactly this name.
    SceneObject* FindObject(std::string_view name) const;
    /// Of all scenes.
    std::vector<SceneObject*> Roots() const;
    /// The first component of a class or interface on an active object.
    template <class T>
    T* FindComponent() const;
    template <class T>
    std::vector<T*> FindComponents() const;

private:
    friend class Component;
    friend class SceneObject;

    using Hook = void (Component::*)();
    using HookTest = bool (ComponentType::*)() const;

    void CallAll(Hook hook, HookTest isOverridden);
    void CloseGaps();
    void FreeDestroyed();

    std::vector<std::unique_ptr<Scene>> _scenes; // the first one outlives scene loads
    Scene* _activeScene = nullptr;
    World* _previous;

    std::vector<Ref<Component>> _unstarted;
    std::vector<Component*> _live; // in the order they were enabled; none for those that went
    bool _hasGaps = false;
    RoutineRunner _routines;
    std::vector<Ref<Component>> _withRoutines;
    std::vector<std::unique_ptr<SceneObject>> _dyingObjects;
    std::vector<std::unique_ptr<SceneObject>> _destroyedObjects; // hooks have run
    std::vector<Ref<Component>> _dyingComponents;
};

template <class T>
T* World::FindComponent() const {
    for (SceneObject* root : Roots())
        if (root->IsActive())
            if (T* found = root->GetInChildren<T>())
                return found;
    return nullptr;
}

template <class T>
std::vector<T*> World::FindComponents() const {
    std::vector<T*> all;
    for (SceneObject* root : Roots()) {
        if (!root->IsActive())
            continue;
        const auto below = root->GetAllInChildren<T>();
        all.insert(all.end(), below.begin(), below.end());
    }
    return all;
}

} // namespace Engine
