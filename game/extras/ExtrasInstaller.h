#pragma once

#include "game/Forward.h"

#include "framework/dependency/Installer.h"

namespace Lexmoor {

/// The piggy bank, the wheel and the cosmetics shop.
class ExtrasInstaller : public Dependency::SubInstaller {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Lexmoor
