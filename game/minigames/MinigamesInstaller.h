#pragma once

#include "game/Forward.h"

#include "framework/dependency/Installer.h"

namespace Lexmoor {

/// Trivia, WordRow and the bonus games.
class MinigamesInstaller : public Dependency::SubInstaller {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Lexmoor
