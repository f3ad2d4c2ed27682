/*
 * Binds the console source and the reporter that Settings ask for, then resolves both at start-up.
 * InstallBindings only describes the objects; Initialize requests them, which sets their own
 * injection and subscriptions going.
 */
#include "framework/core/reporting/LogInstaller.h"

#include "framework/core/reporting/EngineLogSource.h"
#include "framework/core/reporting/ExceptionReporter.h"

#include "engine/base/Fields.h"

namespace Brindle::Logging {

using Dependency::IDisposable;

void LogInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // Lets the container call Initialize on this same installer.
    container.Bind<Dependency::IInitializable>().ToInstance(this);
    container.Bind<EngineLogSource>().ToSingle<EngineLogSource>();
    // The lookups lead to the one EngineLogSource, so the object that is disposed is the one that
    // listens.
    container.Bind<ILogSource>().ToLookup<EngineLogSource>();
    container.Bind<IDisposable>().ToLookup<EngineLogSource>();
    // ExceptionReporter is then not bound at all, and the remaining settings go unused.
    if (Settings.UseEmptyReporter) {
        container.Bind<IExceptionReporter>().ToSingle<EmptyExceptionReporter>();
        return;
    }
    // Captures this, so the installer must still exist when the reporter is made.
    container.Bind<ExceptionReporter>().ToSingle<ExceptionReporter>([this](auto&, ExceptionReporter& reporter) {
        reporter.SetErrorLogActive(Settings.ErrorLogActive);
        reporter.SetExceptionLogActive(Settings.ExceptionLogActive);
        reporter.ShowAlertViewInAdminPanelBuilds = Settings.ShowAlertViewInAdminPanelBuilds;
        reporter.ShowErrorAlertViewInDevice = Settings.ShowErrorAlertViewInDevice;
    });
    container.Bind<IExceptionReporter>().ToLookup<ExceptionReporter>();
    container.Bind<IDisposable>().ToLookup<ExceptionReporter>();
}

void LogInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<IExceptionReporter>();
    // The empty reporter takes no sources, so with it this request is what brings them up.
    container.ResolveList<ILogSource>();
}

void LogInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("useEmptyReporter", Settings.UseEmptyReporter);
    fields.Field("errorLogActive", Settings.ErrorLogActive);
    fields.Field("exceptionLogActive", Settings.ExceptionLogActive);
    fields.Field("showAlertViewInAdminPanelBuilds", Settings.ShowAlertViewInAdminPanelBuilds);
    fields.Field("showErrorAlertViewInDevice", Settings.ShowErrorAlertViewInDevice);
    Installer::VisitFields(fields);
}

} // namespace Brindle::Logging
