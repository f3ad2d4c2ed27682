/*
 * An installer that is its own initializer: InstallBindings registers this very instance, so it
 * must still exist when Initialize is called.
 */
#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Brindle::Monitoring {

class PerformanceMonitoringInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

} // namespace Brindle::Monitoring
