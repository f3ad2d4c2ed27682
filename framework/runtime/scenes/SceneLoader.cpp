/*
 * Loads groups of scenes as routines and reports their progress. Load picks the route by the
 * group's type: a plain group goes in directly, while the other kind is loaded behind its loading
 * scene, with two gates at which others can hold it. Both routes raise ScenesLoaded before
 * FinishedLoading. The helpers split a load into starting it with activation withheld, waiting
 * until it is loaded, and activating it. Handles of running loads are kept so that a restart can
 * stop them.
 */
#include "framework/runtime/scenes/SceneLoader.h"

#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scenes/SceneGroup.h"
#include "framework/runtime/scheduler/IRoutineRunner.h"

#include <algorithm>

namespace Brindle::ScenesManagement {
namespace {

bool Contains(const std::vector<std::string>& names, const std::string& name) {
    return std::ranges::find(names, name) != names.end();
}

// The main scene has to go first, as the others are added to what is there.
void LoadAtOnce(const SceneGroup& group) {
    Engine::SceneLoader::Load(group.MainScene().SceneName());
    for (const SceneField& scene : group.SceneNames)
        Engine::SceneLoader::Load(scene.SceneName(), SceneMode::Additive);
}

// Shared by loads and unloads. Without waitForDone it ends as soon as the progress reaches
// kLoaded, which can be before the operation is over.
Routine Finish(SceneOperation operation, bool allowSceneActivation, bool waitForDone) {
    operation.AllowActivation(allowSceneActivation);
    co_await SceneLoader::WaitForSceneLoading({operation});
    if (waitForDone)
        co_await operation;
}

/// An empty scene stands in while the old ones go and the new ones come.
Routine LoadInSteps(std::shared_ptr<SceneGroup> group) {
    const auto oldScenes = SceneLoader::GetLoadedSceneNames();
    const std::string standIn = "temp_loading_scene";
    World& world = World::Current();
    // Made active before the unload, so that the active scene isn't one of those that go.
    world.SetActiveScene(world.CreateScene(standIn));
    co_await SceneLoader::UnloadScenesAsync(oldScenes);

    std::vector<std::string> names = {group->MainScene()};
    names.insert(names.end(), group->SceneNames.begin(), group->SceneNames.end());
    const auto loads = SceneLoader::StartLoadingScenes(names);
    co_await SceneLoader::WaitForSceneLoading(loads);
    // All scenes are loaded by now, and all are allowed before the first is awaited.
    // FinishSceneLoading alone would let the second start only after the first was over.
    for (const SceneOperation& load : loads)
        load.AllowActivation(true);
    co_await SceneLoader::FinishSceneLoading(loads);

    SceneLoader::SetSceneActive(group->MainScene());
    Engine::SceneLoader::Unload(standIn);
}

} // namespace

void SceneLoader::InjectMembers(Dependency::Injector& injector) {
    // Load uses the runner without a check, so it is required. Without app events the loader works
    // too, but no restart stops its loads.
    injector.Required(_routineRunner);
    injector.Optional(_appEvents);
    injector.Initializer<&SceneLoader::Init>(this);
}

void SceneLoader::Init() {
    if (_appEvents)
        _appEvents->GameWillRestart().Add(Bind<&SceneLoader::OnGameWillRestart>(this));
}

/// The first scene replaces all others, and with them whoever kept them from going.
void SceneLoader::OnGameWillRestart() {
    // The exchange empties the list first, so the loader no longer holds these loads while they
    // are being stopped.
    for (const RoutineHandle& load : std::exchange(_loads, {}))
        load.Stop();
    // The other gate, _allowFinishLoading, keeps its value.
    _allowStartUnloading = true;
}

// A null handler is ignored. The binding is made from the bare pointer, so a handler has to be
// removed before it is destroyed.
void SceneLoader::AddProgressHandler(IProgressHandler* handler) {
    if (handler)
        _progressChanged.Add(Bind<&IProgressHandler::UpdateProgress>(handler));
}

void SceneLoader::RemoveProgressHandler(IProgressHandler* handler) {
    _progressChanged.Remove(Bind<&IProgressHandler::UpdateProgress>(handler));
}

void SceneLoader::Load(std::shared_ptr<SceneGroupBase> group) {
    // Drops finished loads so that the list doesn't grow with every call. Those still running go
    // on beside the new one.
    std::erase_if(_loads, [](const RoutineHandle& load) { return load.IsOver(); });
    // The routine gets a shared pointer of its own, which keeps the group alive during the load. A
    // null group, or one of another type, matches neither cast and starts nothing.
    if (const auto scenes = std::dynamic_pointer_cast<SceneGroup>(group))
        _loads.push_back(_routineRunner->StartRoutine(LoadSceneGroup(scenes)));
    else if (const auto loadingScenes = std::dynamic_pointer_cast<LoadingSceneGroup>(group))
        _loads.push_back(_routineRunner->StartRoutine(LoadLoadingSceneGroup(loadingScenes)));
}

Routine SceneLoader::LoadSceneGroup(std::shared_ptr<SceneGroup> group) {
    // This route reports just 0 and 1, with no steps between.
    SetProgress(0);
    if (group->LoadAsync)
        co_await LoadInSteps(group);
    else
        LoadAtOnce(*group);
    SetProgress(1);
    _scenesLoaded.Raise();
    _finishedLoading.Raise();
}

Routine SceneLoader::LoadLoadingSceneGroup(std::shared_ptr<LoadingSceneGroup> group) {
    const std::string loadingScene = group->LoadingScene();
    SetProgress(0);
    co_await LoadSceneAsync(loadingScene, SceneMode::Additive, true, true);
    SetProgress(0.1f);
    // With the gate open, as it is by default, the load goes on; otherwise it waits here with the
    // old scenes still loaded.
    co_await Until([this] { return _allowStartUnloading; });

    SetSceneActive(loadingScene);
    std::vector<std::string> scenesToKeep(group->ScenesToKeep().begin(), group->ScenesToKeep().end());
    // The loading scene is loaded too, so it has to be on this list to survive. With map, hud and
    // loading present and hud to be kept, only map is unloaded.
    scenesToKeep.push_back(loadingScene);
    SceneNames oldScenes = GetLoadedSceneNames();
    std::erase_if(oldScenes, [&](const std::string& name) { return Contains(scenesToKeep, name); });
    co_await UnloadScenesAsync(oldScenes);
    SetProgress(0.2f);

    const SceneGroup& scenesToLoad = *group->ScenesToLoad();
    SceneNames newScenes(scenesToLoad.SceneNames.begin(), scenesToLoad.SceneNames.end());
    newScenes.push_back(scenesToLoad.MainScene());
    // Asked again after the unload, so that scenes which stayed aren't loaded a second time: if
    // hud and shop are wanted and hud was kept, only shop is loaded.
    const SceneNames keptScenes = GetLoadedSceneNames();
    std::erase_if(newScenes, [&](const std::string& name) { return Contains(keptScenes, name); });
    co_await LoadScenesAsync(newScenes);
    // Looks the scene up by name, so it works for a main scene that was kept as well as for a new
    // one.
    SetSceneActive(scenesToLoad.MainScene());
    SetProgress(0.8f);
    _scenesLoaded.Raise();
    // ScenesLoaded has been raised by now, so whoever waits for it can prepare the new scenes
    // behind the loading scene and then open this gate.
    co_await Until([this] { return _allowFinishLoading; });

    SetProgress(0.9f);
    co_await UnloadScenesAsync({loadingScene});
    SetProgress(1);
    _finishedLoading.Raise();
}

std::vector<Scene*> SceneLoader::GetLoadedScenes() {
    std::vector<Scene*> scenes = World::Current().Scenes();
    // The world's first scene is left out, so no caller unloads it. The list must hold at least
    // that one; it is a copy, and the world's own stays as it is.
    scenes.erase(scenes.begin()); // outlives scene loads
    return scenes;
}

SceneLoader::SceneNames SceneLoader::GetLoadedSceneNames() {
    SceneNames names;
    for (const Scene* scene : GetLoadedScenes())
        names.push_back(scene->Name());
    return names;
}

// An unknown name changes nothing, and of several scenes with the same name the first is taken.
void SceneLoader::SetSceneActive(const std::string& name) {
    World& world = World::Current();
    if (world.ActiveScene().Name() == name)
        return;
    const auto scenes = world.Scenes();
    const auto found = std::ranges::find(scenes, name, &Scene::Name);
    if (found != scenes.end())
        world.SetActiveScene(**found);
}

Routine SceneLoader::LoadSceneAsync(std::string name, SceneMode mode, bool allowSceneActivation, bool waitForDone) {
    co_await Finish(Engine::SceneLoader::LoadAsync(name, mode), allowSceneActivation, waitForDone);
}

Routine SceneLoader::UnloadSceneAsync(std::string name, bool allowSceneActivation, bool waitForDone) {
    co_await Finish(Engine::SceneLoader::Unload(name), allowSceneActivation, waitForDone);
}

Routine SceneLoader::LoadScenesAsync(SceneNames names) {
    const auto loads = StartLoadingScenes(names);
    co_await WaitForSceneLoading(loads);
    co_await FinishSceneLoading(loads);
}

std::vector<SceneOperation> SceneLoader::StartLoadingScenes(const SceneNames& names) {
    std::vector<SceneOperation> loads;
    for (const std::string& name : names) {
        loads.push_back(Engine::SceneLoader::LoadAsync(name, SceneMode::Additive));
        // Withheld right after the start, so that no scene appears before FinishSceneLoading or
        // the caller allows it.
        loads.back().AllowActivation(false);
    }
    return loads;
}

// Waiting for one after the other takes no longer than the slowest load, as they all run
// meanwhile. The list is taken by value because it has to outlast the caller's temporary.
Routine SceneLoader::WaitForSceneLoading(std::vector<SceneOperation> loads) {
    for (const SceneOperation& load : loads)
        co_await Until([load] { return load.Progress() >= SceneOperation::kLoaded; });
}

// Each scene is over before the next is allowed, so those still withheld appear in the order of
// the list.
Routine SceneLoader::FinishSceneLoading(std::vector<SceneOperation> loads) {
    for (const SceneOperation& load : loads) {
        load.AllowActivation(true);
        co_await load;
    }
}

Routine SceneLoader::UnloadScenesAsync(SceneNames names, bool waitForDone) {
    // All unloads are started before the first is awaited, so they run side by side. Without
    // waitForDone the routine ends once they are started.
    std::vector<SceneOperation> unloads;
    for (const std::string& name : names)
        unloads.push_back(Engine::SceneLoader::Unload(name));
    if (waitForDone)
        for (const SceneOperation& unload : unloads)
            co_await unload;
}

} // namespace Brindle::ScenesManagement
