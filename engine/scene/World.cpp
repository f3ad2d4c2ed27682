/*
 * Owns the scenes and takes their components through a frame: starts, updates, routines, late
 * updates, end. Destruction has two stages. Objects wait in `_dyingObjects` until their hooks have
 * run, then in `_destroyedObjects` until `FreeDestroyed` releases the memory. Hooks may add,
 * enable or destroy objects while a list is being walked, so loops either swap the list out first
 * or go by index up to a count taken beforehand.
 */
#include "engine/scene/World.h"

#include "engine/base/Console.h"
#include "engine/base/Exception.h"

#include <algorithm>
#include <utility>

namespace Engine {
namespace {

World* current = nullptr;

} // namespace

SceneObject& Scene::Add(std::unique_ptr<SceneObject> root) {
    // Taken before the move, which leaves `root` empty.
    SceneObject& object = *root;
    _roots.push_back(std::move(root));
    object.SetScene(this);
    object.RefreshActivity();
    return object;
}

void Scene::AddChildrenOf(SceneObject& detached) {
    // Weak handles, because the hooks of one new root may destroy another before its turn comes.
    std::vector<Ref<SceneObject>> added;
    for (auto& child : std::exchange(detached._children, {})) {
        child->_parent = nullptr;
        // Without its parent the child's derived placement is out of date.
        child->_transform.Changed();
        child->SetScene(this);
        added.emplace_back(child.get());
        _roots.push_back(std::move(child));
    }
    for (const auto& root : added)
        if (root)
            root->RefreshActivity();
}

// Worlds nest: each remembers the one it replaced and puts it back at its end, so they must be
// destroyed in reverse order of creation.
World::World() : _previous(std::exchange(current, this)) {
    _scenes.push_back(std::make_unique<Scene>("Persistent"));
    _activeScene = _scenes.front().get();
}

World::~World() {
    _routines.StopAll();
    for (const auto& scene : _scenes)
        while (!scene->_roots.empty())
            scene->_roots.back()->Destroy();
    // Runs while this world is still the current one, so destroy hooks can reach it through
    // `Current`.
    FreeDestroyed();
    current = _previous;
}

World& World::Current() {
    if (!current)
        throw InvalidOperationException("No world is running.");
    return *current;
}

void World::RunStarts() {
    // Objects made by a start hook are started in the same frame, those that are not active wait.
    while (!_unstarted.empty()) {
        // Swapped out, so that components queued by the hooks form the next round instead of
        // growing the list being walked.
        const auto waiting = std::exchange(_unstarted, {});
        for (const auto& component : waiting) {
            if (!component || component->_isStarted || !component->_isLive || component->IsDying())
                continue;
            // Set before the call: a hook that fails, or a second entry for the same component,
            // does not start it again.
            component->_isStarted = true;
            Guard([&] { component->OnStart(); });
        }
    }
}

void World::RunUpdates() { CallAll(&Component::OnUpdate, &ComponentType::HasUpdate); }

void World::RunLateUpdates() { CallAll(&Component::OnLateUpdate, &ComponentType::HasLateUpdate); }

void World::CallAll(Hook hook, HookTest isOverridden) {
    const size_t count = _live.size(); // those enabled meanwhile wait for the next frame
    for (size_t i = 0; i < count; ++i) {
        Component* component = _live[i];
        // A slot is null when its component went during the pass. The started test also holds back
        // components enabled after `RunStarts` whose start is still due.
        if (component && component->_isStarted && (component->_type->*isOverridden)() && !component->IsDying())
            Guard([&] { (component->*hook)(); });
    }
    CloseGaps();
}

// Removes the empty slots and renumbers the rest, since each component stores its own slot. From
// [a, null, c], c moves from index 2 to 1. This waits until the pass is over, as moving entries
// during it would make the loop skip some.
void World::CloseGaps() {
    if (!std::exchange(_hasGaps, false))
        return;
    std::erase(_live, nullptr);
    for (size_t i = 0; i < _live.size(); ++i)
        _live[i]->_liveIndex = i;
}

void World::RunRoutines() {
    const size_t count = _withRoutines.size();
    // The handle is copied because a routine may add to `_withRoutines` and so move its elements.
    for (size_t i = 0; i < count; ++i)
        if (const Ref<Component> component = _withRoutines[i])
            component->_routines->Update();
    _routines.Update();
}

void World::EndFrame() {
    const size_t count = _withRoutines.size();
    for (size_t i = 0; i < count; ++i)
        if (const Ref<Component> component = _withRoutines[i])
            component->_routines->EndFrame();
    _routines.EndFrame();
    // Pruned only after the loop, whose indices would shift otherwise.
    std::erase_if(_withRoutines,
                  [](const Ref<Component>& component) { return !component || component->_routines->IsIdle(); });
    // Comes last, so that what the resumed routines destroy is freed in this same frame.
    FreeDestroyed();
}

void World::FinishDestroyed() {
    while (!_dyingObjects.empty()) {
        // Hooks may destroy further objects; those land in the emptied list and get a round of
        // their own.
        auto dying = std::exchange(_dyingObjects, {});
        for (const auto& object : dying)
            object->RunDestroyHooks();
        // Handles still lead to what is destroyed together, so that the hooks may say goodbye to each other.
        for (auto& object : dying) {
            object->EndLives();
            object->SetScene(nullptr);
            _destroyedObjects.push_back(std::move(object));
        }
    }
}

void World::FreeDestroyed() {
    // Destroy hooks may destroy more and may look at what was destroyed beside them: memory goes when all have run.
    while (!_dyingObjects.empty() || !_dyingComponents.empty()) {
        for (const auto& component : std::exchange(_dyingComponents, {}))
            if (component)
                component->_object->FreeComponent(*component);
        FinishDestroyed();
    }
    // The member is emptied before the objects are freed, so a destructor that reaches this world
    // does not find a half-cleared list.
    std::exchange(_destroyedObjects, {}).clear();
}

Scene& World::CreateScene(std::string name) { return *_scenes.emplace_back(std::make_unique<Scene>(std::move(name))); }

// The scene must be one of this world's and not the first, which becomes active in its place and
// takes over its dying objects.
void World::UnloadScene(Scene& scene) {
    while (!scene._roots.empty())
        scene._roots.back()->Destroy();
    if (_activeScene == &scene)
        SetActiveScene(*_scenes.front());
    const auto found =
        std::find_if(_scenes.begin(), _scenes.end(), [&](const auto& own) { return own.get() == &scene; });
    // Kept until the function returns, because the dying objects still point to the scene while
    // they are moved over.
    const auto unloaded = std::move(*found);
    _scenes.erase(found);
    for (const auto& object : _dyingObjects)
        if (object->_scene == &scene)
            object->SetScene(_scenes.front().get());
}

std::vector<Scene*> World::Scenes() const {
    std::vector<Scene*> scenes;
    for (const auto& scene : _scenes)
        scenes.push_back(scene.get());
    return scenes;
}

void World::SetActiveScene(Scene& scene) {
    Scene* previous = std::exchange(_activeScene, &scene);
    // Listeners run after the switch and already see the new scene as active; setting the same
    // scene again raises nothing.
    if (previous != &scene)
        Guard([&] { activeSceneChanged.Raise(previous, &scene); });
}

std::vector<SceneObject*> World::Roots() const {
    std::vector<SceneObject*> roots;
    for (const auto& scene : _scenes)
        for (const auto& root : scene->_roots)
            roots.push_back(root.get());
    return roots;
}

// Searches depth first, an object before its children and the scenes in order of creation. An
// inactive object hides everything below it, even a child with the right name.
SceneObject* World::FindObject(std::string_view name) const {
    const auto search = [&](const auto& self, SceneObject& object) -> SceneObject* {
        if (!object.IsActive())
            return nullptr;
        if (object.Name() == name)
            return &object;
        for (const auto& child : object.Children())
            if (SceneObject* found = self(self, *child))
                return found;
        return nullptr;
    };
    for (SceneObject* root : Roots())
        if (SceneObject* found = search(search, *root))
            return found;
    return nullptr;
}

} // namespace Engine
