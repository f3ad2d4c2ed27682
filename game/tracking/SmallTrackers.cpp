/*
 * Sends the events for game restarts and for the timed events' start, ranking and prizes. Those
 * with fields go through the shared `TrackEvent`, which nests them under a group name, while the
 * start event goes straight to the tracker with no data. No state is kept between calls.
 */
#include "game/tracking/SmallTrackers.h"

#include "game/tracking/TrackingManager.h"

#include "framework/backend/connectivity/ISessionWatcher.h"
#include "framework/core/logging/Log.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

// Shared by the ranking and prize events, so both give {"events": {"player_position": 3}} for
// position 3.
void TrackPosition(const std::string& eventName, int playerPosition) {
    AttrDic data;
    data.SetValue("player_position", playerPosition);
    TrackEvent(eventName, "events", data);
}

} // namespace

void GameRestartTrackingManager::TrackGameRestart(const std::string& source) {
    Log::b("GameRestartTrackingManager", "Game Restarting due to " + source);
    AttrDic data;
    data.SetValue("source", source);
    // Read at the moment of the call, so report the restart before anything changes the session.
    data.SetValue("session_status", EnumName(Service<Connectivity::ISessionWatcher>().Session()));
    TrackEvent("game_restart.user", "game_restart", data);
}

void EventsTrackingManager::TrackEventsStart() { Service<ServerEvents::IEventTracker>().Track("events.start"); }

void EventsTrackingManager::TrackEventsRankingOpen(int playerPosition) {
    TrackPosition("events.ranking.open", playerPosition);
}

void EventsTrackingManager::TrackEventsPriceCollected(int playerPosition) {
    TrackPosition("events.price_collected", playerPosition);
}

} // namespace Lexmoor
