#pragma once

#include "framework/backend/http/HttpRequest.h"
#include "framework/backend/http/HttpResponse.h"
#include "framework/backend/http/IHttpClient.h"

namespace Tests {

/// A web service that a function plays. It answers at once, unless it is held.
class FakeService : public Brindle::Network::IHttpClient {
public:
    using Request = Brindle::Network::HttpRequest;
    using Response = Brindle::Network::HttpResponse;

    std::shared_ptr<Brindle::Network::IHttpConnection> Send(const Request& request,
                                                            Brindle::Network::HttpResponseDelegate del) override {
        Requests.push_back(request);
        Release = [this, request, del] { del(Answer(request)); };
        if (!IsHeld)
            Release();
        return nullptr;
    }

    std::function<Response(const Request&)> Answer;
    std::vector<Request> Requests;
    bool IsHeld = false;
    /// Answers the last request.
    std::function<void()> Release;
};

} // namespace Tests
