/*
 * Holds the parts of the app events that depend on order or on injection.
 */
#include "framework/runtime/lifecycle/AppEvents.h"

#include "framework/dependency/Injector.h"

namespace Brindle::AppEvents {

void AppEvents::InjectMembers(Dependency::Injector& injector) {
    // The runner is optional, so SetRunner may be given null.
    Scheduler::IRoutineRunner* runner = nullptr;
    injector.Optional(runner);
    _afterGameWasLoaded.SetRunner(runner);
}

void AppEvents::Dispose() {
    _willGoBackground.Clear();
    _wasOnBackground.Clear();
    _gameWasLoaded.Clear();
    _afterGameWasLoaded.Clear();
    _mainTutorialFinished.Clear();
    _gameWillRestart.Clear();
    _receivedMemoryWarning.Clear();
    _receivedAppSource.Clear();
    _applicationQuit.Clear();
}

void AppEvents::TriggerGameWasLoaded() {
    // Plain handlers run first, so the routines started next can build on what these have done.
    _gameWasLoaded.Run();
    _afterGameWasLoaded.Run();
}

void AppEvents::TriggerGameWillRestart() {
    _afterGameWasLoaded.Stop(); // what it works on goes now
    _gameWillRestart.Run();
}

} // namespace Brindle::AppEvents
