/*
 * Shows the wins of the month on a bar and gives out the milestone rewards they reach. Both
 * functions work on the same PlayerDailyPuzzleModel: SetUp draws its state and hands the caller's
 * callback to the boxes, and Claim turns what is due into one granted reward.
 */
#include "game/events/daily/MonthlyProgress.h"

#include "game/model/player/PlayerModel.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/tracking/Categories.h"
#include "game/ui/bars/ProgressBar.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {

void MonthlyProgress::SetUp(ProgressBarWithSeparators& bar, const Callback<>& onClaim) {
    constexpr float kDelayBeforeClaim = 1;
    PlayerDailyPuzzleModel& progress = Service<PlayerDailyPuzzleModel>();
    // The callback has to run before BeginMonth. Until then UnclaimedRewards still counts the old
    // month, and afterwards its boxes are out of reach.
    if (progress.IsMonthOver()) {
        onClaim();
        progress.BeginMonth();
    }
    const MonthlyRewards& month = progress.CurrentMonthlyRewards();
    bar.ClearSeparatorsAndRewards();
    bar.ClaimImmediately = true;
    bar.SetBarLocalizedTextFormat("daily_puzzle_progress_bar");
    bar.Init(progress.AmountDailyWon(), month.Length(), 0, month.Length());
    // A box that goes with its screen while it opens, as at the game's end, stays due, and opens another time.
    const Callback<int> onOpen = Bind(&bar, [&bar, onClaim](int) {
        if (!bar.IsDying())
            onClaim();
    });
    for (int i = 0; std::cmp_less(i, month.RewardedDays.size()); ++i)
        bar.CreateRewardAtSeparator(i, month.RewardedDays[i], month.GetRewardVisualIdForIndex(i),
                                    progress.RewardAlreadyClaimed(i), onOpen, kDelayBeforeClaim);
}

std::optional<RewardsAnimationConfig> MonthlyProgress::Claim() {
    auto& progress = Service<PlayerDailyPuzzleModel>();
    const std::vector<int> due = progress.UnclaimedRewards();
    if (due.empty())
        return std::nullopt;
    ResourcePool all;
    // ClaimReward gives null for an index claimed before. The due list holds each unclaimed index
    // once, so there is a pool to dereference each time.
    for (const int index : due)
        all.Add(*progress.ClaimReward(index));
    // The due indices rise, so the box looks like the lowest one: with 1 and 2 due, it holds both
    // rewards and has the look of 1.
    RewardsAnimationConfig config(all, progress.CurrentMonthlyRewards().GetRewardVisualIdForIndex(due.front()),
                                  Tracking::CategoryDailyPuzzle, Tracking::SubcategoryMonthMilestone);
    config.DoubleRewardConfig = DoubleRewardConfig{AdsSource::DoubleRewardDailyPuzzleMilestone};
    Rewarder::GiveReward(&Service<PlayerModel>(), config);
    return config;
}

} // namespace Lexmoor
