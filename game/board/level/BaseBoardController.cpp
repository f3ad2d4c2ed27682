/*
 * Carries one level from setup through play to its payout and saving. SetLevel supplies the
 * configuration, level and handlers that CommonInit and StartGame rely on; a win, a loss or a quit
 * then goes through EndPlay, and Close settles what is left. `_result` is the shared switch: while
 * it is None the level is being played, and LevelWin and FailLevel do nothing once it is set.
 * Settle can run several times for the same level, since the win is counted once and points are
 * paid as a total.
 */
#include "game/board/level/BaseBoardController.h"

#include "game/board/collectibles/ICollectible.h"
#include "game/board/hints/HintManager.h"
#include "game/board/level/BoardStrategies.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/level/IReplayPopup.h"
#include "game/board/messages/MessageSystemController.h"
#include "game/board/screen/BoardAnimations.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/BoardGenerator.h"
#include "game/board/tiles/Tile.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/features/Features.h"
#include "game/contracts/social/Social.h"
#include "game/contracts/store/Offers.h"
#include "game/hud/TopBarView.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/offers/OfferRecords.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/modes/EventModeHandlers.h"
#include "game/modes/GameFlowHelper.h"
#include "game/tracking/Categories.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/utils/Format.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/device/LMBreadcrumbsManager.h"
#include "framework/ui/screens/Screens.h"

#include "engine/audio/Audio.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {

// What differs between the offers after a bomb and after the time has run out. Extra is the amount
// of tries or seconds as the popup shows it.
struct BaseBoardController::ReplayOffer {
    std::int64_t Gold;
    std::string TitleTid;
    std::string Extra;
    AdsSource Source;
    std::string TrackSubcategory;
};

BaseBoardController::BaseBoardController(HintManager& hintManager, BoardSceneController& boardSceneController)
    : _scene(boardSceneController), _hints(hintManager), _player(Service<PlayerModel>()),
      _globals(Service<ConfigModel>()) {
    SetAnimations(std::make_unique<BaseBoardAnimationManager>(*this));
    _hints.SetBaseBoardController(*this);
    _wordValidation.OnWordValidated.Add(Bind<&BaseBoardController::OnWordValidated>(this));
    // These two sources are held as subscriptions so that Close can end them before the board
    // itself is gone.
    _subscriptions.push_back(_player.Resources().Modified.Subscribe(Bind<&BaseBoardController::SaveLevelPoints>(this)));
    _subscriptions.push_back(Service<IInterstitialAdsManager>().OnVideoAdsStateUpdate.Subscribe(
        Bind<&BaseBoardController::OnVideoAdsStateUpdated>(this)));
}

BaseBoardController::~BaseBoardController() = default;

TopBarView& BaseBoardController::TopBar() const { return _scene.TopBar(); }

void BaseBoardController::SetLetterSelectorEnabled(bool isEnabled) const {
    const bool isHeld = _scene.IsInputHeld();
    // A request to enable is granted just while the level is undecided and the scene doesn't hold
    // the input, so late callers can't open the wheel after an ending.
    Config.LetterSelector->SetInputEnabled(isEnabled && _result == BoardResult::None && !isHeld);
    Config.LetterSelector->ShowHeld(isHeld);
}

void BaseBoardController::SetAnimations(std::unique_ptr<BaseBoardAnimationManager> animations) {
    // The old manager has to leave the initialization list before the assignment below destroys
    // it.
    if (_animations)
        _initializationManager.RemoveOnInitializedManager(*_animations);
    _animations = std::move(animations);
    _animations->OnMustReset.Add(Bind<&BaseBoardController::Reset>(this));
}

// Setting up.

void BaseBoardController::SetLevel(BoardConfigData config, std::shared_ptr<LevelModel> level,
                                   std::shared_ptr<EventModeHandlers> handlers) {
    // Routines and tiles of the previous level go first, while Config and the handlers still
    // belong to it.
    _animations->StopAllControlledRoutines();
    Reset();
    Config = std::move(config);
    _level = std::move(level);
    _handlers = std::move(handlers);
    _result = BoardResult::None;
    _isWinCounted = false;
    // The new level has paid and tracked nothing yet. Old totals would be subtracted from its
    // first payment.
    _paidPoints = _trackedPoints = 0;
    _isOfferingReplay = false; // an offer that the last word has overtaken
}

