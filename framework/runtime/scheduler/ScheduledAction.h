#pragma once

#include "framework/runtime/scheduler/IUpdateScheduler.h"

#include <functional>
#include <memory>

namespace Brindle::Scheduler {

/// Repeats an action on the scheduler's time while it lives. The action may stop, restart or destroy it.
class ScheduledAction : public IUpdateable {
public:
    /// `iterations` calls per start; 0 is without limit.
    ScheduledAction(IUpdateScheduler* scheduler, std::function<void()> action, int iterations = 0);
    ~ScheduledAction() override { Stop(); }
    ScheduledAction(const ScheduledAction&) = delete;
    ScheduledAction& operator=(const ScheduledAction&) = delete;

    /// Without an interval the action runs every frame. A running one starts anew.
    void Start(float interval = 0, UpdateableTimeMode mode = UpdateableTimeMode::GameTimeUnscaled);
    void Stop();

    void Update() override;

private:
    IUpdateScheduler* _scheduler;
    std::shared_ptr<const std::function<void()>> _action;
    bool _started = false;
    /// Since the last call began.
    bool _isStartedAnew = false;
    int _iterations;
    int _currentIterations = 0;
};

} // namespace Brindle::Scheduler
