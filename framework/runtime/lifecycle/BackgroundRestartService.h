/*
 * Declares the service that remembers when the game left the foreground and restarts it through
 * IRestarter after too long a stay.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/lifecycle/IBackgroundRestartService.h"

#include "engine/base/Object.h"

namespace Brindle::AppEvents {

class IAppEvents;
class IRestarter;

class BackgroundRestartService : public Object, public IBackgroundRestartService, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    // Zero still counts as enabled: a stay then restarts the game once the timestamp has moved on
    // by 1.
    bool Enabled() const override { return _maxBackgroundTime >= 0; }
    std::int64_t MaxBackgroundTime() const override { return _maxBackgroundTime; }
    void SetMaxBackgroundTime(std::int64_t seconds) override { _maxBackgroundTime = seconds; }

private:
    void Init();
    void OnWillGoBackground();
    void OnWasOnBackground();

    IAppEvents* _appEvents = nullptr;
    IRestarter* _restarter = nullptr;
    std::int64_t _maxBackgroundTime = 0;
    /// The engine may also report a return that no stay came before.
    bool _willGoBackgroundCalled = false;
    // The -1 is not compared with anything: the flag above guards it until a real time is stored.
    std::int64_t _backgroundTimestamp = -1;
};

} // namespace Brindle::AppEvents