void BaseBoardController::CommonInit() {
    // The generator is made for the first level and kept for those that follow.
    if (!_generator)
        _generator = InitBoardGenerator();
    InitGameMode();
    GameFlowHelper::HandleLevelBackButton(TopBar().HomeButton().Object(), _player);
    _initializationManager.Initialize([this] { SetUpBoard(); });
    UpdateSavedLevelData();
    _validatorTracker.SetSavedLevelModel(SavedLevelData());
    // A new manager for each level starts its interval from the full length and subscribes by
    // itself when the mode and level type allow it.
    _timedHints = std::make_unique<TimedHintManager>([this] { _reveals.GiveHintTile(); }, _scene.OnSceneUpdate,
                                                     _globals.GetGlobal<AttrDic>("timed_hint_interval"),
                                                     _level->SharedData->Type, _gameMode->IsTimedHintAllowed());
    Service<ILinkingManager>().TryLinking();
}

void BaseBoardController::InitGameMode() {
    // The old mode stops before its successor is created, as both work on this board.
    if (_gameMode)
        _gameMode->Stop();
    _gameMode = _handlers->GameModeFactory->CreateGameModeManager(*_level, *this);
    if (!_gameMode)
        throw InvalidOperationException("No game mode plays a level of the type " +
                                        EnumName(std::exchange(_level, {})->SharedData->Type) + ".");
}

void BaseBoardController::SetUpBoard() {
    WordsFound.clear();
    ReplacementsWordsFound.clear();
    BonusWordsList.clear();
    _definitions.SetDefinitionBoosterWords({});
    Config.CollectibleSpawner->Init(*this);
    InitLettersInput();

    Button& dictionaryButton = TopBar().DictionaryButton();
    // This runs for each level on the same top bar. Without the removal, one click would open the
    // dictionary once per level played.
    dictionaryButton.clicked.RemoveAll();
    dictionaryButton.clicked.Add(Bind(this, [this] { _definitions.OpenFromTopBar(); }));
    TopBar().MakeDictionaryDisappear(true);

    _generator->GenerateBoard();
    OnEnterLevel();
}

std::unique_ptr<BoardGenerator> BaseBoardController::InitBoardGenerator() {
    return std::make_unique<BoardGenerator>(*this);
}

void BaseBoardController::InitLettersInput() {
    // A level without letters leaves the wheel as it was.
    if (!LevelInPlay().Letters.empty())
        Config.LetterSelector->Init(LevelInPlay(), *this);
}

void BaseBoardController::OnLevelLoaded() {
    TryLoadInterstitialVideo();
    _handlers->BoardModifier->UpdateLevelNumber(TopBar(), _level->Level);
}

// Playing.

void BaseBoardController::StartGame() {
    // They stay blocked until OnEnterAnimationFinished.
    _scene.SetButtonsInteractable(false);
    _initializationManager.StartGame();
    StartGameCustom();
    if (_scene.IsExternalPopupDue())
        StartRoutine(PlayAdvertAfterPopup());
    else
        TryPlayAutoInterstitialAds(InterstitialAdSpot::EndLevelAfter);
    // A count left from an earlier start would add its own seconds.
    _playTime.Stop();
    _playTime = StartRoutine(CountPlayTime());
    TrackLevelStart();
    Service<AdminPanel::ILMBreadcrumbsManager>().TrackFreeMemory(
        Format("LevelStart - {0} Level {1}", CurrentGameType, _level->Level));
}

