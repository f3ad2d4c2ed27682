#pragma once

#include "game/events/model/PlayerEventsModel.h"
#include "game/modes/EventModeHandlers.h"

namespace Lexmoor {

/// An event's levels. They come and go without a trace in the campaign.
class EventLevelModeHandlers : public EventModeHandlers {
public:
    EventLevelModeHandlers(std::shared_ptr<PlayerEventLevelsModel> record, std::shared_ptr<const LevelEventModel> event,
                           std::shared_ptr<LevelModelCollection> levels);
};

} // namespace Lexmoor
