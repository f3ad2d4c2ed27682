/*
 * Checks tasks, the coroutines that wait for them, and the ways they end: by a result, an error, a
 * cancellation, or not at all. A TaskCompletion finishes its task by hand, and Doubled and Append
 * are the coroutines waiting on it. Finished on the main thread, a task resumes its waiter inside
 * that very call; finished on another thread, it leaves the waiter to MainThread::RunPosted.
 */
#include "tests/support/Warnings.h"

#include "engine/base/Clock.h"
#include "engine/base/Task.h"

#include <gtest/gtest.h>

#include <thread>

using namespace Engine;

namespace {

Task<int> Doubled(Task<int> task) { co_return 2 * co_await task; }

Task<> Append(Task<int> task, std::vector<int>* results) { results->push_back(co_await task); }

} // namespace

// The result is read straight away with no posted work run in between, so a pause would leave
// nothing to read.
TEST(Task, AwaitingAFinishedTaskDoesNotPause) { EXPECT_EQ(Doubled(Task<int>::FromResult(4)).Result(), 8); }

TEST(Task, AMemberOfAnEngineObjectEndsWithIt) {
    struct Counter : EngineObject {
        int sum = 0;
        // The sum is touched after the pause, so going on once the object is gone would write to
        // freed memory. The first number arrives while the counter lives and gives 1; the second
        // comes too late, and its task ends as cancelled.
        Task<int> Add(Task<int> number) { co_return sum += co_await number; }
    };
    TaskCompletion<int> first, second;
    auto counter = std::make_unique<Counter>();
    const Task<int> early = counter->Add(first.GetTask()), late = counter->Add(second.GetTask());
    first.TrySetResult(1);
    counter = nullptr;
    second.TrySetResult(2);
    EXPECT_EQ(early.Result(), 1);
    EXPECT_TRUE(late.IsCancelled());
}

TEST(Task, GoesOnInsideTheCallThatFinishesIt) {
    TaskCompletion<int> completion;
    const Task<int> doubled = Doubled(completion.GetTask());
    EXPECT_FALSE(doubled.IsOver());
    EXPECT_TRUE(completion.TrySetResult(5));
    // A task finishes only once: the second value is refused, and the result stays 2 * 5.
    EXPECT_FALSE(completion.TrySetResult(6));
    EXPECT_EQ(doubled.Result(), 10);
}

TEST(Task, ContinuesOnTheMainThread) {
    TaskCompletion<int> completion;
    std::vector<int> results;
    const Task<> appended = Append(completion.GetTask(), &results);
    // After the join the result is surely set, so an empty list shows that the waiter is held back
    // for the main thread and isn't merely late.
    std::thread([completion = std::move(completion)] { completion.TrySetResult(7); }).join();
    EXPECT_TRUE(results.empty());
    MainThread::RunPosted();
    EXPECT_EQ(results, std::vector{7});
    EXPECT_TRUE(appended.IsCompleted());
}

TEST(Task, ErrorsAndCancellationReachWhoAwaits) {
    TaskCompletion<int> failing, cancelled;
    const Task<int> first = Doubled(failing.GetTask()), second = Doubled(cancelled.GetTask());
    failing.TrySetException(std::make_exception_ptr(IoException("gone")));
    cancelled.TrySetCanceled();
    EXPECT_THROW(first.Result(), IoException);
    EXPECT_TRUE(second.IsCancelled());
}

TEST(Task, AnAbandonedTaskFreesWhatWaitsForIt) {
    std::vector<int> results;
    auto completion = std::make_unique<TaskCompletion<int>>();
    const Task<> waiting = Append(completion->GetTask(), &results);
    completion.reset(); // the leak checker watches the coroutine's frame
    EXPECT_FALSE(waiting.IsOver());
}

TEST(Task, AFailureNobodyLookedAtIsLogged) {
    Tests::ExpectedLog log("nobody looks");
    // The returned task is dropped at once, with its error never read.
    Task<>::FromException(std::make_exception_ptr(IoException("nobody looks")));
}

TEST(Task, DelaysAndTimedCancellationFollowTheClock) {
    ManualClock clock;
    const Task<> delay = Delay(1);
    CancellationSource source;
    const CancellationSource child(source.Token());
    // At time 1 only the delay is due. At time 2 the source cancels, and the child made from its
    // token is cancelled with it.
    source.CancelAfter(2);
    clock.Advance(1);
    MainThread::RunPosted();
    EXPECT_TRUE(delay.IsCompleted());
    EXPECT_FALSE(child.IsCancelled());
    clock.Advance(1);
    MainThread::RunPosted();
    EXPECT_TRUE(child.IsCancelled());
}
