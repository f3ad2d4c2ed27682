#pragma once

#include "framework/runtime/scheduler/IRoutineRunner.h"
#include "framework/runtime/scheduler/UpdateScheduler.h"

#include "engine/scene/Component.h"

namespace Brindle::Scheduler {

/// Drives the scheduler and routines by the engine's frames.
class EngineUpdateRunner : public Component, public IUpdateScheduler, public IRoutineRunner {
public:
    /// Seconds. After a longer frame, a loading one for example, game time goes on as if this much had passed.
    static constexpr float kMaxUnscaledDelta = 0.5f;

    void Add(IUpdateable* elm, UpdateableTimeMode mode, float interval) override;
    void Remove(IUpdateable* elm) override { _scheduler.Remove(elm); }
    bool Contains(IUpdateable* elm) const override { return _scheduler.Contains(elm); }
    void Add(IDeltaUpdateable<>* elm, UpdateableTimeMode mode, float interval) override;
    void Remove(IDeltaUpdateable<>* elm) override { _scheduler.Remove(elm); }
    bool Contains(IDeltaUpdateable<>* elm) const override { return _scheduler.Contains(elm); }
    void Add(IDeltaUpdateable<int>* elm, UpdateableTimeIntMode mode, int interval) override;
    void Remove(IDeltaUpdateable<int>* elm) override { _scheduler.Remove(elm); }
    bool Contains(IDeltaUpdateable<int>* elm) const override { return _scheduler.Contains(elm); }

    RoutineHandle StartRoutine(Routine routine) override { return Component::StartRoutine(std::move(routine)); }
    void StopRoutine(const RoutineHandle& routine) override { Component::StopRoutine(routine); }

    void OnUpdate() override;

private:
    UpdateScheduler _scheduler;
};

} // namespace Brindle::Scheduler
