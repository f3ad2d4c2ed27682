#pragma once

#include "game/Forward.h"

#include "framework/dependency/Installer.h"

namespace Lexmoor {

/// The collection events: the cat, bingo and the key.
class CollectionsInstaller : public Dependency::SubInstaller {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Lexmoor
