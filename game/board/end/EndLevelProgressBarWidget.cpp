/*
 * Shows progress as a bar with reward boxes and grants the rewards that the finished level
 * reaches, counted in levels or in stars. Init lays out the boxes, and StartProgressBarAnimation
 * moves the bar and reports back once it has arrived or the reward's popup has closed. Granting is
 * kept apart from showing: GrantReachedRewards may come before, during or after the animation,
 * since Grant remembers by index what it has given.
 */
#include "game/board/end/EndLevelProgressBarWidget.h"

#include "game/model/map/LevelRewardModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/tracking/Categories.h"
#include "game/ui/bars/ProgressBar.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/dependency/Service.h"
#include "framework/locale/table/Localization.h"

#include "engine/base/Fields.h"

namespace Lexmoor {

void EndLevelProgressBarWidget::Init(Progress progress) {
    _progress = std::move(progress);
    // One empty slot per reward. A further Init also forgets what was granted, so it must not be
    // repeated for rewards already given.
    _granted.assign(_progress.Rewards.size(), nullptr);
    CreateProgressBar();
}

void EndLevelProgressBarWidget::CreateProgressBar() {
    ProgressBarWithSeparators& bar = *_progressBarWithSeparators;
    bar.ClearSeparatorsAndRewards();
    bar.ClaimImmediately = true;
    if (!_progress.UseStars && !_progress.Rewards.empty()) {
        auto& texts = Service<Locale::ILocalization>();
        bar.SetBarTextFormat(texts.Get("level_complete_progress_v2_plural"),
                             texts.Get("level_complete_progress_v2_singular"));
    }
    bar.Init(CurrentScoreToDisplay(), MaxScoreToDisplay(), 0, MaxScoreToDisplay());
    for (int i = 0; const auto& reward : _progress.Rewards) {
        // The index also finds the reward in Rewards and its slot in _granted, so boxes must be
        // created in the order of that list.
        bar.CreateRewardAtSeparator(i++, PlaceOf(*reward), reward->VisualsId, false,
                                    Bind<&EndLevelProgressBarWidget::Claim>(this));
        for (const FakeReward& shown : reward->FakeRewards)
            if (!shown.IsImageFromResources)
                Service<AssetBundlesClient::AssetBundleManager>().DownloadPngAsyncRequestAndForget(shown.Image);
    }
}

int EndLevelProgressBarWidget::PlaceOf(const LevelRewardModel& reward) const {
    // A star reward stands at the end of the bar. A level reward stands at its distance from the
    // base: level 14 with base 10 is at place 4.
    return _progress.UseStars ? MaxScoreToDisplay() : static_cast<int>(reward.Level - _progress.Base);
}

void EndLevelProgressBarWidget::StartProgressBarAnimation(Callback<> onProgressBarFinish) {
    _onProgressBarFinish = std::move(onProgressBarFinish);
    // With a box to claim, the callback is left to the reward's popup. Calling it here as well
    // would let the sequence go on beneath that popup.
    const auto onArrived = [this] {
        if (_progressBarWithSeparators->HasRewardToClaim())
            _progressBarWithSeparators->UpdateRewardsState();
        else
            _onProgressBarFinish();
    };
    _progressBarWithSeparators->SetValueAnimated(CurrentScoreToDisplay() + _progress.Increase, Bind(this, onArrived),
                                                 AnimationDuration);
}

void EndLevelProgressBarWidget::GrantReachedRewards() {
    // With current 3 and increase 1, the box at place 4 is granted and the one at place 5 is not.
    for (size_t i = 0; i < _progress.Rewards.size(); ++i)
        if (PlaceOf(*_progress.Rewards[i]) <= CurrentScoreToDisplay() + _progress.Increase)
            Grant(i);
}

const RewardsAnimationConfig& EndLevelProgressBarWidget::Grant(size_t index) {
    if (_granted[index])
        return *_granted[index];
    const LevelRewardModel& reward = *_progress.Rewards[index];
    // The slot is filled before the reward is given, so a second call returns the same config. The
    // lambda reads _onProgressBarFinish when it runs, so a reward may be granted before the
    // animation has set that callback.
    const auto config = _granted[index] = std::make_shared<RewardsAnimationConfig>(
        reward.Reward(), reward.VisualsId, Tracking::CategoryMap, Tracking::SubcategoryLevelCompleteReward,
        Bind(this, [this] { _onProgressBarFinish(); }));
    const bool isChaptersLast = !_progress.UseStars && PlaceOf(reward) == MaxScoreToDisplay();
    config->TidTitle = isChaptersLast ? "reward_chapter_title" : "reward_between_level_title";
    config->DoubleRewardConfig = DoubleRewardConfig{AdsSource::DoubleRewardEndLevelScreen};
    config->FakeRewards = reward.FakeRewards;
    Rewarder::GiveReward(&Service<PlayerModel>(), *config);
    return *config;
}

void EndLevelProgressBarWidget::Claim(int index) {
    if (!IsDying()) // a box that goes in mid-claim reports it, but there is nothing left to show it on
        Service<IRewardsAnimationManager>().ShowReward(Grant(index));
}

void EndLevelProgressBarWidget::VisitFields(FieldVisitor& fields) {
    fields.Required("bar", _progressBarWithSeparators);
}

} // namespace Lexmoor
