#pragma once

#include "game/Forward.h"

#include "framework/dependency/Installer.h"

namespace Lexmoor {

/// The clients of the services that bring players together.
class GameSocialInstaller : public Brindle::Dependency::SubInstaller {
public:
    void InstallBindings(Brindle::Dependency::IBindingContainer& container) override;
};

} // namespace Lexmoor
