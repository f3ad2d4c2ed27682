#pragma once

// The board in the whole game, under a small mode of the test's own, with real swipes:
//
//     Open({Level("TEA", {"TEA", "..T", "..E"})});
//     Swipe("TEA");
//     EXPECT_EQ(Shown(), "TEA/..t/..e");
//
// End popups are left out: `Mode().Results` says how the levels ended.

#include "game/board/level/BoardStrategies.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/level/NormalBoardController.h"
#include "game/board/screen/BoardAnimations.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/model/map/MapModel.h"
#include "game/modes/EventModeHandlers.h"
#include "tests/game/Fakes.h"
#include "tests/game/LoadedGameTest.h"

#include "framework/core/utils/Unicode.h"
#include "framework/ui/screens/Screens.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Template.h"

namespace Lexmoor {

/// Stands in for the menu, and for the popups that only need to be seen opening.
class StandInScreen : public Component, public IMenuUnderBoard, public IDictionaryView {
public:
    static constexpr const char* kTemplate = "tests/stand_in";

    std::vector<std::string> Words;
    std::vector<std::string> HiddenWords;
    Ref<SceneObject> Target; // to which it closes

    void SetUpMapView(bool, std::shared_ptr<Texture>) override {}
    std::shared_ptr<Texture> CurrentBackground() const override { return {}; }
    void Init(std::vector<std::string> words, DictionaryRequestSource, SceneObject*, SceneObject* to,
              std::vector<std::string> hiddenWords) override {
        Target = to;
        Words = std::move(words);
        HiddenWords = std::move(hiddenWords);
    }
};

class TestMode : public DefaultLevelProvider, public EndLevelPopupHandler, public IGameModeFactory {
public:
    std::map<int, std::shared_ptr<LevelModel>> Levels;
    std::vector<BoardResult> Results;
    /// The levels that the board has asked for.
    std::vector<int> Asked;
    /// As in the campaign. An event's levels begin anew each time.
    bool KeepsLevels = true;
    /// The classic rules unless set.
    std::function<std::shared_ptr<GameModeManager>(BaseBoardController&)> MakeRules;

    int NextLevel() const override { return Player().HighestLevelNotCompleted(); }
    std::shared_ptr<LevelModel> GetLevel(int level, int) override {
        Asked.push_back(level);
        return Levels.contains(level) ? Levels[level] : nullptr;
    }
    bool CanPlayNextLevel(BaseBoardController&, const LevelModel&, bool) override { return true; }
    void ShowPopup(BaseBoardController& board, const BoardConfigData&, BoardResult result) override {
        Results.push_back(result);
        if (result == BoardResult::Success)
            Player().LevelCompleted(board.Level().Level, static_cast<int>(board.Level().Words().size()));
    }
    std::shared_ptr<GameModeManager> CreateGameModeManager(const LevelModel&, BaseBoardController& board) override {
        return MakeRules ? MakeRules(board) : std::make_shared<ClassicGameModeManager>(board);
    }

    static PlayerModel& Player() { return Service<PlayerModel>(); }
};

class TestHandlers : public EventModeHandlers {
public:
    explicit TestHandlers(const std::shared_ptr<TestMode>& mode) : EventModeHandlers(&TestMode::Player().UnwonBoards) {
        EndLevelSaveHandler = std::make_shared<DoNothingEndLevelSaveHandler>();
        StartLevelPopupHandler = std::make_shared<EmptyStartLevelPopupHandler>();
        EndLevelPopupHandler = mode;
        LevelProvider = mode;
        LevelRewardProvider = std::make_shared<DefaultLevelRewardProvider>();
        SaveLevelHander = std::make_shared<StandardSaveLevelHandler>(mode->KeepsLevels);
        LevelTrackingHandler = std::make_shared<Lexmoor::LevelTrackingHandler>("map");
        BoardModifier = std::make_shared<StaticBoardModifier>();
        MapModelProvider = std::make_shared<StandardMapConfigProvider>(FindService<MapModel>());
        GameModeFactory = mode;
        ContentHandler = std::make_shared<EmptyContentHandler>();
    }
};

class BoardTest : public Tests::LoadedGameTest {
protected:
    /// Late enough for every power-up.
    static constexpr int kLevel = 50;

    BoardTest() {
        GivePlayerAtLevel(kLevel);
        GiveService<IShop>(Tests::ClosedShop::Instance());
    }

public:
    /// A level's row. Dots are gaps; `collectibles` is a JSON list.
    static AttrDic Level(const std::string& letters, const std::vector<std::string>& grid,
                         const std::string& collectibles = "null") {
        const auto listOf = [](const std::string& text) {
            std::vector<std::string> cells = SplitCharacters(text);
            std::ranges::replace(cells, ".", "");
            return AttrList::Of(cells);
        };
        AttrList board;
        for (const std::string& row : grid)
            board.Add(listOf(row));
        AttrDic row = Json(R"({"data": {}, "collectibles": )" + collectibles + "}");
        row["data"].AsDic().Set("letters", listOf(letters));
        row["data"].AsDic().Set("board", board);
        return row;
    }

