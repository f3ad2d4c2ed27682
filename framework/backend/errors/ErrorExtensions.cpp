/*
 * Builds, classifies and describes the protobuf error that gRPC calls report. Each factory goes
 * through Create, which sets the tracking data and selects one case of the message's oneof.
 * GetRpcErrorType later groups errors by that case, and Log uses the group to decide what is worth
 * writing. IsWithoutAnswer goes by the tracking id instead, so the ids written by the factories
 * matter as much as the cases.
 */
#include "framework/backend/errors/ErrorExtensions.h"

#include "framework/core/logging/Log.h"

#include "BR/Rpc/Cindral/errors.pb.h"

#include <cctype>

namespace Brindle::GRPC {

namespace {

// Shared by the factories and IsWithoutAnswer, which must agree on the exact text.
constexpr const char* kUnavailable = "unavailable";
constexpr const char* kTimeout = "timeout";

// setKind is one of the generated mutable accessors. Calling it is enough to select that case of
// the oneof, even though the inner message stays empty, so its result can be ignored.
template <class Kind>
PlatformError Create(Kind* (PlatformError::*setKind)(), const char* trackingId, const std::string& details) {
    PlatformError error;
    *error.mutable_data() = ErrorExtensions::CreateErrorData(trackingId, details);
    (error.*setKind)();
    return error;
}

} // namespace

// Gives null both for a null error and for one whose context holds another type, since the pointer
// form of any_cast doesn't throw. The result points into the error's context, so the error must
// outlive it.
const PlatformError* ErrorExtensions::RpcError(const ErrorPtr& error) {
    return error ? std::any_cast<PlatformError>(&error->Context) : nullptr;
}

ErrorPtr ErrorExtensions::ToRecord(const PlatformError& error) { return Error::FromContext(error); }

RpcErrorType ErrorExtensions::GetRpcErrorType(const PlatformError* error) {
    // A null pointer is treated like a message with no case set, so both give None.
    switch (error ? error->Error_case() : PlatformError::ERROR_NOT_SET) {
    case PlatformError::ERROR_NOT_SET:
        return RpcErrorType::None;
    // Here the trouble lies with the connection or session, including calls refused in offline
    // mode.
    case PlatformError::kUnavailableError:
    case PlatformError::kCancelledError:
    case PlatformError::kTimeoutError:
    case PlatformError::kSessionLostError:
    case PlatformError::kOfflineModeError:
        return RpcErrorType::Connection;
    case PlatformError::kClockChangeError:
    case PlatformError::kInvalidLinkDataError:
    case PlatformError::kInvalidLinkProviderTokenError:
    case PlatformError::kLinkLoginError:
    case PlatformError::kInvalidSecurityTokenError:
    case PlatformError::kRootedDeviceError:
    case PlatformError::kMaintenanceError:
    case PlatformError::kForceUpgradeError:
    case PlatformError::kLoginRequiredError:
    case PlatformError::kGameDataError:
    case PlatformError::kInvalidCountryError:
    case PlatformError::kInvalidPlatformError:
    case PlatformError::kServiceError:
    case PlatformError::kAccessRestrictedError:
        return RpcErrorType::Service;
    // Leaves the switch and ends as Unknown, the same as a case number that isn't listed. There is
    // no default label, so compilers that check enum switches can point out a newly added case.
    case PlatformError::kRpcError:
        break;
    }
    return RpcErrorType::Unknown;
}

// The values of the oneof's case enum are field numbers, so the descriptor can supply the name.
// The field session_lost_error has the camel case name sessionLostError and comes out as
// SessionLostError. With no case set the number is 0, no field matches, and the result is "None".
std::string ErrorExtensions::CaseName(const PlatformError& error) {
    const auto* field = PlatformError::descriptor()->FindFieldByNumber(error.Error_case());
    std::string name = field ? field->camelcase_name() : "none";
    name[0] = static_cast<char>(std::toupper(name[0]));
    return name;
}

// Writes only errors of type Unknown, such as those from CreateRPCError. Connection and service
// errors return without a log entry, and so does a message with no case.
void ErrorExtensions::Log(const PlatformError& error, const std::string& rpcName, const std::string& details) {
    if (GetRpcErrorType(&error) != RpcErrorType::Unknown)
        return;
    Logging::Log::e("[gPRC] Exception in the '" + rpcName + "' rpc. Error type '" + CaseName(error) + "'" +
                    (details.empty() ? "" : " with status '" + details + "'"));
}

// Compares the tracking id and not the case, so an unavailable error that carries some other id
// gives false. If no tracking data is set, protobuf returns an empty id and the result is false
// too.
bool ErrorExtensions::IsWithoutAnswer(const PlatformError& error) {
    const std::string& id = error.data().tracking_information().id();
    return id == kUnavailable || id == kTimeout;
}

// The first mutable call creates the tracking message and the second returns the same one, so id
// and details end up together.
br::rpc::cindral::Error_Data ErrorExtensions::CreateErrorData(const std::string& trackingId,
                                                              const std::string& details) {
    PlatformError::Data data;
    data.mutable_tracking_information()->set_id(trackingId);
    data.mutable_tracking_information()->set_details(details);
    return data;
}

// The id makes IsWithoutAnswer true for this error, as it does for the timeout error below.
PlatformError ErrorExtensions::CreateUnavailableError(const std::string& details) {
    return Create(&PlatformError::mutable_unavailable_error, kUnavailable, details);
}

PlatformError ErrorExtensions::CreateCancelledError(const std::string& details) {
    return Create(&PlatformError::mutable_cancelled_error, "cancelled", details);
}

// The one factory here whose errors GetRpcErrorType calls Unknown, and so the one whose errors Log
// writes.
PlatformError ErrorExtensions::CreateRPCError(const std::string& details) {
    return Create(&PlatformError::mutable_rpc_error, "rpc", details);
}

PlatformError ErrorExtensions::CreateTimeoutError(const std::string& details) {
    return Create(&PlatformError::mutable_timeout_error, kTimeout, details);
}

PlatformError ErrorExtensions::CreateSessionLostError(const std::string& details) {
    return Create(&PlatformError::mutable_session_lost_error, "session_lost", details);
}

// Grouped with the connection errors, so Log stays silent about it.
PlatformError ErrorExtensions::CreateOfflineModeError(const std::string& details) {
    return Create(&PlatformError::mutable_offline_mode_error, "offline_mode", details);
}

PlatformError ErrorExtensions::CreateClockChangeError(const std::string& details) {
    return Create(&PlatformError::mutable_clock_change_error, "clock_change", details);
}

PlatformError ErrorExtensions::CreateInvalidLinkDataError(const std::string& details) {
    return Create(&PlatformError::mutable_invalid_link_data_error, "invalid_link_data", details);
}

// Sets the provider token case, and the id has "token" in it as well, though the method's name
// doesn't.
PlatformError ErrorExtensions::CreateInvalidLinkProviderError(const std::string& details) {
    return Create(&PlatformError::mutable_invalid_link_provider_token_error, "invalid_link_provider_token", details);
}

// This id ends in "_error", unlike the others, so a comparison has to use the full text.
PlatformError ErrorExtensions::CreateLinkLoginError(const std::string& details) {
    return Create(&PlatformError::mutable_link_login_error, "link_login_error", details);
}

PlatformError ErrorExtensions::CreateInvalidSecurityTokenError(const std::string& details) {
    return Create(&PlatformError::mutable_invalid_security_token_error, "invalid_security_token", details);
}

PlatformError ErrorExtensions::CreateRootedDeviceError(const std::string& details) {
    return Create(&PlatformError::mutable_rooted_device_error, "rooted_device", details);
}

PlatformError ErrorExtensions::CreateLoginRequiredError(const std::string& details) {
    return Create(&PlatformError::mutable_login_required_error, "login_required", details);
}

PlatformError ErrorExtensions::CreateGameDataError(const std::string& details) {
    return Create(&PlatformError::mutable_game_data_error, "game_data", details);
}

PlatformError ErrorExtensions::CreateInvalidCountryError(const std::string& details) {
    return Create(&PlatformError::mutable_invalid_country_error, "invalid_country", details);
}

PlatformError ErrorExtensions::CreateInvalidPlatformError(const std::string& details) {
    return Create(&PlatformError::mutable_invalid_platform_error, "invalid_platform", details);
}

// The texts are separate from details, which goes into the tracking data.
PlatformError ErrorExtensions::CreateMaintenanceError(const std::string& title, const std::string& message,
                                                      const std::string& button, const std::string& details) {
    PlatformError error = Create(&PlatformError::mutable_maintenance_error, "maintenance", details);
    // Create has already selected the maintenance case, so these calls fill that same inner
    // message and don't switch the oneof.
    error.mutable_maintenance_error()->set_title(title);
    error.mutable_maintenance_error()->set_message(message);
    error.mutable_maintenance_error()->set_button(button);
    return error;
}

// Works like the maintenance error but has no button text.
PlatformError ErrorExtensions::CreateForceUpgradeError(const std::string& title, const std::string& message,
                                                       const std::string& details) {
    PlatformError error = Create(&PlatformError::mutable_force_upgrade_error, "force_upgrade", details);
    error.mutable_force_upgrade_error()->set_title(title);
    error.mutable_force_upgrade_error()->set_message(message);
    return error;
}

} // namespace Brindle::GRPC
