/*
 * Checks in which order handlers run by priority: first in the bare queue, then in an action that
 * calls its handlers directly, and last in one that starts them as routines. The routine tests
 * share a fixture that is itself the IRoutineRunner given to the action; it hands routines to a
 * RoutineRunner that moves on when Frame advances the manual clock and updates it. Handlers append
 * to a trace string, so the text shows both who ran and in which order.
 */
#include "tests/support/Warnings.h"

#include "framework/runtime/scheduler/PriorityAction.h"
#include "framework/runtime/scheduler/PriorityRoutineAction.h"

#include "engine/base/Clock.h"

#include <gtest/gtest.h>

#include <string>

using namespace Brindle;
using namespace Brindle::Scheduler;

namespace {

std::string Join(const PriorityQueue<int, std::string>& queue) {
    std::string all;
    for (const std::string& value : queue)
        all += value;
    return all;
}

// Fails only after a frame, so the error comes out of a resumed routine and not out of its start.
Routine BrokenStep() {
    co_await NextFrame();
    throw InvalidOperationException("broken step");
}

} // namespace

TEST(PriorityQueue, HigherFirstThenInOrderOfArrival) {
    PriorityQueue<int, std::string> queue;
    queue.Add(5, "b");
    queue.Add(10, "a");
    queue.Add(5, "c");
    // Without a priority a value gets 0, which puts "d" between the fives and -1.
    queue.Add("d");
    queue.Add(-1, "e");
    queue.Add(5, "b");
    EXPECT_EQ(Join(queue), "abcbde");
    // Takes out only the first of the two equal values: "abcbde" becomes "acbde".
    EXPECT_TRUE(queue.Remove("b"));
    EXPECT_FALSE(queue.Remove("x"));
    EXPECT_EQ(Join(queue), "acbde");
    EXPECT_EQ(queue.Values(), (std::vector<std::string>{"a", "c", "b", "d", "e"}));
    EXPECT_EQ(queue.Priorities(), (std::vector{10, 5, 5, 0, -1}));
    EXPECT_LT(queue.Compare(10, 5), 0);
    EXPECT_EQ(queue.Remove(), "a");
    queue.Clear();
    // The queue is empty here, and taking from it still doesn't throw.
    EXPECT_EQ(queue.Remove(), "");

    PriorityQueue<int, int, std::greater<>> lowestFirst;
    lowestFirst.Add(5, 5);
    lowestFirst.Add(1, 1);
    EXPECT_EQ(lowestFirst.Remove(), 1);
}

TEST(PriorityAction, RunsTheHandlersItHadAtTheStartAndRaisesTheirErrorsTogether) {
    std::string trace;
    PriorityAction<int, std::string> action;
    const Callback<std::string> late([&](const std::string&) { trace += "late "; });
    action.QueueHandler().Add(10, [&](const std::string& text) {
        trace += text + "1 ";
        // The run goes through the handlers it had at its start, so "late" is missing from run a.
        // Run b calls it once, because the copy added during b has to wait in turn.
        action.QueueHandler().Add(late);
        throw InvalidOperationException("first");
    });
    // An empty callback raises no error of its own: the run below still reports two.
    action.QueueHandler().Add(Callback<std::string>());
    action.QueueHandler().Add([&](const std::string& text) { trace += text + "2 "; });
    action.QueueHandler().Add(-1, [&](const std::string&) { throw InvalidOperationException("third"); });
    try {
        action.Run("a");
        FAIL();
    } catch (const AggregateException& e) {
        ASSERT_EQ(e.Errors().size(), 2u);
        EXPECT_EQ(MessageOf(e.Errors()[0]), "first");
    }
    EXPECT_EQ(trace, "a1 a2 ");
    EXPECT_THROW(action.Run("b"), AggregateException);
    EXPECT_EQ(trace, "a1 a2 b1 b2 late ");
}

