#pragma once

// Plays the levels of one board screen, each from its set-up to its end popup. A mode derives its own.
//
// BoardWords.cpp has what happens with a found word, BaseBoardController.cpp all else. Hints, collectibles and
// definitions are things of their own: `Reveals()`, `Collectibles()`, `Definitions()`.

#include "game/board/Forward.h"
#include "game/board/collectibles/BoardCollectibles.h"
#include "game/board/dictionary/BoardDefinitions.h"
#include "game/board/flights/BoardGains.h"
#include "game/board/hints/BoardReveals.h"
#include "game/board/level/BoardConfigData.h"
#include "game/board/level/BoardHooks.h"
#include "game/board/screen/BoardNeighbours.h"
#include "game/board/tiles/TileLookups.h"
#include "game/board/words/LevelCompleteValidator.h"
#include "game/board/words/WordBoard.h"
#include "game/board/words/WordValidationManager.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/board/GameType.h"
#include "game/model/ModelTracking.h"

#include "framework/core/utils/DateTime.h"

#include "engine/scene/RoutineGroup.h"

namespace Lexmoor {

class TimedHintManager;

class BaseBoardController : public EngineObject, public WordBoard, public IBoardTrackingInfoHelper {
public:
    using GameType = Lexmoor::GameType;

    ~BaseBoardController() override;

    Event<> OnIntroAnimationsEnded;
    /// The tiles are there, and play can begin.
    Event<> EnterAnimationFinished;
    Event<const WordData&> OnWordFoundSignal;
    Event<const WordData&> OnWordRevealAnimationFinished;
    /// A hint has arrived.
    Event<> OnTileRevealed;
    Event<> OnLevelSuccessBeforeAnimations;
    Event<> OnLevelFailedBeforeAnimations;
    Event<> OnClose;

    GameType CurrentGameType = GameType::NONE;
    /// Whether the level had been completed before.
    bool IsRepeatingLevel = false;
    /// Seconds, with those of earlier visits.
    std::int64_t TimePlayed = 0;
    BoardConfigData Config;
    /// Row by row; none where the grid has a gap. Empty between levels, and so is `TileList`.
    std::vector<std::vector<Ref<Tile>>> TileBoard;
    std::vector<Ref<Tile>> TileList;

    // The board's parts and surroundings.
    const LevelModel& Level() const override { return *_level; }
    const std::shared_ptr<LevelModel>& SharedLevel() const { return _level; }
    EventModeHandlers& Handlers() const { return *_handlers; }
    const std::shared_ptr<EventModeHandlers>& SharedHandlers() const { return _handlers; }
    GameModeManager& GameMode() const { return *_gameMode; }
    BoardSceneController& BoardScene() const { return _scene; }
    PlayerModel& Player() const { return _player; }
    const ConfigModel& Globals() const { return _globals; }
    HintManager& Hints() const { return _hints; }
    BaseBoardInitializationManager& InitializationManager() { return _initializationManager; }
    BaseBoardAnimationManager& Animations() const { return *_animations; }
    WordValidationManager& WordValidation() { return _wordValidation; }
    const WordValidatorTracker& ValidatorTracker() const { return _validatorTracker; }
    LevelCompleteValidator& Completion() { return _completion; }
    const WordsFinder& Finder() const { return _finder; }
    BoardDefinitions& Definitions() { return _definitions; }
    const BoardDefinitions& Definitions() const { return _definitions; }
    BoardCollectibles& Collectibles() { return _collectibles; }
    const BoardCollectibles& Collectibles() const { return _collectibles; }
    BoardReveals& Reveals() { return _reveals; }
    BoardGains& Gains() { return _gains; }
    BoardGenerator& Generator() const { return *_generator; }
    TopBarView& TopBar() const;
    /// The letter wheel stays off once the level has ended, and while the scene holds the input.
    void SetLetterSelectorEnabled(bool isEnabled) const;
    /// Goes on while the board is hidden, and ends with the level.
    RoutineHandle StartRoutine(Routine routine) { return _levelRoutines.Start(std::move(routine)); }

