#pragma once

#include "framework/core/logging/Error.h"

#include "engine/base/Task.h"

#include <nlohmann/json_fwd.hpp>

#include <cstdint>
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

/// A change of what the player owns.
struct ResourceOperation {
    std::string ResourceName = {};
    /// Below 0 when it is spent.
    int Amount = 0;
    std::string Category = {};
    std::string Subcategory = {};
    std::string ItemId = {};
    std::string ItemId2 = {};
    /// What did not fit.
    int LostAmount = 0;
    std::int64_t TotalAmountAfter = 0;
    /// An object of further data; may be none.
    std::shared_ptr<nlohmann::ordered_json> AdditionalData = {};

    std::int64_t PotentialAmount() const { return std::int64_t{Amount} + LostAmount; }
    /// With further data of its own.
    ResourceOperation Clone() const;
};

/// Tracks analytics events of fixed kinds. The tasks are those of `IEventTracker::Track`.
class IGameEventTracker {
public:
    virtual ~IGameEventTracker() = default;

    virtual Task<ErrorPtr> TrackFunnel(const FunnelOperation& operation, CancellationToken cancellationToken = {}) = 0;
    /// `data` is an object or null.
    virtual Task<ErrorPtr> TrackLevelUp(int level, const nlohmann::ordered_json& data,
                                        CancellationToken cancellationToken = {}) = 0;
    virtual Task<ErrorPtr> TrackResource(const ResourceOperation& operation,
                                         CancellationToken cancellationToken = {}) = 0;
};

/// Whatever is bound as one adds its keys to the data of every event, in the order of the bindings.
class IEventHydrater {
public:
    virtual ~IEventHydrater() = default;
    virtual void Hydrate(const std::string& eventName, nlohmann::ordered_json& data) = 0;
};

} // namespace Brindle::ServerEvents
