#pragma once

// The goals that the player has today. All times are those of the device's wall clock.

#include "game/contracts/board/GameType.h"
#include "game/contracts/engagement/Engagement.h"
#include "game/rewards/daily/DailyGoalData.h"

#include <map>
#include <optional>

namespace Lexmoor {

class DailyGoalManager;

struct GoalProgress {
    const std::string& Id() const { return Data->Id; }
    bool IsReached() const { return Progress >= Data->Require; }
    bool IsToClaim() const { return IsReached() && !ClaimedRewards; }
    DateTime EndTime() const { return StartTime + std::chrono::hours(Data->Duration); }

    DailyGoalDataPtr Data;
    DateTime StartTime;
    int Progress = 0;
    bool ClaimedRewards = false;
};

struct DailyGoalGameNotificationMessage : GameNotificationMessage {
    DailyGoalGameNotificationMessage(DailyGoalDataPtr goal, int targetProgress, int increaseAmount)
        : DailyGoalData(std::move(goal)), TargetProgress(targetProgress), IncreaseAmount(increaseAmount) {}
    MessageType Type() const override { return MessageType::DailyGoal; }

    DailyGoalDataPtr DailyGoalData;
    int TargetProgress;
    int IncreaseAmount;
};

class DailyGoalsProgressModel {
public:
    /// Draws the first goals.
    DailyGoalsProgressModel(const DailyGoalManager& manager, PlayerModel& player);
    /// Goals that the table no longer has are dropped.
    DailyGoalsProgressModel(const DailyGoalManager& manager, PlayerModel& player, const AttrDic& saved);
    AttrDic Serialize() const;

    Event<> OnDailyGoalClaimed;
    /// There are other goals than before: a new day has begun, or one of an earlier day was claimed.
    Event<> OnDailyGoalRenewed;

    /// Unclaimed ones first, then by their progress.
    const std::vector<GoalProgress>& CurrentPlayerProgress() const { return _goals; }
    /// None when it is not in the list; valid until the list changes.
    const GoalProgress* FindGoal(std::string_view id) const;
    DateTime GetEndTime(std::string_view goalId) const;
    bool DailyGoalInProgress() const;

    // A reached goal waits for its claim also on later days.
    int DailyGoalsPendingClaimCount() const;
    std::optional<int> DailyGoalPendingClaimIndex() const;

    /// Draws new goals on a new day.
    void CheckNewDailyGoal();
    /// Draws new goals when one of the present ones has run out. Those of a later day, when the clock went back, become
    /// today's: they would stand still until then.
    void CheckWindows();

    // What counts.
    void OnCompleteLevel();
    /// An event's levels are of the campaign's type, too, but not its own.
    void OnWordValidated(WordValidationResult result, const std::string& word, int level, int longestWordCharCount,
                         GameType gameType, bool isOfEvent = false);
    void OnPowerUpUsed(ResourceType resourceType);

    /// False, and nothing is paid, for a goal that is not in the list or claimed already.
    bool GiveRewards(const std::string& goalId);
    void CompleteFromTutorial() { OnDailyGoalClaimed(); }

private:
    using LevelByLanguage = std::map<std::string, int>;

    const DailyGoalCollectionDataModel& Table() const;
    DateTime TodaysStart() const;
    bool IsPendingClaim(const GoalProgress& goal) const;
    std::vector<DailyGoalDataPtr> Candidates() const;
    void ReturnToToday();
    void SetupNewDailyGoals();
    void RenewDailyGoal(const std::string& goalId);
    void Sort();

    void OnBoardWord(int length);
    /// What the campaign's level needs to know of its words so far.
    void MarkLevel(WordValidationResult result, bool isLongestWord);
    bool IsBefore(const LevelByLanguage& levels, int level) const;
    void IncreaseDailyGoalProgress(DailyGoalType type, int wordLength = 0);
    void ShowDailyGoalMessage();

    const DailyGoalManager& _manager;
    PlayerModel& _player;
    std::vector<GoalProgress> _goals;
    DateTime _startTime;
    LevelByLanguage _levelMakeMistake;
    LevelByLanguage _levelFoundedLongestWord;
    /// What was added to each goal since the last banner.
    std::map<std::string, int> _lastSaveDailyGoals;
};

} // namespace Lexmoor
