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

/// What a set-up of the services is made of.
class IServiceInitializer {
public:
    virtual ~IServiceInitializer() = default;

    virtual std::shared_ptr<IInstaller> GlobalInstaller() const = 0;
    virtual std::vector<std::shared_ptr<Installer>> Installers() const = 0;
    // None keeps those of `Services`. Only the first set-up may bring its own, which `Services` then owns.
    virtual std::unique_ptr<DependencyContainer> Container() const;
    virtual std::unique_ptr<InitializableManager> Initializables() const;
    virtual void SetupEnvironment(DependencyContainer& container) const = 0;
    virtual void ClearEnvironment(DependencyContainer& container) const = 0;
    virtual void SetupTools(DependencyContainer& container, InitializableManager& initializables) const = 0;
};

/// What happens when the locator is there already: an error, a further set-up, or a fresh start.
enum class InitializerMode { New, Append, Override };

class ServicesConfigurer final : public IServiceInitializer {
public:
    using InstallerList = std::vector<std::shared_ptr<Installer>>;
    using GlobalLoader = std::function<std::shared_ptr<IInstaller>()>;
    using EnvironmentAction = std::function<void(DependencyContainer&)>;
    using ToolsAction = std::function<void(DependencyContainer&, InitializableManager&)>;

    static ServicesConfigurer Create(InitializerMode mode) { return ServicesConfigurer(mode); }

    /// Installed by the first set-up, after the local ones. A failure ends the set-up.
    ServicesConfigurer& WithGlobal(GlobalLoader loader);
    /// Take the place of global installers of the same type. A failing one is logged and left out.
    ServicesConfigurer& WithLocal(InstallerList installers);
    /// `setup` runs in the first set-up before anything is installed, `cleanup` when the locator is cleared.
    ServicesConfigurer& WithEnvironmentSetup(EnvironmentAction setup, EnvironmentAction cleanup = [](auto&) {});
    /// Runs first of all in the first set-up.
    ServicesConfigurer& WithTools(ToolsAction toolsSetup);

    void Configure() const { Configure(_mode, std::make_shared<ServicesConfigurer>(*this)); }
    /// The same with an initializer of another kind.
    static void Configure(InitializerMode mode, const std::shared_ptr<const IServiceInitializer>& initializer);

    std::shared_ptr<IInstaller> GlobalInstaller() const override { return _globalInstallerLoader(); }
    InstallerList Installers() const override { return _installers; }
    void SetupEnvironment(DependencyContainer& container) const override { _environmentSetup(container); }
    void ClearEnvironment(DependencyContainer& container) const override { _environmentCleanup(container); }
    void SetupTools(DependencyContainer& container, InitializableManager& initializables) const override {
        _toolsSetup(container, initializables);
    }

private:
    explicit ServicesConfigurer(InitializerMode mode) : _mode(mode) {}

    InitializerMode _mode;
    InstallerList _installers;
    GlobalLoader _globalInstallerLoader = [] { return nullptr; };
    EnvironmentAction _environmentSetup = [](auto&) {};
    EnvironmentAction _environmentCleanup = [](auto&) {};
    ToolsAction _toolsSetup = [](auto&, auto&) {};
};

} // namespace Brindle::Dependency
