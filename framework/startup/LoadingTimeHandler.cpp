/*
 * Measures how long the first loading takes, less the time spent waiting for the player. Each
 * update runs or stops a stopwatch, depending on whether the current step waits for an answer.
 * When the game is loaded, the result is stored and the handler detaches itself from the scheduler
 * and the events. Going to the background or restarting before that detaches it too, and the time
 * stays 0.
 */
#include "framework/startup/LoadingTimeHandler.h"

#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"
#include "framework/startup/LoadingManager.h"

#include "engine/base/Clock.h"

#include <limits>

namespace Brindle::GameLoading {

LoadingTimeHandler::~LoadingTimeHandler() {
    // The scheduler was given a plain pointer to this object. It is null here if the injection
    // never took place.
    if (_updateScheduler)
        _updateScheduler->Remove(this);
}

void LoadingTimeHandler::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_loadingManager);
    injector.Required(_updateScheduler);
    injector.Required(_appEvents);
    injector.Initializer<&LoadingTimeHandler::Init>(this);
}

void LoadingTimeHandler::Init() {
    _updateScheduler->Add(this);
    _appEvents->WillGoBackground().Add(Bind<&LoadingTimeHandler::Reset>(this));
    // The highest priority puts this before the other listeners, so their work after the loading
    // doesn't count.
    _appEvents->GameWasLoaded().Add(std::numeric_limits<int>::max(), Bind<&LoadingTimeHandler::OnGameLoaded>(this));
    _appEvents->GameWillRestart().Add(Bind<&LoadingTimeHandler::Reset>(this));
}

void LoadingTimeHandler::Update() {
    const auto operation = _loadingManager->CurrentOperation();
    // Before the first step and after the last there is nothing to wait for, and the stopwatch is
    // left as it is.
    if (!operation)
        return;
    if (operation->IsWaitingForUserInteraction())
        _waitingForUserInteractionTimer.Start();
    else
        _waitingForUserInteractionTimer.Stop();
}

void LoadingTimeHandler::OnGameLoaded() {
    // For example, 42 seconds since the launch with 12 of them spent on a dialog give 30.
    _time = Clock::Current().RealTimeSinceStart() - _waitingForUserInteractionTimer.ElapsedSeconds();
    // Has to follow the calculation, because it clears the stopwatch.
    Reset();
}

void LoadingTimeHandler::Reset() {
    _waitingForUserInteractionTimer = {};
    _updateScheduler->Remove(this);
    _appEvents->WillGoBackground().Remove(Bind<&LoadingTimeHandler::Reset>(this));
    _appEvents->GameWasLoaded().Remove(Bind<&LoadingTimeHandler::OnGameLoaded>(this));
    _appEvents->GameWillRestart().Remove(Bind<&LoadingTimeHandler::Reset>(this));
}

} // namespace Brindle::GameLoading
