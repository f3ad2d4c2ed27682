// The saga map; the second argument is the player's level. Opening it at level 2,000 may cost 1.2 times what it costs
// at level 20. While it is flung, 99 frames of 100 must stay under 16 ms at 540. Left alone, it is not drawn at all.

#include "benchmarks/PlayedGame.h"

namespace Lexmoor {
namespace {

/// Back from a level, until the map stands still.
void Opening(benchmark::State& state) {
    PlayedGame game(state, static_cast<int>(state.range(1)));
    for (auto _ : state) {
        state.PauseTiming();
        game.Play("tap play\nwait wheel\nframes 120");
        game.BeginMeasuring();
        state.ResumeTiming();
        game.Play("key Escape\nwait SwipyMenu\nframes 90");
    }
    game.Report();
}
PLAYED_BENCHMARK(Opening)->Args({540, 20})->Args({540, 2000})->Iterations(10)->Unit(benchmark::kMillisecond);

void Flinging(benchmark::State& state) {
    PlayedGame game(state, static_cast<int>(state.range(1)));
    game.BeginMeasuring();
    for (auto _ : state)
        game.Play("drag 60 900 1020 900\nframes 20");
    game.Report();
}
PLAYED_BENCHMARK(Flinging)->Args({540, 2000})->Args({1080, 2000})->Iterations(60)->Unit(benchmark::kMillisecond);

/// The map of a player who has every feature, left alone: nothing moves, so nothing may be drawn.
void Resting(benchmark::State& state) {
    PlayedGame game(state, 90);
    for (auto _ : state)
        if (game.DrawnAtRest() > 0)
            state.SkipWithError("a still map is drawn");
}
PLAYED_BENCHMARK(Resting)->Arg(540)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Lexmoor
