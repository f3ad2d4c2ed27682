/*
 * Stands in for a game event tracker without sending anything. The three tracking methods ignore
 * their arguments and share one helper for their result.
 */
#pragma once

#include "framework/backend/events/IGameEventTracker.h"

#include "engine/base/Object.h"

namespace Brindle::ServerEvents {

/// For builds without analytics.
class EmptyGameEventTracker : public Object, public IGameEventTracker {
public:
    Task<ErrorPtr> TrackFunnel(const FunnelOperation&, CancellationToken) override { return Done(); }
    Task<ErrorPtr> TrackLevelUp(int, const nlohmann::ordered_json&, CancellationToken) override { return Done(); }
    Task<ErrorPtr> TrackResource(const ResourceOperation&, CancellationToken) override { return Done(); }

private:
    // The task is already finished, and each call gets a default record of its own.
    static Task<ErrorPtr> Done() { return Task<ErrorPtr>::FromResult(std::make_shared<Error>()); }
};

} // namespace Brindle::ServerEvents
