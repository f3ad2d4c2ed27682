#pragma once

// The game may stay open for days. What is only true today, or until some date, hears here that time has passed:
//
//     Service<WallClock>().OnNewDay.Add(Bind<&CalendarController::ShowToday>(this));

#include "game/model/dates/DateUtils.h"

#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/runtime/lifecycle/AppEventListeners.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Event.h"

namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Lexmoor {

/// Tells nothing while the game is loading: what began meanwhile is told when it is loaded.
class WallClock : public Object,
                  public Scheduler::IUpdateable,
                  public AppEvents::IGameWasLoadedListener,
                  public AppEvents::IGameWillRestartListener,
                  public Dependency::IInjectable,
                  public Dependency::IDisposable {
public:
    /// Today.
    struct Dates {
        YearMonthDay Local = YearMonthDay::NowLocal();
        YearMonthDay Server = YearMonthDay::NowServer();
        /// Here, by the server's clock.
        YearMonthDay LocalByServer = YearMonthDay::FromDateTime(DateUtils::NowServer().ToLocalTime());
        bool operator==(const Dates&) const = default;
    };

    /// Of the device's clock.
    Event<> OnNewMinute;
    /// By the device's clock or the server's. Each listener looks at its own.
    Event<> OnNewDay;

    int GameWasLoadedPriority() const override { return 0; }
    void OnGameWasLoaded() override;
    int GameWillRestartPriority() const override { return 0; }
    void OnGameWillRestart() override { Dispose(); }
    void Update() override;
    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

private:
    Scheduler::IUpdateScheduler* _scheduler = nullptr;
    std::int64_t _minute = 0;
    Dates _today;
};

} // namespace Lexmoor
