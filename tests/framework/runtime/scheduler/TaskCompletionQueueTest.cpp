/*
 * Checks a queue of open requests by key: Add hands out a task, and each TrySet call ends the
 * oldest open task of its key, or returns false when there is none.
 */
#include "framework/runtime/scheduler/TaskCompletionQueue.h"

#include <gtest/gtest.h>

#include <string>

using namespace Brindle;
using Brindle::Threading::TaskCompletionQueue;

TEST(TaskCompletionQueue, AnswersTheOldestRequestOfTheKey) {
    TaskCompletionQueue<std::string, int> queue;
    const Task<int> first = queue.Add("a");
    const Task<int> second = queue.Add("a");
    const Task<int> other = queue.Add("b");
    EXPECT_TRUE(queue.TrySetResult("a", 1));
    EXPECT_EQ(first.Result(), 1);
    EXPECT_FALSE(second.IsOver());
    EXPECT_TRUE(queue.TrySetException("a", std::make_exception_ptr(InvalidOperationException("refused"))));
    EXPECT_THROW(second.Result(), InvalidOperationException);
    EXPECT_FALSE(queue.TrySetResult("a", 3));
    EXPECT_FALSE(queue.TrySetCanceled("never added"));
    EXPECT_TRUE(queue.TrySetCanceled("b"));
    EXPECT_TRUE(other.IsCancelled());
}

TEST(TaskCompletionQueue, ClearCancelsAllAndTakesRequestsMadeMeanwhile) {
    TaskCompletionQueue<int, int> queue;
    std::optional<Task<int>> retry;
    const Task<int> task = queue.Add(1);
    // Runs while Clear is cancelling and asks again under the same key. The new request must be
    // neither cancelled along with the old one nor lost, so it can still be answered afterwards.
    task.Then([&](const Task<int>&) { retry = queue.Add(1); });
    queue.Clear();
    EXPECT_TRUE(task.IsCancelled());
    EXPECT_TRUE(queue.TrySetResult(1, 2));
    EXPECT_EQ(retry->Result(), 2);
}
