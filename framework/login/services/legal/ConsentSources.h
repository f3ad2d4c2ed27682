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

/// Asks with an alert of the program's own, and keeps the answer in the device's preferences.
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

class AdTrackingInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Brindle::AdTracking
