// The board on the campaign's largest crossword. While words are swiped, 99 frames of 100 must stay under 8 ms at 540
// and under 16 ms at 1080; between two levels no frame may take over 33 ms at 540.

#include "benchmarks/PlayedGame.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/model/levels/LevelModel.h"
#include "tests/game/SwipeStep.h"

namespace Lexmoor {
namespace {

constexpr int kLargestLevel = 1830;

class PlayedBoard : public PlayedGame {
public:
    explicit PlayedBoard(benchmark::State& state) : PlayedGame(state, kLargestLevel) {
        Play("tap play\nwait wheel");
        _scene = World::Current().FindComponent<BoardSceneController>();
        WaitForWheel();
        Play("frames 60");
    }

    /// All but the last one.
    void SwipeWords() {
        while (_scene->Board().RemainingWords() > 1)
            SwipeWord();
    }

    void SwipeWord() { Play(Tests::SwipeStep(_scene->Board().OpenWords().front()->Word) + "\nframes 90"); }

    void WaitForWheel() {
        PlayUntil([this] { return _scene->HasLevel() && _scene->LetterSelector().Enabled(); });
    }

private:
    Ref<BoardSceneController> _scene;
};

void SwipingWords(benchmark::State& state) {
    PlayedBoard game(state);
    game.BeginMeasuring();
    for (auto _ : state)
        game.SwipeWords();
    game.Report();
}
PLAYED_BENCHMARK(SwipingWords)->Arg(540)->Arg(1080)->Iterations(1)->Unit(benchmark::kMillisecond);

/// From the last word over the end popup and the chapter's box to the next level's wheel.
void FromLevelToLevel(benchmark::State& state) {
    PlayedBoard game(state);
    game.SwipeWords();
    game.BeginMeasuring();
    for (auto _ : state) {
        game.SwipeWord();
        game.Play("tap RewardsAnimationPopupView/open\ntap RewardsAnimationPopupView/collect\nframes 120");
        game.ReturnTo("EndLevelStarPopup");
        game.Play("tap next_button");
        game.WaitForWheel();
    }
    game.Report();
}
PLAYED_BENCHMARK(FromLevelToLevel)->Arg(540)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Lexmoor
