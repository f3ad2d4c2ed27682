#pragma once

#include "game/model/dates/WallClock.h"

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/lifecycle/IRestarter.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Task.h"

#include <vector>

namespace Brindle::AdminPanel {
class ILMBreadcrumbsManager;
}
namespace Brindle::AppEvents {
class DefaultRestarter;
class IAppEvents;
} // namespace Brindle::AppEvents
namespace Brindle::Scheduler {
class IUpdateScheduler;
}
namespace Brindle::UI {
class UIScreen;
}

namespace Lexmoor {

/// The one place that restarts the game, and clears the stage for it. What the player hasn't asked for waits until it
/// interrupts nothing: neither a level nor a popup here, nor the player's session on another device. It is wished for
/// after a long stay in the background, on a new day, and by `ConnectivityService`, for an offline session.
class RestartManager : public Object,
                       public AppEvents::IRestarter,
                       public Scheduler::IUpdateable,
                       public Dependency::IInjectable {
public:
    void RestartGame() override;
    void RestartUnasked(Delegate<bool()> isStillWanted) override;
    bool IsRestartDue() const override;
    bool CanWait() const override { return true; }

    void Update() override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnDependencyReady();
    void OnWillGoBackground();
    void OnWasOnBackground();
    void OnGameWillRestart();
    void OnNewMinute();
    Task<> RestartWhenAnswered();

    AppEvents::IAppEvents* _appEvents = nullptr;
    AppEvents::DefaultRestarter* _restarter = nullptr;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;
    AdminPanel::ILMBreadcrumbsManager* _breadcrumbs = nullptr;
    ConfigModel* _config = nullptr;
    WallClock* _clock = nullptr;
    std::int64_t _backgroundTimestamp = 0;
    bool _wasAwayTooLong = false;
    /// On another day, what only a login announces is yesterday's.
    WallClock::Dates _loadedOn;
    bool _isDayOver = false;
    bool _isRestarting = false;
    /// Restarts that wait for the bare map. While there are any, each frame looks for it.
    std::vector<Delegate<bool()>> _wishes;
};

/// Leaves the free memory in the log whenever a screen comes or goes.
class ScreenStackBreadcrumbService : public Object, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnDependencyReady();
    void Listen();
    void StopListening();
    void Track(const UI::UIScreen& screen, const char* what) const;

    AppEvents::IAppEvents* _appEvents = nullptr;
    AdminPanel::ILMBreadcrumbsManager* _breadcrumbs = nullptr;
    Subscription _shown;
    Subscription _removed;
};

} // namespace Lexmoor
