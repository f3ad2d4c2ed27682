/*
 * Checks routines, coroutines that a runner moves on frame by frame under a clock set by hand.
 * Start runs the first step at once; later steps come from Update or EndFrame, depending on what
 * is awaited. The routines add letters to a shared trace, so its text shows which steps ran and in
 * what order. Errors end only the routine they arise in and are logged.
 */
#include "tests/support/Warnings.h"

#include "engine/base/Clock.h"
#include "engine/base/Exception.h"
#include "engine/base/Routine.h"
#include "engine/base/Task.h"

#include <gtest/gtest.h>

#include <string>

using namespace Engine;

namespace {

class RoutineTest : public testing::Test {
protected:
    void Frame(double seconds = 0.1) {
        // The clock moves first so that waits for time see the new value. EndFrame comes last, so
        // a routine that reaches EndOfFrame during Update goes on within the same frame.
        clock.Advance(seconds);
        runner.Update();
        runner.EndFrame();
    }

    ManualClock clock;
    RoutineRunner runner;
    std::string trace;
};

Routine Inner(std::string* trace) {
    *trace += "i";
    co_await NextFrame();
    *trace += "j";
}

Routine Outer(std::string* trace) {
    *trace += "a";
    co_await Inner(trace);
    *trace += "b";
    co_await Seconds(0.25);
    *trace += "c";
    co_await EndOfFrame();
    *trace += "d";
}

Routine Forever(std::string* trace, RoutineHandle* self) {
    for (;;) {
        *trace += "x";
        // In the first step the handle is still empty, since Start hasn't returned yet. The second
        // step stops the routine from inside; it still runs on to the co_await below, but never
        // comes back from it.
        if (self->operator bool())
            self->Stop();
        co_await NextFrame();
    }
}

Routine Read(Task<std::string> name, std::string* trace) { *trace += co_await name; }

Routine Failing() {
    co_await NextFrame();
    throw InvalidOperationException("broken step");
}

Routine Await(Wait wait, std::string* trace) {
    co_await wait;
    *trace += "over";
}

} // namespace

TEST_F(RoutineTest, RunsItsFirstStepAtOnceAndNestedRoutinesToTheirEnd) {
    const RoutineHandle handle = runner.Start(Outer(&trace));
    EXPECT_EQ(trace, "ai");
    Frame();
    EXPECT_EQ(trace, "aijb");
    // The wait of 0.25 began at 0.1 and is over at 0.35: the frames at 0.2 and 0.3 add nothing,
    // the one at 0.4 adds c and, at its end, d.
    Frame();
    Frame();
    EXPECT_EQ(trace, "aijb");
    Frame();
    EXPECT_EQ(trace, "aijbcd");
    EXPECT_TRUE(handle.IsOver());
    EXPECT_TRUE(runner.IsIdle());
}

TEST_F(RoutineTest, MayStopItselfWhileItRuns) {
    RoutineHandle handle;
    handle = runner.Start(Forever(&trace, &handle));
    Frame();
    Frame();
    EXPECT_EQ(trace, "xx");
    EXPECT_TRUE(handle.IsOver());
    handle.Stop();
}

TEST_F(RoutineTest, TakesTheResultsOfTasks) {
    const TaskCompletion<std::string> name;
    runner.Start(Read(name.GetTask(), &trace));
    Frame();
    name.TrySetResult("moor");
    Frame();
    EXPECT_EQ(trace, "moor");
    Tests::ExpectedLog log("no such name");
    // The task has already failed, so its error comes up inside Start, before anything is added to
    // the trace.
    runner.Start(Read(Task<std::string>::FromException(std::make_exception_ptr(IoException("no such name"))), &trace));
    EXPECT_TRUE(runner.IsIdle());
    EXPECT_EQ(trace, "moor");
}

TEST_F(RoutineTest, AnErrorEndsOnlyItsOwnRoutine) {
    Tests::ExpectedLog log("broken step");
    runner.Start(Failing());
    runner.Start(Outer(&trace));
    Frame();
    EXPECT_EQ(trace, "aijb");
}

TEST_F(RoutineTest, AConditionMayEndItsRoutineAndNoOther) {
    // Until asks its condition once inside Start and again in the frame: the first answer is no,
    // the second call throws.
    const auto fail = [frames = 0]() mutable {
        if (++frames > 1)
            throw InvalidOperationException("the popup is gone");
        return false;
    };
    RoutineHandle failing = runner.Start(Await(Until(fail), &trace)), stopped;
    const auto stop = [&stopped, seen = std::make_shared<int>()] {
        // At the first call this handle is still empty. At the second it stops the very routine
        // whose condition is running, so the routine doesn't go on although the answer is then
        // yes.
        stopped.Stop();
        return ++*seen > 1; // what it holds is still there
    };
    stopped = runner.Start(Await(Until(stop), &trace));
    runner.Start(Outer(&trace));
    const Tests::ExpectedLog log("the popup is gone");
    Frame();
    EXPECT_EQ(trace, "aijb");
    EXPECT_TRUE(failing.IsOver() && stopped.IsOver());
}
