/*
 * Sends requests on top of `CurlHttpClient`: queued, blocking or with retries. In the queueing
 * clients `Send` copies the request into a connection, prepares it and lines it up by priority;
 * `ServeNext` hands one at a time to `_transfers`, and its answer starts the next. The retrying
 * client wraps another client and passes on the first answer that needs no retry, or the last one.
 * A connection holds the caller's delegate until an answer or `Release` takes it away. Nothing
 * here takes a lock, so calls and answers must not overlap on different threads.
 */
#include "framework/backend/http/HttpClients.h"

#include "framework/backend/http/HttpRequest.h"
#include "framework/backend/http/HttpResponse.h"
#include "framework/core/logging/Log.h"

#include <algorithm>
#include <cmath>

namespace Brindle::Network {

namespace {

/// One caller's fault never stops the client.
void Tell(const HttpResponseDelegate& del, const HttpResponse& response) {
    // An exception that got out of here would skip the end of the callback in `ServeNext`:
    // `_current` would stay set and the queue would stand still.
    try {
        if (del)
            del(response);
    } catch (...) {
        Log::x(std::current_exception());
    }
}

// Where two spellings of a name are both present, the first in byte order wins: "Content-Type"
// before "content-type".
HttpRequest ToWebRequest(HttpRequest request) {
    // However the caller has spelled them.
    std::map<std::string, std::string, HeaderNameLess> headers(request.Headers.begin(), request.Headers.end());
    for (const char* reserved : {"Host", "Date", "Range", "Proxy-Connection"})
        headers.erase(reserved);
    headers.try_emplace(HttpRequest::ContentTypeHeader, HttpRequest::ContentTypeUrlencoded);
    request.Headers = {headers.begin(), headers.end()};
    // Cuts to whole seconds, so 2.7 becomes 2. A limit of 0.5 stays as it is, since rounding it
    // down would give 0, which means no limit of its own.
    for (float* seconds : {&request.Timeout, &request.ActivityTimeout})
        if (*seconds > 1)
            *seconds = std::floor(*seconds);
    return request;
}

class FinishedConnection : public IHttpConnection {
public:
    void Cancel() override {}
    void Release() override {}
};

/// Stands for a transfer that may not have begun yet.
class WrappingConnection : public IHttpConnection {
public:
    WrappingConnection(HttpRequest request, HttpResponseDelegate del)
        : Request(std::move(request)), Del(std::move(del)) {}

    // A waiting request has no `Transfer` yet, so the flag alone marks it. `ServeNext` reads the
    // flag when its turn comes, and `RetryHttpClient` before it tries again.
    void Cancel() override {
        IsCancelled = true;
        if (Transfer)
            Transfer->Cancel();
    }
    void Release() override { Del = nullptr; }
    std::int64_t DownloadedBytes() const override { return Transfer ? Transfer->DownloadedBytes() : 0; }
    std::int64_t TotalBytes() const override { return Transfer ? Transfer->TotalBytes() : 0; }

    // The delegate is taken out before it is called, so a second answer reaches nobody. This also
    // frees whatever the delegate holds, such as the retrying connection that in turn holds this
    // one as its `Transfer`.
    void OnResponse(const HttpResponse& response) { Tell(std::exchange(Del, nullptr), response); }

