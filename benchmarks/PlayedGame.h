#pragma once

// The whole game, drawn in software and played by steps (PlayScript.h), with a stopwatch on each frame. It begins on
// the map, with a player who knows the game. The benchmark's argument is the screen's width.
//
//     PLAYED_BENCHMARK(SwipingWords)->Arg(540)->Iterations(1);    // what stops it is said in its row; the next runs

#include "benchmarks/DrawnFrames.h"
#include "game/bootstrap/RegisterGame.h"
#include "tests/support/TemporaryFolder.h"

#include "framework/dependency/Services.h"
#include "framework/ui/screens/Screens.h"

#include "engine/assets/SceneLoader.h"
#include "engine/base/Application.h"
#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "engine/base/ProgramEnd.h"
#include "engine/host/PlayScript.h"
#include "platform/services/LocalConsent.h"

#include <benchmark/benchmark.h>

#include <numeric>

namespace Lexmoor {

class PlayedGame {
public:
    PlayedGame(benchmark::State& state, int level) : PlayedGame(state) {
        Engine::Application::Current().persistentFolder = _folder.Path();
        Engine::Preferences::Reload();
        Engine::LocalConsent::Answer({}); // nobody is asked any more
        Engine::WriteWholeFile(_folder / "local_user.json", PlayerAt(level));
        RegisterGame();
        Engine::SceneLoader::Load(0);
        Play("wait SwipyMenu\nframes 120");
        ReturnToMap(); // from the news for a player who was away
    }
    ~PlayedGame() {
        const Engine::ProgramEnd end;
        if (auto* services = Brindle::Dependency::Services::Instance())
            services->Clear();
        _drawn.Loop().EndFrame();
    }

    void Play(const std::string& steps) {
        Engine::PlayScript script(steps, {});
        while (!script.IsOver())
            Frame(script.Next());
        if (script.HasFailed())
            Stop("the play-through");
    }
    void PlayUntil(const std::function<bool()>& isSo) {
        for (int frames = 0; !isSo(); ++frames) {
            if (frames > kPatience)
                Stop("the wait");
            Frame({});
        }
    }

    /// Closes whatever features have to say on top of the screen.
    void ReturnTo(const std::string& screen) {
        for (int tries = 0; !Screen().starts_with(screen); ++tries) {
            if (tries > 20)
                Stop("the way to " + screen);
            Play("key Escape\nframes 60");
        }
    }
    void ReturnToMap() { ReturnTo("SwipyMenu"); }

    /// How many frames are drawn in half a minute, once nobody has played for a while.
    int DrawnAtRest() {
        Play("frames 1200");
        const int before = _drawn.Drawn();
        Play("frames 1800");
        return _drawn.Drawn() - before;
    }

    void BeginMeasuring() { _frames.clear(); }
    double LongestFrame() const { return std::ranges::max(_frames); }
    /// The frames since `BeginMeasuring`.
    void Report() {
        std::ranges::sort(_frames);
        _state.counters["median_ms"] = _frames[_frames.size() / 2];
        _state.counters["p99_ms"] = _frames[_frames.size() * 99 / 100];
        _state.counters["longest_ms"] = _frames.back();
        _state.counters["all_ms"] = std::reduce(_frames.begin(), _frames.end());
    }

private:
    static constexpr int kPatience = 60 * 60;

    explicit PlayedGame(benchmark::State& state) : _state(state), _drawn(static_cast<int>(state.range(0))) {}

    static std::string Screen() {
        const auto* screen = Brindle::UI::Screens().CurrentScreen();
        return screen ? screen->Name() : "no screen";
    }
    [[noreturn]] static void Stop(const std::string& what) { throw std::runtime_error(what + " ended on " + Screen()); }
    static std::string PlayerAt(int level) {
        return R"({"gdpr_version": 1, "multi_language_saved": true, "resources": {"gold": 200},
                   "triggered_tutorials_completed": ["BONUS_WORD", "BOMB", "SQUIRREL", "COINS_WORD",
                                                     "BOMB_DISSOLVE_FAILED"],
                   "tutorial": {"finished_tutorials": ["saga_map_tutorial", "shop_tutorial", "event_screen_tutorial",
                       "social_screen_tutorial", "vanity_tutorial", "collections_tutorial", "multiplayer_tutorial",
                       "free_wheel_intro_tutorial", "premium_wheel_intro_tutorial", "piggy_bank_tutorial",
                       "achievements_popup_intro_tutorial", "dailygoal_complete_open_popup_tutorial"]},
                   "tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_vanity_tutorial_popup"}]},
                   "language_progression": {"en": {"level": )" +
               std::to_string(level) + "}}}";
    }

    void Frame(const Engine::InputFrame& input) { _frames.push_back(_drawn.Next(input)); }

    benchmark::State& _state;
    const Tests::TemporaryFolder _folder;
    DrawnFrames _drawn;
    std::vector<double> _frames;
};

template <void (*kRun)(benchmark::State&)>
void RunPlayed(benchmark::State& state) {
    try {
        kRun(state);
    } catch (const std::exception& error) {
        state.SkipWithError(error.what());
    }
}

} // namespace Lexmoor

#define PLAYED_BENCHMARK(Run) BENCHMARK(Lexmoor::RunPlayed<Run>)->Name(#Run)
