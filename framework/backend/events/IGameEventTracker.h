#pragma once

#include "framework/core/logging/Error.h"

#include "engine/base/Task.h"

#include <nlohmann/json_fwd.hpp>

#include <memory>
#include <string>

namespace Brindle::ServerEvents {

/// One step on the player's way through the start-up or a tutorial.
struct FunnelOperation {
    std::string Step;
    std::string Type;
    std::string Description;
    bool AutoCompleted = false;
    /// Never waits for the player's commands.
    bool System = false;
    /// An object of further data; may be none.
    std::shared_ptr<nlohmann::ordered_json> AdditionalData;
};

/// Tracks analytics events of fixed kinds.
class IGameEventTracker {
public:
    virtual ~IGameEventTracker() = default;

    /// Over when the event is on its way or has failed; none means success.
    virtual Task<ErrorPtr> TrackFunnel(const FunnelOperation& operation, CancellationToken cancellationToken) = 0;
};

} // namespace Brindle::ServerEvents
