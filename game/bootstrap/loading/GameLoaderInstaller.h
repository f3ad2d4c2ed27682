/*
 * Declares the installer that registers the loading and saving services and later connects them to
 * the scheduler and the command queue.
 */
#pragma once

#include "game/bootstrap/GameInstaller.h"

namespace Lexmoor {

/// Loading and saving, and what watches them.
class GameLoaderInstaller : public Dependency::SubInstaller, public Dependency::IInitializable {
public:
    explicit GameLoaderInstaller(GameInstaller::SettingsData settings) : _settings(std::move(settings)) {}

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;

private:
    // Kept because the loader is built later than it is bound.
    GameInstaller::SettingsData _settings;
};

} // namespace Lexmoor
