// The screens of the events that collect things.

#include "benchmarks/PlayedGame.h"
#include "game/collections/bingo/BingoFeature.h"
#include "game/collections/feed_the_cat/RedizFeature.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

/// A screen of large pictures and a figure: its longest frame must stay under 33 ms at 540.
void OpeningTheCat(benchmark::State& state) {
    PlayedGame game(state, 50);
    game.BeginMeasuring();
    for (auto _ : state) {
        Service<RedizFeature>().OpenMainPopup("test");
        game.Play("wait RedizFeaturePopup\nframes 60");
    }
    game.Report();
}
PLAYED_BENCHMARK(OpeningTheCat)->Arg(540)->Arg(1080)->Iterations(1)->Unit(benchmark::kMillisecond);

/// 99 frames of 100 must stay under 8 ms at 540.
void BingoWithTwoCards(benchmark::State& state) {
    PlayedGame game(state, 60);
    Engine::Clock::Current().SetUtcTicks(Engine::Clock::ParseUtcTicks("2027-03-05T12:00")); // a day with bingo
    game.Play("frames 120");
    auto& bingo = Service<BingoFeature>();
    bingo.ShowedTutorial = true;
    bingo.Progress().BallsAmount = 28;
    bingo.Progress().SelectedCardsIds = {0, 3};
    bingo.OpenMainPopup("test");
    game.Play("wait BingoMainScreen\ntap card/start\ntap selection/play\nframes 60");
    game.BeginMeasuring();
    for (auto _ : state)
        game.Play("frames 1200");
    game.Report();
}
PLAYED_BENCHMARK(BingoWithTwoCards)->Arg(540)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Lexmoor
