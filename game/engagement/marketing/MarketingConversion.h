#pragma once

#include "game/Forward.h"

#include "framework/dependency/IInjectable.h"
#include "framework/integrations/attribution/BrindleAppsFlyer.h"

#include "engine/base/Object.h"
#include "engine/base/Routine.h"

#include <optional>

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::ServerEvents {
class IEventTracker;
}

namespace Lexmoor {

class PlayerModel;

/// The first launch tells which campaign brought the player; that stays with them and chooses among the configurations
/// of adverts.
class MarketingConversion : public Object,
                            public AppsFlyer::IAppsFlyerConversionListener,
                            public Dependency::IInjectable {
public:
    void OnConversionSuccess(const AppsFlyer::AppsFlyerConversionData& data) override;
    void OnConversionFailure(const std::string& error) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Begin();
    Routine OnAfterGameWasLoaded();
    void Store();
    void Track(bool isSuccess, const AppsFlyer::AppsFlyerConversionData* data, const std::string& error) const;

    PlayerModel* _player = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    ServerEvents::IEventTracker* _eventTracker = nullptr;

    const char* _lifeCycle = "restart";
    /// When the run began, in seconds.
    std::int64_t _begin = 0;
    /// The answer may come before the player has been loaded.
    std::optional<AppsFlyer::AppsFlyerConversionData> _firstLaunch;
};

} // namespace Lexmoor
