/*
 * Declares the installer that adds the scene loading service to a dependency container.
 */
#pragma once

#include "framework/dependency/Installer.h"

namespace Brindle::ScenesManagement {

class SceneLoaderInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Brindle::ScenesManagement
