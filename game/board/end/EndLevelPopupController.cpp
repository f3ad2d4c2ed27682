/*
 * Fills the chapter bar with the rewards still pending between the chapter's first and last level,
 * and plays it as the last turn of the base popup's sequence. SetUpBars decides whether there is a
 * bar at all, and PlayBars follows that decision. SettleRewards needs no such check, because a bar
 * that was left unfilled holds no rewards to grant.
 */
#include "game/board/end/EndLevelPopupController.h"

#include "game/board/end/EndLevelProgressBarWidget.h"
#include "game/board/level/BaseBoardController.h"
#include "game/model/player/PlayerModel.h"
#include "game/modes/EventModeHandlers.h"
#include "game/rewards/granting/LevelRewardProvider.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {

void EndLevelPopupController::SetUpBars() {
    const Chapter chapter = CurrentChapter();
    LevelRewardProvider& rewards = *Board().Handlers().LevelRewardProvider;
    const std::vector<int> levels = rewards.GetLevelsWithRewardsPending(chapter.First, chapter.Last);
    _skipChapterRewards = levels.empty();
    if (_skipChapterRewards) {
        if (chapter.Last >= Board().Player().LanguagesProgressionData.MaxLevel())
            Log::e("At least we should have one reward per chapter");
        return;
    }
    // The list is taken to be in ascending order. A missing last reward is logged, but the bar is
    // still built up to the chapter's end.
    if (levels.back() != chapter.Last)
        Log::e(Format("Last level of the chapter {0} should have a reward. Last reward found at level {1}",
                      chapter.Last, levels.back()));

    // For a chapter of levels 11 to 20 and finished level 14, this gives base 10, current 13 and
    // target 20: the bar starts at 3 of 10.
    EndLevelProgressBarWidget::Progress progress{
        .Base = chapter.First - 1, .Current = chapter.Level - 1, .Target = chapter.Last};
    for (const int level : levels)
        progress.Rewards.push_back(rewards.GetRewardModel(level));
    _chapterProgressBar->Init(std::move(progress));
}

Routine EndLevelPopupController::PlayBars() {
    if (!_skipChapterRewards)
        co_await ChapterRewardAnimation();
}

void EndLevelPopupController::SettleRewards() { _chapterProgressBar->GrantReachedRewards(); }

void EndLevelPopupController::ShowEventPreview() {
    const auto* tournaments = FindService<ITournamentPreviewController>();
    IEventsButtonController* button = EventsButtonController();
    if (!button || !tournaments || !tournaments->HasActivePreview())
        return;
    As<Component>(button)->Object().SetActive(true);
    button->Init(0);
}

} // namespace Lexmoor
