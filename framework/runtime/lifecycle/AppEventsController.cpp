/*
 * Translates the engine's application signals into app events; memory warnings and quitting go
 * straight to the triggers, pauses through OnPaused.
 */
#include "framework/runtime/lifecycle/AppEventsController.h"

#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/base/Application.h"

namespace Brindle::AppEvents {

void AppEventsController::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_events);
    // Listen is registered as an initializer instead of being called here; it binds to _events,
    // which must be set by then.
    injector.Initializer<&AppEventsController::Listen>(this);
}

void AppEventsController::Listen() {
    Application& application = Application::Current();
    _subscriptions.push_back(application.paused.Subscribe(Bind<&AppEventsController::OnPaused>(this)));
    _subscriptions.push_back(application.lowMemory.Subscribe(Bind<&IAppEventsInternal::TriggerMemoryWarning>(_events)));
    _subscriptions.push_back(
        application.quitting.Subscribe(Bind<&IAppEventsInternal::TriggerApplicationQuit>(_events)));
}

// One signal covers both directions: true means leaving for the background, false coming back.
void AppEventsController::OnPaused(bool isPaused) {
    if (isPaused)
        _events->TriggerWillGoBackground();
    else
        _events->TriggerWasOnBackground();
}

} // namespace Brindle::AppEvents
