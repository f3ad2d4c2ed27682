/*
 * Creates sessions and spreads their events. Each session reports to the service, not to the
 * listeners directly, so a listener added after Create still hears of sessions that already exist.
 */
#include "framework/runtime/device/monitoring/SessionService.h"

#include "framework/dependency/Injector.h"
#include "framework/runtime/device/IDeviceInfo.h"
#include "framework/runtime/device/IMemoryInfo.h"
#include "framework/runtime/device/IStorageInfo.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

#include <algorithm>

namespace Brindle::Monitoring {

void SessionService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_traceService);
    injector.Required(_services.Scheduler);
    injector.Required(_services.DeviceInfo);
    injector.Required(_services.MemoryInfo);
    injector.Required(_services.StorageInfo);
}

std::unique_ptr<Session> SessionService::Create(const std::string& name) {
    // The session takes over the trace, and the caller takes over the session; the service keeps
    // no pointer to it.
    auto session = std::make_unique<Session>(name, _traceService->Create(name), _services);
    session->Started().Add(Bind<&SessionService::OnStarted>(this));
    session->Stopped().Add(Bind<&SessionService::OnStopped>(this));
    return session;
}

void SessionService::AddSessionListener(ISessionListener* listener) {
    // Null is ignored, and so is a known listener, which would otherwise hear each event twice.
    if (listener && std::ranges::find(_sessionListeners, listener) == _sessionListeners.end())
        _sessionListeners.push_back(listener);
}

void SessionService::OnStarted(const SessionData& data) {
    // Loops over a copy, because a listener that adds another one could invalidate the iterators.
    // The new one hears from the next event on.
    for (ISessionListener* listener : std::vector(_sessionListeners))
        listener->OnStarted(data);
}

void SessionService::OnStopped(const SessionData& data) {
    for (ISessionListener* listener : std::vector(_sessionListeners))
        listener->OnStopped(data);
}

} // namespace Brindle::Monitoring
