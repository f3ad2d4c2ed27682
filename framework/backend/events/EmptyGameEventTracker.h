#pragma once

#include "framework/backend/events/IGameEventTracker.h"

#include "engine/base/Object.h"

namespace Brindle::ServerEvents {

/// For builds without analytics.
class EmptyGameEventTracker : public Object, public IGameEventTracker {
public:
    Task<ErrorPtr> TrackFunnel(const FunnelOperation&, CancellationToken) override {
        return Task<ErrorPtr>::FromResult(std::make_shared<Error>());
    }
};

} // namespace Brindle::ServerEvents