TEST(HandledPriorityQueue, HoldsAnyValues) {
    HandledPriorityQueue<int, int> numbers;
    for (const int number : {0, 1, 0})
        numbers.QueueHandler().Add(number);
    EXPECT_EQ(numbers.Values(), (std::vector{0, 1, 0}));
}

TEST(PriorityAction, ForgetsHandlersWhoseObjectIsGone) {
    struct Board : EngineObject {
        void Save() {}
    };
    PriorityAction<> action;
    for (int i = 0; i < 3; ++i) {
        Board board;
        // Each board dies at the end of its round and its handler with it, so the count stays at 1
        // instead of growing to 3.
        action.QueueHandler().Add(10, Bind<&Board::Save>(&board));
        EXPECT_EQ(action.Count(), 1u);
    }
}

namespace {

class PriorityRoutineActionTest : public testing::Test, protected IRoutineRunner {
protected:
    RoutineHandle StartRoutine(Routine routine) override { return runner.Start(std::move(routine)); }
    void StopRoutine(const RoutineHandle& routine) override { routine.Stop(); }

    void Frame() {
        clock.Advance(0.1);
        runner.Update();
    }

    RoutineFactory TwoSteps(const std::string& name) {
        return [this, name] { return Steps(&trace, name); };
    }

    // The name is passed by value because a coroutine keeps its own copy of it; a reference could
    // dangle after the first wait.
    static Routine Steps(std::string* trace, std::string name) {
        *trace += name + "1 ";
        co_await NextFrame();
        *trace += name + "2 ";
    }

    // Members are destroyed in reverse order, so the action goes before the runner that it reaches
    // through the fixture.
    ManualClock clock;
    RoutineRunner runner;
    std::string trace;
    PriorityRoutineAction<> action{this};
};

} // namespace

TEST_F(PriorityRoutineActionTest, RunsOnePriorityAfterTheOther) {
    // Kept in a variable because RemoveDefault needs the same factory again to find it.
    const PriorityRoutineAction<>::DefaultFactory every = [&](int priority) {
        return Steps(&trace, "all" + std::to_string(priority) + ".");
    };
    action.AddDefault(every);
    action.Run();
    EXPECT_EQ(trace, "") << "Without handlers nothing runs";

    action.Add(10, TwoSteps("a"));
    action.Add(5, TwoSteps("c"));
    action.Add(10, TwoSteps("b"));
    action.Run();
    // The default starts first, then the handlers of equal priority, the latest added before the
    // earlier one. Priority 5 waits until all of priority 10 has finished.
    EXPECT_EQ(trace, "all10.1 b1 a1 ");
    Frame();
    Frame();
    EXPECT_EQ(trace, "all10.1 b1 a1 all10.2 b2 a2 all5.1 c1 ");
    Frame();
    Frame();
    EXPECT_TRUE(runner.IsIdle());

    trace.clear();
    action.RemoveDefault(every);
    action.Run();
    EXPECT_EQ(trace, "b1 a1 ");
}

TEST_F(PriorityRoutineActionTest, ANewRunEndsTheEarlierOne) {
    action.Add(TwoSteps("a"));
    action.Run();
    action.Run();
    Frame();
    // The second run stops the first after its opening step, hence two "a1" but one "a2".
    EXPECT_EQ(trace, "a1 a1 a2 ");
}

TEST_F(PriorityRoutineActionTest, ReportsErrorsAndGoesOnWithTheOthers) {
    Tests::ExpectedLog log("broken");
    int errors = 0;
    action.ExceptionThrown().Add([&](const std::exception_ptr&) { ++errors; });
    // Without a co_await this is a plain function: it throws while the routine is being made,
    // whereas BrokenStep throws when it is resumed. Both are counted.
    action.Add([this]() -> Routine {
        trace += "x1 ";
        throw InvalidOperationException("broken factory");
    });
    action.Add(BrokenStep);
    action.Add(TwoSteps("a"));
    action.Run();
    Frame();
    EXPECT_EQ(errors, 2);
    EXPECT_EQ(trace, "x1 a1 a2 ");
}
