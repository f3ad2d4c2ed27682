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
    /// Of those between the last played one and today. Nobody could play then.
    int DaysWithoutQuiz = 0;
    /// Only a video makes up for a missed day. Where there are none, it is forgiven.
    bool HasVideos = true;

    bool FinishedToday() const { return LastPlayed == Today; }
    bool HasGap() const { return !FinishedToday() && !ReadyToClaim() && Progress > 0 && MissedDays() > 0; }
    bool PlayToday() const {
        return !FinishedToday() && (Progress == 0 || MissedDays() == 0 || (HasGap() && !HasVideos));
    }
    bool ReadyToClaim() const { return Progress >= GoalDays; }
    bool ClaimedToday() const { return Progress == 0 && FinishedToday(); }
    /// Missed days come first.
    bool WatchVideoToPlayOldLevel() const { return HasGap() && HasVideos; }

    int MissedDays() const { return DaysSinceLastPlayed() - DaysWithoutQuiz; }
    /// Up to yesterday. Whole years don't count.
    int DaysSinceLastPlayed() const {
        return Yesterday - LastPlayed + (LastPlayed <= Yesterday ? 0 : LastDayOfLastYear);
    }
};

} // namespace Lexmoor
