/*
 * Declares the handler that ties a session to the game's time in the foreground. It owns the
 * session but only points to the two injected services.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/device/monitoring/Session.h"

namespace Brindle::AppEvents {
class IAppEvents;
}

namespace Brindle::Monitoring {

class ISessionService;

/// Measures the loaded game whenever it is in the foreground.
class AppForegroundSessionHandler : public Object, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init();
    void OnGameWasLoaded();
    void OnWasOnBackground();
    void OnGameWillRestart();
    void StartSession();
    void StopSession();

    ISessionService* _sessionService = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    // Null while nothing is measured.
    std::unique_ptr<Session> _session;
    // True from loading until the next restart; it decides whether coming back starts a session.
    bool _gameWasLoaded = false;
};

} // namespace Brindle::Monitoring
