#pragma once

#include "game/model/Forward.h"

#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Event.h"

#include <string>

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Lexmoor {

/// Lets the player's ad-free seconds run down with real time, also while the game is closed.
class TimedResourcesManager : public Object,
                              public Scheduler::IUpdateable,
                              public Dependency::IInjectable,
                              public Dependency::IDisposable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override { Stop(); }

    void Update() override;

private:
    void OnDependencyReady();
    void OnGameWasLoaded();
    void OnGameWillRestart();
    void OnWasOnBackground();
    void OnGain(const std::string& name, std::int64_t amount);

    void Start();
    void Stop();
    /// The seconds since the last stamp, as far as the player holds them; stamps anew.
    std::int64_t TakeElapsed();
    /// Takes what has passed since the last stamp; runs on when something is left.
    void CatchUp(const std::string& category);

    PlayerModel* _player = nullptr;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    /// In play, since the last report.
    std::int64_t _consumed = 0;
    bool _isRunning = false;
    bool _isLoaded = false;
};

} // namespace Lexmoor
