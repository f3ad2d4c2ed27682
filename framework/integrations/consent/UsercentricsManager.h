/*
 * Declares a consent platform that hands out the player's answer as a task, and the installer that
 * carries its configuration fields. The collecting method and the private steps share one
 * TaskCompletion, which is settled with a single bool. The platform also listens to the user
 * service, so the clearing of the stored user reaches it as a callback.
 */
#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/integrations/IConsentManagementPlatform.h"
#include "framework/login/IUserService.h"

#include "engine/assets/Forward.h"

namespace Engine {
class IConsentClient;
}
namespace Brindle::AdTracking {
class IAdTrackingConsent;
}
namespace Brindle::Storage {
class IJsonStorage;
}

namespace Brindle::CMP {

/// Asks the player once, unless the device has answered for them. What they choose stays with the service.
class UsercentricsManager : public Object,
                            public IConsentManagementPlatform,
                            public Login::IUserServiceListener,
                            public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    bool IsPlatformSupported() const override;
    std::string PlatformUserId() const override;
    // Takes the string by value and moves it, so a caller that passes a temporary pays for no
    // copy.
    void SetPlatformUserId(std::string userId) override { _platformUserId = std::move(userId); }
    Task<bool> CollectConsent(bool forceShow) override;
    void ShowConsentSettings() override;

    /// The next player is asked anew.
    void OnStoredUserCleared() override;

private:
    void ForgetFormerPlayer();
    void OnReady(bool shouldCollectConsent);
    void ShowBanner();
    void Finish(bool isCollected) { _consentCompletion.TrySetResult(isCollected); }

    // These pointers start as null and are not deleted by this class, so whoever provides the
    // objects must keep them alive.
    IConsentClient* _client = nullptr;
    AdTracking::IAdTrackingConsent* _adTrackingConsent = nullptr;
    Login::IUserService* _userService = nullptr;
    Storage::IJsonStorage* _storage = nullptr;
    std::string _platformUserId;
    TaskCompletion<bool> _consentCompletion;
};

class UsercentricsInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    std::string _settingsID;
    std::string _rulesetID;
    // Shared ownership keeps a template alive for as long as the installer or another holder has
    // it.
    std::shared_ptr<Template> _firstLayer;
    std::shared_ptr<Template> _secondLayer;
};

} // namespace Brindle::CMP
