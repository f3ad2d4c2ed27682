#pragma once

// The accounts that a player can connect. `IFacebookClient` and `IPlayGamesClient` must be bound by somebody above.

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Brindle::AppleSignIn {
class AppleSignInLink;
}

namespace Brindle {

struct ProviderSettings {
    bool UseEmpty = false;
    /// The account takes part in the linking.
    bool LoginLink = true;
    /// The linking may show the provider's own screens.
    bool LoginWithUi = false;

    void VisitFields(FieldVisitor& fields);
};

class FacebookInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    ProviderSettings Settings;

    void SetupEmptyServices() { Settings.UseEmpty = true; }
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
};

class GoogleInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    ProviderSettings Settings{.LoginWithUi = true};
    /// Where achievements are reset, for testers. Without a host nothing is sent.
    std::string ManagementHost;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
};

class AppleSignInInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    ProviderSettings Settings;

    /// Always the empty service: no device that this program runs on has another.
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
    /// For whoever binds a service that works.
    std::unique_ptr<AppleSignIn::AppleSignInLink> CreateLink() const;
};

void RegisterProviders(Registry& registry);

} // namespace Brindle
