#pragma once

#include "framework/Forward.h"

#include "engine/base/Enum.h"
#include "engine/base/Task.h"

namespace Brindle::Login {

enum class GameDataParseResult { Success, ParseError, GameConfigRollback, ServiceError };
ENUM_NAMES(GameDataParseResult, Success, ParseError, GameConfigRollback, ServiceError)

/// Makes the game's configuration and the player's state out of what a login brings.
class IGameDataLoader {
public:
    virtual ~IGameDataLoader() = default;

    /// From what is on this device.
    virtual Task<GameDataParseResult> LoadLocal(CancellationToken cancellationToken) = 0;
};

} // namespace Brindle::Login
