/*
 * Covers what moves routines and timed actions forward. UpdateRoutineRunner takes routines one
 * step further with each Update, while ImmediateRoutineRunner runs them through within the start.
 * EngineUpdateRunner is a component that the world updates and that passes frame times on. A
 * ScheduledAction enters an UpdateScheduler with Start and leaves it when its iterations are used
 * up or it is destroyed; ActionUpdater counts the seconds it is given. Time comes from a
 * ManualClock or from arguments, so nothing here really waits.
 */
#include "framework/runtime/scheduler/ActionUpdater.h"
#include "framework/runtime/scheduler/EngineUpdateRunner.h"
#include "framework/runtime/scheduler/ImmediateRoutineRunner.h"
#include "framework/runtime/scheduler/ScheduledAction.h"
#include "framework/runtime/scheduler/UpdateRoutineRunner.h"

#include "engine/base/Clock.h"
#include "engine/scene/World.h"

#include <gmock/gmock.h>

#include <string>

using namespace Brindle;
using namespace Brindle::Scheduler;

namespace {

Routine Inner(std::string* trace) {
    *trace += "i";
    co_await NextFrame();
    *trace += "j";
}

Routine Outer(std::string* trace) {
    *trace += "a";
    co_await Inner(trace);
    *trace += "b";
}

Routine Waiting(std::string* trace) {
    *trace += "a";
    co_await Seconds(5);
    *trace += "b";
}

} // namespace

TEST(UpdateRoutineRunner, ResumesTheWaitingRoutineInTheSweepThatEndsTheInnerOne) {
    std::string trace;
    UpdateRoutineRunner runner;
    const RoutineHandle handle = runner.StartRoutine(Outer(&trace));
    // Starting alone runs nothing. The first sweep runs Outer up to its wait, the second begins
    // Inner, and the third ends Inner and resumes Outer at once, which adds "jb" in one go.
    EXPECT_EQ(trace, "");
    runner.Update();
    EXPECT_EQ(trace, "a");
    runner.Update();
    EXPECT_EQ(trace, "ai");
    runner.Update();
    EXPECT_EQ(trace, "aijb");
    EXPECT_TRUE(handle.IsOver());

    const RoutineHandle stopped = runner.StartRoutine(Outer(&trace));
    // Stopped before its first sweep, so not even the first "a" is written.
    runner.StopRoutine(stopped);
    runner.Update();
    EXPECT_EQ(trace, "aijb");
}

TEST(UpdateRoutineRunner, RefusesToWaitForTimeAndGoesOnWithTheNextSweep) {
    std::string trace;
    UpdateRoutineRunner runner;
    runner.StartRoutine(Waiting(&trace));
    try {
        runner.Update();
        FAIL();
    } catch (const InvalidYieldStatementException& e) {
        EXPECT_STREQ(e.what(), "[UpdateRoutineRunner] Cannot process this yield command: Seconds");
    }
    // The refused wait is simply over: the routine goes on with the next sweep although no time
    // has passed.
    runner.Update();
    EXPECT_EQ(trace, "ab");
}

TEST(ImmediateRoutineRunner, WaitsForNothing) {
    std::string trace;
    ImmediateRoutineRunner runner;
    // No Update follows; both letters are written before StartRoutine returns.
    runner.StartRoutine(Waiting(&trace));
    EXPECT_EQ(trace, "ab");
}

TEST(EngineUpdateRunner, UpdatesOncePerFrameWithACappedTime) {
    struct Recorder : IDeltaUpdateable<> {
        float delta = 0;
        void Update(float seconds) override { delta = seconds; }
    } scaled, unscaled;
    ManualClock clock;
    World world;
    IUpdateScheduler& runner = SceneObject::Create("Runner").Add<EngineUpdateRunner>();
    runner.Add(&scaled, UpdateableTimeMode::GameTimeScaled);
    runner.Add(&unscaled);
    clock.SetLongestFrame(0.25);
    // Neither receives the full 3 seconds: scaled time is cut to the longest frame of 0.25,
    // unscaled time to 0.5.
    clock.Advance(3);
    world.RunStarts();
    world.RunUpdates();
    EXPECT_EQ(scaled.delta, 0.25f) << "what moves goes on from where it was seen last";
    EXPECT_EQ(unscaled.delta, 0.5f);
}

