#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/device/monitoring/Stopwatch.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Object.h"

namespace Brindle::AppEvents {
class IAppEvents;
}

namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Brindle::GameLoading {

class LoadingManager;

class ILoadingTimeHandler {
public:
    virtual ~ILoadingTimeHandler() = default;
    /// Seconds from the launch to the loaded game, without those that the player took for answers. 0 until the game is
    /// loaded, and for good when the loading was interrupted.
    virtual double Time() const = 0;
};

class LoadingTimeHandler : public Object,
                           public ILoadingTimeHandler,
                           public Scheduler::IUpdateable,
                           public Dependency::IInjectable {
public:
    ~LoadingTimeHandler() override;
    void InjectMembers(Dependency::Injector& injector) override;

    double Time() const override { return _time; }
    void Update() override;

private:
    void Init();
    void OnGameLoaded();
    /// Only the first loading is measured.
    void Reset();

    LoadingManager* _loadingManager = nullptr;
    Scheduler::IUpdateScheduler* _updateScheduler = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    Monitoring::Stopwatch _waitingForUserInteractionTimer;
    double _time = 0;
};

} // namespace Brindle::GameLoading
