#pragma once

// What every installation reports of its life, without any code of the game.

#include "framework/backend/events/IGameEventTracker.h"
#include "framework/core/json/JsonToken.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Object.h"

namespace Brindle::AppEvents {
class AppSource;
class IAppEvents;
} // namespace Brindle::AppEvents
namespace Brindle::GameLoading {
class ILoadingTimeHandler;
}
namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Brindle::ServerEvents {

class IEventTracker;

/// Start, loading and loaded are tracked once; open, background and restart each time.
class AppEventsTracker : public Object, public Dependency::IInjectable, public Dependency::IDisposable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

private:
    void Init();
    void Track(const std::string& eventName, const Json::JsonToken& data);
    void TrackGameStart();
    void TrackGameLoaded();
    void TrackGameOpen(const AppEvents::AppSource& source);
    void TrackGameBackground();
    void TrackGameRestart();

    AppEvents::IAppEvents* _appEvents = nullptr;
    IEventTracker* _eventTracker = nullptr;
    GameLoading::ILoadingTimeHandler* _loadingTimeHandler = nullptr;
    bool _gameLoadedTracked = false;
    CancellationSource _life;
};

class EventTrackerAppSourceExtension {
public:
    /// {"source": "url", "detail": "lexmoor://..."}, with secrets masked.
    static Json::JsonToken ToEventTrackerOriginData(const AppEvents::AppSource& source);
};

/// Stamps every event with the time that the program has spent in the foreground.
class EventsHydrationService : public Object,
                               public IEventHydrater,
                               public Scheduler::IDeltaUpdateable<int>,
                               public Dependency::IInjectable,
                               public Dependency::IDisposable {
public:
    static constexpr const char* ParamNameForegroundTime = "foreground_time";

    /// Milliseconds.
    std::int64_t ForegroundTime = 0;

    void Hydrate(const std::string& eventName, Json::JsonToken& data) override;
    void Update(int dt) override { ForegroundTime += dt; }
    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

private:
    void Init();

    Scheduler::IUpdateScheduler* _updateScheduler = nullptr;
};

} // namespace Brindle::ServerEvents
