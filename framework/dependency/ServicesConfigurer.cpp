#include "framework/dependency/ServicesConfigurer.h"

#include "framework/dependency/DependencyContainer.h"
#include "framework/dependency/DependencyException.h"
#include "framework/dependency/InitializableManager.h"
#include "framework/dependency/Services.h"

namespace Brindle::Dependency {

std::unique_ptr<DependencyContainer> IServiceInitializer::Container() const { return nullptr; }
std::unique_ptr<InitializableManager> IServiceInitializer::Initializables() const { return nullptr; }

ServicesConfigurer& ServicesConfigurer::WithGlobal(GlobalLoader loader) {
    if (loader)
        _globalInstallerLoader = std::move(loader);
    return *this;
}

ServicesConfigurer& ServicesConfigurer::WithLocal(InstallerList installers) {
    _installers = std::move(installers);
    return *this;
}

ServicesConfigurer& ServicesConfigurer::WithEnvironmentSetup(EnvironmentAction setup, EnvironmentAction cleanup) {
    if (setup)
        _environmentSetup = std::move(setup);
    if (cleanup)
        _environmentCleanup = std::move(cleanup);
    return *this;
}

ServicesConfigurer& ServicesConfigurer::WithTools(ToolsAction toolsSetup) {
    if (toolsSetup)
        _toolsSetup = std::move(toolsSetup);
    return *this;
}

void ServicesConfigurer::Configure(InitializerMode mode,
                                   const std::shared_ptr<const IServiceInitializer>& initializer) {
    Services*& services = Services::Slot();
    if (services && mode == InitializerMode::New)
        throw ServicesAlreadyConfiguredException("Target services class 'Services' is already configured");
    if (services && mode == InitializerMode::Override) {
        services->Clear();
        delete std::exchange(services, nullptr);
    }
    if (!services)
        services = new Services;
    services->Initialize(initializer);
}

} // namespace Brindle::Dependency
