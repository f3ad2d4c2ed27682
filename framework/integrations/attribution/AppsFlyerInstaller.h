#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/dependency/settings/BuildTimeSettings.h"

namespace Brindle::AppsFlyer {

/// The program's account with the attribution service.
class AppsFlyerSettings final : public Dependency::BuildTimeSettings {
public:
    void VisitFields(FieldVisitor& fields) override;

    bool Active = false;
    std::string DeveloperKey;
    std::string OneLinkId;
    /// The service's own domain for links, and the program's place there; empty when it has none.
    std::string OneLinkDomain;
    std::string OneLinkSubdomain;
    std::vector<std::string> OneLinkCustomDomains;
    /// Up to the slash in front of the program's id: where the service counts clicks on the way to the store's page.
    std::string InstallLinks;
    bool DebugMode = false;
    /// In place of the program's own id in its store.
    std::string OverrideApplicationId;
};

class AppsFlyerInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    /// The build's when none are given.
    std::shared_ptr<AppsFlyerSettings> Settings;
};

} // namespace Brindle::AppsFlyer
