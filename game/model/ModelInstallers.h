/*
 * Declares the four sub-installers that bring the model's services into the dependency container.
 * They hold no fields, so the outcome depends only on the container they are handed.
 */
#pragma once

#include "game/Forward.h"

#include "framework/dependency/Installer.h"

namespace Lexmoor {

/// Configuration, player and their parsers. Needs no other service.
class GameModelInstaller : public Dependency::SubInstaller {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

// Costs are read through child parsers, so another kind can be added by binding one.
class EconomyInstaller : public Dependency::SubInstaller {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

class DictionaryInstaller : public Dependency::SubInstaller {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

class LevelManagerInstaller : public Dependency::SubInstaller {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Lexmoor
