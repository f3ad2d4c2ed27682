/*
 * Declares the installer of the login debug view, which its usage option keeps out of shipping
 * builds; users of ILoginDebugInfo must therefore cope with its absence.
 */
#pragma once

#include "framework/dependency/InstallerUsage.h"

namespace Engine {
class Template;
}

namespace Brindle::Logging {

class LoginDebugInfoInstaller
    : public Dependency::Installer,
      public Dependency::InstallerUsage<Dependency::InstallerOptions::DisabledOnShippingBuilds> {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    /// The view that the default factory copies.
    std::shared_ptr<Template> _ui;
};

} // namespace Brindle::Logging
