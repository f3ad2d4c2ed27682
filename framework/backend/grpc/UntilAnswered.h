#pragma once

// For what is asked only once a start: a call that finds the backend away, or runs out of time, is made again until it
// is answered. What cancels the call ends that.
//
//     response = co_await UntilAnswered(request, _client->FriendsAsync, {.Cancellation = token});

#include "framework/backend/errors/RpcException.h"
#include "framework/backend/grpc/ServiceClient.h"

namespace Brindle::GRPC {

constexpr double kSecondsToTryAgain = 5;

/// The caller keeps the request.
template <class Request, class Method>
std::invoke_result_t<const Method&, const Request&> UntilAnswered(const Request& request, const Method& method,
                                                                  CallOptions options = {}) {
    while (true) {
        try {
            co_return co_await method(request, options);
        } catch (const RpcException& failure) {
            if (!RpcExceptionExtensions::IsBackendAway(failure))
                throw;
        }
        co_await Delay(kSecondsToTryAgain);
        options.Cancellation.ThrowIfCancelled(); // the client may have gone with the caller
    }
}

} // namespace Brindle::GRPC
