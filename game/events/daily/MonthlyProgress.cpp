#include "game/events/daily/MonthlyProgress.h"

#include "game/model/player/PlayerModel.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/tracking/Categories.h"
#include "game/ui/bars/ProgressBar.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {

void MonthlyProgress::SetUp(ProgressBarWithSeparators& bar, Callback<int> onClaim) {
    constexpr float kDelayBeforeClaim = 1;
    PlayerDailyPuzzleModel& progress = Service<PlayerDailyPuzzleModel>();
    for (const int index : progress.LateRewards())
        onClaim(index);
    const int won = progress.AmountDailyWon();
    const MonthlyRewards& month = progress.CurrentMonthlyRewards();
    bar.ClearSeparatorsAndRewards();
    bar.ClaimImmediately = true;
    bar.SetBarLocalizedTextFormat("daily_puzzle_progress_bar");
    bar.Init(won, month.Length(), 0, month.Length());
    for (int i = 0; std::cmp_less(i, month.RewardedDays.size()); ++i)
        bar.CreateRewardAtSeparator(i, month.RewardedDays[i], month.GetRewardVisualIdForIndex(i),
                                    progress.RewardAlreadyClaimed(i), onClaim, kDelayBeforeClaim);
}

std::optional<RewardsAnimationConfig> MonthlyProgress::Claim(int rewardIndex) {
    // A box that opens while the program ends finds none, and opens again another time.
    auto* progress = FindService<PlayerDailyPuzzleModel>();
    const ResourcePool* reward = progress ? progress->ClaimReward(rewardIndex) : nullptr;
    if (!reward)
        return std::nullopt;
    RewardsAnimationConfig config(*reward, progress->CurrentMonthlyRewards().GetRewardVisualIdForIndex(rewardIndex),
                                  Tracking::CategoryDailyPuzzle, Tracking::SubcategoryMonthMilestone);
    config.DoubleRewardConfig = DoubleRewardConfig{AdsSource::DoubleRewardDailyPuzzleMilestone};
    Rewarder::GiveReward(&Service<PlayerModel>(), config);
    return config;
}

} // namespace Lexmoor
