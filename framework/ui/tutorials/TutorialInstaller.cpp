/*
 * Binds the tutorial services and sees to it that they exist from the start. The manager and the
 * back button delegate are each bound once under their own type, and the interfaces look up that
 * binding instead of making a second object.
 */
#include "framework/ui/tutorials/TutorialInstaller.h"

#include "framework/ui/tutorials/TutorialBackButtonDelegate.h"
#include "framework/ui/tutorials/TutorialFactory.h"
#include "framework/ui/tutorials/TutorialManager.h"

#include "engine/base/Fields.h"

namespace Brindle::Tutorial {

void TutorialInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<ITutorialFactory>().ToSingle<TutorialFactory>();
    // The settings are copied, so a later change to Settings does not reach the manager. The
    // priority must arrive before the manager registers for the loaded event, which uses it.
    container.Bind<TutorialManager>().ToSingle([this](auto&, TutorialManager& manager) {
        manager.AutoStart = Settings.AutoStart;
        manager.GameWasLoadedPriority = Settings.GameWasLoadedPriority;
    });
    container.Bind<Dependency::IDisposable>().ToLookup<TutorialManager>();
    container.Bind<ITutorialManager>().ToLookup<TutorialManager>();
    container.Bind<TutorialBackButtonDelegate>().ToSingle();
    container.Bind<UI::IBackButtonDelegate>().ToLookup<TutorialBackButtonDelegate>();
}

// The results are dropped on purpose: resolving creates the objects. A manager that nobody asked
// for would never hear that the game has loaded.
void TutorialInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<ITutorialManager>();
    container.Resolve<TutorialBackButtonDelegate>();
}

void TutorialInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("autoStart", Settings.AutoStart);
    fields.Field("gameWasLoadedPriority", Settings.GameWasLoadedPriority);
    Installer::VisitFields(fields);
}

} // namespace Brindle::Tutorial
