#pragma once

// The bar of the month's wins, on the calendar and after each puzzle.

#include "game/events/daily/PlayerDailyPuzzleModel.h"
#include "game/rewards/granting/RewardsAnimationConfig.h"

namespace Lexmoor {

class ProgressBarWithSeparators;

namespace MonthlyProgress {

/// With a box for each reward. One that the player has reached opens by itself, at the bar's next update.
void SetUp(ProgressBarWithSeparators& bar, Callback<int> onClaim);
/// Grants the reward, and gives what shows it. None when the player has it already.
std::optional<RewardsAnimationConfig> Claim(int rewardIndex);

} // namespace MonthlyProgress
} // namespace Lexmoor
