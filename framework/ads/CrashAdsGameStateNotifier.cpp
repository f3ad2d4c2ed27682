#include "framework/ads/CrashAdsGameStateNotifier.h"

#include "framework/core/json/JsonExtensions.h"
#include "framework/dependency/Injector.h"
#include "framework/integrations/ICrashReporter.h"

#include <nlohmann/json.hpp>

namespace Brindle::Ads {

using Json::TextOrNull;

void CrashAdsGameStateNotifier::InjectMembers(Dependency::Injector& injector) { injector.Required(_crashReporter); }

void CrashAdsGameStateNotifier::OnAdLoadStarted(const AdTypeData& ad) {
    _crashReporter->GameStateStart(Crash::CrashGameStateType::AdRunning,
                                   {{"provider", TextOrNull(ad.Data.Provider)},
                                    {"ad_network", TextOrNull(ad.Data.AdNetwork)},
                                    {"placement_key", TextOrNull(ad.Data.PlacementKey)},
                                    {"ad_type", EnumName(ad.Type)}});
}

void CrashAdsGameStateNotifier::OnAdLoadFinished(const AdTypeData&, const AdError&) {
    _crashReporter->GameStateEnd(Crash::CrashGameStateType::AdRunning);
}

void CrashAdsGameStateNotifier::OnAdShowStarted(const AdTypeData&) {
    _crashReporter->GameStateStart(Crash::CrashGameStateType::AdRunning, nullptr);
}

void CrashAdsGameStateNotifier::OnAdShowFinished(const AdTypeData&, const AdError&) {
    _crashReporter->GameStateEnd(Crash::CrashGameStateType::AdRunning);
}

} // namespace Brindle::Ads
