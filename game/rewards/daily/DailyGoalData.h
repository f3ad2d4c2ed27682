#pragma once

// The table "daily_goals".

#include "game/model/Sections.h"
#include "game/model/resources/ResourcePool.h"

#include "framework/core/utils/DateTime.h"

#include <memory>

namespace Lexmoor {

enum class DailyGoalType {
    COMPLETE_LEVEL,
    COMPLETE_LEVEL_NO_MISTAKE,
    COMPLETE_X_LETTERS_WORD,
    COMPLETE_BONUS_WORD,
    COMPLETE_WORD,
    COMPLETE_LONGEST_WORD_FIRST,
    USE_HINT,
    USE_SUPER_HINT,
    USE_SELECT_HINT,
};
ENUM_TEXTS(DailyGoalType, (COMPLETE_LEVEL, "complete_level"), (COMPLETE_LEVEL_NO_MISTAKE, "complete_level_no_mistake"),
           (COMPLETE_X_LETTERS_WORD, "complete_x_letters_word"), (COMPLETE_BONUS_WORD, "complete_bonus_word"),
           (COMPLETE_WORD, "complete_word"), (COMPLETE_LONGEST_WORD_FIRST, "complete_longest_word_first"),
           (USE_HINT, "use_hint"), (USE_SUPER_HINT, "use_super_hint"), (USE_SELECT_HINT, "use_select_hint"))

struct DailyGoalDataModel {
    std::string Id;
    DailyGoalType Type = DailyGoalType::COMPLETE_LEVEL;
    int Require = 0;
    /// In hours.
    int Duration = 0;
    ResourcePool Rewards;
    /// Switched on, and made for this version of the game.
    bool Enable = false;
    int RequireLevel = 0;
    int ExtraData_WordLength = 0;
    std::string TidTitle;
    std::string Desc;
    std::string Icon;
    std::string NotiDesc;
};
using DailyGoalDataPtr = std::shared_ptr<const DailyGoalDataModel>;

class DailyGoalCollectionDataModel : public Object, public IConfigSection {
public:
    /// None for an unknown id.
    DailyGoalDataPtr Find(std::string_view id) const;

    void Parse(const AttrDic& config) override;

    std::vector<DailyGoalDataPtr> Goals;
    /// False also when the table doesn't say at which level and at which time of day goals begin.
    bool Enabled = false;
    int UnlockLevel = 0;
    TimeSpan StartTime{};
    int GoalsPerDay = 0;
    /// Fractions of a goal at which a banner shows.
    std::vector<float> NotiMilestones;
};

} // namespace Lexmoor
