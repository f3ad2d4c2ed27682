/*
 * Binds the app events, the sources that trigger them and the restart services. Interfaces are
 * lookups of single objects, so whoever subscribes and whoever triggers share the same AppEvents.
 * Initialize then creates the objects that must listen from the start. The AutoRestart setting
 * decides in both methods whether the background restart takes part.
 */
#include "framework/runtime/lifecycle/AppEventsInstaller.h"

#include "framework/dependency/IDisposable.h"
#include "framework/dependency/scene/EngineComponentBinding.h"
#include "framework/runtime/lifecycle/AppEvents.h"
#include "framework/runtime/lifecycle/AppEventsController.h"
#include "framework/runtime/lifecycle/AppEventsSubscriber.h"
#include "framework/runtime/lifecycle/BackgroundRestartService.h"
#include "framework/runtime/lifecycle/DefaultRestarter.h"
#include "framework/runtime/platform/AppSourceController.h"

#include "engine/base/Fields.h"

namespace Brindle::AppEvents {

void AppEventsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Install<AppEventsSubscriber>();

    container.Bind<AppEvents>().ToSingle();
    container.Bind<IAppEventsInternal>().ToLookup<AppEvents>();
    container.Bind<IAppEvents>().ToLookup<AppEvents>();
    // Lets the container reach Dispose, which clears the handlers.
    container.Bind<Dependency::IDisposable>().ToLookup<AppEvents>();

    container.Bind<AndroidAppSourceController>().ToSingle();
    container.Bind<IAppSourceController>().ToLookup<AndroidAppSourceController>();
    Dependency::BindEngineComponent<AppEventsController>(container);

    container.Bind<DefaultRestarter>().ToSingle();
    container.BindDefault<IRestarter>().ToLookup<DefaultRestarter>();

    // Everything below is optional, so bindings that are needed without automatic restart belong
    // above this line.
    if (!Settings.AutoRestart)
        return;
    // The lambda reads the background time through this when it runs, so the installer must still
    // exist then.
    container.Bind<BackgroundRestartService>().ToSingle(
        [this](auto&, BackgroundRestartService& service) { service.SetMaxBackgroundTime(Settings.BackgroundTime); });
    container.BindDefault<IBackgroundRestartService>().ToLookup<BackgroundRestartService>();
}

void AppEventsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<AppEventsController>();
    container.Resolve<IAppSourceController>();
    // Has to match the condition in InstallBindings; without it, this would ask for a service that
    // the installer did not bind.
    if (Settings.AutoRestart)
        container.Resolve<IBackgroundRestartService>();
}

// Links the settings to their field names. The names are part of the stored form, and the base
// class adds its own fields.
void AppEventsInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("autoRestart", Settings.AutoRestart);
    fields.Field("backgroundTime", Settings.BackgroundTime);
    Installer::VisitFields(fields);
}

} // namespace Brindle::AppEvents
