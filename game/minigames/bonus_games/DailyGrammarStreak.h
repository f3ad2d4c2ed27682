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
    /// Only a video makes up for a missed day. Where there are none, it is forgiven.
    bool HasVideos = true;

    bool FinishedToday() const { return LastPlayed == Today; }
    bool HasGap() const { return !FinishedToday() && !ReadyToClaim() && Progress > 0 && LastPlayed != Yesterday; }
    bool PlayToday() const {
        return (!FinishedToday() && Progress == 0) || LastPlayed == Yesterday || (HasGap() && !HasVideos);
    }
    bool ReadyToClaim() const { return Progress >= GoalDays; }
    bool ClaimedToday() const { return Progress == 0 && FinishedToday(); }
    /// Missed days come first.
    bool WatchVideoToPlayOldLevel() const { return HasGap() && HasVideos; }

    /// From the last played day to yesterday. Whole years don't count.
    int MissedDays() const { return Yesterday - LastPlayed + (LastPlayed < Yesterday ? 0 : LastDayOfLastYear); }
};

} // namespace Lexmoor