    // A level's life, in this order.
    /// Stores what it is given with `SetLevel`, and ends with `CommonInit`.
    virtual void Init(BoardConfigData config, std::shared_ptr<LevelModel> level,
                      std::shared_ptr<EventModeHandlers> handlers) = 0;
    virtual void OnLevelLoaded();
    void StartGame();
    void SetIntroAnimationsEnded() { OnIntroAnimationsEnded(); }
    void OnEnterAnimationFinished();
    // A level ends once: what comes after a win, a loss or quitting is ignored.
    virtual void LevelWin();
    virtual void FailLevel();
    void QuitLevel(bool playerDriven, Callback<> onQuitLevel);
    /// Takes the tiles away.
    void Reset();
    virtual void TrackLevelEnd(BoardResult result, QuitReason quitReason) = 0;
    /// Clears the collectibles, and whatever covers the board. What must stay there, such as a lesson, is waited for.
    Routine ClosePopups();
    virtual void ShowEndLevelPopup(BoardResult result);
    void ConfigureEndLevelPopup(IWonLevelPopup& endLevelPopup);
    virtual void ConfigureLevelLosePopup(ILosePopup& losePopup) = 0;
    void AddLevelPoints(std::int64_t points);
    /// Tells analytics of the level's points, each once.
    void TrackPoints(std::int64_t points);
    /// Counts the win, once.
    void SaveLevelCompleted();
    /// Before the game is saved: gives what is on its way, brings the saved level up to date, and counts a win that
    /// would be lost with the board.
    void Settle();
    void Close();

    /// `None` while it is played.
    BoardResult Result() const { return _result; }
    /// Every word is on the board, or on its way there.
    virtual bool IsSolved() const;
    bool WinAnimationPlaying() const { return _result == BoardResult::Success; }
    /// Letters of a word are on their way.
    bool WordFoundAnimPlaying() const { return _wordsLanding > 0; }

    /// The level in progress, or none where nothing is saved.
    virtual std::shared_ptr<SavedLevelModel> SavedLevelData() const = 0;
    void UpdateSavedLevelData();

    // Second chances. While one is offered, no other is.
    void ShowReplayBombPopup(Callback<> noPressed, Callback<> yesPressed);
    virtual void ShowReplayTimePopup(Callback<> noPressed, Callback<> yesPressed);
    /// The seconds that it offers.
    std::int64_t TimeAfterReplaying() const;

    virtual AdsSource GetAdsSource() const = 0;
    /// Whether one will show.
    bool TryPlayInterstitialAds(InterstitialAdSpot spot) const;
    bool TryPlayAutoInterstitialAds(InterstitialAdSpot spot) const;

    void ShowMessage(const std::string& msgKey, const Color& backgroundColor, float appearTime,
                     const std::vector<std::string>& localizationParams = {}) const;

    // Words.
    /// Words that are already on the board are passed over.
    void ValidateWords(const std::vector<std::string>& words, bool userWritten, bool byPowerUp = false);
    /// While the words that a hint completes are validated.
    bool CompletingByPowerUp() const { return _completingByPowerUp; }
    /// While a found word is counted: the player has written it, no opponent.
    bool IsWordOfPlayer() const { return _isWordOfPlayer; }
    std::vector<Ref<Tile>> GetWordTiles(const WordData& wordData) const;
    /// The first open word through the tile.
    std::string GetWordFromTile(const Tile& tile) const;
    bool HasWordsBeenFound() const;
    bool BoardHasAnyUserLettersRevealed() const;
    void HighlightLastWord();

    // What power-ups do in this mode. False when there is nothing to hint.
    virtual bool HintPowerUp(SceneObject& origin) { return _reveals.HintLetters(origin, 1); }
    virtual bool SuperHintPowerUp(SceneObject& origin);
    /// The last letter of these words is a hint's. It may still fly there.
    virtual void OnPowerupCompleteWords(const std::vector<std::string>& /*completedWords*/, Tile&) {}
    /// The points that a hint brings.
    virtual int GetHintScore() const { return 0; }
    /// The stars that the level's points are worth.
    virtual int StarsFor(std::int64_t /*points*/) const { return 0; }
    virtual bool SupportsPowerUp(ResourceType) const { return true; }
    virtual bool CanShowHintArrow() const { return true; }

    // Tiles.
    virtual void OnTileSelected(Tile& tile);
    /// None for a gap and outside the board.
    Tile* GetTileFromPosition(GridPosition position) const;
    /// A daily puzzle's star was collected.
    virtual void PlaceStarCollectible() {}

    /// A daily puzzle has the picture of its weekday.
    virtual std::optional<DateTime> DailyPuzzleDate() const { return {}; }

protected:
    BaseBoardController(HintManager& hintManager, BoardSceneController& boardSceneController);

