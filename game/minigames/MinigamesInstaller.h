#pragma once

#include "game/Forward.h"

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Lexmoor {

/// Trivia, WordRow and the bonus games.
class MinigamesInstaller : public Dependency::SubInstaller, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    /// Makes what must listen before a language is loaded.
    void Initialize(Dependency::IResolutionContainer& container) override;
};

} // namespace Lexmoor