/// Who has watched a video there gets no other one right after it.
Routine BaseBoardController::PlayAdvertAfterPopup() const {
    bool hasWatched = false;
    co_await Until([this, &hasWatched] {
        // Gathered at each check, since the video may be over and its state idle again by the time
        // the popup has gone.
        hasWatched |= Videos().RewardedAdsState() != IRewardedAdsManager::RewardState::IDLE;
        return !_scene.IsExternalPopupDue();
    });
    if (!hasWatched)
        TryPlayAutoInterstitialAds(InterstitialAdSpot::EndLevelAfter);
}

Routine BaseBoardController::CountPlayTime() {
    // Goes on from the saved time in whole seconds. With 95 saved, 10.7 more seconds of play make
    // 105; the begun second is lost.
    TimePlayed = SavedLevelData() ? SavedLevelData()->TimePlayed : 0;
    while (_result == BoardResult::None) {
        co_await Seconds(1);
        ++TimePlayed;
        if (const auto saved = SavedLevelData())
            saved->TimePlayed = TimePlayed;
    }
}

void BaseBoardController::OnEnterAnimationFinished() {
    _scene.SetButtonsInteractable(true);
    TryStartCompleteLevel();
    EnterAnimationFinished();
}

void BaseBoardController::TryStartCompleteLevel() {
    // Words whose tiles all show are validated before the check, so that a board with nothing left
    // to find can be won on entering.
    ValidateFilledWords();
    if (WordFoundAnimPlaying())
        return; // it goes on when they have landed
    if (_completion.CheckLevelCompleted())
        LevelWin();
    else
        HighlightLastWord();
}

bool BaseBoardController::SuperHintPowerUp(SceneObject& origin) {
    // The count is unsigned in HintLetters, where a negative setting would turn into a huge
    // number.
    return _reveals.HintLetters(origin, std::max(0, _globals.GetGlobal<int>("super_hint_max_letter")));
}

void BaseBoardController::ShowMessage(const std::string& msgKey, const Color& backgroundColor, float appearTime,
                                      const std::vector<std::string>& localizationParams) const {
    Config.MessageSystemController->Animate(msgKey, localizationParams, backgroundColor, appearTime);
}

// Ending.

void BaseBoardController::LevelWin() {
    if (_result != BoardResult::None)
        return;
    // Comes first, so that anything the steps below set off already finds the level decided and
    // can't end it a second time.
    EndPlay(BoardResult::Success);
    _reveals.StopHints();
    BroadcastBoardResult(BoardResult::Success);
    OnLevelSuccessBeforeAnimations();
    StartRoutine(SaveWin());
    _gameMode->LaunchEndLevelSuccess(Bind<&BaseBoardAnimationManager::DoEndLevelSuccess>(_animations.get()));
}

/// A saved level that has all its words is won again on entering, with all that its end popup gives.
Routine BaseBoardController::SaveWin() {
    co_await _animations->WaitForBoardAnimations();
    // The result is already Success here, so Settle treats the level as won. The game is saved
    // afterwards, to include what Settle has changed.
    Settle();
    Service<IGameSaver>().SaveLocalGameInBackground();
}

void BaseBoardController::FailLevel() {
    if (_result != BoardResult::None)
        return;
    EndPlay(BoardResult::Failure);
    _reveals.StopHints();
    BroadcastBoardResult(BoardResult::Failure);
    OnLevelFailedBeforeAnimations();
    // EndPlay has set Failure before this, which makes WritableSave return null, so nothing is
    // written into the deleted save later.
    _scene.DeleteSavedLevel();
    _animations->DoEndLevelFailure();
}

void BaseBoardController::QuitLevel(bool playerDriven, Callback<> onQuitLevel) {
    _gameMode->QuitLevel(playerDriven, Bind(this, [this, onQuitLevel] {
                             Settle(); // the last letters may be on their way: then the level is won
                             // Settle must come before this: it asks whether the board is solved
                             // just while the result is None, and Quit would hide such a win. A
                             // result that is already set is kept.
                             EndPlay(_result == BoardResult::None ? BoardResult::Quit : _result);
                             _animations->StopAllControlledRoutines();
                             onQuitLevel();
                         }));
}

