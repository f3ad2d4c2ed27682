// What `TrackingManager` needs the backend's messages for.

#include "game/services/Clients.h"
#include "game/tracking/TrackingManager.h"

#include "framework/backend/errors/RpcException.h"
#include "framework/core/json/JsonToken.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/Service.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "Lexmoor/Rpc/cpa_flags_service.pb.h"

#include <nlohmann/json.hpp>

namespace Lexmoor {
namespace {

// Both parameters are taken by value because the coroutine can suspend, by which time a caller's
// strings or delegates may be gone.
Task<> SendFlag(std::string flag, ErrorDelegate finished) {
    using Dependency::Services;
    auto* client = FindService<CPAFlagServiceClient>();
    const auto* context = FindService<GRPC::IGRPCRequestContext>();
    // Noted before the await, so that a rebuild of the services during the call can be noticed
    // afterwards.
    const int generation = Services::Generation();

    // Stays null when the call succeeds, which is how `finished` tells success from failure.
    ErrorPtr error;
    if (!client || !context) {
        error = std::make_shared<Error>("There is no backend to take the flag " + flag + ".");
    } else {
        lexmoor::rpc::CPAFlag::CPAFlagRequest request;
        *request.mutable_context() = context->Create();
        request.set_event_type(flag);
        try {
            co_await client->EventAsync(request);
        } catch (const GRPC::RpcException& failure) {
            GRPC::RpcExceptionExtensions::Log(failure, "Event");
            error = GRPC::ErrorExtensions::ToRecord(GRPC::RpcExceptionExtensions::GetError(failure));
        }
    }
    // If the generation moved on during the await, say from 3 to 4, the result is dropped, since
    // the callback belongs to the old set of services.
    if (finished && generation == Services::Generation())
        finished(error);
}

} // namespace

// The task is not kept, so the outcome reaches the caller through `finished` alone.
void TrackingManager::DoAsyncCallCostPerActionFlagService(const std::string& flag, ErrorDelegate finished) {
    SendFlag(flag, std::move(finished));
}

void TrackingManager::TrackSocialServiceError(const ErrorPtr& error) {
    const auto* rpcError = GRPC::ErrorExtensions::RpcError(error);
    // Errors that are not RPC errors give a null pointer here and are skipped like those without
    // an id.
    if (!rpcError || rpcError->data().tracking_information().id().empty())
        return;
    const auto& tracking = rpcError->data().tracking_information();
    Json::JsonToken data;
    // Indexing creates the nested objects, giving {"error": {"grpc": {"error_id": ...,
    // "error_details": ...}}}.
    data["error"][Tracking::SubcategoryGrpc] = {{"error_id", tracking.id()}, {"error_details", tracking.details()}};
    Service<ServerEvents::IEventTracker>().Track("errors.social", data, ServerEvents::TrackOptions::System);
}

} // namespace Lexmoor
