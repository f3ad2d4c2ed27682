// The game's data, with all its features. Loading configuration, player and the built-in campaign offline must take
// less than 100 ms; the periodic save's share of its frame less than 4 ms.

#include "game/bootstrap/RegisterGame.h"
#include "game/bootstrap/loading/GameLoader.h"
#include "game/model/config/GameModel.h"
#include "game/model/levels/LevelManager.h"
#include "game/model/levels/SavedLevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerParser.h"
#include "game/model/utils/Documents.h"
#include "tests/support/TemporaryFolder.h"

#include "framework/dependency/Service.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/assets/SceneLoader.h"
#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/host/GameLoop.h"
#include "engine/ui/canvas/Screen.h"

#include <benchmark/benchmark.h>

namespace {

using namespace Lexmoor;
using Dependency::Services;
namespace fs = std::filesystem;

// Starts the real game on a temporary folder; the constructor returns only when the game reports
// that it was loaded.
class LoadedGame {
public:
    LoadedGame() {
        // Set before anything is registered or loaded, so that the game finds the empty folder
        // from the start.
        Application::Current().persistentFolder = _folder.Path();
        Screen::Current().Resize({1080, 1920});
        RegisterGame();
        SceneLoader::Load("start");
        Service<AppEvents::IAppEvents>().GameWasLoaded().Add(0, [this] { _isLoaded = true; });
        // Loading goes on from frame to frame, so the loop has to turn until the handler above has
        // been called.
        while (!_isLoaded)
            _loop.Frame(1.0 / 60, {});
    }
    ~LoadedGame() {
        // The services are cleared while loop, clock and folder still exist. Members are destroyed
        // after this body in reverse order, so the folder goes last.
        Services::Instance()->Clear();
        _loop.EndFrame();
    }

    // A file that isn't there is no error for remove.
    void ForgetPartitions() const { fs::remove(_folder / "language_english_v3_levels_v2_num.txt"); }

private:
    const Tests::TemporaryFolder _folder;
    ManualClock _clock;
    GameLoop _loop;
    bool _isLoaded = false;
};

/// Years of play: every cosmetic item, a daily puzzle each day, and the largest board half solved.
void BecomeLongTimePlayer(PlayerModel& player) {
    // The puzzles go in through the player's document: written out, extended and read back. The
    // changes made directly on the model come afterwards, so that reading can't undo them.
    auto* parser = FindService<PlayerParser>();
    AttrDic document = parser->Serialize(player), puzzles;
    // A thousand distinct keys, 20200101 to 20201100, counted as plain numbers and not by the
    // calendar.
    for (int day = 0; day < 1000; ++day)
        puzzles.Set(std::to_string(20200101 + day), Documents::FromJson(R"({"stars": 3, "claimed": true})"));
    document.Set("finished_daily_puzzles", puzzles);
    parser->Parse(document);

    player.LevelCompleted(1, 2);
    player.SetHighestLevelNotCompleted(2000);
    for (int item = 0; item < 200; ++item)
        player.Resources().Add("item_" + std::to_string(item), 1);
    player.SavedLevel = std::make_shared<SavedLevelModel>();
    // Each of the 121 places holds a tile: an optional made from a SavedTileInfo has a value,
    // unlike one made from nothing.
    player.SavedLevel->BoardState.assign(11, std::vector<std::optional<SavedTileInfo>>(11, SavedTileInfo()));
    player.SavedLevel->BonusWordsFound.assign(40, "HEATHER");
}

/// The argument is 1 for a first start, which also writes the partitions.
void LoadOffline(benchmark::State& state) {
    const LoadedGame game;
    auto* levels = FindService<LevelManager>();
    for (auto _ : state) {
        if (state.range(0))
            game.ForgetPartitions();
        Service<Login::IGameDataLoader>().LoadLocal({});
        const LanguageModel& language = *Service<GameModel>().LanguageModelCollection.GetLanguage("en");
        levels->LoadLanguage(language.Config, language.Id, {});
        // Calls off what LoadLanguage may have left running, so that it doesn't reach into the
        // next round.
        levels->CancelLoad();
    }
    state.counters["levels"] = levels->Levels.GetNumOfLevels();
}
// Real time includes waiting for the disk and for other threads, which the processor time of this
// thread leaves out.
BENCHMARK(LoadOffline)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->UseRealTime();

void SaveLongTimePlayer(benchmark::State& state) {
    const LoadedGame game;
    BecomeLongTimePlayer(Service<PlayerModel>());
    auto* loader = FindService<GameLoader>();
    // Update is called directly, without the rest of a frame, so only the loader's share is timed.
    for (auto _ : state)
        loader->Update();
    // Saves once more outside the timed loop, so that the size read next is that of this player's
    // file.
    loader->SaveLocalGame();
    state.counters["bytes"] = static_cast<double>(fs::file_size(Documents::PathOf("local_user.json")));
}
BENCHMARK(SaveLongTimePlayer)->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
