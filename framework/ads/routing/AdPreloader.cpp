/*
 * Starts a loop for each placement whose network is ready, which tries to load it and pauses after
 * each failure until an advert is there. `_underWay` keeps a placement from having two loops at
 * once, and `_loads` lines up the loads that share a service.
 */
#include "framework/ads/routing/AdPreloader.h"

#include "framework/ads/routing/AdRouter.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

namespace Brindle::Ads {

void AdPreloader::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_ads);
    injector.Required(_scheduler);
    injector.Optional(_placements);
    injector.Initializer<&AdPreloader::Init>(this);
}

void AdPreloader::Init() {
    if (CheckIntervalSecs >= 0) // not by the device's clock, which may be set back
        _scheduler->Add(this, static_cast<float>(CheckIntervalSecs));
}

void AdPreloader::Dispose() { _scheduler->Remove(this); }

void AdPreloader::Preload(std::optional<AdType> type) {
    if (!_placements)
        return;
    for (const AdPlacementConfig& placement : _placements->Placements()) {
        // Without a type, `value_or` compares the placement's type with itself, so that every type
        // but audio passes.
        if (placement.Type == AdType::AudioAd || placement.Type != type.value_or(placement.Type))
            continue;
        const IAdService* service = _ads->FindService(placement);
        // The set comes last in the condition: a placement whose network isn't ready must not be
        // entered, or later calls would take it for one under way.
        if (service && service->ServiceReady() &&
            _underWay.emplace(placement.Type, placement.PlacementKey, placement.ServiceName).second)
            KeepTrying(placement);
    }
}

Task<> AdPreloader::KeepTrying(AdPlacementConfig placement) {
    co_await Delay(0); // the network is still reporting
    for (;;) {
        Task<bool>& last = _loads.try_emplace(_ads->FindService(placement), Task<bool>::FromResult(true)).first->second;
        // The new load gets a copy of the one before and takes its place, so A's load is awaited
        // by B's, and B's by C's. `load` is a copy because another placement may replace `last`
        // during the wait.
        const Task<bool> load = last = TryToLoad(placement, last);
        if (co_await load)
            break;
        co_await Delay(RetryDelaySecs);
    }
    _underWay.erase({placement.Type, placement.PlacementKey, placement.ServiceName});
}

Task<bool> AdPreloader::TryToLoad(AdPlacementConfig placement, Task<bool> loadBefore) {
    // Can stand outside the `try`, since each load in the chain ends with a value and not with an
    // exception.
    co_await loadBefore;
    try {
        // A banner that loads shows, too.
        co_return (placement.Type == AdType::Banner && _ads->IsLoaded(placement)) || co_await _ads->Load(placement);
    } catch (...) { // it may have something later
    }
    co_return false;
}

} // namespace Brindle::Ads
