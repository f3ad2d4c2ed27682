/*
 * Declares the listener that links sessions to event tracking; it reaches SessionService through
 * the container's bindings.
 */
#pragma once

#include "framework/runtime/device/monitoring/SessionService.h"

namespace Brindle::ServerEvents {
class IEventTracker;
}

namespace Brindle::Monitoring {

/// Sends every finished session as the event "performance.trace".
class SessionTracker : public Object, public ISessionListener, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    // Nothing to send yet: averages and elapsed time are only filled in when the session stops.
    void OnStarted(const SessionData&) override {}
    void OnStopped(const SessionData& sessionData) override;

private:
    // Not owned; null until InjectMembers has run, so no session may stop before that.
    ServerEvents::IEventTracker* _eventTracker = nullptr;
};

} // namespace Brindle::Monitoring
