/*
 * Declares an installer that is its own initializer: InstallBindings binds it as IInitializable,
 * and Initialize then resolves what was bound.
 */
#pragma once

#include "game/Forward.h"

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Lexmoor {

class SettingsInstaller : public Dependency::SubInstaller, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

} // namespace Lexmoor
