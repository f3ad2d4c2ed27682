#pragma once

#include "framework/dependency/Installer.h"

namespace Brindle::Dependency {

/// The installers that every set-up of the program needs, kept in `assets/Installers/GlobalDependencyConfigurer.asset`.
class GlobalDependencyConfigurer final : public DataAsset, public IInstaller {
public:
    static constexpr const char* ResourcePath = "Installers/GlobalDependencyConfigurer";

    /// None when the file is missing.
    static std::shared_ptr<GlobalDependencyConfigurer> Load();

    /// Installed in this order, those that are not global left out. A failure ends the installation.
    std::vector<std::shared_ptr<Installer>> Installers;

    void InstallBindings(IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::Dependency
