// A ranking of 1,000 players: what it costs to open, and while it is scrolled. It only builds the rows in view.

#include "benchmarks/PlayedGame.h"
#include "game/social/rankings/RankingsPopupController.h"
#include "game/ui/popups/Popups.h"

#include "engine/scene/World.h"

namespace {

using namespace Lexmoor;

void RankingOf1000(benchmark::State& state) {
    PlayedGame game(state, 60);
    RankingData ranking;
    ranking.PlayerPosition = 500;
    for (int position = 1; position <= 1000; ++position) {
        RankingUserData& row = ranking.Players.emplace_back();
        row.Player.Name = "Player " + std::to_string(position);
        row.Position = position;
        row.Points = 100'000 - position;
    }
    PushPopup(RankingsPopupController::kTemplate);
    game.Play("wait RankingsPopup\nframes 60");
    auto& list = *Engine::World::Current().FindComponents<RankingListController>()[0];
    for (auto _ : state) {
        game.BeginMeasuring();
        list.SetData(ranking);
        game.Play("frames 60"); // it scrolls to the player
        list.ScrollTo(999, 2);
        game.Play("frames 130");
        game.Report();
    }
    state.counters["rows"] = static_cast<double>(list.Rows().size());
}
PLAYED_BENCHMARK(RankingOf1000)->Arg(540)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
