#pragma once

// What surrounds the map: settings, languages, profile, dictionary, error popups.

#include "game/Forward.h"

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Lexmoor {

class MenusInstaller : public Dependency::SubInstaller, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

void RegisterMenus(Registry& registry);

} // namespace Lexmoor
