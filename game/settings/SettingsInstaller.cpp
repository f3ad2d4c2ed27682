/*
 * Binds the battery saver's controller and tracker, and makes the controller a listener for the
 * loaded game. Initialize resolves the tracker, which nothing else here asks for.
 */
#include "game/settings/SettingsInstaller.h"

#include "game/settings/SaveBatteryController.h"

namespace Lexmoor {

void SettingsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    BindPlayerSection<SaveBatteryController>(container);
    container.Bind<AppEvents::IGameWasLoadedListener>().ToLookup<SaveBatteryController>();
    container.Bind<SaveBatteryTracker>().ToSingle();
}

void SettingsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<SaveBatteryTracker>();
}

} // namespace Lexmoor
