#pragma once

#include "framework/backend/http/CurlHttpClient.h"
#include "framework/dependency/IDisposable.h"

#include <deque>

namespace Brindle::Network {

/// Serves one request at a time: the more urgent first, else as they came.
class BaseYieldHttpClient : public Object, public IHttpClient, public Dependency::IDisposable {
public:
    ~BaseYieldHttpClient() override;

    std::shared_ptr<IHttpConnection> Send(const HttpRequest& request, HttpResponseDelegate del) override;
    /// Nothing is heard or sent afterwards.
    void Dispose() override;

protected:
    explicit BaseYieldHttpClient(CurlHttpClient::Failures failures) : _transfers(failures) {}

    /// What goes on the wire for a request.
    virtual HttpRequest ConvertRequest(HttpRequest request) const = 0;

private:
    class Connection;

    void ServeNext();

    CurlHttpClient _transfers;
    std::shared_ptr<Connection> _current;
    std::deque<std::shared_ptr<Connection>> _pending;
    bool _isDisposed = false;
};

/// The client that the game uses. It leaves `Proxy` and `ActivityTimeout` to the system.
class EngineWebRequestHttpClient : public BaseYieldHttpClient {
public:
    EngineWebRequestHttpClient() : BaseYieldHttpClient(CurlHttpClient::Failures::Alike) {}

protected:
    HttpRequest ConvertRequest(HttpRequest request) const override;
};

/// Applies all that a request asks for, and tells time-outs (408) and silence (600) from broken transfers (475).
class WebRequestHttpClient : public BaseYieldHttpClient {
public:
    WebRequestHttpClient() : BaseYieldHttpClient(CurlHttpClient::Failures::Distinct) {}

protected:
    HttpRequest ConvertRequest(HttpRequest request) const override;
};

/// For tools: calls `del` before `Send` returns, however long that takes. The body goes as it is.
class ImmediateWebRequestHttpClient : public Object, public IHttpClient {
public:
    std::shared_ptr<IHttpConnection> Send(const HttpRequest& request, HttpResponseDelegate del) override;
};

/// Sends a failed request again, at once.
class RetryHttpClient : public Object, public IHttpClient, public Dependency::IDisposable {
public:
    explicit RetryHttpClient(IHttpClient& client) : _client(client) {}

    std::shared_ptr<IHttpConnection> Send(const HttpRequest& request, HttpResponseDelegate del) override;
    /// Of the client that it wraps.
    void Dispose() override;

    /// A request is sent again once more than this.
    int MaxRetries = 2;
    /// In place of `HttpResponse::HasRecoverableError`.
    std::function<bool(const HttpResponse&)> ShouldRetry;
    /// The last attempt has failed, too.
    std::function<void(const HttpRequest&, const HttpResponse&)> RetryFailed;

private:
    class Connection;

    std::shared_ptr<IHttpConnection> Attempt(const std::shared_ptr<Connection>& connection, int retries);

    IHttpClient& _client;
};

} // namespace Brindle::Network
