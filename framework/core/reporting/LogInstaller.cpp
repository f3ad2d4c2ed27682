#include "framework/core/reporting/LogInstaller.h"

#include "framework/core/reporting/EngineLogSource.h"
#include "framework/core/reporting/ExceptionReporter.h"

#include "engine/base/Fields.h"

namespace Brindle::Logging {

using Dependency::IDisposable;

void LogInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<Dependency::IInitializable>().ToInstance(this);
    container.Bind<EngineLogSource>().ToSingle<EngineLogSource>();
    container.Bind<ILogSource>().ToLookup<EngineLogSource>();
    container.Bind<IDisposable>().ToLookup<EngineLogSource>();
    if (settings.useEmptyReporter) {
        container.Bind<IExceptionReporter>().ToSingle<EmptyExceptionReporter>();
        return;
    }
    container.Bind<ExceptionReporter>().ToSingle<ExceptionReporter>([this](auto&, ExceptionReporter& reporter) {
        reporter.SetErrorLogActive(settings.errorLogActive);
        reporter.SetExceptionLogActive(settings.exceptionLogActive);
        reporter.showAlertViewInAdminPanelBuilds = settings.showAlertViewInAdminPanelBuilds;
        reporter.showErrorAlertViewInDevice = settings.showErrorAlertViewInDevice;
    });
    container.Bind<IExceptionReporter>().ToLookup<ExceptionReporter>();
    container.Bind<IDisposable>().ToLookup<ExceptionReporter>();
}

void LogInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<IExceptionReporter>();
    container.ResolveList<ILogSource>();
}

void LogInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("useEmptyReporter", settings.useEmptyReporter);
    fields.Field("errorLogActive", settings.errorLogActive);
    fields.Field("exceptionLogActive", settings.exceptionLogActive);
    fields.Field("showAlertViewInAdminPanelBuilds", settings.showAlertViewInAdminPanelBuilds);
    fields.Field("showErrorAlertViewInDevice", settings.showErrorAlertViewInDevice);
    Installer::VisitFields(fields);
}

} // namespace Brindle::Logging
