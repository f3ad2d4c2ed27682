#pragma once

// One call to the backend, whatever its messages. It passes from a typed client through the interceptors to the
// channel.

#include "framework/backend/errors/RpcException.h"
#include "framework/backend/messages/Forward.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Object.h"
#include "engine/base/Task.h"

#include <functional>
#include <memory>
#include <string>

namespace Brindle::GRPC {

enum class CallType { BlockingUnary, AsyncUnary, AsyncServerStreaming, AsyncClientStreaming, AsyncDuplexStreaming };

struct CallOptions {
    /// Real seconds until the call fails as timed out; 0 for never.
    double Timeout = 0;
    /// A cancelled call fails, too: with an `RpcException` of the code `Cancelled`.
    CancellationToken Cancellation = {};
    Metadata Headers = {};
    /// The requests go uncompressed, whatever the channel does otherwise.
    bool NoCompress = false;
};

/// The requests of a call that has many. Written once the call has started.
class RequestStream {
public:
    void Write(const Message& request) const { Written(request); }
    void Complete() const { Completed(); }

    Event<const Message&> Written;
    Event<> Completed;
};

struct Call {
    CallType Type = CallType::AsyncUnary;
    /// With its package: "br.rpc.cindral.PingService".
    std::string Service;
    std::string Method;
    CallOptions Options;
    /// One of the two, and only while the call starts.
    const Message* Request = nullptr;
    RequestStream* Requests = nullptr;
    /// An empty message of the responses' type.
    const Message* ResponseType = nullptr;

    std::function<void(const Metadata& headers)> OnResponseHeaders = [](const Metadata&) {};
    /// May take what the message holds.
    std::function<void(Message& response)> OnResponse = [](Message&) {};

    std::string FullName() const { return "/" + Service + "/" + Method; }
};

/// Used on the main thread, where the call's functions are called, too.
class CallInvoker {
public:
    virtual ~CallInvoker() = default;
    /// Over when the call is; a failed call fails it with an `RpcException`.
    virtual Task<> Start(Call call) = 0;
};

/// What all clients hold: it is there before the channel is.
class GRPCCallInvoker : public Object, public CallInvoker {
public:
    void SetCallInvoker(std::shared_ptr<CallInvoker> target) { _target = std::move(target); }
    /// Raises an `InvalidOperationException` while there is no channel.
    Task<> Start(Call call) override;

private:
    std::shared_ptr<CallInvoker> _target;
};

} // namespace Brindle::GRPC
