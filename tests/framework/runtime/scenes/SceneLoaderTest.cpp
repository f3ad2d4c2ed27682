/*
 * Drives the scene loader through whole changes of scenes and compares the trace of its progress
 * and events with the scenes left loaded. A plain group is swapped within the call or over several
 * frames, while a group with a loading scene goes in stages that its owner can hold back. The
 * fixture builds the services, starts with "start" and "music" loaded and listens to the loader.
 * Frames then lets the routines move on.
 */
#include "tests/framework/dependency/TestServices.h"
#include "tests/framework/runtime/platform/FakeAppEvents.h"
#include "tests/framework/runtime/scenes/TestScenes.h"
#include "tests/support/Warnings.h"

#include "framework/dependency/Service.h"
#include "framework/runtime/scenes/Register.h"
#include "framework/runtime/scenes/SceneGroupAction.h"
#include "framework/runtime/scenes/SceneLoader.h"
#include "framework/runtime/scenes/SceneLoaderInstaller.h"
#include "framework/runtime/scheduler/SchedulerInstaller.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"

#include <gmock/gmock.h>

using namespace Brindle;
using namespace Brindle::ScenesManagement;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

class SceneLoading : public testing::Test, public IProgressHandler {
protected:
    SceneLoading() {
        Tests::MakeScenes({"start", "map", "sky", "menu", "loading", "music"});
        Engine::SceneLoader::Load("start");
        Engine::SceneLoader::Load("music", SceneMode::Additive);
        // The fixture is its own progress handler, so percentages and events land in one trace and
        // their order can be compared.
        _loader->AddProgressHandler(this);
        _loader->ScenesLoaded().Add([this] { _trace.push_back("loaded"); });
        _loader->FinishedLoading().Add([this] { _trace.push_back("finished"); });
    }

    void UpdateProgress(float progress) override {
        // Adding 0.5 rounds to the nearest percent; a plain cast would turn a product just below
        // 80 into 79.
        _trace.push_back(std::to_string(static_cast<int>(progress * 100 + 0.5f)));
    }

    void Frames(int count = 20) {
        for (int i = 0; i < count; ++i) {
            _clock.Advance(0.1);
            _world.RunStarts();
            _world.RunUpdates();
            _world.RunRoutines();
            _world.EndFrame();
        }
    }

    // Empties the trace, so that the next check sees only what came after this one.
    std::vector<std::string> TakeTrace() { return std::exchange(_trace, {}); }

    ManualClock _clock;
    World _world;
    Tests::FakeAppEvents _events;
    // Needs the events declared above, whose address it binds, and has to come before the loader,
    // which is looked up in these services.
    Tests::TestServices _services{[this](auto& container) {
        container.template Bind<AppEvents::IAppEvents>().ToInstance(&_events);
        container.template Install<Scheduler::SchedulerInstaller>();
        container.template Install<SceneLoaderInstaller>();
    }};
    ISceneLoader* _loader = FindService<ISceneLoader>();
    std::vector<std::string> _trace;
};

TEST_F(SceneLoading, AGroupReplacesAllScenesAtOnce) {
    _loader->Load(std::make_shared<SceneGroup>("map", std::vector<SceneField>{"sky", "menu"}));
    // No frame has run, so a group that is not asynchronous is finished when Load returns.
    EXPECT_THAT(TakeTrace(), ElementsAre("0", "100", "loaded", "finished"));
    EXPECT_THAT(ScenesManagement::SceneLoader::GetLoadedSceneNames(), ElementsAre("map", "sky", "menu"));
    // The main scene of the group becomes the active one.
    EXPECT_EQ(_world.ActiveScene().Name(), "map");
}

TEST_F(SceneLoading, OneSceneGoesByItself) {
    using ScenesManagement::SceneLoader;
    ASSERT_EQ(SceneLoader::GetLoadedScenes().size(), 2u);
    // The call only makes the routine; it has to be started in the world and given frames before
    // "music" goes.
    _world.StartRoutine(SceneLoader::UnloadSceneAsync("music", true, true));
    Frames();
    EXPECT_THAT(SceneLoader::GetLoadedSceneNames(), ElementsAre("start"));
}

