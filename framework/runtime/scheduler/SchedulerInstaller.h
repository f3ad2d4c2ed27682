#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Brindle::Scheduler {

/// Starts the program's heartbeat. Every service bound as an `IUpdateable` or `IDeltaUpdateable` is updated each frame.
class SchedulerInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

} // namespace Brindle::Scheduler
