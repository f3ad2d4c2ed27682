#pragma once

#include "game/Forward.h"

#include "engine/base/Enum.h"

#include <cstdint>
#include <optional>

namespace Lexmoor {

/// What the player may be reminded of. The texts are the rows of the table "notifications".
enum class GameNotificationType {
    LEVEL_HINT,
    DAILY_REWARD,
    NEW_DAILY_PUZZLE,
    FINISH_DAILY_PUZZLE,
    NEW_DAILY_GRAMMAR,
    FINISH_DAILY_GRAMMAR,
    NO_ADS_EXPIRE,
    DAILY_ADS_REWARD_SPIN,
    DAILY_GOAL,
    FINISH_CATCH_THE_KEY,
    WORDROW_NEW_LEVEL,
};
// clang-format off
ENUM_TEXTS(GameNotificationType,
    (LEVEL_HINT, "hint_data_hourly"),
    (DAILY_REWARD, "daily_reward_data"),
    (NEW_DAILY_PUZZLE, "new_daily_data"),
    (FINISH_DAILY_PUZZLE, "finish_daily_data"),
    (NEW_DAILY_GRAMMAR, "new_daily_grammar_data"),
    (FINISH_DAILY_GRAMMAR, "finish_daily_grammar_data"),
    (NO_ADS_EXPIRE, "no_ads_expire_data"),
    (DAILY_ADS_REWARD_SPIN, "daily_ads_reward_spin_data"),
    (DAILY_GOAL, "daily_goal_data"),
    (FINISH_CATCH_THE_KEY, "finish_catch_the_key_data"),
    (WORDROW_NEW_LEVEL, "wordrow_new_level_data"))
// clang-format on

/// Bound by a feature for each kind of reminder that is its own.
class IReminderSource {
public:
    virtual ~IReminderSource() = default;

    virtual GameNotificationType Type() const = 0;
    /// Until the free spin, the next level, the end of the event. None: nothing to remind of. For the daily grammar,
    /// the two kinds only say whether it is unlocked, and whether today's is still to play.
    virtual std::optional<std::int64_t> SecondsLeft() const = 0;
};

} // namespace Lexmoor
