/*
 * Declares the installer that binds the config service, its client and its cache.
 */
#pragma once

#include "framework/dependency/Installer.h"

namespace Brindle::Config {

class ConfigServiceInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Brindle::Config
