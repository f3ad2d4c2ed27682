// The page of looks. While its sixty worlds fly past, 99 frames of 100 must stay under 8 ms at 540.

#include "benchmarks/PlayedGame.h"

namespace Lexmoor {
namespace {

void Flinging(benchmark::State& state) {
    PlayedGame game(state, 2000);
    game.Play("tap looks_tab\nwait collection_tab\nframes 60\ntap collection_tab\nframes 30\ntap "
              "VanityShopPage/menu/backgrounds\nframes 60");
    game.BeginMeasuring();
    for (int flings = 0; auto _ : state) // five lead from end to end
        game.Play(flings++ / 5 % 2 == 0 ? "drag 540 1600 540 500\nframes 30" : "drag 540 600 540 1700\nframes 30");
    game.Report();
}
PLAYED_BENCHMARK(Flinging)->Arg(540)->Arg(1080)->Iterations(20)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Lexmoor
