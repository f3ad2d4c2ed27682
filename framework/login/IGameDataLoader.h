#pragma once

#include "framework/core/json/JsonToken.h"
#include "framework/login/Messages.h"

#include "engine/base/Enum.h"
#include "engine/base/Task.h"

namespace Brindle::Login {

enum class GameDataParseResult { Success, ParseError, GameConfigRollback, ServiceError };
ENUM_NAMES(GameDataParseResult, Success, ParseError, GameConfigRollback, ServiceError)

/// Makes the game's configuration and the player's state out of what a login brings.
class IGameDataLoader {
public:
    virtual ~IGameDataLoader() = default;

    /// From the server's answer, which lives until the task is over. `forced`: its player document wins over the
    /// device's, whichever is further.
    virtual Task<GameDataParseResult> LoadRemote(const google::protobuf::Any& data, bool forced,
                                                 CancellationToken cancellationToken) = 0;
    virtual Task<GameDataParseResult> LoadRemote(const Json::JsonToken& data, bool forceRemote,
                                                 CancellationToken cancellationToken) = 0;
    /// From what is on this device.
    virtual Task<GameDataParseResult> LoadLocal(CancellationToken cancellationToken) = 0;
    /// False after a forced player document for which the device had no room: it still has the old one.
    virtual bool IsStored() const { return true; }
    /// The device's user had to take another id, and what it keeps under the old one is theirs.
    virtual void OnUserIdReplaced(std::uint64_t /*oldUserId*/) {}
};

} // namespace Brindle::Login
