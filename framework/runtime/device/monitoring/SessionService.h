/*
 * Separates those who create sessions from those who listen to them. Callers use ISessionService
 * and own what Create returns, while SessionService collects the listeners and relays the events
 * of its sessions to them.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/device/monitoring/Session.h"

#include <memory>
#include <vector>

namespace Brindle::Monitoring {

class ISessionListener {
public:
    virtual ~ISessionListener() = default;
    // The data is a reference to the session's own, and at this point it holds the device but no
    // averages yet.
    virtual void OnStarted(const SessionData& sessionData) = 0;
    virtual void OnStopped(const SessionData& sessionData) = 0;
};

class ISessionService {
public:
    virtual ~ISessionService() = default;
    /// A session that waits for its start. Every listener hears of it.
    virtual std::unique_ptr<Session> Create(const std::string& name) = 0;
};

class SessionService : public Object, public ISessionService, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    std::unique_ptr<Session> Create(const std::string& name) override;

    /// Adding the same listener again changes nothing.
    void AddSessionListener(ISessionListener* listener);

private:
    void OnStarted(const SessionData& data);
    void OnStopped(const SessionData& data);

    ITraceService* _traceService = nullptr;
    SessionServices _services;
    // Not owned, and there is no way to remove one, so a listener must live as long as sessions
    // can raise events.
    std::vector<ISessionListener*> _sessionListeners;
};

} // namespace Brindle::Monitoring
