#pragma once

// The bar of the month's wins, on the calendar and after each puzzle.

#include "game/events/daily/PlayerDailyPuzzleModel.h"
#include "game/rewards/granting/RewardsAnimationConfig.h"

namespace Lexmoor {

class ProgressBarWithSeparators;

namespace MonthlyProgress {

/// With a box for each reward. One that the player has reached opens by itself, at the bar's next update.
void SetUp(ProgressBarWithSeparators& bar, const Callback<>& onClaim);
/// Grants all rewards that are due, and gives the one box that shows them. None without any.
std::optional<RewardsAnimationConfig> Claim();

} // namespace MonthlyProgress
} // namespace Lexmoor
