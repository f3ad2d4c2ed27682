#pragma once

// Requests that somebody else answers later, one answer each and in the order they were made:
//
//     Task<PurchaseResult> Buy(ProductId id) { _store->Buy(id); return _pending.Add(id); }
//     void OnBought(ProductId id, PurchaseResult result) { _pending.TrySetResult(id, result); }

#include "framework/Forward.h"

#include "engine/base/Task.h"

#include <deque>
#include <map>
#include <utility>

namespace Brindle::Threading {

template <class TKey, class TResult>
class TaskCompletionQueue {
public:
    TaskCompletionQueue() = default;
    TaskCompletionQueue(const TaskCompletionQueue&) = delete;
    ~TaskCompletionQueue() { Clear(); }

    /// Over when the answer for this request arrives.
    Task<TResult> Add(const TKey& key) { return _sources[key].emplace_back().GetTask(); }

    // Each finishes the oldest pending task of the key; false when there is none.
    bool TrySetResult(const TKey& key, TResult result) {
        return Finish(key, [&](const Source& source) { return source.TrySetResult(std::move(result)); });
    }
    bool TrySetException(const TKey& key, std::exception_ptr e) {
        return Finish(key, [&](const Source& source) { return source.TrySetException(std::move(e)); });
    }
    bool TrySetCanceled(const TKey& key) {
        return Finish(key, [](const Source& source) { return source.TrySetCanceled(); });
    }

    /// Cancels everything that is pending.
    void Clear() {
        for (const auto& [key, sources] : std::exchange(_sources, {}))
            for (const Source& source : sources)
                source.TrySetCanceled();
    }

private:
    using Source = TaskCompletion<TResult>;

    template <class Answer>
    bool Finish(const TKey& key, Answer answer) {
        const auto found = _sources.find(key);
        if (found == _sources.end() || found->second.empty())
            return false;
        // Taken out first: whoever waits for the task goes on inside the answer and may ask again.
        const Source source = std::move(found->second.front());
        found->second.pop_front();
        return answer(source);
    }

    std::map<TKey, std::deque<Source>> _sources;
};

} // namespace Brindle::Threading
