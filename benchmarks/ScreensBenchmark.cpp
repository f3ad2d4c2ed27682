// What the map's buttons open, for a player who has every feature: no frame may take over 33 ms.

#include "benchmarks/PlayedGame.h"

namespace Lexmoor {
namespace {

constexpr const char* kButtons[] = {
    "settings",     "achievements", "SagaMapPage/profile", "calendar_button", "duels_button", "wheel_button",
    "piggy_button", "TriviaWidget", "looks_tab",           "events_tab",      "play"};

constexpr double kMostMilliseconds = 33;

void Opening(benchmark::State& state) {
    PlayedGame game(state, 90);
    for (auto _ : state) {
        for (const std::string button : kButtons) {
            game.BeginMeasuring();
            game.Play("tap " + button + "\nframes 60");
            state.counters[button + "_ms"] = game.LongestFrame();
            if (game.LongestFrame() > kMostMilliseconds)
                state.SkipWithError(("a frame after " + button + " takes too long").c_str());
            game.ReturnToMap();
            game.Play("tap map_tab\nframes 30");
        }
    }
}
PLAYED_BENCHMARK(Opening)->Arg(540)->Arg(1080)->Iterations(1)->Unit(benchmark::kSecond);

} // namespace
} // namespace Lexmoor
