#pragma once

#include "framework/backend/http/IHttpClient.h"

#include "engine/base/Object.h"

#include <memory>

namespace Brindle::Network {

/// Runs any number of transfers at once, on a thread of its own. The other clients stand on it.
class CurlHttpClient : public Object, public IHttpClient {
public:
    static constexpr float kDefaultTimeout = 60;

    /// What a transfer without a complete answer is called.
    enum class Failures {
        /// 475, whatever happened.
        Alike,
        /// 408 when time ran out, 600 when a request that was sent got no answer, else 475.
        Distinct,
    };

    explicit CurlHttpClient(Failures failures = Failures::Alike) : _failures(failures) {}
    /// Ends the transfers under way unheard.
    ~CurlHttpClient() override;

    std::shared_ptr<IHttpConnection> Send(const HttpRequest& request, HttpResponseDelegate del) override;
    /// On the calling thread, with the request as it is: a `Timeout` of 0 is none.
    static HttpResponse SendAndWait(const HttpRequest& request, Failures failures = Failures::Alike);

private:
    class Worker;

    Failures _failures;
    /// Made for the first request.
    std::shared_ptr<Worker> _worker;
};

} // namespace Brindle::Network
