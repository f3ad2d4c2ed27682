#pragma once

#include "framework/ads/AdListeners.h"
#include "framework/ads/AdServices.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Ref.h"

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
/// whenever a check finds one without an advert.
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

    void OnAdProviderSetupFinished(const std::string&, AdType) override { Preload(); }
    void OnAdShowStarted(const AdTypeData&) override {}
    /// A banner that is gone stays away until the next check.
    void OnAdShowFinished(const AdTypeData& ad, const AdError&) override {
        std::erase_if(_loaded, [&](const auto& placement) { return std::get<0>(placement) == ad.Type; });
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

    AdRouter* _ads = nullptr;
    IAdPlacementConfigProvider* _placements = nullptr;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;

    /// By type, placement and network.
    std::set<std::tuple<AdType, std::string, std::string>> _underWay;
    /// Since the last show of their type.
    std::set<std::tuple<AdType, std::string, std::string>> _loaded;
    /// Networks take one load of a type at a time, and report it under its own key only.
    std::set<AdType> _loading;
};

} // namespace Brindle::Ads
