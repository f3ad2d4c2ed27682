#pragma once

#include "framework/Forward.h"

#include "engine/base/Task.h"

#include <optional>
#include <vector>

namespace Brindle::Ads {

/// The one load or show that a service has under way. Its caller may cancel it.
template <class T>
class PendingRequest {
public:
    bool IsPending() const { return _completion.has_value(); }
    Task<T> GetTask() const { return _completion->GetTask(); }

    Task<T> Begin(const CancellationToken& token) {
        _completion.emplace();
        _cancellations.clear();
        return Join(token);
    }
    /// Another caller of the same request, who may cancel it, too.
    Task<T> Join(const CancellationToken& token) {
        Task<T> task = GetTask();
        _cancellations.push_back(token.Register([this] { Cancel(); }));
        return task;
    }

    // They do nothing when nothing is pending.
    void Complete(std::conditional_t<std::is_void_v<T>, Nothing, T> result = {}) {
        if (const auto completion = Take())
            completion->TrySetResult(std::move(result));
    }
    void Fail(const std::exception_ptr& error) {
        if (const auto completion = Take())
            completion->TrySetException(error);
    }
    void Cancel() {
        if (const auto completion = Take())
            completion->TrySetCanceled();
    }

private:
    std::optional<TaskCompletion<T>> Take() { return std::exchange(_completion, std::nullopt); }

    std::optional<TaskCompletion<T>> _completion;
    std::vector<Subscription> _cancellations;
};

/// A request that the service refuses.
template <class T, class ExceptionType = Exception>
Task<T> Refuse(const char* reason) {
    return Task<T>::FromException(std::make_exception_ptr(ExceptionType(reason)));
}

} // namespace Brindle::Ads