TEST(ScheduledAction, RunsItsIterationsAndLeavesTheScheduler) {
    ManualClock clock;
    UpdateScheduler scheduler;
    int calls = 0;
    ScheduledAction action(&scheduler, [&] { ++calls; }, 3);
    const auto pass = [&](int times) {
        for (int i = 0; i < times; ++i) {
            clock.Advance(1);
            scheduler.Update(0, 0);
        }
    };
    action.Start(2, UpdateableTimeMode::RealTime);
    // The other five passes measure 5 seconds, so an interval of 2 falls due at 2 and at 4. The
    // third call comes at 6, within the next ten passes, and is the last.
    pass(6); // the first one only reads the clock
    EXPECT_EQ(calls, 2);
    pass(10);
    EXPECT_EQ(calls, 3);
    EXPECT_FALSE(scheduler.Contains(&action));

    // Start gives back all three iterations. With an interval of 0 the first pass calls too, so
    // two passes raise the count from 3 to 5.
    action.Start(0, UpdateableTimeMode::RealTime);
    pass(2);
    EXPECT_EQ(calls, 5);
}

TEST(ScheduledAction, MayBeDestroyedByItsOwnAction) {
    ManualClock clock;
    UpdateScheduler scheduler;
    int calls = 0;
    // Declared ahead of the action so that the callback can refer to its owner and destroy it.
    // Four of the five iterations are then left, but the second Update must not reach the dead
    // object.
    std::unique_ptr<ScheduledAction> action;
    action = std::make_unique<ScheduledAction>(
        &scheduler,
        [&] {
            ++calls;
            action.reset();
        },
        5);
    action->Start();
    scheduler.Update(0, 0);
    scheduler.Update(0, 0);
    EXPECT_EQ(calls, 1);
}

TEST(ScheduledAction, NeverRunsOnceItIsGone) {
    ManualClock clock;
    UpdateScheduler scheduler;
    int calls = 0;
    auto second = std::make_unique<ScheduledAction>(&scheduler, [&] { ++calls; });
    // Both are due in the same pass and this one comes first, so the pass has to skip an entry
    // that was still ahead of it when it began.
    ScheduledAction first(&scheduler, [&] { second.reset(); });
    first.Start();
    second->Start();
    scheduler.Update(0, 0);
    EXPECT_EQ(calls, 0);
}

TEST(ScheduledAction, RunsAlsoWhenItIsStartedAnewInEveryFrame) {
    struct Eager : IUpdateable {
        // Restarts the action before its turn in every pass. If a restart counted as a new entry,
        // which waits for the next pass, the action would be put off forever.
        void Update() override { Action->Start(); }
        ScheduledAction* Action;
    } eager;
    ManualClock clock;
    UpdateScheduler updates;
    int calls = 0;
    ScheduledAction action(&updates, [&] { ++calls; });
    eager.Action = &action;
    static_cast<IUpdateScheduler&>(updates).Add(&eager);
    action.Start();
    for (int i = 0; i < 3; ++i)
        updates.Update(0, 0);
    EXPECT_EQ(calls, 3);
}

TEST(ScheduledAction, HasAllItsCallsAgainWhenItStartsItselfAnew) {
    const ManualClock clock;
    for (const int iterations : {1, 3}) {
        UpdateScheduler updates;
        int calls = 0;
        ScheduledAction* timer = nullptr;
        const auto restartOnce = [&] {
            if (++calls == 1)
                timer->Start();
        };
        ScheduledAction action(&updates, restartOnce, iterations);
        timer = &action;
        action.Start();
        for (int i = 0; i < 9; ++i)
            updates.Update(0, 0);
        // The restart happens inside the first call and brings the full number again: 1 + 1 = 2
        // calls, or 1 + 3 = 4.
        EXPECT_EQ(calls, 1 + iterations);
    }
}

TEST(ActionUpdater, FirstCallsWithinTheDelayThenOncePerPeriod) {
    std::vector<float> calls;
    // The period is 5 and the delay 1. The callback is given the period, not the 1.001 seconds
    // that passed; the second call comes when 3.9 + 1.1 seconds complete the next period.
    ActionUpdater updater([&](float seconds) { calls.push_back(seconds); }, 5, 1);
    updater.Update(1.001f);
    EXPECT_EQ(calls, (std::vector{5.0f}));
    updater.Update(3.9f);
    EXPECT_EQ(calls.size(), 1u);
    updater.Update(1.1f);
    EXPECT_EQ(calls.size(), 2u);
}
