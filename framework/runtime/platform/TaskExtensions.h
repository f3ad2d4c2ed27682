#pragma once

// Continues a task on the main thread, in the next frame at the earliest:
//
//     TaskExtensions::ContinueWithOnMainThread(_client->Send(request), [this](const Task<Response>& task) {
//         if (task.IsCompleted())
//             Show(task.Result());
//     });
//
// The continuation is given the task however it ended and looks at the outcome itself, unless the options leave it out.

#include "framework/Forward.h"

#include "engine/base/Task.h"

#include <type_traits>
#include <utility>

namespace Brindle {

inline Task<> UntilNextFrame() {
    const TaskCompletion<> frame;
    MainThread::Post([frame] { frame.TrySetResult(); });
    return frame.GetTask();
}

/// Ends as `task` does, or as cancelled when the token is first. The task itself goes on.
template <class T>
Task<T> WithCancellation(const Task<T>& task, const CancellationToken& token) {
    const TaskCompletion<T> wait;
    const auto cancellation = std::make_shared<Subscription>(token.Register([wait] { wait.TrySetCanceled(); }));
    task.Then([wait, cancellation](const Task<T>& over) {
        if (over.IsCompleted())
            wait.TrySetResult(over.Result());
        else if (over.IsFaulted())
            wait.TrySetException(over.Error());
        else
            wait.TrySetCanceled();
    });
    return wait.GetTask();
}

} // namespace Brindle

namespace Brindle::Platform {

/// Which outcomes a continuation is there for. After others it does not run, and its own task ends cancelled.
enum class ContinuationOptions { Always, OnlyWhenCompleted, OnlyWhenFaulted };

class TaskExtensions {
public:
    /// A token that is cancelled before the task is over keeps the continuation from running.
    template <class T, class Continuation>
    static auto ContinueWithOnMainThread(Task<T> task, Continuation continuation, CancellationToken token = {}) {
        return Continue(std::move(task), std::move(continuation), std::move(token), ContinuationOptions::Always);
    }
    template <class T, class Continuation>
    static auto ContinueWithOnMainThread(Task<T> task, Continuation continuation, ContinuationOptions options) {
        return Continue(std::move(task), std::move(continuation), CancellationToken(), options);
    }

private:
    template <class T, class Continuation>
    static Task<std::invoke_result_t<Continuation&, const Task<T>&>>
    Continue(Task<T> task, Continuation continuation, CancellationToken token, ContinuationOptions options) {
        const TaskCompletion<> over;
        {
            const Subscription cancellation = token.Register([over] { over.TrySetCanceled(); });
            task.Then([over](const Task<T>&) { over.TrySetResult(); });
            co_await over.GetTask();
        }
        if ((options == ContinuationOptions::OnlyWhenCompleted && !task.IsCompleted()) ||
            (options == ContinuationOptions::OnlyWhenFaulted && !task.IsFaulted()))
            throw TaskCancelledException("The continuation is not for this outcome.");
        co_await UntilNextFrame();
        co_return continuation(std::as_const(task));
    }
};

} // namespace Brindle::Platform
