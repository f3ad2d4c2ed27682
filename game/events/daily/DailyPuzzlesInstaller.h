/*
 * Declares the two entry points that bring the daily puzzles and their stickers into container and
 * registry.
 */
#pragma once

#include "game/Forward.h"

#include "framework/dependency/Installer.h"

namespace Lexmoor {

/// With their stickers.
class DailyPuzzlesInstaller : public Dependency::SubInstaller {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

void RegisterDailyPuzzles(Registry& registry);

} // namespace Lexmoor
