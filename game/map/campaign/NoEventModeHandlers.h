#pragma once

#include "game/modes/EventModeHandlers.h"

namespace Lexmoor {

/// The campaign, or the endless replay behind its last level.
class NoEventModeHandlers : public EventModeHandlers {
public:
    NoEventModeHandlers(PlayerModel& playerModel, bool isInfiniteContent);
};

/// Bound by tournaments, which are played on the campaign's levels.
class ITournamentModeSource {
public:
    virtual ~ITournamentModeSource() = default;
    /// The campaign. A level counts for the tournament that runs when it begins, which may be after the player has left
    /// the map.
    virtual std::shared_ptr<EventModeHandlers> CreateTournamentEventHandler(bool isInfiniteContent) = 0;
};

class StandardMapViewEventHandleFactory {
public:
    static std::shared_ptr<EventModeHandlers> CreateEventHandler(bool isInfiniteContent);
};

} // namespace Lexmoor
