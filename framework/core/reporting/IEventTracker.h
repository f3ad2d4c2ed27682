#pragma once

#include "framework/core/logging/Error.h"

#include "engine/base/Task.h"

#include <nlohmann/json_fwd.hpp>

#include <string>

namespace Brindle::ServerEvents {

/// A set of flags.
enum class TrackOptions {
    None = 0,
    /// Never waits for the player's commands.
    System = 2,
};

/// Takes every analytics event: a name such as "game.level_end" and an object of data, which may be null.
class IEventTracker {
public:
    virtual ~IEventTracker() = default;

    /// Over when the event has arrived or has failed; none or an empty record means success.
    virtual Task<ErrorPtr> Track(const std::string& eventName, const nlohmann::ordered_json& data,
                                 TrackOptions trackOptions = TrackOptions::None,
                                 CancellationToken cancellationToken = {}) = 0;
    /// Without data.
    Task<ErrorPtr> Track(const std::string& eventName);
};

} // namespace Brindle::ServerEvents
