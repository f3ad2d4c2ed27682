#pragma once

#include "framework/Forward.h"

#include <functional>
#include <memory>

namespace Brindle::Network {

struct HttpRequest;
struct HttpResponse;

using HttpResponseDelegate = std::function<void(const HttpResponse& response)>;

/// A request on its way.
class IHttpConnection {
public:
    virtual ~IHttpConnection() = default;
    /// Ends the transfer unheard.
    virtual void Cancel() = 0;
};

/// Carries requests to servers. Used on the main thread.
class IHttpClient {
public:
    virtual ~IHttpClient() = default;
    /// `del` is called once, also when no server answers.
    virtual std::shared_ptr<IHttpConnection> Send(const HttpRequest& request, HttpResponseDelegate del) = 0;
};

} // namespace Brindle::Network
