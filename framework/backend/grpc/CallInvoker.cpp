/*
 * Connects clients to the channel's invoker and lets services opt out of compression.
 */
#include "framework/backend/grpc/BindGrpcClient.h"
#include "framework/backend/grpc/GRPCInterceptor.h"

namespace Brindle::GRPC {

Task<> GRPCCallInvoker::Start(Call call) {
    // Raised directly from this call, not through the returned task.
    if (!_target)
        throw InvalidOperationException(
            "Call Invoker not available. RPC invocation may be called to soon during initialization");
    return _target->Start(std::move(call));
}

CallInvoker& ResolveCallInvoker(Dependency::IResolutionContainer& container) {
    // Shared by all callers that find no invoker; it has no target, so starting a call raises the
    // exception above.
    static GRPCCallInvoker withoutChannel;
    auto* invoker = container.Resolve<CallInvoker>();
    return invoker ? *invoker : withoutChannel;
}

void DenyCompression(Dependency::IBindingContainer& container, std::string serviceName) {
    container.Listen<CompressionGRPCInterceptor>().Then(
        [serviceName](auto&, CompressionGRPCInterceptor* compression) { compression->Deny(serviceName); });
}

} // namespace Brindle::GRPC
