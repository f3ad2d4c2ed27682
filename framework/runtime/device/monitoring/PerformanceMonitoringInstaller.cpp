/*
 * Wires session monitoring into the container. Sessions made through ISessionService report to one
 * SessionService, which passes their start and end on to SessionTracker. Initialize then asks for
 * the objects that have to exist before anybody else needs them.
 */
#include "framework/runtime/device/monitoring/PerformanceMonitoringInstaller.h"

#include "framework/runtime/device/monitoring/AppForegroundSessionHandler.h"
#include "framework/runtime/device/monitoring/EngineTrace.h"
#include "framework/runtime/device/monitoring/SessionTracker.h"

namespace Brindle::Monitoring {

void PerformanceMonitoringInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.BindDefault<ITraceService>().ToSingle<EngineTraceService>();
    container.Bind<SessionService>().ToSingle<SessionService>();
    // The interface looks up the single SessionService, so listeners added to the class hear of
    // sessions created through the interface.
    container.Bind<ISessionService>().ToLookup<SessionService>();
    container.Bind<SessionTracker>().ToSingle<SessionTracker>();
    container.Bind<ISessionListener>().ToLookup<SessionTracker>();
    // Resolving the service brings in the tracker, which Initialize does not ask for by itself.
    container.Listen<ISessionService>().ThenResolve<SessionTracker>();
    container.Listen<SessionService, ISessionListener>().Then(
        [](auto&, SessionService* service, ISessionListener* listener) { service->AddSessionListener(listener); });
    container.Bind<AppForegroundSessionHandler>().ToSingle<AppForegroundSessionHandler>();
}

void PerformanceMonitoringInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<ISessionService>();
    container.Resolve<AppForegroundSessionHandler>();
}

} // namespace Brindle::Monitoring