void BaseBoardController::EndPlay(BoardResult result) {
    // Set before the wheel is disabled, so that a later request to enable it is refused too.
    _result = result;
    _playTime.Stop();
    if (_timedHints)
        _timedHints->UnscheduleUpdate();
    SetLetterSelectorEnabled(false);
    Config.LetterSelector->DropSwipe(); // half a word is no mistake
}

void BaseBoardController::BroadcastBoardResult(BoardResult result) {
    for (auto* listener : FindServices<IBoardResultListener>())
        listener->OnBoardResult(*this, result, _validatorTracker);
}

void BaseBoardController::Reset() {
    _levelRoutines.StopAll();
    // The list is empty before the first tile is destroyed. WritableSave then returns null, which
    // keeps a half-cleared board out of the save. Tiles that are already gone are skipped.
    for (const Ref<Tile>& tile : std::exchange(TileList, {}))
        if (tile)
            tile->Object().Destroy();
    TileBoard.clear();
}

Routine BaseBoardController::ClosePopups() {
    // Tried again each frame until the way back to this scene succeeds, or given up when the scene
    // is leaving. The collectibles are cleared in both cases.
    while (!_scene.IsLeaving()) {
        // The player may have opened another board while the last letters were on their way.
        if (!_scene.HasBoardAbove() && !UI::Screens().UpdatingStack()) {
            CloseLevelPopups();
            if (Service<BackButtonManager>().ReturnTo(&_scene))
                break;
        }
        co_await NextFrame();
    }
    Config.CollectibleSpawner->ClearCollectibles();
}

void BaseBoardController::CloseLevelPopups() const {
    for (UI::UIScreen* screen : UI::Screens().ScreenStack()) {
        // The walk ends at the board's own screen, so screens further along the stack stay open.
        if (screen == &_scene.UiScreen())
            return;
        if (screen->Get<ILevelPopup>())
            UI::Screens().Hide(screen, true, true);
    }
}

void BaseBoardController::ShowEndLevelPopup(BoardResult result) {
    _handlers->EndLevelPopupHandler->ShowPopup(*this, Config, result);
}

void BaseBoardController::ConfigureEndLevelPopup(IWonLevelPopup& endLevelPopup) {
    endLevelPopup.Init(*this);
    // Takes back what Settle has paid: after 120 points, the player's total drops by 120 until
    // they are paid again. The tracked amount stays, so they aren't reported twice.
    PayPoints(0); // the popup counts them up
    SaveLevelCompleted();
}

void BaseBoardController::SaveLevelCompleted() {
    // Both Settle and the end popup come here, in either order; the first one counts the win and
    // fills the bank.
    if (std::exchange(_isWinCounted, true))
        return;
    _handlers->OnLevelCompleted(*_level);
    FillPiggyBank();
}

/// Daily puzzles, duels and games in between bring nothing: their ends don't show the bank.
void BaseBoardController::FillPiggyBank() const {
    const bool isLevel = CurrentGameType == GameType::SAGA_MAP || CurrentGameType == GameType::SAGA_MAP_INFINITE;
    // The bank may not exist. Words on the board and bonus words count alike.
    if (auto* bank = FindService<IPiggyBank>(); bank && isLevel && _gameMode->IsPiggyContributionAllowed())
        bank->FillBankWithWords(_validatorTracker.GetValidatedWordsWithResult(WordValidationResult::InBoard) +
                                _validatorTracker.GetValidatedWordsWithResult(WordValidationResult::InBonus));
}

void BaseBoardController::Settle() {
    _collectibles.CollectClaimedPrizes();
    // Also true for a board whose last letters show but whose win hasn't been declared yet. It is
    // decided before the steps below change words and gains.
    const bool isWon = _result == BoardResult::Success || (_result == BoardResult::None && IsSolved());
    const bool winCounts = isWon && _handlers->EndLevelSaveHandler->CountsWithNextSave();
    if (winCounts)
        ValidateFilledWords(); // no later visit finds them
    _gains.Settle();
    // Saved after the validation and the gains, so that the save holds their outcome.
    UpdateSavedLevelData();
    if (winCounts) {
        SaveLevelCompleted();
        // The full total is passed each time. If SaveWin has paid 120 and Close comes here with
        // 120 again, nothing is added.
        PayPoints(LevelPoints());
    }
}

