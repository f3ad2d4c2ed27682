#include "game/bootstrap/session/RestartManager.h"

#include "game/contracts/Session.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/ModelTracking.h"
#include "game/model/config/ConfigModel.h"

#include "framework/backend/session/ConnectivityService.h"
#include "framework/backend/sync/ICommandQueue.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/device/LMBreadcrumbsManager.h"
#include "framework/runtime/lifecycle/DefaultRestarter.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"
#include "framework/ui/screens/IUIScreenManager.h"
#include "framework/ui/screens/UIScreen.h"
#include "framework/ui/screens/canvas/IUIScreenManagerHandler.h"

#include "engine/animation/TweenRunner.h"
#include "engine/audio/Audio.h"
#include "engine/ui/input/Input.h"

namespace Lexmoor {
namespace {

constexpr double kLongAlone = 300;

/// None in a scene without screens.
UI::IUIScreenManager* FindScreens() {
    const auto* handler = FindService<UI::IUIScreenManagerHandler>();
    return handler ? handler->UIScreenManager() : nullptr;
}

/// A restart logs in, which ends the session on every other device. An offline game doesn't hear of one, and whoever
/// has left it alone for long may play there.
bool MayBePlayedElsewhere() { return IsSessionOffline() && Input::SecondsLeftAlone() > kLongAlone; }

/// An offline session ends with a restart, too.
bool IsServerThere() {
    const auto* watcher = FindService<Connectivity::IConnectivityWatcher>();
    return watcher && watcher->Connectivity() == Connectivity::ConnectivityStatus::Connected;
}

/// Whether the server answers something that is sent now. A packet also tells of a player who has gone on with another
/// device: the restart would take the session away from there.
Task<bool> IsServerAnswering() {
    if (IsSessionOffline()) {
        auto* checker = FindService<Connectivity::IConnectivityChecker>();
        return checker ? checker->CheckConnectivity() : Task<bool>::FromResult(false);
    }
    const TaskCompletion<bool> answer;
    if (auto* queue = FindService<ServerSync::ICommandQueue>())
        queue->Send([answer](bool success) { answer.TrySetResult(success); });
    else
        answer.TrySetResult(false);
    return answer.GetTask();
}

} // namespace

void RestartManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Required(_restarter);
    injector.Required(_scheduler);
    injector.Required(_breadcrumbs);
    injector.Required(_config);
    injector.Required(_clock);
    injector.Initializer<&RestartManager::OnDependencyReady>(this);
}

void RestartManager::OnDependencyReady() {
    constexpr int kNearlyLast = std::numeric_limits<int>::min() + 1;
    _appEvents->GameWasLoaded().Add(0, [this] {
        _loadedOn = {};
        _isRestarting = false;
    });
    _appEvents->WillGoBackground().Add(0, Bind<&RestartManager::OnWillGoBackground>(this));
    _appEvents->WasOnBackground().Add(kNearlyLast, Bind<&RestartManager::OnWasOnBackground>(this));
    _appEvents->GameWillRestart().Add(kNearlyLast, Bind<&RestartManager::OnGameWillRestart>(this));
    _clock->OnNewMinute.Add(Bind<&RestartManager::OnNewMinute>(this));
}

void RestartManager::RestartGame() { _restarter->RestartGame(); }

void RestartManager::RestartUnasked(Delegate<bool()> isStillWanted) {
    if (_isRestarting)
        return; // the popups that go with it may have wishes
    _wishes.push_back(std::move(isStillWanted));
    _scheduler->Add(this);
}

bool RestartManager::IsRestartDue() const {
    return std::ranges::any_of(_wishes, [](const auto& isStillWanted) { return isStillWanted(); });
}

void RestartManager::Update() {
    if (MayBePlayedElsewhere() || !FindScreens() || !SagaMapPage::IsAloneInFront() || !IsRestartDue())
        return;
    if (auto* tracker = FindService<IGameRestartTracker>(); tracker && _wasAwayTooLong)
        tracker->TrackGameRestart("automatic_user_in_background");
    RestartGame();
}

void RestartManager::OnWillGoBackground() { _backgroundTimestamp = DateUtils::NowServerTimestamp(); }

void RestartManager::OnWasOnBackground() {
    const std::int64_t leftAt = std::exchange(_backgroundTimestamp, 0);
    if (!_config->IsInitialized() || leftAt == 0 ||
        DateUtils::NowServerTimestamp() - leftAt <=
            _config->GetGlobal<std::int64_t>("max_background_time_until_restart"))
        return;
    _wasAwayTooLong = true;
    RestartUnasked([] { return true; });
}

/// The window may have been open all night on a laptop that slept: its network isn't back, and what was known of the
/// server is of yesterday.
void RestartManager::OnNewMinute() {
    _isDayOver |= _loadedOn != WallClock::Dates() &&
                  Input::SecondsLeftAlone() > _config->GetGlobal<double>("max_background_time_until_restart");
    if (_isDayOver)
        RestartWhenAnswered().Forget();
}

Task<> RestartManager::RestartWhenAnswered() {
    if (!co_await IsServerAnswering() || !std::exchange(_isDayOver, false))
        co_return;
    _loadedOn = {};
    RestartUnasked(&IsServerThere);
}

// After the other handlers, and not later: by the end of the frame the first scene is back, with tweens of its own.
void RestartManager::OnGameWillRestart() {
    _isRestarting = true;
    _backgroundTimestamp = 0;
    _wasAwayTooLong = _isDayOver = false;
    _wishes.clear();
    _scheduler->Remove(this);
    _breadcrumbs->TrackFreeMemory("OnGameWillRestart");
    if (auto* screens = FindScreens())
        screens->PopAll();
    Audio::MutePlaylists(true);
    TweenRunner::Current().KillAll();
}

void ScreenStackBreadcrumbService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Required(_breadcrumbs);
    injector.Initializer<&ScreenStackBreadcrumbService::OnDependencyReady>(this);
}

void ScreenStackBreadcrumbService::OnDependencyReady() {
    _appEvents->GameWasLoaded().Add(0, Bind<&ScreenStackBreadcrumbService::Listen>(this));
    _appEvents->GameWillRestart().Add(0, Bind<&ScreenStackBreadcrumbService::StopListening>(this));
    _appEvents->ApplicationQuit().Add(0, Bind<&ScreenStackBreadcrumbService::StopListening>(this));
}

void ScreenStackBreadcrumbService::Listen() {
    if (auto* screens = FindScreens()) {
        _shown = screens->ShownScreen().Subscribe([this](UI::UIScreen& screen) { Track(screen, " Shown"); });
        _removed = screens->RemovedScreen().Subscribe([this](UI::UIScreen& screen) { Track(screen, " Removed"); });
    }
}

void ScreenStackBreadcrumbService::StopListening() {
    _shown.Reset();
    _removed.Reset();
}

void ScreenStackBreadcrumbService::Track(const UI::UIScreen& screen, const char* what) const {
    _breadcrumbs->TrackFreeMemory(screen.Name() + what);
}

} // namespace Lexmoor
