#pragma once

// Requests as tasks:
//
//     const HttpResponse response = co_await HttpClientExtensions::SendAsync(*_client, request, token);
//     if (!response.HasError())
//         Read(response.Body);

#include "framework/backend/http/HttpRequest.h"
#include "framework/backend/http/HttpResponse.h"

#include "engine/base/Task.h"

namespace Brindle::Network {

class IHttpClient;

class HttpClientExtensions {
public:
    /// Completes whatever the status is. A cancelled token ends the transfer and the task.
    static Task<HttpResponse> SendAsync(IHttpClient& client, const HttpRequest& request,
                                        const CancellationToken& token = {});
};

} // namespace Brindle::Network
