#pragma once

#include "framework/dependency/Installer.h"

namespace Brindle::ServerEvents {

/// Lets code that tracks events run where no analytics are installed.
class ServerEventsSupportInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Brindle::ServerEvents
