/*
 * Binds the alert view factories under the tags for native and engine dialogs, then points the
 * untagged IAlertViewFactory at one of them. Code that asks for the plain interface thus gets the
 * choice made here from the settings and the platform.
 */
#include "framework/ui/alerts/AlertInstaller.h"

#include "framework/ui/alerts/AndroidAlertView.h"
#include "framework/ui/alerts/HostAlerts.h"

#include "engine/assets/Template.h"
#include "platform/HostRuntime.h"
#include "platform/SystemInfo.h"

namespace Brindle::Alert {

bool AlertInstaller::IsNativeViewAvailable() { return SystemInfo::Current().platform != RuntimePlatform::Desktop; }

void AlertInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    if (IsNativeViewAvailable()) {
        container.Bind<AndroidAlertViewFactory>().ToSingle<AndroidAlertViewFactory>();
        container.Bind<IAlertViewFactory>(AlertViewServiceTags::Native).ToLookup<AndroidAlertViewFactory>();
        // Added only where the Java runtime is a HostRuntime; these alerts get the engine's
        // template, too.
        if (auto* host = As<HostRuntime>(&JavaRuntime::Current()))
            AddHostAlerts(*host, Settings.EngineAlertViewTemplate);
    }
    // The callback reads Settings when it is called, so the installer must outlive the binding.
    if (Settings.UseDefaultEngineFactory)
        container.BindDefault<IAlertViewFactory>(AlertViewServiceTags::Engine).ToMethod([this] {
            return std::make_unique<EngineAlertViewFactory>(Settings.EngineAlertViewTemplate,
                                                            Settings.AlternativeEngineAlertViewTemplates);
        });
    // A wish for native alerts on Desktop falls back to the engine tag.
    const bool isNative = Settings.UseNativeAlert && IsNativeViewAvailable();
    container.Bind<IAlertViewFactory>().ToLookup<IAlertViewFactory>(isNative ? AlertViewServiceTags::Native
                                                                             : AlertViewServiceTags::Engine);
}

void AlertInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("useNativeAlert", Settings.UseNativeAlert);
    fields.Field("useEngineAlert", Settings.UseDefaultEngineFactory);
    // Visited after its flag, which decides whether the template must be there: the default
    // factory is built from it.
    if (Settings.UseDefaultEngineFactory)
        fields.Required("dialog", Settings.EngineAlertViewTemplate);
    else
        fields.Field("dialog", Settings.EngineAlertViewTemplate);
    fields.Field("dialogs", Settings.AlternativeEngineAlertViewTemplates);
    Installer::VisitFields(fields);
}

} // namespace Brindle::Alert
