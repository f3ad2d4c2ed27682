#include "framework/login/services/legal/ConsentSources.h"

#include "framework/dependency/Injector.h"
#include "framework/ui/alerts/AlertViewExtensions.h"

#include "engine/base/Preferences.h"

namespace Brindle::AdTracking {
namespace {

constexpr const char* kPreference = "EngineAdTrackingConsent";

} // namespace

void EngineAdTrackingConsent::InjectMembers(Dependency::Injector& injector) { injector.Required(_alerts); }

StatusType EngineAdTrackingConsent::Status() const {
    return static_cast<StatusType>(Preferences::GetInteger(kPreference, static_cast<int>(StatusType::NotDetermined)));
}

Task<> EngineAdTrackingConsent::Request(CancellationToken cancellationToken) {
    auto alert = Alert::AlertViewFactoryExtension::Create(*_alerts, "Ad Tracking Consent",
                                                          "Allow us to track you across different apps.");
    alert->SetButtons({"Deny", "Allow", "Reset"});
    constexpr StatusType kAnswers[] = {StatusType::Denied, StatusType::Authorized, StatusType::NotDetermined};
    const int button = co_await Alert::AlertViewExtensions::ShowAsync(std::move(alert), cancellationToken);
    Store(button >= 0 && button < std::ssize(kAnswers) ? kAnswers[button] : StatusType::NotApplicable);
}

void EngineAdTrackingConsent::Store(StatusType status) {
    if (status == StatusType::NotDetermined)
        Preferences::Delete(kPreference);
    else
        Preferences::SetInteger(kPreference, static_cast<int>(status));
}

void AdTrackingInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<EmptyAdTrackingConsent>().ToSingle();
    container.Bind<IAdTrackingConsent>().ToLookup<EmptyAdTrackingConsent>();
}

} // namespace Brindle::AdTracking
