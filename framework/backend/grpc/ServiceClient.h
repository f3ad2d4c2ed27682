#pragma once

// The typed side of a backend service, with a line for each method of its schema:
//
//     struct PingServiceClient : GRPC::ServiceClient {
//         explicit PingServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
//         static constexpr const char* ServiceName = "br.rpc.cindral.PingService";
//
//         Unary<br::rpc::cindral::Ping_Request, Empty> PingAsync{this, "Ping"};
//     };
//
//     BindGrpcClient<PingServiceClient>(container);                         // in an installer
//
//     Ping::Request request;                                                // in a task, with the ".pb.h" included
//     *request.mutable_context() = _context->Create();
//     co_await _client->PingAsync(request, {.Timeout = 5});                 // raises an `RpcException`

#include "framework/backend/grpc/CallInvoker.h"

namespace Brindle::GRPC {

/// Says who calls. Each request gets a new one.
class IGRPCRequestContext {
public:
    virtual ~IGRPCRequestContext() = default;
    virtual br::rpc::cindral::RequestContext Create() const = 0;
};

class IGRPCBasicRequestContext {
public:
    virtual ~IGRPCBasicRequestContext() = default;
    virtual br::rpc::cindral::BasicRequestContext CreateContext() const = 0;
};

class ServiceClient : public Object {
public:
    using CallInvoker = GRPC::CallInvoker;
    using Empty = GRPC::Empty;

    ServiceClient(const ServiceClient&) = delete;

protected:
    ServiceClient(CallInvoker& invoker, const char* service) : _invoker(invoker), _service(service) {}

    class Method {
    public:
        Method(const ServiceClient* client, const char* name) : _client(*client), _name(name) {}

    protected:
        template <class Response>
        Task<> Start(CallType type, const Message* request, RequestStream* requests, CallOptions options,
                     std::function<void(Response&)> onResponse) const {
            return _client._invoker.Start({
                .Type = type,
                .Service = _client._service,
                .Method = _name,
                .Options = std::move(options),
                .Request = request,
                .Requests = requests,
                .ResponseType = &Response::default_instance(),
                .OnResponse = [onResponse](Message& response) { onResponse(static_cast<Response&>(response)); },
            });
        }

        template <class Response>
        Task<Response> Ask(CallType type, const Message* request, RequestStream* requests, CallOptions options) const {
            Response response;
            co_await Start<Response>(type, request, requests, std::move(options),
                                     [&](Response& received) { response = std::move(received); });
            co_return std::move(response);
        }

    private:
        const ServiceClient& _client;
        const char* _name;
    };

    template <class Request, class Response>
    struct Unary : Method {
        using Method::Method;

        Task<Response> operator()(const Request& request, CallOptions options = {}) const {
            return Ask<Response>(CallType::AsyncUnary, &request, nullptr, std::move(options));
        }
        /// Stops everything until the answer is there: for tools, never for the game.
        Response Blocking(const Request& request, CallOptions options = {}) const {
            return Ask<Response>(CallType::BlockingUnary, &request, nullptr, std::move(options)).Result();
        }
    };

    template <class Request, class Response>
    struct ServerStreaming : Method {
        using Method::Method;

        /// Over when the server ends the stream.
        Task<> operator()(const Request& request, std::function<void(Response&)> onResponse,
                          CallOptions options = {}) const {
            return Start<Response>(CallType::AsyncServerStreaming, &request, nullptr, std::move(options), onResponse);
        }
    };

    template <class Request, class Response>
    struct ClientStreaming : Method {
        using Method::Method;

        Task<Response> operator()(RequestStream& requests, CallOptions options = {}) const {
            return Ask<Response>(CallType::AsyncClientStreaming, nullptr, &requests, std::move(options));
        }
    };

    template <class Request, class Response>
    struct DuplexStreaming : Method {
        using Method::Method;

        Task<> operator()(RequestStream& requests, std::function<void(Response&)> onResponse,
                          CallOptions options = {}) const {
            return Start<Response>(CallType::AsyncDuplexStreaming, nullptr, &requests, std::move(options), onResponse);
        }
    };

private:
    CallInvoker& _invoker;
    const char* _service;
};

} // namespace Brindle::GRPC
