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
    if (CheckIntervalSecs >= 0)
        _scheduler->Add(this, Scheduler::UpdateableTimeMode::RealTime, static_cast<float>(CheckIntervalSecs));
}

void AdPreloader::Dispose() { _scheduler->Remove(this); }

void AdPreloader::Preload(std::optional<AdType> type) {
    if (!_placements)
        return;
    for (const AdPlacementConfig& placement : _placements->Placements())
        if (placement.Type != AdType::AudioAd && placement.Type == type.value_or(placement.Type) &&
            _ads->IsReady(placement) &&
            _underWay.emplace(placement.Type, placement.PlacementKey, placement.ServiceName).second)
            KeepTrying(placement);
}

Task<> AdPreloader::KeepTrying(AdPlacementConfig placement) {
    co_await Delay(0); // the network is still reporting
    const std::tuple key(placement.Type, placement.PlacementKey, placement.ServiceName);
    for (bool isLoaded = false; !isLoaded;) {
        while (!_loading.insert(placement.Type).second)
            co_await Delay(0);
        try {
            isLoaded = (_ads->IsLoaded(placement) && (placement.Type == AdType::Banner || _loaded.contains(key))) ||
                       co_await _ads->Load(placement);
        } catch (...) { // a network that refuses may have something later
        }
        _loading.erase(placement.Type);
        if (isLoaded)
            _loaded.insert(key);
        if (!isLoaded)
            co_await Delay(RetryDelaySecs);
    }
    _underWay.erase(key);
}

} // namespace Brindle::Ads
