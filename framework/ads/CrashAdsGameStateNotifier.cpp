/*
 * Keeps a crash reporter's "advert running" state in step with loads and shows. A load or a show
 * begins the state; the end of either closes it only when no show is left in `_shown`.
 */
#include "framework/ads/CrashAdsGameStateNotifier.h"

#include "framework/core/json/JsonExtensions.h"
#include "framework/dependency/Injector.h"
#include "framework/integrations/ICrashReporter.h"

#include <nlohmann/json.hpp>

namespace Brindle::Ads {

using Json::TextOrNull;

// Required, unlike an optional member: the handlers use the pointer without a null check, so
// injection has to come before the first callback.
void CrashAdsGameStateNotifier::InjectMembers(Dependency::Injector& injector) { injector.Required(_crashReporter); }

void CrashAdsGameStateNotifier::OnAdLoadStarted(const AdTypeData& ad) {
    _crashReporter->GameStateStart(Crash::CrashGameStateType::AdRunning,
                                   {{"provider", TextOrNull(ad.Data.Provider)},
                                    {"ad_network", TextOrNull(ad.Data.AdNetwork)},
                                    {"placement_key", TextOrNull(ad.Data.PlacementKey)},
                                    {"ad_type", EnumName(ad.Type)}});
}

void CrashAdsGameStateNotifier::OnAdLoadFinished(const AdTypeData&, const AdError&) { EndUnlessShown(); }

void CrashAdsGameStateNotifier::OnAdShowStarted(const AdTypeData& ad) {
    if (ad.Type == AdType::Banner) // may stay for as long as one plays, and would hide what loads meanwhile
        return;
    // Kept by type, so two shows of one type make a single entry.
    _shown.insert(ad.Type);
    _crashReporter->GameStateStart(Crash::CrashGameStateType::AdRunning, nullptr);
}

void CrashAdsGameStateNotifier::OnAdShowFinished(const AdTypeData& ad, const AdError&) {
    // Nothing is erased for a banner or for a show that never started, and then the state is left
    // as it is.
    if (_shown.erase(ad.Type))
        EndUnlessShown();
}

/// Others load while an advert is seen.
void CrashAdsGameStateNotifier::EndUnlessShown() {
    // If a rewarded video finishes loading while an interstitial shows, `_shown` still holds the
    // interstitial and the state stays on.
    if (_shown.empty())
        _crashReporter->GameStateEnd(Crash::CrashGameStateType::AdRunning);
}

} // namespace Brindle::Ads
