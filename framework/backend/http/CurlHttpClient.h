#pragma once

#include "framework/backend/http/IHttpClient.h"

#include "engine/base/Object.h"

#include <memory>

namespace Brindle::Network {

/// Runs any number of transfers at once, on a thread of its own.
class CurlHttpClient : public Object, public IHttpClient {
public:
    CurlHttpClient();
    /// Ends the transfers under way unheard.
    ~CurlHttpClient() override;

    std::shared_ptr<IHttpConnection> Send(const HttpRequest& request, HttpResponseDelegate del) override;

private:
    class Worker;

    std::shared_ptr<Worker> _worker;
};

} // namespace Brindle::Network
