/*
 * Declares an installer that is also an initializable: it adds the bindings first and hands over
 * the managers once they can be resolved.
 */
#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Brindle::GameManagers {

class GameManagersInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

} // namespace Brindle::GameManagers