TEST_F(SceneLoading, AGroupLoadsOverSeveralFramesAndLeavesOutWhatIsMissing) {
    // A missing scene is logged and left out, and the rest of the group still loads.
    const Tests::ExpectedLog log("no scene 'nowhere'");
    const auto group = std::make_shared<SceneGroup>("map", std::vector<SceneField>{"nowhere", "menu"});
    group->LoadAsync = true;
    _loader->Load(group);
    // Only the start has been reported so far, because an asynchronous group needs frames for the
    // rest.
    EXPECT_THAT(TakeTrace(), ElementsAre("0"));
    Frames();
    EXPECT_THAT(TakeTrace(), ElementsAre("100", "loaded", "finished"));
    EXPECT_THAT(ScenesManagement::SceneLoader::GetLoadedSceneNames(), UnorderedElementsAre("map", "menu"));
    EXPECT_EQ(_world.ActiveScene().Name(), "map");
}

/// A template's button loads a group that is written in place.
TEST_F(SceneLoading, ALoadingSceneHidesTheSwapForAsLongAsItsOwnerWants) {
    // Must come before the template is instantiated, since it names the scene components and
    // groups by type.
    RegisterScenes(Registry::Current());
    Template play("play", R"(object play {
        SceneGroupAction {
            runOnStart: true
            sceneGroup: LoadingSceneGroup {
                loadingScene: "loading"
                scenesToKeep: "music"
                scenesToLoad: SceneGroup {
                    mainScene: "map"
                    sceneNames: ["sky", "music"]
                }
            }
        }
    })");
    play.Instantiate();
    // Set before the first frame, because runOnStart begins the load as soon as the object starts.
    _loader->SetAllowStartUnloading(false);
    Frames();
    // Held at 10 percent: the loading scene is already up, but the old scenes have not been
    // touched.
    EXPECT_THAT(TakeTrace(), ElementsAre("0", "10"));
    EXPECT_THAT(ScenesManagement::SceneLoader::GetLoadedSceneNames(), ElementsAre("start", "music", "loading"));

    _loader->SetAllowStartUnloading(true);
    Frames();
    EXPECT_THAT(TakeTrace(), ElementsAre("20", "80", "loaded"));
    // "start" is gone. "music" is both kept and listed among the scenes to load, and yet it is
    // there only once. The main scene comes last but is the active one.
    EXPECT_THAT(ScenesManagement::SceneLoader::GetLoadedSceneNames(), ElementsAre("music", "loading", "sky", "map"));
    EXPECT_EQ(_world.ActiveScene().Name(), "map");

    // The new scenes are ready at 80 percent, but the loading scene stays in front until this is
    // allowed. Then it is unloaded and the change is finished.
    _loader->SetAllowFinishLoading(true);
    Frames();
    EXPECT_THAT(TakeTrace(), ElementsAre("90", "100", "finished"));
    EXPECT_THAT(ScenesManagement::SceneLoader::GetLoadedSceneNames(), ElementsAre("music", "sky", "map"));
}

TEST_F(SceneLoading, ARestartEndsAChangeOfScenesAndWhatHeldItUp) {
    const auto load = [this](const char* scene) {
        const auto scenes = std::make_shared<SceneGroup>(scene, std::vector<SceneField>());
        _loader->Load(std::make_shared<LoadingSceneGroup>("loading", scenes));
        Frames();
    };
    _loader->SetAllowFinishLoading(true);
    // Makes the first change stop before it unloads anything, so that it is still pending when the
    // restart comes.
    _loader->SetAllowStartUnloading(false);
    load("map");
    // Has to end the pending change and also lift the hold on unloading.
    _events.TriggerGameWillRestart();
    Engine::SceneLoader::Load("start");
    // Unloading is not allowed again by hand here. If the hold had survived the restart, this load
    // would stop as the first one did, with "start" and "loading" still there.
    load("menu");
    EXPECT_THAT(ScenesManagement::SceneLoader::GetLoadedSceneNames(), ElementsAre("menu"));
}

} // namespace
