#pragma once

#include "game/model/Forward.h"

#include "engine/base/Enum.h"

namespace Lexmoor {

/// A type's text is the "type" of a row, and the name of the event that moves it.
enum class AchievementType {
    FIND_WORDS,
    FIND_WORDS_HIDDEN,
    USE_HINT_POWERUP,
    USE_SELECT_POWERUP,
    USE_SUPER_HINT_POWERUP,
    SEND_INVITATION,
    INVITATION_ACCEPTED,
    GAME_DAILY_PUZZLE,
    GAME_SAGA,
    COMBOS,
    EVENT_COLLECT,
    FACEBOOK_CONNECT,
    VISIT_COMMUNITY,
    PLAY_MULTIPLAYER,
    PLAY_FRIENDLY_MATCH,
    ADD_FRIEND,
    VIDEO_ADS,
};
ENUM_TEXTS(AchievementType, (FIND_WORDS, "find_words"), (FIND_WORDS_HIDDEN, "find_words_hidden"),
           (USE_HINT_POWERUP, "use_hint_powerup"), (USE_SELECT_POWERUP, "use_select_powerup"),
           (USE_SUPER_HINT_POWERUP, "use_super_hint_powerup"), (SEND_INVITATION, "send_invitation"),
           (INVITATION_ACCEPTED, "invitation_accepted"), (GAME_DAILY_PUZZLE, "game_daily"), (GAME_SAGA, "game_saga"),
           (COMBOS, "combos"), (EVENT_COLLECT, "event_collect"), (FACEBOOK_CONNECT, "facebook_connect"),
           (VISIT_COMMUNITY, "visit_community_page"), (PLAY_MULTIPLAYER, "play_multiplayer"),
           (PLAY_FRIENDLY_MATCH, "play_friendly_match"), (ADD_FRIEND, "add_friend"), (VIDEO_ADS, "video_ads"))

/// What has changed about the player.
enum class AchievementsGroupType { PLAYER_STATS, RESOURCES };

namespace AchievementsUtils {

/// The types that such a change may complete.
std::span<const AchievementType> GetAchievementsByGroupType(AchievementsGroupType group);
/// Of the player's whole time, also before there was the achievement.
bool CountsFromTheBeginning(AchievementType type);

} // namespace AchievementsUtils
} // namespace Lexmoor
