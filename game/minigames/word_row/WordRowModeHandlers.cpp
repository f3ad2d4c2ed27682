/*
 * Plugs the guessing game into the general level flow: which word is loaded, how the board
 * behaves, what is tracked and what opens at the end. WordRowModeHandlers fills the strategy slots
 * of its base with the classes above it. These ask the one WordRowFeature for the player's
 * progress instead of keeping a copy. Several of them cast the general board or level to the
 * WordRow type, so they work only with a WordRowBoardController and a WordRowLevelModel.
 */
#include "game/minigames/word_row/WordRowModeHandlers.h"

#include "game/board/level/GameModeManager.h"
#include "game/board/screen/BoardBackgroundLoader.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/hud/TopBarView.h"
#include "game/map/campaign/StandardStrategies.h"
#include "game/minigames/word_row/WordRowBoardController.h"
#include "game/minigames/word_row/WordRowEndLevelPopupController.h"
#include "game/minigames/word_row/WordRowFeature.h"
#include "game/minigames/word_row/WordRowWordPreview.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

WordRowFeature& Feature() { return Service<WordRowFeature>(); }

/// The board's number says nothing: the player's progress does.
class WordRowLevelProvider : public DefaultLevelProvider {
public:
    int NextLevel() const override { return 0; }
    // Both numbers are ignored. The result is null when the language lacks the word, as
    // CurrentLevel then gives none.
    std::shared_ptr<LevelModel> GetLevel(int, int) override { return Feature().CurrentLevel(); }
};

class WordRowEndLevelPopupHandler : public EndLevelPopupHandler {
public:
    /// The popup offers the next one.
    bool CanPlayNextLevel(BaseBoardController&, const LevelModel&, bool) override { return false; }
    void ShowPopup(BaseBoardController& board, const BoardConfigData&, BoardResult result) override {
        auto& wordRow = static_cast<WordRowBoardController&>(board);
        // The template comes from the board's own preview. `result` is captured by value, so the
        // callback doesn't depend on this call still running.
        PushPopup<WordRowEndLevelPopupController>(
            wordRow.WordRowPreview().EndLevelPopupTemplate(),
            Bind(&wordRow, [&wordRow, result](WordRowEndLevelPopupController& popup) { popup.Init(wordRow, result); }));
    }
};

class WordRowLevelTrackingHandler : public LevelTrackingHandler {
public:
    WordRowLevelTrackingHandler() : LevelTrackingHandler(Tracking::CategoryWordRow) {}

    void LevelStart(BaseBoardController& board, LevelTrackingData level, bool) override {
        AttrDic data = CommonData(board, std::move(level));
        data.SetValue("level_start", false);
        Service<TrackingManager>().LevelStart(data);
    }
    void LevelEnd(BaseBoardController& board, LevelTrackingData level, std::int64_t, std::int64_t, BoardResult result,
                  QuitReason quitReason, int) override {
        // FinishCurrentLevel clears this progress and moves the index on. Tries, retries and hints
        // are therefore right only if the end is tracked before the win or loss is booked.
        const WordRowCurrentLevelProgress& played = Feature().LanguageProgress().CurrentLevelProgress;
        AttrDic data = CommonData(board, std::move(level));
        data.SetValue("time_played", board.TimePlayed);
        data.SetValue("level_result", TrackingManager::GetLevelResult(result, quitReason));
        data.SetValue("wordrow_amount_tries", static_cast<int>(played.Tries.size()));
        data.SetValue("wordrow_amount_replays", played.Retries);
        data.SetValue("wordrow_keyboard_hinted_letters", static_cast<int>(played.HintedLetters.size()));
        Service<TrackingManager>().LevelEnd(data);
    }

protected:
    void Describe(BaseBoardController&, LevelTrackingData& level) const override {
        // Of what came in, only Level is kept; it is read before the assignment replaces the
        // struct. Fields not named here go back to their defaults.
        level = {.LevelType = LevelType,
                 .FirstTime = true,
                 .Level = level.Level,
                 .LevelModelIndex = Feature().LanguageProgress().CurrentLevelIndex,
                 .EventId = std::to_string(Feature().EventId())};
    }

private:
    // The level is taken by value, so what Describe overwrites here doesn't reach the caller's
    // data.
    AttrDic CommonData(BaseBoardController& board, LevelTrackingData level) const {
        Describe(board, level);
        AttrDic data = Service<TrackingManager>().LevelCommonData(level);
        Feature().FillWithEventData(data);
        return data;
    }
};

