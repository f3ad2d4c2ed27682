/*
 * Runs a series of questions on one board controller, under a single countdown. Init is called for
 * each question and keeps the panel, the timer and the answers so far. OnAnswer notes the answer
 * and, after a delay, wins or fails the level; ShowEndLevelPopup then goes on to the next question
 * or closes the run. A timeout arrives through ShowReplayTimePopup. These paths meet in FinishRun,
 * which pays and saves only the first time.
 */
#include "game/minigames/quiz/BonusGameChoiceBoardController.h"

#include "game/board/combos/ComboController.h"
#include "game/board/level/TimeLeftController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/hud/TopBarView.h"
#include "game/minigames/quiz/BonusGameChoicePanels.h"
#include "game/minigames/quiz/BonusGameChoiceQuestions.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/ui/controls/Button.h"
#include "platform/Haptics.h"

namespace Lexmoor {
namespace {

// In seconds, for a look at the answer.
constexpr float kAnswerDelay = 1;
constexpr float kFailAnswerDelay = 2;

} // namespace

BonusGameChoiceBoardController::BonusGameChoiceBoardController(HintManager& hintManager,
                                                               BoardSceneController& boardSceneController)
    : NormalBoardController(hintManager, boardSceneController, false) {
    CurrentGameType = GameType::BONUS_GAME_CHOICE;
    SetAnimations(std::make_unique<BonusGameChoiceBoardAnimationManager>(*this));
}

// Throws std::bad_cast when the board is of another kind.
BonusGameChoiceBoardController& BonusGameChoiceBoardController::Of(BaseBoardController& board) {
    return dynamic_cast<BonusGameChoiceBoardController&>(board);
}

// The cast is unchecked: the handlers must carry a BonusGameChoiceLevelProvider, and SetLevel must
// have run.
const BonusGameChoiceLevelProvider& BonusGameChoiceBoardController::Run() const {
    return static_cast<const BonusGameChoiceLevelProvider&>(*Handlers().LevelProvider);
}

BonusGamePanelController& BonusGameChoiceBoardController::Panel() const { return *_panel; }

int BonusGameChoiceBoardController::LastQuestion() const { return Run().LastLevel(); }

bool BonusGameChoiceBoardController::IsLastQuestion() const { return BoardScene().CurrentLevel() >= LastQuestion(); }

void BonusGameChoiceBoardController::Init(BoardConfigData config, std::shared_ptr<LevelModel> level,
                                          std::shared_ptr<EventModeHandlers> handlers) {
    // Has to come first, as LastQuestion below may read the level provider from these handlers.
    SetLevel(std::move(config), std::move(level), std::move(handlers));
    Config.ComboController->SetCombosEnabled(false);
    Config.TopBarController->Object().SetActive(false);
    TopBar().HomeButton().Object().SetActive(true); // for the back key
    // Keeps the earlier answers when the next question comes; new entries are false, so an
    // unanswered question counts as not right.
    Answers.resize(LastQuestion() + 1);
    if (!_panel) {
        _panel = Resources::Require<Template>(PanelTemplate())
                     ->Instantiate(Config.ModeLayer)
                     .Get<BonusGamePanelController>();
        _panel->Init(BoardScene());
    }
    SetUpLevel();
    // Made once, so the countdown runs on across the questions instead of starting again with
    // each.
    if (!_runTimer) {
        _runTimer = InstantiateElement<TimeLeftController>(&_panel->TimerContainer(),
                                                           Resources::Require<Template>("board/parts/time_left"));
        _runTimer->OnBucketLoaded(*this, static_cast<int>(Run().Placement().Time));
    }
}

void BonusGameChoiceBoardController::OnLevelLoaded() {
    const auto& level = static_cast<const BonusGameChoiceLevelModel&>(Level());
    _panel->Get<BonusGameChoicePanelController>()->ShowQuestion(level, Run().LastLevel() + 1, *this);
}

void BonusGameChoiceBoardController::OnAnswer(bool isValid) {
    // Stored before FinishRun, which counts the right answers for the reward.
    Answers.at(BoardScene().CurrentLevel()) = isValid;
    // The last answer settles the run at once, before the delay. If the time ends while the answer
    // is still shown, ShowReplayTimePopup finds the run finished and does nothing.
    if (IsLastQuestion())
        FinishRun();
    Audio::Play(isValid ? "sfx_trivia_question_success" : "sfx_trivia_question_fail");
    if (!isValid && Player().Settings.VibrationEnabled)
        Haptics::Play(HapticPattern::Failure);
    _panel->Get<BonusGameChoicePanelController>()->RevealCorrectAnswer();
    StartRoutine(EndQuestion(isValid));
}

Routine BonusGameChoiceBoardController::EndQuestion(bool isValid) {
    co_await Seconds(isValid ? kAnswerDelay : kFailAnswerDelay);
    isValid ? LevelWin() : FailLevel();
}

// Reached from the last answer, from a timeout and from the end of a level, in whichever order
// they come; the flag lets only the first through.
void BonusGameChoiceBoardController::FinishRun() {
    if (std::exchange(_isFinished, true))
        return;
    auto& games = Service<IBonusGameFeature>();
    const BonusGameFlowData& flow = Run().FlowData;
    // When this is refused, _reward stays empty, but the run is still noted and saved below.
    if (games.TakeReward(flow)) {
        // The base is paid whatever the answers, and the bonus once for each right one: a base of
        // 10 and a bonus of 5 with three right answers give 25.
        ResourcePool sum = flow.Placement.BaseReward;
        for (const bool isRight : Answers)
            if (isRight)
                sum.Add(flow.Placement.BonusReward);
        _reward.emplace(sum, flow.Placement.RewardVisualsId, Handlers().LevelTrackingHandler->LevelType);
        Rewarder::GiveReward(&Player(), *_reward);
    }
    // Asks how far the run got, not how it was answered, so running out of time on the last
    // question counts as well.
    if (IsLastQuestion())
        games.OnPlacementCompletedToLastQuestion(flow);
    games.OnPlacementCompleted(flow);
    Service<IGameSaver>().SaveLocalGameInBackground(); // a run isn't resumed
}

// Before the last question the result doesn't matter: a wrong answer leads on to the next question
// just as a right one does.
void BonusGameChoiceBoardController::ShowEndLevelPopup(BoardResult result) {
    if (!_hasRunOutOfTime && !IsLastQuestion())
        return BoardScene().PlayNextLevel();
    // Does nothing if an answer or the timeout has already finished the run.
    FinishRun();
    _panel->Object().SetActive(false);
    NormalBoardController::ShowEndLevelPopup(result);
}

bool BonusGameChoiceBoardController::HasMissedTheDay() const {
    return _hasRunOutOfTime && !IsLastQuestion() && Run().FlowData.Type == BonusGameFeaturePlacementType::DAILY;
}

void BonusGameChoiceBoardController::ShowReplayTimePopup(Callback<>, Callback<>) {
    if (_isFinished)
        return; // only its last answer is still being shown
    // Stays set, so that ShowEndLevelPopup closes the run instead of starting another question.
    _hasRunOutOfTime = true;
    FinishRun();
    // The current question is already decided and its ending is under way, so no popup is needed;
    // ShowEndLevelPopup will see the flag.
    if (Result() != BoardResult::None)
        return;
    PushPopup<BonusGameChoiceTimeoutPopupController>(
        BonusGameChoiceTimeoutPopupController::kTemplate,
        Bind(this, [this](BonusGameChoiceTimeoutPopupController& popup) {
            // HasMissedTheDay relies on the flag set above. FailLevel is handed over as the
            // popup's callback, so the level isn't failed here.
            popup.Init(_runTimer->Object(), HasMissedTheDay(), Bind<&BonusGameChoiceBoardController::FailLevel>(this));
        }));
}

void BonusGameChoiceBoardAnimationManager::OnStartGame() {
    for (const Ref<Tile>& tile : _board.TileList)
        tile->ShowLetter();
    FinishEntry();
}

// Completion is reported only after the popups have closed, so that none of them lies over what
// follows.
Routine BonusGameChoiceBoardAnimationManager::End(BoardResult result) {
    co_await NextFrame();
    co_await _board.ClosePopups();
    OnLevelFinishedAnimCompleted(result);
}

} // namespace Lexmoor
