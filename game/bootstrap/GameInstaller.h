#pragma once

#include "game/duels/DuelsInstaller.h"

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Lexmoor {

/// All services of the game. A feature adds its installer to the list in GameInstaller.cpp.
class GameInstaller : public Dependency::Installer {
public:
    struct SettingsData {
        /// The built-in game data, and its version.
        std::string InitialJsonGameResource = "game";
        std::string InitialJsonConfigVersionResource = "config_version";
    };

    SettingsData Settings;
    DuelsInstaller::SettingsData Duels;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Lexmoor
