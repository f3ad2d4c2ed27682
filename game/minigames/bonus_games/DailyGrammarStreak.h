#pragma once

namespace Lexmoor {

/// What the player may do about the daily quiz. Days are days of the year.
struct DailyGrammarStreak {
    int LastPlayed = 0;
    int Progress = 0;
    int GoalDays = 0;

    int Today = 0;
    int Yesterday = 0;
    /// 365 or 366.
    int LastDayOfLastYear = 0;

    bool FinishedToday() const { return LastPlayed == Today; }
    bool PlayToday() const { return (!FinishedToday() && Progress == 0) || LastPlayed == Yesterday; }
    bool ReadyToClaim() const { return Progress >= GoalDays; }
    bool ClaimedToday() const { return Progress == 0 && FinishedToday(); }
    /// Missed days come first.
    bool WatchVideoToPlayOldLevel() const { return !FinishedToday() && !PlayToday() && !ReadyToClaim(); }

    /// From the last played day to yesterday. Whole years don't count.
    int MissedDays() const { return Yesterday - LastPlayed + (LastPlayed < Yesterday ? 0 : LastDayOfLastYear); }
};

} // namespace Lexmoor
