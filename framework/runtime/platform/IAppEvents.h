#pragma once

// The moments in the program's life that services take part in:
//
//     _appEvents->GameWasLoaded().Add(10, Bind<&Store::OnGameWasLoaded>(this));     // higher priorities first
//     _appEvents->GameWasLoaded().Remove(Bind<&Store::OnGameWasLoaded>(this));

#include "framework/runtime/platform/AppSource.h"
#include "framework/runtime/scheduler/PriorityAction.h"
#include "framework/runtime/scheduler/PriorityRoutineAction.h"

namespace Brindle::AppEvents {

class IAppEvents {
public:
    using Event = Scheduler::PriorityAction<>::Handler;
    using RoutineEvent = Scheduler::PriorityRoutineAction<>::Handler;
    using SourceEvent = Scheduler::PriorityAction<int, const AppSource&>::Handler;

    virtual ~IAppEvents() = default;

    virtual Event& WillGoBackground() = 0;
    virtual Event& WasOnBackground() = 0;
    /// All steps of the start-up are over.
    virtual Event& GameWasLoaded() = 0;
    /// Work over several frames that begins when every `GameWasLoaded` handler has run.
    virtual RoutineEvent& AfterGameWasLoaded() = 0;
    virtual Event& MainTutorialFinished() = 0;
    /// The first scene is about to be loaded anew.
    virtual Event& GameWillRestart() = 0;
    virtual Event& ReceivedMemoryWarning() = 0;
    virtual SourceEvent& ReceivedAppSource() = 0;
    virtual Event& ApplicationQuit() = 0;
};

/// Raises the events; only their sources use it.
class IAppEventsInternal : public IAppEvents {
public:
    virtual void TriggerMemoryWarning() = 0;
    virtual void TriggerWillGoBackground() = 0;
    virtual void TriggerWasOnBackground() = 0;
    virtual void TriggerGameWasLoaded() = 0;
    virtual void TriggerGameWillRestart() = 0;
    virtual void TriggerAppSource(const AppSource& source) = 0;
    virtual void TriggerApplicationQuit() = 0;
    virtual void TriggerMainTutorialFinished() = 0;
};

} // namespace Brindle::AppEvents
