/*
 * There is no current event, whatever the argument: callers get a null pointer.
 */
#pragma once

#include "game/contracts/events/Events.h"

namespace Lexmoor {

class NoEvents : public Object, public IEventsModel {
public:
    const EventModel* CurrentEvent(bool) const override { return nullptr; }
};

} // namespace Lexmoor
