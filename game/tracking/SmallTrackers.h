/*
 * Declares two stateless trackers and the source names for restarts. Restarts are reported through
 * the `IGameRestartTracker` interface, while the timed events' tracker is used as a concrete
 * class.
 */
#pragma once

#include "game/model/ModelTracking.h"

#include "engine/base/Object.h"

namespace Lexmoor {

namespace GameRestartTrackingSource {
// `TrackGameRestart` accepts any string and sends it unchanged, so these constants are what keeps
// the sources uniform.
inline constexpr char EVENT_POPUP[] = "event_popup";
inline constexpr char SOCIAL_RANKINGS_CARD[] = "social_rankings_card";
inline constexpr char STORE[] = "store";
inline constexpr char PIGGY_BANK[] = "piggy_bank";
inline constexpr char AUTOMATIC_USER_IN_BACKGROUND[] = "automatic_user_in_background";
} // namespace GameRestartTrackingSource

/// Why the game restarts itself.
class GameRestartTrackingManager : public Object, public IGameRestartTracker {
public:
    void TrackGameRestart(const std::string& source) override;
};

/// The rankings and prizes of timed events.
class EventsTrackingManager : public Object {
public:
    void TrackEventsStart();
    void TrackEventsRankingOpen(int playerPosition);
    void TrackEventsPriceCollected(int playerPosition);
};

} // namespace Lexmoor
