/*
 * Declares a listener that marks in the crash reporter when adverts load or show, remembering
 * which types are on show so that the end of a load doesn't clear the mark too early.
 */
#pragma once

#include "framework/ads/AdListeners.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"

#include <set>

namespace Brindle::Crash {
class ICrashReporter;
}

namespace Brindle::Ads {

/// Lets a crash report tell that an advert was on the go.
class CrashAdsGameStateNotifier : public Object,
                                  public IAdLoadListener,
                                  public IAdShowListener,
                                  public Dependency::IInjectable {
public:
    void OnAdLoadStarted(const AdTypeData& ad) override;
    void OnAdLoadFinished(const AdTypeData& ad, const AdError& error) override;
    void OnAdShowStarted(const AdTypeData& ad) override;
    void OnAdShowFinished(const AdTypeData& ad, const AdError& error) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    // Called after a load ends and after a type leaves `_shown`.
    void EndUnlessShown();

    Crash::ICrashReporter* _crashReporter = nullptr;
    // Never holds `Banner`, whose shows are not tracked.
    std::set<AdType> _shown;
};

} // namespace Brindle::Ads
