#pragma once

#include "framework/Forward.h"

namespace Brindle::GameEvent {

/// Marks the classes of game events. Those that templates raise or name are data assets as well.
class IGameEvent {
public:
    virtual ~IGameEvent() = default;
};

} // namespace Brindle::GameEvent
