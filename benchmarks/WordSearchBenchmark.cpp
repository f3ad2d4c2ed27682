// The word search. While words vanish and the letters above them fall, 99 frames of 100 must stay under 8 ms at 540.

#include "benchmarks/PlayedGame.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/minigames/bonus_games/BonusGameFeature.h"
#include "game/minigames/bonus_games/RidoZudBoardController.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

void FallingLetters(benchmark::State& state) {
    PlayedGame game(state, 40);
    const BonusGameFeaturePlacement placement{.LevelType = LevelType::RIDOZUD, .QuestionIds = {1}, .Time = 600};
    Service<BonusGameFeature>().LaunchBonusGame({BonusGameFeaturePlacementType::END_LEVEL, placement}, {});
    Ref<BoardSceneController> scene;
    // The board comes up over several frames. The scene is looked up anew in each of them and
    // asked about its entrance only once it has a level; the last one found is used below.
    game.PlayUntil([&] {
        scene = World::Current().FindComponent<BoardSceneController>();
        return scene && scene->HasLevel() && !scene->IsEntering();
    });
    game.Play("frames 120");

    // The cast holds only because the level launched above is of type RIDOZUD.
    const auto& field = static_cast<const RidoZudBoardController&>(scene->Board());
    game.BeginMeasuring();
    for (auto _ : state) {
        for (int words = 0; words < 8; ++words) {
            // Becomes one step with the tiles in the order of the word: tiles named a, b and c
            // give "swipe tiles/a b c".
            std::string way;
            for (const Ref<Tile>& tile : field.FindBoardWord())
                way += (way.empty() ? "swipe tiles/" : " ") + tile->Object().Name();
            // The 90 frames let the letters fall before the next word is sought on the changed
            // board.
            game.Play(way + "\nframes 90");
        }
    }
    game.Report();
}
PLAYED_BENCHMARK(FallingLetters)->Arg(540)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Lexmoor
