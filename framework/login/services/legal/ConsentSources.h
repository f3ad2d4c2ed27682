#pragma once

// Where a device keeps its consent to tracking by adverts.

#include "framework/dependency/Installer.h"
#include "framework/login/AdTrackingConsent.h"
#include "framework/login/IUserService.h"
#include "framework/login/services/Forward.h"

namespace Brindle::AdTracking {

/// For platforms that don't ask.
class EmptyAdTrackingConsent : public Object, public IAdTrackingConsent {
public:
    StatusType Status() const override { return StatusType::NotApplicable; }
    Task<> Request(CancellationToken) override { return {}; }
};

/// Asks with an alert of the program's own, and keeps the answer in the device's preferences. To forget it with the
/// user it has to be bound as a listener, too:
///
///     container.Bind<EngineAdTrackingConsent>().ToSingle();
///     container.Bind<IAdTrackingConsent>().ToLookup<EngineAdTrackingConsent>();
///     container.Bind<Login::IUserServiceListener>().ToLookup<EngineAdTrackingConsent>();
class EngineAdTrackingConsent : public Object,
                                public IAdTrackingConsent,
                                public Login::IUserServiceListener,
                                public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    StatusType Status() const override;
    Task<> Request(CancellationToken cancellationToken) override;
    void OnStoredUserCleared() override { Store(StatusType::NotDetermined); }

private:
    static void Store(StatusType status);

    Alert::IAlertViewFactory* _alerts = nullptr;
};

/// The phone's own question, on its native side.
class INativeAdTracking {
public:
    virtual ~INativeAdTracking() = default;

    virtual StatusType Status() const = 0;
    /// Over when the player has answered.
    virtual Task<> Request(CancellationToken cancellationToken) = 0;
    virtual void OpenSettings() = 0;
};

/// For phones that ask once, and later leave it to their settings. Bind an `INativeAdTracking` with it.
class AppleAdTrackingConsent : public Object, public IAdTrackingConsent, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    StatusType Status() const override { return _native->Status(); }
    /// Raises an `InvalidOperationException` while another request waits.
    Task<> Request(CancellationToken cancellationToken) override;

private:
    Task<> OfferSettings(CancellationToken cancellationToken);

    INativeAdTracking* _native = nullptr;
    Alert::IAlertViewFactory* _alerts = nullptr;
    Locale::ILocalization* _localization = nullptr;
    Task<> _request;
};

class AdTrackingInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Brindle::AdTracking