std::int64_t BaseBoardController::LevelPoints() const {
    // If the scene keeps a total for this board, that one is valid instead of the resource.
    // AddLevelPoints makes the same choice, so reading and adding agree.
    const std::int64_t* kept = _scene.PointsKeptAbove();
    return kept ? *kept : _player.Resources().Get(ResourceType::CURRENT_LEVEL_TRAVEL_POINTS);
}

void BaseBoardController::AddLevelPoints(std::int64_t points) {
    if (std::int64_t* kept = _scene.PointsKeptAbove()) {
        *kept += points;
        // The kept total isn't a resource, so changing it doesn't raise the Modified event that
        // otherwise leads to SaveLevelPoints.
        SaveLevelPoints();
    } else {
        LXResourcesUtils::ModifyResourceUntracked(_player, ResourceType::CURRENT_LEVEL_TRAVEL_POINTS, points);
    }
}

void BaseBoardController::PayPoints(std::int64_t points) {
    // `points` is the level's total, not an addition. Paying 100 and then 130 adds 30 the second
    // time, and paying 0 afterwards takes 130 back.
    const std::int64_t paidBefore = std::exchange(_paidPoints, points);
    LXResourcesUtils::ModifyResourceUntracked(_player, ResourceType::TRAVEL_POINTS, points - paidBefore);
    TrackPoints(points);
}

void BaseBoardController::TrackPoints(std::int64_t points) {
    // Just a new highest total is reported. For payments of 100, 0 and 130 the tracking gets 100,
    // nothing, and 30.
    if (points <= _trackedPoints)
        return;
    Service<TrackingManager>().EconomyTrackWithoutModifyResources(ResourceType::TRAVEL_POINTS,
                                                                  points - std::exchange(_trackedPoints, points), this,
                                                                  Tracking::CategoryMap, {}, {});
}

bool BaseBoardController::IsSolved() const {
    // With no words or tiles the search below would find nothing hidden and call an empty board
    // solved.
    const bool isThere = !TileList.empty() && !_level->Words().empty();
    return isThere && std::ranges::none_of(OpenWords(), [this](const WordData* word) {
               return std::ranges::any_of(GetWordTiles(*word), &Tile::IsHidden);
           });
}

void BaseBoardController::Close() {
    // Runs while the result may still be None, so that a board solved at the last moment is paid
    // as a win and not closed as a quit.
    Settle();
    if (_result == BoardResult::None)
        _result = BoardResult::Quit;
    // Dropped before the points are taken off below, so that this change doesn't reach
    // SaveLevelPoints and lower the saved total.
    _subscriptions.clear();
    _timedHints.reset();
    _levelRoutines.StopAll();
    OnClose();
    if (_gameMode)
        _gameMode->Stop();
    // With another board above, the resource isn't this level's to reduce. Otherwise a paid total
    // of 120 lowers the level's points by 120, and `_paidPoints` returns to 0.
    if (!_scene.HasBoardAbove()) // what the win has paid is owed no more
        LXResourcesUtils::ModifyResourceUntracked(_player, ResourceType::CURRENT_LEVEL_TRAVEL_POINTS,
                                                  -std::exchange(_paidPoints, 0));
}

// Saving.

std::shared_ptr<SavedLevelModel> BaseBoardController::WritableSave() const {
    // The save of a lost level has been emptied, and stays so.
    const bool isWritable =
        !TileList.empty() && _result != BoardResult::Failure && _handlers->SaveLevelHander->CanSaveLoadLevel();
    // May be null even when writing is allowed; the functions that write test for it and then skip
    // the saving.
    return isWritable ? SavedLevelData() : nullptr;
}

