#include "server/rpc/Refusal.h"

#include <nlohmann/json.hpp>

namespace Server {

Refusal::Refusal(Status code, const std::string& message, const std::string& errorJson, const std::string& trackingId)
    : std::runtime_error(message), _ending{code, message} {
    nlohmann::ordered_json error{{"@type", "type.googleapis.com/br.rpc.cindral.Error"}};
    error["data"]["trackingInformation"]["id"] = trackingId;
    error.update(nlohmann::ordered_json::parse(errorJson));
    const nlohmann::ordered_json details{{"code", code}, {"message", message}, {"details", error}};
    _ending.Details = details.dump(-1, ' ', true); // gRPC aborts on a trailer that isn't ASCII
}

Refusal Refusal::BadRequest(const std::string& why) {
    return {Status::InvalidArgument, why, R"({"rpcError": {}})", "rpc"};
}

Refusal Refusal::SessionLost() {
    return {Status::Unauthenticated, "Session Lost", R"({"sessionLostError": {}})", "session_lost"};
}

Refusal Refusal::InvalidSecurityToken() {
    return {Status::InvalidArgument, "Invalid Security Token", R"({"invalidSecurityTokenError": {}})",
            "invalid_security_token"};
}

Refusal Refusal::AccessRestricted() {
    return {Status::PermissionDenied, "Access Restricted", R"({"accessRestrictedError": {}})", "access_restricted"};
}

Refusal Refusal::InvalidLinkData(const std::string& why) {
    return {Status::InvalidArgument, why, R"({"invalidLinkDataError": {}})", "invalid_link_data"};
}

Refusal Refusal::InvalidLinkProviderToken() {
    return {Status::InvalidArgument, "Invalid Provider Token", R"({"invalidLinkProviderTokenError": {}})",
            "invalid_link_provider_token"};
}

Refusal Refusal::ServiceError(const std::string& typeName, const std::string& why) {
    const nlohmann::json data{{"@type", "type.googleapis.com/" + typeName}, {"message", why}};
    return {Status::InvalidArgument, why, nlohmann::json{{"serviceError", {{"data", data}}}}.dump(), "service"};
}

Refusal Refusal::FromJson(const std::string& error) {
    return {Status::PermissionDenied, "Fault on demand", error, "on_demand"};
}

} // namespace Server
