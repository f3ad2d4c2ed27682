// The board in the whole game, drawn in software, on the campaign's largest crossword. The argument is the screen's
// width. While words are swiped, 99 frames of 100 must stay under 8 ms at 540 and under 16 ms at 1080; between two
// levels no frame may take over 33 ms at 540.

#include "engine/assets/SceneLoader.h"
#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Preferences.h"
#include "engine/graphics/Renderer.h"
#include "engine/host/GameLoop.h"
#include "engine/host/PlayScript.h"
#include "engine/ui/UiSystem.h"
#include "engine/ui/canvas/Screen.h"
#include "framework/core/utils/Unicode.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/bootstrap/RegisterGame.h"
#include "game/contracts/Service.h"
#include "game/map/campaign/NoEventModeHandlers.h"
#include "game/model/levels/LevelManager.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/player/PlayerModel.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>

namespace Lexmoor {
namespace {

constexpr int kLargestLevel = 1830;

class PlayedGame {
public:
    explicit PlayedGame(benchmark::State& state) : _state(state) {
        Application::Current().persistentFolder = mkdtemp(_folder.data());
        Preferences::Reload();
        const auto width = static_cast<int>(state.range(0));
        _renderer = Renderer::CreateHeadless(width, width * 16 / 9);
        Screen::Current().Resize({static_cast<float>(width), static_cast<float>(_renderer->Height())});
        RegisterGame();
        SceneLoader::Load(0);
        OpenBoard();
    }
    ~PlayedGame() {
        Dependency::Services::Instance()->Clear();
        _loop.EndFrame();
        std::filesystem::remove_all(_folder);
    }

    /// All but the last one.
    void SwipeWords() {
        while (_scene->Board().RemainingWords() > 1)
            SwipeWord();
    }

    void SwipeWord() {
        std::string steps = "swipe wheel/";
        for (const std::string& letter : SplitCharacters(_scene->Board().OpenWords().front()->Word))
            steps += letter + " ";
        Play(steps + "\nframes 90");
    }

    void Play(const std::string& steps) {
        for (PlayScript script(steps, {}); !script.IsOver();)
            Frame(script.Next());
    }

    void PlayUntil(const std::function<bool()>& isSo) {
        while (!isSo())
            Frame({});
    }

    void WaitForWheel() {
        PlayUntil([this] { return _scene && _scene->HasLevel() && _scene->LetterSelector().Enabled(); });
    }

    void BeginMeasuring() { _frames.clear(); }
    void Report() {
        std::ranges::sort(_frames);
        _state.counters["median_ms"] = _frames[_frames.size() / 2];
        _state.counters["p99_ms"] = _frames[_frames.size() * 99 / 100];
        _state.counters["longest_ms"] = _frames.back();
    }

private:
    void OpenBoard() {
        PlayUntil([] {
            const auto* levels =
                Dependency::Services::Instance() ? Dependency::Services::Resolve<LevelManager>() : nullptr;
            return levels && levels->BonusWordsValues;
        });
        Play("frames 300");
        PlayerModel& player = Service<PlayerModel>();
        player.SetHighestLevelNotCompleted(kLargestLevel);
        player.TriggeredTutorialsCompleted = {"BONUS_WORD", "BOMB", "SQUIRREL", "COINS_WORD", "BOMB_DISSOLVE_FAILED"};
        UI::UIScreenManagerExtension::HideTopUntil<IMenuUnderBoard>(UI::Screens());
        UI::OpenScreen<BoardSceneController>(BoardSceneController::kTemplate, [this](BoardSceneController& scene) {
            scene.Init(kLargestLevel, nullptr, StandardMapViewEventHandleFactory::CreateEventHandler(false), false);
            _scene = &scene;
        });
        WaitForWheel();
        Play("frames 60");
    }

    void Frame(const InputFrame& input) {
        const auto start = std::chrono::steady_clock::now();
        _loop.Update(1.0 / 60, input);
        _renderer->Draw(UiSystem::Draw(), kBlack);
        _loop.EndFrame();
        _frames.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }

    benchmark::State& _state;
    std::string _folder = std::filesystem::temp_directory_path() / "lexmoor-XXXXXX";
    ManualClock _clock;
    GameLoop _loop;
    std::unique_ptr<Renderer> _renderer;
    Ref<BoardSceneController> _scene;
    std::vector<double> _frames;
};

void SwipingWords(benchmark::State& state) {
    PlayedGame game(state);
    game.BeginMeasuring();
    for (auto _ : state)
        game.SwipeWords();
    game.Report();
}
BENCHMARK(SwipingWords)->Arg(540)->Arg(1080)->Iterations(1)->Unit(benchmark::kMillisecond);

/// From the last word over the end popup to the next level's wheel.
void FromLevelToLevel(benchmark::State& state) {
    PlayedGame game(state);
    game.SwipeWords();
    game.BeginMeasuring();
    for (auto _ : state) {
        game.SwipeWord();
        game.Play("tap next_button");
        game.WaitForWheel();
    }
    game.Report();
}
BENCHMARK(FromLevelToLevel)->Arg(540)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace

} // namespace Lexmoor
