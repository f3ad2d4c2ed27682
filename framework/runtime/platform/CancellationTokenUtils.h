#pragma once

// The cancellation source of work of which only the latest is wanted, kept in a member:
//
//     CancellationTokenUtils::Refresh(_search);             // cancels the search under way
//     Search(text, _search->Token());

#include "framework/Forward.h"

#include "engine/base/Task.h"

#include <optional>

namespace Brindle::Platform {

class CancellationTokenUtils {
public:
    using Source = std::optional<CancellationSource>;

    /// Cancels the source and leaves none.
    static void Release(Source& token) {
        if (const Source released = std::exchange(token, std::nullopt))
            released->Cancel();
    }
    /// Cancels the source and puts a new one in its place.
    static void Refresh(Source& token) {
        Release(token);
        token.emplace();
    }
    /// The new one cancels itself after `timeout` seconds.
    static void Refresh(Source& token, double timeout) {
        Refresh(token);
        token->CancelAfter(timeout);
    }
    /// The new one is cancelled along with `linked`.
    static void Refresh(Source& token, const CancellationToken& linked) {
        Release(token);
        token.emplace(linked);
    }

    /// Cancelled as soon as the token is.
    static Task<> Delay(double seconds, CancellationToken token) {
        const TaskCompletion<> end;
        MainThread::PostAfter(seconds, [end] { end.TrySetResult(); });
        const Subscription cancellation = token.Register([end] { end.TrySetCanceled(); });
        co_await end.GetTask();
    }
};

} // namespace Brindle::Platform
