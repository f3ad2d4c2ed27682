/*
 * Measures each stay in the background and asks for a restart when it was too long. Init hooks two
 * handlers to the app events: the first stores a timestamp and raises a flag, the second takes the
 * flag back and compares the elapsed time with the limit.
 */
#include "framework/runtime/lifecycle/BackgroundRestartService.h"

#include "framework/core/time/TimeUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/lifecycle/IRestarter.h"
#include "framework/runtime/platform/IAppEvents.h"

namespace Brindle::AppEvents {

void BackgroundRestartService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Required(_restarter);
    injector.Initializer<&BackgroundRestartService::Init>(this);
}

void BackgroundRestartService::Init() {
    _appEvents->WillGoBackground().Add(Bind<&BackgroundRestartService::OnWillGoBackground>(this));
    // Whoever else hears of the return does so before the restart.
    _appEvents->WasOnBackground().Add(-100, Bind<&BackgroundRestartService::OnWasOnBackground>(this));
}

void BackgroundRestartService::OnWillGoBackground() {
    _willGoBackgroundCalled = true;
    _backgroundTimestamp = TimeUtils::Timestamp();
}

void BackgroundRestartService::OnWasOnBackground() {
    if (!Enabled() || !_willGoBackgroundCalled)
        return;
    _willGoBackgroundCalled = false; // before the restart, which may fail
    // The comparison is strict: with a limit of 120, a stay of 120 seconds goes on and one of 121
    // restarts.
    if (TimeUtils::Timestamp() - _backgroundTimestamp > _maxBackgroundTime)
        _restarter->RestartUnasked();
}

} // namespace Brindle::AppEvents
