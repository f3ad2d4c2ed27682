/*
 * Turns a client's callback into a task that is completed by the response or by the token,
 * whichever comes first.
 */
#include "framework/backend/http/HttpClientExtensions.h"

#include "framework/backend/http/IHttpClient.h"

namespace Brindle::Network {

Task<HttpResponse> HttpClientExtensions::SendAsync(IHttpClient& client, const HttpRequest& request,
                                                   const CancellationToken& token) {
    if (token.IsCancelled())
        return Task<HttpResponse>::FromCancelled();
    const TaskCompletion<HttpResponse> completion;
    const auto cancellation = std::make_shared<Subscription>(); // goes with the callback
    const auto connection = client.Send(
        request, [completion, cancellation](const HttpResponse& response) { completion.TrySetResult(response); });
    *cancellation = token.Register([completion, connection] {
        // Once the response has completed the task this fails, and the finished transfer is left
        // alone. Send may return no connection.
        if (completion.TrySetCanceled() && connection)
            connection->Cancel();
    });
    return completion.GetTask();
}

} // namespace Brindle::Network
