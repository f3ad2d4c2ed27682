#pragma once

// The achievements' section of the player.

#include "game/model/Sections.h"
#include "game/model/dates/DateUtils.h"

#include <memory>
#include <vector>

namespace Lexmoor {

struct PlayerAchievementGoalModel {
    std::string Id;
    bool Completed = false;
    bool Claimed = false;
    int Amount = 0;
};

struct PlayerAchievementModel {
    static YearMonthDay Tomorrow();

    /// None for a goal without a record.
    PlayerAchievementGoalModel* GetGoalById(std::string_view goalId);
    /// What is saved within one second is one increase.
    void SaveGoalProgress(std::string_view goalId, int amount);
    void CompleteGoal(std::string_view goalId);
    void ClaimGoal(std::string_view goalId);
    void ClearProgress();

    std::string AchievementId;
    bool Completed = false;
    std::int64_t LastGoalProgressTimestamp = 0;
    int ProgressIncreaseSinceLastCooldown = 0;
    YearMonthDay AchievementDailyResetDate = Tomorrow();
    std::vector<PlayerAchievementGoalModel> SavedGoals;
};
using SavedAchievementPtr = std::shared_ptr<PlayerAchievementModel>;

class PlayerAchievementsModel : public Object, public IPlayerSection {
public:
    std::vector<SavedAchievementPtr> SavedAchievements;
    bool MustDisplayUnlockAnimation = true;

    SavedAchievementPtr GetAchievementById(std::string_view id) const;
    /// The achievement's record, with one for each of the goals; what is missing is added.
    SavedAchievementPtr CreatePlayerAchievementModel(const std::string& id, const std::vector<std::string>& goalIds);

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
};

} // namespace Lexmoor
