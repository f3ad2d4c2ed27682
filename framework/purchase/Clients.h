/*
 * Describes the backend's purchase service as a typed client with one callable member for each
 * remote method. The messages are only declared, which spares users of this header the generated
 * protobuf code; whoever builds or reads a message includes purchase_service.pb.h.
 */
#pragma once

#include "framework/backend/grpc/ServiceClient.h"

namespace br::rpc::cindral::purchaseV2 {
class ActiveSubscriptionsRequest;
class ActiveSubscriptionsResponse;
class RestorePurchasesRequest;
class RestorePurchasesResponse;
class ValidationRequest;
class ValidationResponse;
} // namespace br::rpc::cindral::purchaseV2

namespace Brindle::Purchase {

namespace purchaseV2 = br::rpc::cindral::purchaseV2;

struct PurchaseServiceClient : GRPC::ServiceClient {
    explicit PurchaseServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "br.rpc.cindral.purchaseV2.PurchaseService";

    // gRPC finds a method by service name and method name together, so these strings and
    // ServiceName must match the service definition.
    Unary<purchaseV2::ValidationRequest, purchaseV2::ValidationResponse> ValidationAsync{this, "Validation"};
    Unary<purchaseV2::ActiveSubscriptionsRequest, purchaseV2::ActiveSubscriptionsResponse> ActiveSubscriptionsAsync{
        this, "ActiveSubscriptions"};
    Unary<purchaseV2::RestorePurchasesRequest, purchaseV2::RestorePurchasesResponse> RestorePurchasesAsync{
        this, "RestorePurchases"};
};

} // namespace Brindle::Purchase
