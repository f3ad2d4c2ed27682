#pragma once

#include "game/Forward.h"

#include "framework/dependency/Installer.h"

namespace Lexmoor {

/// Answers "not available" for every feature of `game/contracts` that the game doesn't have. These are defaults: a
/// feature that arrives binds its own, and takes its line and its class out of this folder.
class AbsentInstaller : public Dependency::SubInstaller {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Lexmoor