    HttpRequest Request;
    HttpResponseDelegate Del;
    std::shared_ptr<IHttpConnection> Transfer;
    bool IsCancelled = false;
};

} // namespace

class BaseYieldHttpClient::Connection : public WrappingConnection {
    using WrappingConnection::WrappingConnection;
};

BaseYieldHttpClient::~BaseYieldHttpClient() { BaseYieldHttpClient::Dispose(); }

std::shared_ptr<IHttpConnection> BaseYieldHttpClient::Send(const HttpRequest& request, HttpResponseDelegate del) {
    // Answered before `Send` returns, and without a connection; `RetryHttpClient::Attempt` hands
    // this null on to its own caller.
    if (request.Url.empty()) {
        Tell(del, {.StatusCode = HttpStatus::kBadRequest});
        return nullptr;
    }
    const auto connection = std::make_shared<Connection>(request, _isDisposed ? nullptr : std::move(del));
    HttpRequest& prepared = connection->Request;
    if (prepared.Timeout == 0)
        prepared.Timeout = CurlHttpClient::kDefaultTimeout;
    // Works on the connection's copy, after the default time-out is filled in and before the body
    // is encoded. The caller's request stays unencoded and can be sent again.
    RequestSetup(prepared);
    prepared.BeforeSend();
    // The new request goes before the first that is less urgent, thus behind its equals: with
    // High, Normal and Low waiting, another Normal lands between Normal and Low.
    const auto isLessUrgent = [&](const auto& other) { return other->Request.Priority < prepared.Priority; };
    _pending.insert(std::ranges::find_if(_pending, isLessUrgent), connection);
    ServeNext();
    return connection;
}

void BaseYieldHttpClient::ServeNext() {
    while (!_current && !_pending.empty() && !_isDisposed) {
        const std::shared_ptr<Connection> next = _pending.front();
        _pending.pop_front();
        // A request cancelled while it waited gets its answer here, when its turn comes, and not
        // from within `Cancel`.
        if (next->IsCancelled) {
            next->OnResponse(HttpResponse::Failure(HttpStatus::kConnectionFailed, "Request aborted"));
            continue;
        }
        _current = next;
        next->Transfer =
            _transfers.Send(ConvertRequest(std::move(next->Request)), [this](const HttpResponse& response) {
                // The copy keeps the connection alive if the delegate calls `Dispose`, which
                // empties `_current`. As `_current` is still set during the call, a `Send` from
                // the delegate just joins the queue, and the `ServeNext` below picks it up.
                std::shared_ptr(_current)->OnResponse(response);
                _current = nullptr;
                ServeNext();
            });
    }
}

void BaseYieldHttpClient::Dispose() {
    _isDisposed = true;
    if (_current) {
        _current->Transfer->Release();
        // The running request joins the waiting ones so that one loop releases them all. Their
        // delegates are dropped without a call, and a second `Dispose` finds nothing left to do.
        _pending.push_back(std::exchange(_current, nullptr));
    }
    for (const auto& connection : std::exchange(_pending, {}))
        connection->Release();
}

HttpRequest EngineWebRequestHttpClient::ConvertRequest(HttpRequest request) const {
    request.Proxy.clear();
    request.ActivityTimeout = 0;
    return request;
}

HttpRequest WebRequestHttpClient::ConvertRequest(HttpRequest request) const { return ToWebRequest(std::move(request)); }

std::shared_ptr<IHttpConnection> ImmediateWebRequestHttpClient::Send(const HttpRequest& request,
                                                                     HttpResponseDelegate del) {
    HttpRequest prepared = request;
    RequestSetup(prepared);
    // Comes after `RequestSetup`, so limits set there are dropped as well.
    prepared.Timeout = prepared.ActivityTimeout = 0;
    const HttpResponse response =
        CurlHttpClient::SendAndWait(ToWebRequest(std::move(prepared)), CurlHttpClient::Failures::Distinct);
    // Called without `Tell`: an exception from the delegate reaches the caller of `Send`.
    if (del)
        del(response);
    return std::make_shared<FinishedConnection>();
}

class RetryHttpClient::Connection : public WrappingConnection {
    using WrappingConnection::WrappingConnection;
};

std::shared_ptr<IHttpConnection> RetryHttpClient::Send(const HttpRequest& request, HttpResponseDelegate del) {
    const auto connection = std::make_shared<Connection>(request, std::move(del));
    // Runs once for all attempts, which then send the same prepared request.
    RequestSetup(connection->Request);
    return Attempt(connection, 0);
}

void RetryHttpClient::Dispose() {
    if (auto* disposable = dynamic_cast<IDisposable*>(&_client))
        disposable->Dispose();
}

std::shared_ptr<IHttpConnection> RetryHttpClient::Attempt(const std::shared_ptr<Connection>& connection, int retries) {
    const auto onResponse = [this, connection, retries](const HttpResponse& response) {
        const bool isRetriable =
            !connection->IsCancelled && (ShouldRetry ? ShouldRetry(response) : response.HasRecoverableError());
        // Counts from 0: with `MaxRetries` at 2, attempts 0, 1 and 2 may be followed by another
        // and attempt 3 is the last, which makes four sends.
        const bool isLast = retries > MaxRetries;
        if (isRetriable && !isLast) {
            Attempt(connection, retries + 1);
            return;
        }
        connection->OnResponse(response);
        // Stays silent when an earlier attempt ends in an error that is not retried, such as a 404
        // at the first try.
        if (isLast && (isRetriable || response.HasError()) && RetryFailed)
            RetryFailed(connection->Request, response);
    };
    const std::shared_ptr<IHttpConnection> transfer = _client.Send(connection->Request, onResponse);
    connection->Transfer = transfer;
    return transfer ? connection : nullptr;
}

} // namespace Brindle::Network
