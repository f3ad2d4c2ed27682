#pragma once

#include "game/Forward.h"

#include "framework/core/logging/Error.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

#include <system_error>

namespace Lexmoor {

enum class SyncErrorResponse { Ignored, GameRestarted };
ENUM_NAMES(SyncErrorResponse, Ignored, GameRestarted)

/// What the game's error popups tell. Whoever shows them raises these; it is a service of its own.
class GameErrorEvents : public Object {
public:
    /// The player has answered the popup of a failed synchronisation.
    Event<const ErrorPtr&, SyncErrorResponse> SyncErrorHandled;
    /// From now on the player can't be saved on this device, for this reason.
    Event<const std::error_code&> SaveFailed;
    /// A failed login has offered the way to the support.
    Event<> OnShowSupportButton;
};

} // namespace Lexmoor
