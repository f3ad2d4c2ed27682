/*
 * Runs a trivia question on the normal word board, including questions that go on through several
 * gaps. Init prepares the panel and the gaps, OnLevelLoaded starts watching for a replaced
 * question, and OnNextQuestion moves the same board to its next gap. Each end goes through
 * ShowEndLevelPopup to DoEndLevel, sometimes after an interstitial, and from there to the next
 * question, the final popup or the offer of another try. Running out of time is a failure with a
 * flag set: the flag turns that end into the retry popup. The animation manager at the bottom
 * reveals the answer after a failure and can hold the tiles still while the player decides.
 */
#include "game/minigames/trivia/TriviaBoardController.h"

#include "game/board/combos/ComboController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/BoardGenerator.h"
#include "game/board/tiles/Tile.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/contracts/store/Offers.h"
#include "game/hud/TopBarView.h"
#include "game/minigames/trivia/TriviaFeature.h"
#include "game/minigames/trivia/TriviaPopups.h"
#include "game/minigames/trivia/TriviaQuestionsPanelController.h"
#include "game/model/player/PlayerModel.h"

#include "framework/dependency/Service.h"
#include "framework/ui/screens/Screens.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/ui/controls/Button.h"
#include "platform/Haptics.h"

namespace Lexmoor {
namespace {

// In seconds.
constexpr float kInterstitialPatience = 5;
// Failure timing: the hinted letters stand for 1 second, then the panel's answer for 3, so the
// sequence takes at least 4 seconds more.
constexpr float kBeforeAnswer = 1;
constexpr float kAnswerShown = 3;
constexpr float kColumnDelay = 0.01f;

} // namespace

TriviaBoardController::TriviaBoardController(HintManager& hintManager, BoardSceneController& boardSceneController)
    : NormalBoardController(hintManager, boardSceneController, false) {
    CurrentGameType = GameType::TRIVIA;
    SetAnimations(std::make_unique<TriviaBoardAnimationManager>(*this));
    // Drops the validators of the normal board first, so that the trivia one alone decides when a
    // question is complete.
    Completion().ClearValidators();
    Completion().RegisterValidator(std::make_shared<TriviaLevelCompleteValidator>(*this, *this));
}

TriviaBoardController& TriviaBoardController::Of(BaseBoardController& board) {
    return dynamic_cast<TriviaBoardController&>(board);
}

// Unchecked: the handlers given to Init must hold a TriviaLevelProvider.
TriviaLevelProvider& TriviaBoardController::Run() const {
    return static_cast<TriviaLevelProvider&>(*Handlers().LevelProvider);
}

TriviaQuestionsPanelController& TriviaBoardController::Panel() const { return *_panel; }

// The question itself, also while one of its later gaps is being played; LevelInPlay() tells which
// gap that is.
const TriviaLevelModel& TriviaBoardController::Question() const {
    return static_cast<const TriviaLevelModel&>(Level());
}

// _gap 0 is the question's own level and _gap n is _gaps[n - 1]. With two further gaps, _gap runs
// from 0 to 2, and going past that would read outside the vector.
const LevelModel& TriviaBoardController::LevelInPlay() const { return _gap == 0 ? Level() : *_gaps[_gap - 1]; }

bool TriviaBoardController::IsFillTheGaps() const { return Question().Kind.Type == TriviaType::FILL_THE_GAPS; }

bool TriviaBoardController::IsLastQuestion() const { return BoardScene().CurrentLevel() >= Run().LastLevel(); }

// --- A question ------------------------------------------------------------------------------------------------------

void TriviaBoardController::Init(BoardConfigData config, std::shared_ptr<LevelModel> level,
                                 std::shared_ptr<EventModeHandlers> handlers) {
    // The panel is made once and then serves the questions that follow on this board.
    if (!_panel)
        _panel = Resources::Require<Template>(TriviaQuestionsPanelController::kTemplate)
                     ->Instantiate(config.ModeLayer)
                     .Get<TriviaQuestionsPanelController>();
    // Starts again at the question's own level; a gap left over from the last question would make
    // LevelInPlay() point to the wrong rows.
    _gap = 0;
    _gaps.clear();
    // An id that FindGap can't resolve is skipped, which makes the chain of gaps shorter.
    for (const int id : static_cast<const TriviaLevelModel&>(*level).NextQuestions)
        if (auto gap = Service<TriviaFeature>().FindGap(id))
            _gaps.push_back(std::move(gap));

    // Reads level before the next line moves it away.
    _panel->SetRows(level->Rows);
    NormalBoardController::Init(std::move(config), std::move(level), std::move(handlers));
    Config.ComboController->SetCombosEnabled(false);
    TopBar().BonusWordsButton().Object().SetActive(false);
    TopBar().GetResourceContainer(ResourceType::CURRENT_LEVEL_TRAVEL_POINTS)->SetActive(false);
}

void TriviaBoardController::OnLevelLoaded() {
    NormalBoardController::OnLevelLoaded();
    // Forgets how the previous question ended.
    _questionResult = BoardResult::None;
    // Levels are counted from 0, so a last level of 9 means 10 questions.
    _panel->OnLevelLoaded(Question(), BoardScene().CurrentLevel(), Run().LastLevel() + 1);
    // Stops the watcher of the previous question, so that two of them never replay the level at
    // once.
    _following.Stop();
    _following = StartRoutine(FollowQuestion());
}

// Watches each frame for the run putting another level object in the current place, and replays to
// show it. It ends for good once a word is found or the question has a result, so a started
// question isn't pulled away by it.
Routine TriviaBoardController::FollowQuestion() {
    while (Result() == BoardResult::None && WordsFound.empty()) {
        const bool isReplaced = Run().Levels().at(static_cast<size_t>(BoardScene().CurrentLevel())).get() != &Level();
        // While the board is still entering, the replay is put off. The comparison is made again
        // in the next frame, so the replacement isn't lost.
        if (isReplaced && !BoardScene().IsEntering()) {
            BoardScene().ReplayCurrentLevel();
            co_return;
        }
        co_await NextFrame();
    }
}

void TriviaBoardController::RevealCorrectAnswer() { _panel->RevealCorrectAnswer(); }

void TriviaBoardController::OnNextQuestion() {
    Reveals().StopHints(); // their tiles go, and no letter switches the buttons on again
    BoardScene().SetButtonsInteractable(true);
    // Comes before the lines that ask for LevelInPlay(). The first call makes _gap 1, which plays
    // _gaps[0]; a further gap must exist when this is called.
    ++_gap;
    // The words found belong to the gap just solved and mustn't count for the next one.
    WordsFound.clear();
    InitLettersInput();
    _panel->SetRows(LevelInPlay().Rows);
    Generator().GenerateBoard();
    // Needs the new tiles, so it follows GenerateBoard().
    static_cast<TriviaBoardAnimationManager&>(Animations()).ShowNextGap();
    _panel->OnNextQuestion(*_gaps[_gap - 1]);
}

void TriviaBoardController::LevelWin() {
    if (Result() != BoardResult::None)
        return; // two words were the last
    NormalBoardController::LevelWin();
    Audio::Play("sfx_trivia_question_success");
}

void TriviaBoardController::FillGameTrackingInformation(AttrDic& gameData) const {
    static_cast<const QuestionTrackingHandler&>(*Handlers().LevelTrackingHandler).DescribeQuestion(*this, gameData);
}

// --- A question's end ------------------------------------------------------------------------------------------------

void TriviaBoardController::ShowEndLevelPopup(BoardResult result) {
    _questionResult = result;
    // Ads come only at the end of a run, and only after a win. A failure, or a question in the
    // middle, goes straight on.
    if (IsLastQuestion()) {
        Service<IInterstitialAdsManager>().OnLevelEnded(GetAdsSource());
        if (result == BoardResult::Success && TryPlayInterstitialAds(InterstitialAdSpot::Default)) {
            // From here either the ad's end or the timeout routine may finish the level.
            // DoEndLevel clears this flag, so whichever is second finds nothing to do.
            _awaitsInterstitial = true;
            StartRoutine(EndWithoutInterstitial());
            return;
        }
    }
    DoEndLevel(false);
}

/// For an interstitial that never comes. An offer that has come in its place is read first.
Routine TriviaBoardController::EndWithoutInterstitial() {
    // Waits at least once, then in further steps of 5 seconds while another screen is on top. An
    // offer opened at second 4 and closed at second 7 lets the level end at second 10.
    do
        co_await Seconds(kInterstitialPatience);
    while (UI::Screens().TopScreen() != &BoardScene().UiScreen());
    // An ad that is showing right now is left alone: OnVideoAdsStateUpdated ends the level when it
    // stops.
    if (_awaitsInterstitial && Service<IInterstitialAdsManager>().InterstitialAdState() != AdTypeState::Showing)
        DoEndLevel(false);
}

void TriviaBoardController::OnVideoAdsStateUpdated(AdTypeState oldState, AdTypeState) {
    if (oldState == AdTypeState::Showing && _awaitsInterstitial)
        DoEndLevel(true);
}

void TriviaBoardController::DoEndLevel(bool videoPlayed) {
    _awaitsInterstitial = false;
    // Reads and clears the flag in one go. The retry popup is shown once for this timeout, and the
    // next end is judged by its result.
    if (std::exchange(_hasRunOutOfTime, false))
        return ShowRetryPopup();
    const bool isWon = _questionResult == BoardResult::Success;
    // A win before the last question needs no popup. What passes this line is a failure on any
    // question or the win that finishes the run.
    if (isWon && !IsLastQuestion())
        return BoardScene().PlayNextLevel();

    // Names the base class on purpose: the override in this class would lead back here.
    NormalBoardController::ShowEndLevelPopup(_questionResult);
    _panel->Object().SetActive(false);
    // Offers follow only a finished run, and their spot depends on whether an ad has just been
    // played.
    if (isWon)
        BoardScene().TryAddExternalPopup([videoPlayed](ScreenCallback onCreated) {
            auto& offers = Service<IOfferPopupSpotManager>();
            return videoPlayed ? offers.OnAfterInterstitial(std::move(onCreated))
                               : offers.OnAfterLevel(std::move(onCreated));
        });
}

// --- Second tries ----------------------------------------------------------------------------------------------------

void TriviaBoardController::ShowReplayTimePopup(Callback<>, Callback<>) { StartRoutine(RunOutOfTime()); }

// Lets what is already under way finish before the question is failed, since a last word or letter
// may still win it.
Routine TriviaBoardController::RunOutOfTime() {
    SetLetterSelectorEnabled(false); // the word under the finger still counts
    // A tile that is marked but not yet revealed has a letter on its way.
    const auto awaitsLetter = [](const Ref<Tile>& tile) { return tile->MarkedForReveal && !tile->IsLetterRevealed(); };
    while (Config.LetterSelector->IsListening() || WordFoundAnimPlaying() ||
           std::ranges::any_of(TileList, awaitsLetter))
        co_await NextFrame();
    if (Result() == BoardResult::None)
        co_await ClosePopups();
    // Asked again because closing the popups can take several frames, in which the question may
    // have ended.
    if (Result() != BoardResult::None)
        co_return;
    Audio::Play("sfx_trivia_question_fail");
    if (Player().Settings.VibrationEnabled)
        Haptics::Play(HapticPattern::Failure);
    // Set before FailLevel(), as DoEndLevel reads it at the end of that failure to choose the
    // retry popup.
    _hasRunOutOfTime = true;
    _panel->AnimationsEnabled = false;
    // Keeps the tiles on the board behind the popup. The player's decision switches both kinds of
    // animation on again.
    static_cast<TriviaBoardAnimationManager&>(Animations()).AnimateTiles = false;
    FailLevel();
}

void TriviaBoardController::ShowRetryPopup() {
    using Decision = PayOrVideoPopupController::Decision;
    auto& trivia = Service<TriviaFeature>();
    const auto [resource, amount] = trivia.Run().CostContinue.FirstElement();

    TriviaPayOrVideoPopupController::TriviaConfig config;
    // Each paid try doubles the price: a cost of 10 becomes 10, 20, 40 for 0, 1 and 2 earlier
    // payments. A try won by video doesn't raise it.
    config.ResourceCost = {{resource, amount << _paidRetries}};
    config.TitleTid = "trivia_pay_or_video_title_2";
    config.DescriptionTid = "trivia_pay_or_video_description";
    config.TrackSubcategory = "trivia";
    config.BoardTrackingHelper = this;
    config.AdsSource = AdsSource::TriviaRetry;
    config.ForceDisableVideos = _hasWatchedRetryVideo;
    // The index counted from 0 is also the number of questions before this one: at index 3, three
    // have been passed.
    config.QuestionPassed = BoardScene().CurrentLevel();
    config.TotalQuestions = Run().LastLevel() + 1;
    config.DecisionCallback = Bind(this, [this, &trivia](Decision decision) {
        // Tracked first, while Question() is still the one that ran out of time.
        trivia.TrackTimeOut(Question(), EnumName(decision));
        auto& animations = static_cast<TriviaBoardAnimationManager&>(Animations());
        animations.AnimateTiles = true;
        _panel->AnimationsEnabled = true;
        _panel->OnRetryDecision();
        if (decision == Decision::Close)
            return animations.DoEndLevelFailure();
        if (decision == Decision::PayResource)
            ++_paidRetries;
        else
            _hasWatchedRetryVideo = true;
        // The order matters: the replay has to find the new question in the run.
        Run().ReplaceCurrentQuestion();
        BoardScene().ReplayCurrentLevel();
    });
    TriviaPayOrVideoPopupController::SpawnPopup(config);
}

// --- Its animations --------------------------------------------------------------------------------------------------

void TriviaBoardAnimationManager::ShowNextGap() {
    // Held in a member because the animation goes on after this method has returned.
    _gapEntry = std::make_unique<EnterLevelTileAnimationManager>(_board.LevelInPlay().Rows);
    // Subscribed before the animation starts, so that its completion can't be missed; the letters
    // stay locked until the tiles have appeared.
    _gapEntry->OnAnimationCompleted.Add(Bind(&_board, [this] { _board.SetLetterSelectorEnabled(true); }));
    _gapEntry->PlayTileAppearAnimation(kColumnDelay, _board.TileList,
                                       EnterLevelTileAnimationManager::AppearDirection::TopToBottom);
}

Routine TriviaBoardAnimationManager::LevelFailedSequence() {
    co_await LevelFailedAnimations();
    co_await _board.ClosePopups();
    // With the tiles held still after a timeout, the board isn't reset, but the failure is
    // reported all the same.
    if (AnimateTiles)
        OnMustReset();
    OnLevelFinishedAnimCompleted(BoardResult::Failure);
}

Routine TriviaBoardAnimationManager::LevelFailedAnimations() {
    co_await BaseBoardAnimationManager::LevelFailedAnimations();
    // If HintAllLetters returns false, the sequence ends here, without the waits and without the
    // answer on the panel.
    if (!_board.Reveals().HintAllLetters(_board.Config.LetterSelector->Object()))
        co_return;
    co_await Seconds(kBeforeAnswer);
    TriviaBoardController::Of(_board).RevealCorrectAnswer();
    co_await Seconds(kAnswerShown);
}

// Covers the other way the tiles could leave the board while the retry popup is open.
void TriviaBoardAnimationManager::PlayTileDisappearAnimation(const std::vector<Ref<Tile>>& tiles) const {
    if (AnimateTiles)
        BaseBoardAnimationManager::PlayTileDisappearAnimation(tiles);
}

} // namespace Lexmoor
