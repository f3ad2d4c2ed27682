/*
 * Supplies the consent status from different places and asks the player to change it. The engine's
 * variant keeps the answer as a number in the preferences, where `Request` writes it and `Status`
 * reads it back. Apple's variant passes both on to the native side, but offers the settings once
 * the player has denied, and uses `_request` to refuse overlapping requests. The installer binds
 * the variant that never asks.
 */
#include "framework/login/services/legal/ConsentSources.h"

#include "framework/core/utils/ILocalization.h"
#include "framework/dependency/Injector.h"
#include "framework/ui/alerts/AlertViewExtensions.h"

#include "engine/base/Preferences.h"

namespace Brindle::AdTracking {
namespace {

constexpr const char* kPreference = "EngineAdTrackingConsent";

} // namespace

void EngineAdTrackingConsent::InjectMembers(Dependency::Injector& injector) { injector.Required(_alerts); }

StatusType EngineAdTrackingConsent::Status() const {
    // No stored number means `NotDetermined`, which is why `Store` deletes the entry for that
    // status.
    return static_cast<StatusType>(Preferences::GetInteger(kPreference, static_cast<int>(StatusType::NotDetermined)));
}

Task<> EngineAdTrackingConsent::Request(CancellationToken cancellationToken) {
    auto alert = Alert::AlertViewFactoryExtension::Create(*_alerts, "Ad Tracking Consent",
                                                          "Allow us to track you across different apps.");
    alert->SetButtons({"Deny", "Allow", "Reset"});
    // Runs parallel to the buttons above, so both must change together: button 1, "Allow", gives
    // `Authorized`, and 2, "Reset", forgets the answer. An index outside 0 to 2, such as -1, is
    // stored as `NotApplicable`.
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

void AppleAdTrackingConsent::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_native);
    injector.Required(_alerts);
    injector.Required(_localization);
}

Task<> AppleAdTrackingConsent::Request(CancellationToken cancellationToken) {
    // This is no coroutine, so the exception reaches the caller at the call and not through a
    // task.
    if (!_request.IsOver())
        throw InvalidOperationException("Another request is in progress");
    return _request = Status() == StatusType::Denied ? OfferSettings(std::move(cancellationToken))
                                                     : _native->Request(std::move(cancellationToken));
}

Task<> AppleAdTrackingConsent::OfferSettings(CancellationToken cancellationToken) {
    auto alert = Alert::AlertViewFactoryExtension::Create(
        *_alerts, _localization->Get("ad_tracking.title", "Allow tracking"),
        _localization->Get("ad_tracking.body", "Please go to the app settings to allow tracking."));
    alert->SetButtons(
        {_localization->Get("ad_tracking.negative", "Cancel"), _localization->Get("ad_tracking.positive", "Settings")});
    // Button 1 is "Settings". The request ends once they are opened, without waiting for a change
    // there.
    if (co_await Alert::AlertViewExtensions::ShowAsync(std::move(alert), cancellationToken) == 1)
        _native->OpenSettings();
}

void AdTrackingInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<EmptyAdTrackingConsent>().ToSingle();
    container.Bind<IAdTrackingConsent>().ToLookup<EmptyAdTrackingConsent>();
}

} // namespace Brindle::AdTracking
