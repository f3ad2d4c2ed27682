#pragma once

// Installers plug a subsystem into the program:
//
//     class LoginInstaller : public Installer {
//     public:
//         void InstallBindings(IBindingContainer& container) override;
//     };

#include "framework/dependency/IBindingContainer.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Asset.h"

#include <vector>

namespace Brindle::Dependency {

class IInstaller {
public:
    virtual ~IInstaller() = default;
    virtual void InstallBindings(IBindingContainer& container) = 0;
};

/// An installer with settings of its own, listed by the start-up scene or by the global list.
class Installer : public DataAsset, public IInstaller, public IInjectable {
public:
    /// Off: the global list skips it; only scenes that list it themselves have it.
    bool IsGlobal() const { return _isGlobal; }
    void SetGlobal(bool isGlobal) { _isGlobal = isGlobal; }

    void InjectMembers(Injector&) override {}
    void VisitFields(FieldVisitor& fields) override;

private:
    bool _isGlobal = true;
};

/// An installer that another one makes and installs.
class SubInstaller : public Object, public IInstaller, public IInjectable {
public:
    void InjectMembers(Injector&) override {}
};

/// Installs one after the other. A failing one is logged and does not stop the others.
void Install(IInstallationContainer& container, const std::vector<std::shared_ptr<Installer>>& installers);

} // namespace Brindle::Dependency
