#pragma once

// One achievement: a row of the table "achievements", and how far the player is with its chain of goals.

#include "game/contracts/engagement/Engagement.h"
#include "game/model/goals/GoalsModel.h"
#include "game/rewards/achievements/AchievementConditions.h"
#include "game/rewards/achievements/IAchievementsModel.h"
#include "game/rewards/achievements/PlayerAchievementsModel.h"

namespace Lexmoor {

/// A button that leads straight to what makes progress.
struct AchievementGuideButtonModel {
    bool Enabled = false;
    std::string IconImage;
    std::string ButtonActiveKey;
    std::string ButtonInactiveKey;
    std::string ButtonLoadingKey;
};

/// After so many increases, progress rests for so many seconds.
struct AchievementInProgressCooldownModel {
    bool Enabled = false;
    int Cooldown = 0;
    int MaxConsecutiveCompletions = 0;
};

class AchievementModel : public GoalsModel {
public:
    /// Only reads the row; `Begin` makes it count.
    AchievementModel(const AttrDic& row, const PlayerModel& player);

    std::string Id;
    std::string Icon;
    int DisplayOrder = 0;
    /// The row's "type", as written.
    std::string AchievementTypeId;
    std::string TidTitle;
    std::string TidDescription;
    std::string MinVersion;
    bool IsEnabled = false;
    bool IsDailyAchievement = false;
    std::int64_t StartTimestamp = 0;
    std::int64_t EndTimestamp = 0;
    AchievementGuideButtonModel GuideButtonModel;
    AchievementInProgressCooldownModel InProgressCooldownModel;

    // `GoalCompleted` and `GoalClaimed` are raised with the record up to date.
    Event<> AchievementCompleted;
    Event<> AchievementInProgressCooldownFinished;
    Event<> AchievementDailyReset;

    /// Takes up the player's record of it, adding what is missing, and listens to the bus until it is disposed.
    void Begin(PlayerModel& player, IScriptEventProcessor& processor);
    /// Sets what an achievement that counts events has counted.
    void SetAmount(int amount);
    /// Ends a cooldown and begins a new day, when their time has come.
    void Update();

    AchievementType Type() const;
    int GoalsTotal() const { return _chain->Count(); }
    bool IsActiveAchievement() const;
    /// Every goal is claimed.
    bool Completed() const { return _completed; }
    bool IsGoalToClaim() const;
    int GetGoalsCompletedNum() const;
    int GetGoalsClaimedNum() const;
    /// None when every goal is claimed.
    const AchievementCondition* GetCurrentGoalProgress() const;
    /// The key of "rookie", "master" or "legend", by the goals claimed.
    std::string RankKey() const;

    bool IsTimeframed() const { return StartTimestamp != 0 && EndTimestamp != 0; }
    bool IsWithinTimeframe() const;
    bool IsTimeFinished() const;
    /// The local midnight at which a daily one begins anew.
    DateTime EndDateTime() const { return _saved->AchievementDailyResetDate.Midnight(); }

    bool IsProgressCooldown() const { return _saved && InProgressCooldownModel.Enabled; }
    bool MaxProgressBeforeCooldownReached() const;
    std::int64_t InProgressCooldownSecondsLeft() const;
    bool IsProgressCooldownCountdownState() const;

    /// In the list that the player sees.
    bool ComesBefore(const AchievementModel& other) const;

private:
    void OnGoalMatched(const GoalTypePtr& goalType, int goalIndex, const Attr& eventData) override;
    void CheckGoalProgressUpdate(IModelCondition& condition, GoalModel& goal) override;
    void NotifyGoalCompleted(GoalModel& goal) override;
    void NotifyGoalClaimed(GoalModel& goal) override;

    bool AreAllGoalsClaimed() const;
    void CheckDailyReset();

    std::shared_ptr<GoalsTypeModel> _chain;
    SavedAchievementPtr _saved;
    bool _completed = false;
};

/// Holds copies, since the message may wait until the achievement has gone with a restart.
struct AchievementGameNotificationMessage : GameNotificationMessage {
    explicit AchievementGameNotificationMessage(const AchievementModel& achievement)
        : Icon(achievement.Icon), TidTitle(achievement.TidTitle), RankKey(achievement.RankKey()) {}
    MessageType Type() const override { return MessageType::Achievement; }

    std::string Icon;
    std::string TidTitle;
    std::string RankKey;
};

} // namespace Lexmoor
