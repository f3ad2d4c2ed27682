/*
 * Backs each event of the interface with a public action. Code under test subscribes through the
 * getters, which give out the action's queue handler, and a test fires the event with a Trigger
 * method or by calling Run on the field. Nothing is raised on its own, so the order of events is
 * the order of the test's calls.
 */
#pragma once

// App events that a test raises by hand.

#include "framework/runtime/platform/IAppEvents.h"

#include "engine/base/Object.h"

namespace Tests {

// Tests bind this object by its address, so it must be declared before the container or services
// that use it and outlive them.
class FakeAppEvents : public Engine::Object, public Brindle::AppEvents::IAppEventsInternal {
public:
    Brindle::Scheduler::PriorityAction<> willGoBackground;
    Brindle::Scheduler::PriorityAction<> wasOnBackground;
    Brindle::Scheduler::PriorityAction<> gameWasLoaded;
    // Has no Trigger method, unlike the other events; a test that needs it has to run the field
    // itself.
    Brindle::Scheduler::PriorityRoutineAction<> afterGameWasLoaded;
    Brindle::Scheduler::PriorityAction<> mainTutorialFinished;
    Brindle::Scheduler::PriorityAction<> gameWillRestart;
    Brindle::Scheduler::PriorityAction<> receivedMemoryWarning;
    // Listeners get the source by reference and should copy what they want to keep after the call.
    Brindle::Scheduler::PriorityAction<int, const Brindle::AppEvents::AppSource&> receivedAppSource;
    Brindle::Scheduler::PriorityAction<> applicationQuit;

    Event& WillGoBackground() override { return willGoBackground.QueueHandler(); }
    Event& WasOnBackground() override { return wasOnBackground.QueueHandler(); }
    Event& GameWasLoaded() override { return gameWasLoaded.QueueHandler(); }
    RoutineEvent& AfterGameWasLoaded() override { return afterGameWasLoaded.QueueHandler(); }
    Event& MainTutorialFinished() override { return mainTutorialFinished.QueueHandler(); }
    Event& GameWillRestart() override { return gameWillRestart.QueueHandler(); }
    Event& ReceivedMemoryWarning() override { return receivedMemoryWarning.QueueHandler(); }
    SourceEvent& ReceivedAppSource() override { return receivedAppSource.QueueHandler(); }
    Event& ApplicationQuit() override { return applicationQuit.QueueHandler(); }

    // Triggers add nothing to Run, so an exception that leaves Run reaches the caller of the
    // trigger too.
    void TriggerWillGoBackground() override { willGoBackground.Run(); }
    void TriggerWasOnBackground() override { wasOnBackground.Run(); }
    void TriggerGameWasLoaded() override { gameWasLoaded.Run(); }
    void TriggerMainTutorialFinished() override { mainTutorialFinished.Run(); }
    void TriggerGameWillRestart() override { gameWillRestart.Run(); }
    void TriggerMemoryWarning() override { receivedMemoryWarning.Run(); }
    void TriggerAppSource(const Brindle::AppEvents::AppSource& source) override { receivedAppSource.Run(source); }
    void TriggerApplicationQuit() override { applicationQuit.Run(); }
};

} // namespace Tests
