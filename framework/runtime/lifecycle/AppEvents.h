/*
 * Keeps one prioritized handler list for each app event and offers it from two sides. Subscribers
 * get a list's QueueHandler through the event accessors, while the platform side calls the
 * matching Trigger method, which runs the list. Both sides have to reach the same object, so the
 * installer binds the interfaces as lookups of a single AppEvents.
 */
#pragma once

#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/runtime/platform/IAppEvents.h"

namespace Brindle::AppEvents {

class AppEvents : public Object,
                  public IAppEventsInternal,
                  public Dependency::IInjectable,
                  public Dependency::IDisposable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    /// Forgets every handler.
    void Dispose() override;

    // The accessors return references into this object, so these must not be used after it is
    // gone.
    Event& WillGoBackground() override { return _willGoBackground.QueueHandler(); }
    Event& WasOnBackground() override { return _wasOnBackground.QueueHandler(); }
    Event& GameWasLoaded() override { return _gameWasLoaded.QueueHandler(); }
    RoutineEvent& AfterGameWasLoaded() override { return _afterGameWasLoaded.QueueHandler(); }
    Event& MainTutorialFinished() override { return _mainTutorialFinished.QueueHandler(); }
    Event& GameWillRestart() override { return _gameWillRestart.QueueHandler(); }
    Event& ReceivedMemoryWarning() override { return _receivedMemoryWarning.QueueHandler(); }
    SourceEvent& ReceivedAppSource() override { return _receivedAppSource.QueueHandler(); }
    Event& ApplicationQuit() override { return _applicationQuit.QueueHandler(); }

    // The simple triggers run just their own list; the two defined elsewhere also start or stop
    // the routines of AfterGameWasLoaded.
    void TriggerMemoryWarning() override { _receivedMemoryWarning.Run(); }
    void TriggerWillGoBackground() override { _willGoBackground.Run(); }
    void TriggerWasOnBackground() override { _wasOnBackground.Run(); }
    void TriggerGameWasLoaded() override;
    void TriggerGameWillRestart() override;
    void TriggerAppSource(const AppSource& source) override { _receivedAppSource.Run(source); }
    void TriggerApplicationQuit() override { _applicationQuit.Run(); }
    void TriggerMainTutorialFinished() override { _mainTutorialFinished.Run(); }

private:
    Scheduler::PriorityAction<> _willGoBackground;
    Scheduler::PriorityAction<> _wasOnBackground;
    Scheduler::PriorityAction<> _gameWasLoaded;
    // The one list of routines instead of plain calls, which is why it needs the runner set in
    // InjectMembers.
    Scheduler::PriorityRoutineAction<> _afterGameWasLoaded;
    Scheduler::PriorityAction<> _mainTutorialFinished;
    Scheduler::PriorityAction<> _gameWillRestart;
    Scheduler::PriorityAction<> _receivedMemoryWarning;
    // Run passes the source on by reference, so a handler that needs it later has to make a copy.
    Scheduler::PriorityAction<int, const AppSource&> _receivedAppSource;
    Scheduler::PriorityAction<> _applicationQuit;
};

} // namespace Brindle::AppEvents
