#include "engine/assets/SceneLoader.h"

#include "engine/assets/Resources.h"
#include "engine/assets/SceneList.h"
#include "engine/base/Console.h"

#include <algorithm>

namespace Engine {
namespace {

using State = std::shared_ptr<SceneOperation::State>;

/// Counts the single loads that were made at once.
int freshStarts = 0;

std::shared_ptr<SceneTemplate> FindScene(std::string_view name) {
    auto scene = Resources::Load<SceneTemplate>("scenes/" + std::string(name));
    if (!scene)
        Console::Error("There is no scene '" + std::string(name) + "'.");
    return scene;
}

/// The scene's name; a text that names no scene for an index out of range.
std::string NameAt(size_t index) {
    const auto names = SceneLoader::Names();
    return index < names.size() ? names[index] : std::to_string(index);
}

/// Everything but the scene that just came and the one that outlives scene loads.
void UnloadOthers(World& world, const Scene& scene) {
    const auto scenes = world.Scenes();
    for (size_t i = 1; i < scenes.size(); ++i)
        if (scenes[i] != &scene)
            world.UnloadScene(*scenes[i]);
    // The old objects have said goodbye before the first new one wakes.
    world.FinishDestroyed();
}

/// What only the old scenes showed goes after them.
Routine FreeOldContent() {
    co_await NextFrame();
    Resources::FreeUnused();
}

Scene& Activate(SceneTemplate& content, SceneMode mode) {
    World& world = World::Current();
    Scene& scene = world.CreateScene(content.Name());
    if (mode == SceneMode::Single) {
        world.SetActiveScene(scene);
        UnloadOthers(world, scene);
        world.StartRoutine(FreeOldContent());
    }
    content.AddTo(scene);
    Guard([&] { world.sceneLoaded.Raise(scene, mode); });
    return scene;
}

Routine LoadInSteps(std::shared_ptr<SceneTemplate> content, SceneMode mode, State state) {
    const int startsBefore = freshStarts;
    co_await NextFrame(); // the caller may hold the activation back first
    content->Prepare();
    state->progress = SceneOperation::kLoaded;
    co_await Until([=] { return state->mayActivate || freshStarts != startsBefore; });
    if (freshStarts == startsBefore)
        Activate(*content, mode);
    state->progress = 1;
}

Routine UnloadInSteps(State state) {
    co_await NextFrame(); // the objects go at the end of this one
    state->progress = 1;
}

} // namespace

std::vector<std::string> SceneLoader::Names() {
    std::vector<std::string> names;
    if (const auto list = Resources::Load<SceneList>("scenes"))
        for (const auto& scene : list->scenes)
            names.push_back(scene->Name());
    return names;
}

Scene* SceneLoader::Load(std::string_view name, SceneMode mode) {
    const auto content = FindScene(name);
    return content ? &Load(*content, mode) : nullptr;
}

Scene* SceneLoader::Load(size_t index, SceneMode mode) { return Load(NameAt(index), mode); }

Scene& SceneLoader::Load(SceneTemplate& content, SceneMode mode) {
    if (mode == SceneMode::Single)
        ++freshStarts;
    return Activate(content, mode);
}

SceneOperation SceneLoader::LoadAsync(std::string_view name, SceneMode mode) {
    const auto content = FindScene(name);
    if (!content)
        return {};
    const auto state = std::make_shared<SceneOperation::State>();
    World::Current().StartRoutine(LoadInSteps(content, mode, state));
    return SceneOperation(state);
}

SceneOperation SceneLoader::LoadAsync(size_t index, SceneMode mode) { return LoadAsync(NameAt(index), mode); }

SceneOperation SceneLoader::Unload(std::string_view name) {
    World& world = World::Current();
    const auto scenes = world.Scenes();
    const auto found =
        std::find_if(scenes.begin() + 1, scenes.end(), [&](const Scene* scene) { return scene->Name() == name; });
    if (found == scenes.end())
        return {};
    world.UnloadScene(**found);
    const auto state = std::make_shared<SceneOperation::State>();
    world.StartRoutine(UnloadInSteps(state));
    return SceneOperation(state);
}

} // namespace Engine
