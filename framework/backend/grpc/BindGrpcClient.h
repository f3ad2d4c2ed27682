#pragma once

#include "framework/backend/grpc/CallInvoker.h"
#include "framework/dependency/IBindingContainer.h"
#include "framework/dependency/IResolutionContainer.h"

namespace Brindle::GRPC {

/// The invoker that all clients share.
CallInvoker& ResolveCallInvoker(Dependency::IResolutionContainer& container);
/// The service's requests go uncompressed.
void DenyCompression(Dependency::IBindingContainer& container, std::string serviceName);

/// One client, found under its own type.
template <class TClient>
void BindGrpcClient(Dependency::IBindingContainer& container) {
    container.Bind<TClient>().ToMethodWithRequiredInstantResolution([](Dependency::IResolutionContainer& services) {
        return std::make_unique<TClient>(ResolveCallInvoker(services));
    });
}

template <class TClient>
void BindUncompressedGrpcClient(Dependency::IBindingContainer& container) {
    BindGrpcClient<TClient>(container);
    DenyCompression(container, TClient::ServiceName);
}

} // namespace Brindle::GRPC
