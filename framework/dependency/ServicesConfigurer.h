#pragma once

// Fills the service locator:
//
//     ServicesConfigurer::Create(InitializerMode::Append)
//         .WithGlobal(GlobalDependencyConfigurer::Load)
//         .WithLocal(sceneInstallers)
//         .Configure();

#include "framework/Forward.h"

#include <functional>
#include <memory>
#include <vector>

namespace Brindle::Dependency {

class DependencyContainer;
class IInstaller;
class InitializableManager;
class Installer;

/// What happens when the locator is there already: an error, a further set-up, or a fresh start.
enum class InitializerMode { New, Append, Override };

class ServicesConfigurer {
public:
    using Installers = std::vector<std::shared_ptr<Installer>>;
    using GlobalLoader = std::function<std::shared_ptr<IInstaller>()>;
    using EnvironmentAction = std::function<void(DependencyContainer&)>;
    using ToolsAction = std::function<void(DependencyContainer&, InitializableManager&)>;

    static ServicesConfigurer Create(InitializerMode mode) { return ServicesConfigurer(mode); }

    /// Installed by the first set-up, after the local ones. A failure ends the set-up.
    ServicesConfigurer& WithGlobal(GlobalLoader loader);
    /// Take the place of global installers of the same type. A failing one is logged and left out.
    ServicesConfigurer& WithLocal(Installers installers);
    /// `setup` runs in the first set-up before anything is installed, `cleanup` when the locator is cleared.
    ServicesConfigurer& WithEnvironmentSetup(EnvironmentAction setup, EnvironmentAction cleanup = [](auto&) {});
    /// Runs first of all in the first set-up.
    ServicesConfigurer& WithTools(ToolsAction toolsSetup);

    void Configure() const;

private:
    friend class Services;

    explicit ServicesConfigurer(InitializerMode mode) : _mode(mode) {}

    InitializerMode _mode;
    Installers _installers;
    GlobalLoader _globalInstallerLoader = [] { return nullptr; };
    EnvironmentAction _environmentSetup = [](auto&) {};
    EnvironmentAction _environmentCleanup = [](auto&) {};
    ToolsAction _toolsSetup = [](auto&, auto&) {};
};

} // namespace Brindle::Dependency
