/*
 * Runs the extension methods that load scenes, download textures and delay actions as routines on
 * an update runner. Nothing moves on until Frame is called, which advances the clock by 0.1
 * seconds, runs the routines and ends the frame. Scene files and HTTP answers are real, from a
 * temporary folder and a local test server.
 */
#include "tests/framework/backend/http/TestHttpServer.h"

#include "framework/runtime/scenes/EngineRoutineRunnerExtensions.h"
#include "framework/runtime/scheduler/EngineUpdateRunner.h"

#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/World.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <unistd.h>

using namespace Brindle;
using namespace Brindle::Scheduler;

namespace {

class EngineRunnerTest : public testing::Test {
protected:
    EngineRunnerTest() : runner(SceneObject::Create("Runner").Add<EngineUpdateRunner>()) {
        // Loading a scene in place of the others would otherwise take the runner away together
        // with the routine that reports the load.
        runner.Object().KeepAcrossScenes();
    }

    void Frame() {
        clock.Advance(0.1);
        world.RunRoutines();
        world.EndFrame();
    }

    ManualClock clock;
    World world;
    // Declared after the world because its initializer already creates a scene object in it.
    EngineUpdateRunner& runner;
};

} // namespace

TEST_F(EngineRunnerTest, ReportsSceneLoadsOnceOrInEveryFrame) {
    // The process id keeps test processes that run at the same time out of each other's folder.
    const auto folder = std::filesystem::temp_directory_path() / ("lexmoor-scene-loads-" + std::to_string(getpid()));
    WriteWholeFile(folder / "scenes.asset", "SceneList {\n    scenes: [\"scenes/main\"]\n}\n");
    WriteWholeFile(folder / "scenes/main.scene", "object a\n");
    // Scene names and indexes are looked up in this folder, so "main" and 0 mean the same scene.
    // The old folder is put back at the end.
    const auto previousFolder = std::exchange(Application::Current().packagedFolder, folder);
    using Extensions = EngineRoutineRunnerExtensions;
    std::string trace;
    // Adds a dot for a report while the load is going on and an exclamation mark for one when it
    // is over.
    const auto report = [&](const SceneOperation& load) { trace += load.IsOver() ? "!" : "."; };
    const auto loadAll = [&] {
        for (int i = 0; i < 10; ++i)
            Frame();
        // Empties the trace as well, so that each load is judged by its own reports.
        return std::exchange(trace, {});
    };
    Extensions::LoadSceneAsync(runner, "main", report);
    EXPECT_EQ(loadAll(), "!");
    Extensions::LoadSceneAsyncProgress(runner, 0, report);
    EXPECT_EQ(loadAll(), "!");
    Extensions::LoadSceneAsyncProgress(runner, "main", SceneMode::Additive, report);
    // The additive load is reported at least once while under way and then exactly once as over.
    EXPECT_THAT(loadAll(), testing::MatchesRegex("\\.+!"));
    Application::Current().packagedFolder = previousFolder;
    std::filesystem::remove_all(folder);
}

TEST_F(EngineRunnerTest, DownloadsPictures) {
    Tests::TestHttpServer server;
    server.Put("/coin", {.body = Texture::FromPixels(2, 1, std::vector<Pixel>(2))->ToPng()});
    server.Put("/text", {.body = "no picture"});
    // Waits until the callback has filled result, which it holds by reference, so the callback
    // cannot come after the variable is gone. Both outcomes must therefore give a text that is not
    // empty.
    const auto download = [&](const std::string& path) {
        std::string result;
        EngineRoutineRunnerExtensions::DownloadTexture(
            runner, server.Url(path), [&](const std::shared_ptr<Texture>& texture, const ErrorPtr& error) {
                // Exactly one of the two is set: a texture or an error.
                EXPECT_NE(!texture, !error);
                result = texture ? std::to_string(texture->Width()) + " pixels" : error->Msg;
            });
        Tests::WaitUntil([&] {
            Frame();
            return !result.empty();
        });
        return result;
    };
    EXPECT_EQ(download("/coin"), "2 pixels");
    // The download itself succeeds here and only the decoding fails, so the message differs from
    // that of an HTTP error, which contains the status.
    EXPECT_EQ(download("/text"), "Could not load texture.");
    EXPECT_THAT(download("/missing"), testing::HasSubstr("404"));
}

TEST_F(EngineRunnerTest, DelaysActions) {
    using Extensions = EngineRoutineRunnerExtensions;
    int calls = 0;
    // Without an action no routine is started, and the handle is empty.
    EXPECT_FALSE(Extensions::ActionDelayerWithRealSeconds(runner, nullptr, 1));
    // A negative delay counts as over, but the action still waits for the next frame and is not
    // run inside the call.
    Extensions::ActionDelayerWithRealSeconds(runner, [&] { ++calls; }, -3);
    EXPECT_EQ(calls, 0);
    Frame();
    EXPECT_EQ(calls, 1);
    const RoutineHandle later = Extensions::ActionDelayerWithScaledTime(runner, [&] { ++calls; }, 1000);
    // One frame is 0.1 of the 1000 seconds, so the routine is still waiting.
    Frame();
    EXPECT_FALSE(later.IsOver());
}