    /// STOP across, with TOP and POT down from it. SPOT and POST are bonus words.
    static AttrDic Stop(const std::string& collectibles = "null") {
        return Level("STOP", {"STOP", ".O.O", ".P.T"}, collectibles);
    }

protected:
    /// Starts the game and opens the first of these levels, which are numbered from `first` on.
    void Open(const std::vector<AttrDic>& levels, int first = kLevel) {
        for (int number = first; const AttrDic& row : levels) {
            _mode->Levels[number] = std::make_shared<LevelModel>(row, 0, number);
            ++number;
        }
        StartGame();
        Enter(first);
    }

    void StartGame() {
        Load();
        Registry::Current().Add<StandInScreen>("StandInScreen");
        Resources::Override(
            StandInScreen::kTemplate,
            std::make_shared<Template>(StandInScreen::kTemplate, "object stand_in {\nUIScreen\nStandInScreen\n}"));
        ReplaceScreens(Resources::Require<Template>(StandInScreen::kTemplate));
    }

    void Enter(int level, bool isEndless = false) {
        Push(level, isEndless);
        WaitForWheel();
    }

    /// Only until the board is there.
    void Push(int level, bool isEndless = false) {
        _scene = nullptr;
        UI::OpenScreen<BoardSceneController>(BoardSceneController::kTemplate, [=, this](BoardSceneController& scene) {
            scene.Init(level, nullptr, std::make_shared<TestHandlers>(_mode), isEndless);
            _scene = &scene;
            OnSceneMade(scene);
        });
        PlayUntil([this] { return _scene && _scene->HasLevel(); });
        Board().Config.DictionaryViewControllerTemplate = StandInScreen::kTemplate;
    }

    /// Before its first level is loaded.
    virtual void OnSceneMade(BoardSceneController&) {}

    void WaitForWheel() {
        PlayUntil([this] { return Scene().LetterSelector().Enabled(); });
    }
    void WaitForRest() {
        PlayUntil([this] { return Board().Animations().AreBoardAnimationsFinished(); });
    }
    void WaitForEnd(size_t levels = 1) {
        PlayUntil([=, this] { return _mode->Results.size() >= levels; });
    }

    void Leave() {
        Scene().QuitLevel(true, true);
        PlayUntil([this] { return !_scene; });
    }

    /// As the player does: to the background, the end, a new start, and into the level again.
    void CloseAndResume(int level = kLevel) {
        Play("background 1");
        StartGame();
        Enter(level);
    }

    void Swipe(const std::string& word) {
        SwipeOnly(word);
        WaitForRest();
    }

    /// Of a letter on the wheel, in pixels.
    Vector2 PlaceOf(const std::string& letter) {
        return Screen::Current().ToPixel(Scene().LetterSelector().FindLetterBox(letter)->GetTransform().Position());
    }
    /// Up to the last of these letters, where the finger stays.
    InputFrame SwipeAndHold(const std::string& letters) {
        InputFrame finger;
        finger.buttons[InputFrame::Left] = true;
        for (const std::string& letter : SplitCharacters(letters)) {
            finger.mouse = PlaceOf(letter);
            Frame(finger);
        }
        return finger;
    }
    void Hold(const InputFrame& finger, double seconds) {
        for (int frame = 0; frame < seconds * 60; ++frame)
            Frame(finger);
    }

    /// The rows between slashes, with hidden letters in lower case.
    std::string Shown() {
        std::string shown;
        for (const auto& row : Board().TileBoard) {
            shown += shown.empty() ? "" : "/";
            for (const Tile* tile : row)
                shown += !tile ? "." : tile->IsLetterRevealed() ? tile->Letter() : ToLower(tile->Letter());
        }
        return shown;
    }

    BoardSceneController& Scene() { return *_scene; }
    bool IsOnBoard() const { return _scene; }
    BaseBoardController& Board() { return _scene->Board(); }
    Tile& TileAt(int row, int column) { return *Ref(Board().GetTileFromPosition({row, column})); }
    TestMode& Mode() { return *_mode; }
    const std::shared_ptr<TestMode>& SharedMode() const { return _mode; }
    static std::int64_t Points() { return Player().Resources().Get(ResourceType::CURRENT_LEVEL_TRAVEL_POINTS); }

private:
    std::shared_ptr<TestMode> _mode = std::make_shared<TestMode>();
    Ref<BoardSceneController> _scene;
};

} // namespace Lexmoor
