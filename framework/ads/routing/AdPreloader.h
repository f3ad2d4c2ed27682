#pragma once

#include "framework/ads/AdListeners.h"
#include "framework/ads/AdServices.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Ref.h"

#include <map>
#include <optional>
#include <set>

namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Brindle::Ads {

class AdRouter;
class IAdPlacementConfigProvider;
struct AdPlacementConfig;

/// Keeps the configured placements loaded, but for audio adverts: from their network's set-up on, after every show, and
/// at every check. Each time all of them are asked for, so that the network reports each, also to a place that the game
/// has made only now.
class AdPreloader : public EngineObject,
                    public IAdProviderListener,
                    public IAdShowListener,
                    public Scheduler::IUpdateable,
                    public Dependency::IDisposable,
                    public Dependency::IInjectable {
public:
    int RetryDelaySecs = 60;
    /// Below 0 there are no checks.
    int CheckIntervalSecs = 120;

    /// Those whose network is set up; the others follow with theirs.
    void Preload(std::optional<AdType> type = std::nullopt);

    void OnAdProviderSetupFinished(const std::string&, AdType type) override { Preload(type); }
    void OnAdShowStarted(const AdTypeData&) override {}
    /// A banner that is gone stays away until the next check.
    void OnAdShowFinished(const AdTypeData& ad, const AdError&) override {
        if (ad.Type != AdType::Banner)
            Preload(ad.Type);
    }
    void Update() override { Preload(); }
    void Dispose() override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init();
    /// Until there is an advert. Each placement is on its own: one that never loads holds up no other.
    Task<> KeepTrying(AdPlacementConfig placement);
    /// False when there is none, or the network refuses.
    Task<bool> TryToLoad(AdPlacementConfig placement, Task<bool> loadBefore);

    AdRouter* _ads = nullptr;
    IAdPlacementConfigProvider* _placements = nullptr;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;

    /// By type, placement and network.
    std::set<std::tuple<AdType, std::string, std::string>> _underWay;
    /// The last load of each network's adverts of a type. It takes one at a time, and reports it under its own key
    /// only.
    std::map<const IAdService*, Task<bool>> _loads;
};

} // namespace Brindle::Ads
