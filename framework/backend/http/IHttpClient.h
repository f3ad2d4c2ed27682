#pragma once

#include "framework/Forward.h"

#include "engine/base/Event.h"

#include <cstdint>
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

    /// Ends the transfer; its callback hears of a failed connection.
    virtual void Cancel() = 0;
    /// The callback is no longer wanted.
    virtual void Release() = 0;

    /// How much of the body has come so far, and of how much; the latter is 0 until the server has said so.
    virtual std::int64_t DownloadedBytes() const { return 0; }
    virtual std::int64_t TotalBytes() const { return 0; }
};

/// Carries requests to servers. Used on the main thread.
class IHttpClient {
public:
    virtual ~IHttpClient() = default;

    /// `del`, which may be none, is called once, also when no server answers.
    /// A request without an address may be refused at once: with status 400, and without a connection.
    virtual std::shared_ptr<IHttpConnection> Send(const HttpRequest& request, HttpResponseDelegate del) = 0;

    /// May change each request before it is sent.
    Event<HttpRequest&> RequestSetup;
};

} // namespace Brindle::Network
