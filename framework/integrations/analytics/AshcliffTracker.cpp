/*
 * Passes the revenue of an advert on to Firebase analytics. AshcliffInstaller binds one
 * AshcliffTracker and looks IAdRevenueListener up to it, so a revenue report arrives in
 * OnAdRevenue, which builds one set of parameters and logs it under two event names. Initialize
 * resolves the tracker at startup, so it exists even if nothing else asks for it.
 */
#include "framework/integrations/analytics/AshcliffTracker.h"

#include "framework/core/utils/Culture.h"
#include "framework/core/utils/NumberFormat.h"
#include "framework/dependency/Injector.h"
#include "framework/integrations/analytics/FirebaseAnalytics.h"

#include <nlohmann/json.hpp>

namespace Brindle::Ashcliff {
namespace {

/// The service drops parameters without a value.
std::string OrBlank(const std::string& text) { return text.empty() ? " " : text; }

} // namespace

void AshcliffTracker::InjectMembers(Dependency::Injector& injector) { injector.Required(_firebaseAnalytics); }

void AshcliffTracker::OnAdRevenue(const Ads::AdTypeData& ad, const Ads::AdRevenueData& revenue) {
    // The revenue travels as text. The invariant culture keeps its decimal sign the same whatever
    // the player's language is. FirebaseAnalytics drops the whole event if one of these texts has
    // more than 100 characters.
    const Json::JsonToken parameters = {{"ad_platform", OrBlank(ad.Data.Provider)},
                                        {"ad_unit_name", OrBlank(revenue.UnitName)},
                                        {"ad_source", OrBlank(revenue.Source)},
                                        {"ad_format", OrBlank(revenue.InstanceName)},
                                        {"currency", "USD"},
                                        {"value", FormatNumber(revenue.Revenue, "", Culture::Invariant())},
                                        {"precision", OrBlank(revenue.Precision)}};
    _firebaseAnalytics->LogEvent("ad_impression", parameters);
    _firebaseAnalytics->LogEvent("custom_ad_impression", parameters);
}

void AshcliffInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<AshcliffTracker>().ToSingle();
    container.Bind<Ads::IAdRevenueListener>().ToLookup<AshcliffTracker>();
}

void AshcliffInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<AshcliffTracker>();
}

} // namespace Brindle::Ashcliff
