/*
 * Builds small routines and starts them on a given IRoutineRunner: one runs an action after a
 * wait, the other reports on a scene operation until it is over. An empty action or callback
 * starts no routine.
 */
#include "framework/runtime/scheduler/EngineRoutineRunnerExtensions.h"

namespace Brindle::Scheduler {
namespace {

// Both parameters are taken by value because the routine goes on after the call that created it
// has returned.
Routine RunAfter(Wait wait, std::function<void()> action) {
    co_await std::move(wait);
    action();
}

RoutineHandle StartDelayed(IRoutineRunner& runner, std::function<void()> action, float time, Wait wait) {
    if (!action)
        return {};
    // A time of zero or less still waits for the next frame.
    return runner.StartRoutine(RunAfter(time > 0 ? std::move(wait) : NextFrame(), std::move(action)));
}

Routine CheckAsyncOp(SceneOperation load, bool isProgressWanted, EngineRoutineRunnerExtensions::SceneCallback report) {
    while (!load.IsOver()) {
        if (isProgressWanted)
            report(load);
        co_await NextFrame();
    }
    // This last report comes in either mode; an operation that was over from the start gets only
    // this one.
    report(load);
}

} // namespace

SceneOperation EngineRoutineRunnerExtensions::Watch(IRoutineRunner& runner, SceneOperation load, Report report,
                                                    SceneCallback callback) {
    if (load && callback)
        runner.StartRoutine(CheckAsyncOp(load, report == Report::EveryFrame, std::move(callback)));
    return load;
}

RoutineHandle EngineRoutineRunnerExtensions::ActionDelayerWithScaledTime(IRoutineRunner& runner,
                                                                         std::function<void()> action, float time) {
    return StartDelayed(runner, std::move(action), time, Seconds(static_cast<double>(time)));
}

RoutineHandle EngineRoutineRunnerExtensions::ActionDelayerWithRealSeconds(IRoutineRunner& runner,
                                                                          std::function<void()> action, float time) {
    return StartDelayed(runner, std::move(action), time, RealSeconds(static_cast<double>(time)));
}

} // namespace Brindle::Scheduler