/// Keeps what lies behind the level from which the game was opened.
class WordRowBoardModifier : public StandardBoardModifier {
public:
    void LoadBackground(BoardSceneController& boardScene, bool, EventModeHandlers&) override {
        boardScene.BackgroundLoader().ShowOldBackground();
        const auto picture = boardScene.BackgroundLoader().OldBackground();
        // There may be no old background, and the name is then empty.
        LevelBackground = picture ? picture->Name() : "";
    }
    void UpdateLevelNumber(TopBarView& topBar, int) override {
        // The number passed in is ignored. The index counts played words from 0, so after 11 of
        // them the title says 12.
        topBar.ShowSingleLineTitle("tid_wordrow_level_title",
                                   {std::to_string(Feature().LanguageProgress().CurrentLevelIndex + 1)});
    }
};

/// A letter turns over where it was typed.
class WordRowGameModeView : public GameModeView {
public:
    using GameModeView::GameModeView;

    SceneObject& TilesBackLayer() const override {
        return static_cast<WordRowBoardController&>(_board).WordRowPreview().TilesContainer();
    }
    Vector3 LetterOrigin(const Tile& tile, float) const override { return tile.Center(); }
};

class WordRowGameModeManager : public GameModeManager {
public:
    using GameModeManager::GameModeManager;

    GameModeView& View() override { return _view; }
    bool AcceptBonusWords() const override { return false; }
    bool CollectBonusWords() const override { return false; }
    bool HandleOffensiveWords() const override { return true; }
    bool IsTilesModificationAllowed() const override { return false; }
    bool AllowsDictionary() const override { return false; }
    // Guesses outside the dictionary are forbidden unless the word's own IgnoreDictionary lifts
    // that.
    bool ForbidNotInDictionaryWrittenWords() const override { return !Level().IgnoreDictionary; }
    // A guess has to fill its row: with 5 columns, 4 letters are too short.
    int WordMinimumLenght() const override { return Level().Columns; }
    // Rows also counts those added for another try, StartingRows doesn't, so this count stays the
    // same after a retry.
    int RowsToDisplayCount() const override { return Level().StartingRows; }

    void QuitLevel(bool playerDriven, Callback<> onQuitLevel) override {
        // An ad is asked for only when the player leaves by choice; onQuitLevel is called in both
        // cases.
        if (playerDriven)
            Service<IInterstitialAdsManager>().PlayVideo(AdsSource::PushWordRowBack);
        onQuitLevel();
    }

private:
    // The cast holds because WordRowLevelProvider supplies the level, and CurrentLevel returns
    // this type.
    const WordRowLevelModel& Level() const { return static_cast<const WordRowLevelModel&>(_board.Level()); }

    WordRowGameModeView _view{_board};
};

} // namespace

// Slots that aren't assigned here keep what MinigameModeHandlers gave them. The factory is bound
// to LevelType::WORDROW, so the manager above serves that type.
WordRowModeHandlers::WordRowModeHandlers() {
    EndLevelPopupHandler = std::make_shared<WordRowEndLevelPopupHandler>();
    LevelProvider = std::make_shared<WordRowLevelProvider>();
    SaveLevelHander = std::make_shared<StandardSaveLevelHandler>(true);
    LevelTrackingHandler = std::make_shared<WordRowLevelTrackingHandler>();
    BoardModifier = std::make_shared<WordRowBoardModifier>();
    GameModeFactory = std::make_shared<GameModeFactoryFor<LevelType::WORDROW, WordRowGameModeManager>>();
}

} // namespace Lexmoor
