/*
 * Accepts events and drops them: each call ignores its arguments, the cancellation token included,
 * and returns a finished task.
 */
#pragma once

#include "framework/core/reporting/IEventTracker.h"

#include "engine/base/Object.h"

namespace Brindle::ServerEvents {

/// For builds without analytics.
class EmptyEventTracker : public Object, public IEventTracker {
public:
    Task<ErrorPtr> Track(const std::string&, const nlohmann::ordered_json&, TrackOptions, CancellationToken) override {
        // A new default record and not a null pointer, so callers may look into the result.
        return Task<ErrorPtr>::FromResult(std::make_shared<Error>());
    }
};

} // namespace Brindle::ServerEvents
