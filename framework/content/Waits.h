#pragma once

// Waits for tasks.

#include "framework/Forward.h"
#include "framework/runtime/platform/TaskExtensions.h"

#include "engine/base/Task.h"

namespace Brindle::ContentAssets {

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

} // namespace Brindle::ContentAssets