    void SetLevel(BoardConfigData config, std::shared_ptr<LevelModel> level,
                  std::shared_ptr<EventModeHandlers> handlers);
    void CommonInit();
    void InitGameMode();
    /// In place of the usual one.
    void SetAnimations(std::unique_ptr<BaseBoardAnimationManager> animations);
    /// `load` fills the tiles and the found words from a saved level, or begins one; all else is restored here.
    void Resume(const std::function<std::shared_ptr<SavedLevelModel>(const SavedTiles&)>& load);
    Routine PlayWordCompleted(std::vector<Ref<Tile>> tiles, bool wasFound, bool userWritten, const WordData* wordData,
                              Callback<Tile&> onTileRevealed = {});

    virtual std::unique_ptr<BoardGenerator> InitBoardGenerator();
    virtual void InitLettersInput();
    /// The board has been generated.
    virtual void OnEnterLevel() = 0;
    virtual void StartGameCustom() {}
    virtual void TrackLevelStart() = 0;
    virtual void TryStartCompleteLevel();
    /// The level's points that the player has already, of a win that was counted before its end popup.
    std::int64_t PaidPoints() const { return _paidPoints; }
    virtual Routine OnWordFound(const WordData* wordData, bool wasFound, bool userWritten);
    virtual void OnWordValidated(WordValidationResult result, bool userWritten, const std::string& word);
    virtual void OnNextQuestion() {}
    virtual void RevealCorrectAnswer() {}
    virtual void UpdateSavedLevelDataWithWord(const std::string& word);
    virtual void UpdateSavedLevelDataWithReplacementWord(const std::string& word, const std::string& replacedWord);
    virtual void TryLoadInterstitialVideo();
    virtual void OnVideoAdsStateUpdated(AdTypeState oldState, AdTypeState newState);

private:
    struct ReplayOffer;

    bool IsLetterRevealedAt(GridPosition position) const override;
    std::string LetterAt(GridPosition position) const override;
    void SetLetterAt(GridPosition position, const std::string& letter) override;
    void StartWordFound(const WordData* wordData, bool wasFound, bool userWritten) override;
    void OnBonusWordFound(const std::string& word) override;

    void SetUpBoard();
    Routine PlayAdvertAfterPopup() const;
    Routine CountPlayTime();
    Routine SaveWin();
    void CloseLevelPopups() const;
    void FillPiggyBank() const;
    void PayPoints(std::int64_t points);
    void EndPlay(BoardResult result);
    void BroadcastBoardResult(BoardResult result);
    /// The saved level while it may be written.
    std::shared_ptr<SavedLevelModel> WritableSave() const;
    SavedTiles TilesToSave() const;
    std::int64_t LevelPoints() const;
    void SaveLevelPoints();
    void ShowReplayPopup(const ReplayOffer& offer, Callback<> noPressed, Callback<> yesPressed);
    Routine OfferTime(Callback<> noPressed, Callback<> yesPressed);

    void CountWord(const WordData& wordData);
    void ValidateFilledWords();
    void FlyLetter(Tile& tile, float placeInWord, Callback<> onLanded);
    void ValidateCrossingWords(const std::vector<Ref<Tile>>& tiles, bool userWritten, bool byPowerUp);

    BoardSceneController& _scene;
    HintManager& _hints;
    PlayerModel& _player;
    const ConfigModel& _globals;
    std::shared_ptr<LevelModel> _level;
    std::shared_ptr<EventModeHandlers> _handlers;
    std::shared_ptr<GameModeManager> _gameMode;

    BaseBoardInitializationManager _initializationManager;
    WordValidationManager _wordValidation{*this};
    WordValidatorTracker _validatorTracker{_wordValidation};
    LevelCompleteValidator _completion{*this, _initializationManager};
    WordsFinder _finder{*this};
    BoardDefinitions _definitions{*this};
    BoardCollectibles _collectibles{*this};
    BoardReveals _reveals{*this};
    BoardGains _gains;
    std::unique_ptr<BaseBoardAnimationManager> _animations;
    std::unique_ptr<BoardGenerator> _generator;
    std::unique_ptr<TimedHintManager> _timedHints;

    BoardResult _result = BoardResult::None;
    bool _isWinCounted = false;
    std::int64_t _paidPoints = 0;
    std::int64_t _trackedPoints = 0;
    int _wordsLanding = 0;
    bool _completingByPowerUp = false;
    bool _isWordOfPlayer = false;
    /// The latest bonus word: no earlier try of the level has found it.
    bool _isNewBonusWord = false;
    bool _isOfferingReplay = false;
    std::vector<Subscription> _subscriptions;
    RoutineHandle _playTime;
    RoutineGroup _levelRoutines; // last: its routines use all the rest
};

} // namespace Lexmoor
