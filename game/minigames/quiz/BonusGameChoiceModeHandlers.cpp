/*
 * Sets up a bonus game as a level mode: the handlers built here supply the levels, background,
 * tracking and end popup, while the mode manager answers for time limits and quitting. One flow
 * value feeds them: its type picks the tracking category, and its placement gives the levels, the
 * background and the gold bonus. When a run ends, the popup handler reads the quiz board and
 * either leaves at once or shows the reward first; both ways end in the same scene quit.
 */
#include "game/minigames/quiz/BonusGameChoiceModeHandlers.h"

#include "game/board/screen/BoardBackgroundLoader.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/minigames/quiz/BonusGameChoiceBoardController.h"
#include "game/minigames/quiz/BonusGameChoiceQuestions.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/tracking/Categories.h"
#include "game/ui/popups/ConfirmationPopupController.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {

// FlowData is filled before the body runs, so Placement() already reads the stored copy and not
// the moved-from argument. An id that finds no content adds no level, so a run can be shorter than
// its id list, or even empty.
BonusGameChoiceLevelProvider::BonusGameChoiceLevelProvider(BonusGameFlowData flow) : FlowData(std::move(flow)) {
    const bool isWordSearch = Placement().LevelType == LevelType::RIDOZUD;
    for (const int id : Placement().QuestionIds) {
        if (isWordSearch) {
            if (auto level = Service<IBonusGameFeature>().FindWordSearch(id))
                _levels.push_back(std::move(level));
        } else if (auto question = Service<BonusGameChoiceQuestionModelCollection>().TryGetQuestion(id)) {
            // The position follows the last level already held, not the index in QuestionIds. With
            // ids 7, 8 and 9 where 8 is absent, question 9 comes directly after question 7 and the
            // numbering has no hole.
            _levels.push_back(std::make_shared<BonusGameChoiceLevelModel>(*std::move(question), LastLevel() + 1));
        }
    }
}

BonusGameChoiceModeHandlers::BonusGameChoiceModeHandlers(BonusGameFlowData flow) {
    EndLevelPopupHandler = std::make_shared<BonusGameChoiceEndLevelPopupHandler>();
    // Reads flow.Type while flow is still whole. The level provider takes flow by move, so it has
    // to come last.
    LevelTrackingHandler =
        std::make_shared<BonusGameChoiceLevelTrackingHandler>(flow.Type == BonusGameFeaturePlacementType::DAILY);
    BoardModifier = std::make_shared<BonusGameChoiceBoardModifier>();
    LevelProvider = std::make_shared<BonusGameChoiceLevelProvider>(std::move(flow));
}

// --- Rules -----------------------------------------------------------------------------------------------------------

int BonusGameChoiceModeManager::TimeLeftRedSeconds() const { return Service<IBonusGameFeature>().TimeLeftRedSeconds(); }

int BonusGameChoiceModeManager::TimeLeftWarningSfxSeconds() const {
    return Service<IBonusGameFeature>().TimeLeftWarningSfxSeconds();
}

void BonusGameChoiceModeManager::QuitLevel(bool playerDriven, Callback<> onQuitLevel) {
    // Shared by both ways out, so that the end of the level is tracked before onQuitLevel hands
    // control back to the caller.
    const Callback<> quit = Bind(&_board, [&board = _board, onQuitLevel] {
        ForceEndLevelTrack(board);
        onQuitLevel();
    });
    // A quit that the player didn't ask for can't be refused, so it skips the question.
    if (!playerDriven)
        return quit();
    const bool isDaily =
        BonusGameChoiceBoardController::Of(_board).Run().FlowData.Type == BonusGameFeaturePlacementType::DAILY;
    // The popup's confirming button means staying: its callback is empty and the game just goes
    // on. Leaving is the rejecting button, which is why quit is passed there.
    ConfirmationPopupRedQuitButton::SpawnPopup([quit, isDaily](ConfirmationPopupRedQuitButton& popup) {
        popup
            .SetTitleAndDescription("grammar_exit_confirmation_title", isDaily
                                                                           ? "daily_challenge_exit_confirmation_desc"
                                                                           : "grammar_exit_confirmation_desc")
            .SetConfirmationCallbackAndButton({}, "bingo_keep_playing_button")
            .SetRejectionCallbackAndButton(quit, "bingo_quit_button");
    });
}

// --- The board's strategies ------------------------------------------------------------------------------------------

void BonusGameChoiceBoardModifier::LoadBackground(BoardSceneController& boardScene, bool,
                                                  EventModeHandlers& eventModeHandlers) {
    // The cast is unchecked. It holds because BonusGameChoiceModeHandlers installs this modifier
    // together with a BonusGameChoiceLevelProvider; another provider would make it undefined
    // behaviour.
    const auto& run = static_cast<const BonusGameChoiceLevelProvider&>(*eventModeHandlers.LevelProvider);
    boardScene.BackgroundLoader().LoadLevelBackground(run.Placement().Level);
    // Has to follow the load, as it keeps the texture that the loader then holds.
    LevelBackground = boardScene.BackgroundLoader().LoadedTexture();
}

void BonusGameChoiceEndLevelPopupHandler::ShowPopup(BaseBoardController& board, const BoardConfigData&, BoardResult) {
    const auto& quiz = BonusGameChoiceBoardController::Of(board);
    const Callback<> leave = Bind(&board, [&board] { board.BoardScene().QuitLevel(false, false); });
    if (!quiz.Reward())
        return leave();
    // Works on a copy, so the texts and callback added for the popup don't end up in the quiz's
    // own reward. A missed day changes only the title and description; the reward is still shown.
    RewardsAnimationConfig config = *quiz.Reward();
    config.TidTitle = quiz.HasMissedTheDay() ? "bonus_game_time_up" : "grammar_reward_title";
    config.TidDescription = quiz.HasMissedTheDay() ? "daily_challenge_time_up_desc" : "grammar_reward_desc";
    config.BonusGameAnswers = quiz.Answers;
    config.BonusReward = quiz.Run().Placement().BonusReward.Get(ResourceType::GOLD);
    config.DoubleRewardConfig = {AdsSource::DoubleRewardBonusGameChoice};
    // Leaving hangs on the popup's close, so the board stays until the player has seen the reward.
    config.OnClose = leave;
    Service<IRewardsAnimationManager>().ShowReward(config);
}

BonusGameChoiceLevelTrackingHandler::BonusGameChoiceLevelTrackingHandler(bool daily)
    : QuestionTrackingHandler(daily ? Tracking::CategoryDailyGrammar : Tracking::CategoryBonusGameChoice) {}

// Adds nothing for a level of another type. A word search run uses this same handler, and its
// levels have no choice question to describe.
void BonusGameChoiceLevelTrackingHandler::DescribeQuestion(const BaseBoardController& board, AttrDic& gameData) const {
    if (board.Level().SharedData->Type != LevelType::BONUS_GAME_CHOICE)
        return;
    gameData.SetValue("current_level", board.BoardScene().CurrentLevel());
    gameData.SetValue("choice_question_id", board.Level().Level);
    gameData.SetValue("choice_question_time", board.Level().Time());
}

} // namespace Lexmoor