SavedTiles BaseBoardController::TilesToSave() const {
    SavedTiles tiles;
    for (const auto& row : TileBoard)
        tiles.emplace_back(row.begin(), row.end());
    return tiles;
}

void BaseBoardController::UpdateSavedLevelData() {
    if (const auto saved = WritableSave()) {
        // Tiles, bonus words and booster words are replaced as a whole. Found words are added one
        // by one in the two functions below.
        saved->UpdateBoardState(TilesToSave());
        saved->BonusWordsFound = BonusWordsList;
        saved->DefinitionBoosterWords = _definitions.DefinitionBoosterWords();
    }
}

void BaseBoardController::UpdateSavedLevelDataWithWord(const std::string& word) {
    if (const auto saved = WritableSave())
        saved->WordsFound.push_back(word);
}

void BaseBoardController::UpdateSavedLevelDataWithReplacementWord(const std::string& word,
                                                                  const std::string& replacedWord) {
    if (const auto saved = WritableSave())
        saved->ReplacementsWordsFound[word] = replacedWord;
}

void BaseBoardController::SaveLevelPoints() {
    if (const auto saved = WritableSave()) {
        saved->TravelPoints = LevelPoints();
        // Derived from the points just saved, so that both values in the save belong together.
        saved->Stars = StarsFor(saved->TravelPoints);
    }
}

void BaseBoardController::Resume(const std::function<std::shared_ptr<SavedLevelModel>(const SavedTiles&)>& load) {
    // What is lifted here is held during the load and goes back with the loaded save, so Restore
    // has to follow `load`.
    auto lifted = _collectibles.Lift();
    const std::shared_ptr<SavedLevelModel> savedLevel = load(TilesToSave());
    _collectibles.Restore(*savedLevel, std::move(lifted));
    BonusWordsList = savedLevel->BonusWordsFound;
    // Must run before the list is cleared for a fresh start, or the unwon board would miss the
    // words.
    if (UnwonBoard* board = _handlers->FindUnwonBoard(*_level))
        for (const std::string& word : BonusWordsList)
            board->AddBonusWord(word); // earlier versions note them only in the saved level
    if (savedLevel->FreshStart)        // and keep them there when it is lost
        BonusWordsList.clear();
    _definitions.SetDefinitionBoosterWords(savedLevel->DefinitionBoosterWords);
}

// Second chances.

void BaseBoardController::ShowReplayBombPopup(Callback<> noPressed, Callback<> yesPressed) {
    ShowReplayPopup({_globals.GetGlobal<std::int64_t>("replay_level_gold_cost"), "replay_popup_title",
                     _globals.GetGlobal<std::string>("replay_level_extra_tries"), AdsSource::GameplayBombReset,
                     "bomb_level"},
                    std::move(noPressed), std::move(yesPressed));
}

void BaseBoardController::ShowReplayTimePopup(Callback<> noPressed, Callback<> yesPressed) {
    StartRoutine(OfferTime(std::move(noPressed), std::move(yesPressed)));
}

/// The word under the finger still counts, and may win the level.
Routine BaseBoardController::OfferTime(Callback<> noPressed, Callback<> yesPressed) {
    SetLetterSelectorEnabled(false);
    // Waits for the finger, the flying letters, held input and an earlier offer. If a word wins
    // the level meanwhile, ShowReplayPopup sees the result and shows nothing.
    co_await Until([this] {
        return !Config.LetterSelector->IsListening() && !WordFoundAnimPlaying() && !_scene.IsInputHeld() &&
               !_isOfferingReplay;
    });
    ShowReplayPopup({_globals.GetGlobal<std::int64_t>("replay_time_level_gold_cost"), "replay_popup_time_title",
                     std::to_string(TimeAfterReplaying()), AdsSource::GameplayTimeReset, "time_level"},
                    std::move(noPressed), [this, yesPressed] {
                        // The wheel opens before the caller goes on, unless the player is picking
                        // a letter.
                        SetLetterSelectorEnabled(!_scene.IsPicking());
                        yesPressed();
                    });
}

