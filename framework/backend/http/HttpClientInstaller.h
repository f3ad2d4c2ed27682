#pragma once

#include "framework/dependency/Installer.h"

namespace Brindle::Network {

class HttpClientInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Brindle::Network