std::int64_t BaseBoardController::TimeAfterReplaying() const {
    const int extraTime = _gameMode->GetExtraTimeAfterReplaying();
    // The mode's extra time comes first: with 30 extra on a level of 120 seconds the offer is 30,
    // and with 0 it is the full 120.
    return extraTime > 0 ? extraTime : _level->Time();
}

void BaseBoardController::ShowReplayPopup(const ReplayOffer& offer, Callback<> noPressed, Callback<> yesPressed) {
    using Decision = PayOrVideoPopupController::Decision;
    // One offer at a time, and none after an ending. Neither callback is called then.
    if (_isOfferingReplay || _result != BoardResult::None)
        return;
    _isOfferingReplay = true;
    if (_timedHints)
        _timedHints->UnscheduleUpdate();
    TopBar().HomeButton().Object().SetActive(false);

    PayOrVideoPopupController::Config config;
    config.ResourceCost = {ResourceType::GOLD, offer.Gold};
    config.TitleTid = config.DescriptionTid = offer.TitleTid;
    config.TrackSubcategory = offer.TrackSubcategory;
    config.BoardTrackingHelper = this;
    config.AdsSource = offer.Source;
    config.DecisionCallback = Bind(this, [this, noPressed, yesPressed](Decision decision) {
        // Cleared before the callbacks, which may lead to another offer.
        _isOfferingReplay = false;
        GameFlowHelper::HandleLevelBackButton(TopBar().HomeButton().Object(), _player);
        // The sound of defeat is left out just when the player pays with gold; it also plays for
        // the video.
        if (decision != Decision::PayResource)
            Audio::Play("sfx_stinger_game_lost");
        // After a refusal the timed hints stay unscheduled, since the level isn't played on.
        if (decision == Decision::Close)
            return noPressed();
        if (_timedHints)
            _timedHints->ScheduleUpdate();
        yesPressed();
    });
    // The settings and the extra text are copied, because `offer` may be gone when the popup is
    // created.
    PushPopup<IReplayPopup>(IReplayPopup::kTemplate, Bind(this, [config, extra = offer.Extra](IReplayPopup& popup) {
                                popup.InitReplay(config, extra);
                            }));
}

// Adverts.

bool BaseBoardController::TryPlayInterstitialAds(InterstitialAdSpot spot) const {
    return Service<IInterstitialAdsManager>().PlayVideo(GetAdsSource(), spot,
                                                        Bind<&BoardSceneController::OnPopupCreated>(&_scene));
}

bool BaseBoardController::TryPlayAutoInterstitialAds(InterstitialAdSpot spot) const {
    // The mode is asked first; when it refuses, no video is requested.
    return _gameMode->AutoPlayInterstitialVideoAllowed() && TryPlayInterstitialAds(spot);
}

void BaseBoardController::TryLoadInterstitialVideo() {
    // Loaded ahead for the end of the level. With a limit of 3, a level with 3 words left loads
    // now and one with 4 doesn't.
    if (RemainingWords() <=
        Service<IAdsGlobals>().GetAdsGlobal("interstitial_remaining_words_loading").AsValue().ToInt())
        Service<IInterstitialAdsManager>().LoadVideo(GetAdsSource());
}

void BaseBoardController::OnVideoAdsStateUpdated(AdTypeState oldState, AdTypeState) {
    // Leaving the Showing state means that an advert has just ended; other changes don't matter
    // here.
    if (oldState != AdTypeState::Showing || _scene.HasBoardAbove()) // that board counts the advert
        return;
    bool isCounted = false;
    _scene.TryAddExternalPopup([&isCounted](ScreenCallback onCreated) {
        // Set when the scene accepts the popup and runs this callback. It decides between the two
        // ways of counting, so that one advert isn't counted twice.
        isCounted = true;
        return Service<IOfferPopupSpotManager>().OnAfterInterstitial(std::move(onCreated));
    });
    if (!isCounted) // there is no room for an offer, as in a lesson
        Service<OfferPopupSpotPlayerData>().CountInterstitial();
}

} // namespace Lexmoor
