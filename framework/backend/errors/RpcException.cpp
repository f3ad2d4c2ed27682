/*
 * Translates between failed calls and the platform's errors, in both directions. Reading starts in
 * GetStatusDetails, which prefers the JSON status in the call's trailer and otherwise derives an
 * error from the status code; GetError, IsBackendAway, Log and ThrowErrorException build on that
 * result. The Create functions write the same trailer, so a failure that the client makes itself
 * is read back just like one from the backend. No result is cached: each read parses the trailer
 * again.
 */
#include "framework/backend/errors/RpcException.h"

#include "framework/backend/messages/ProtobufJson.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/status_details.pb.h"

#include <algorithm>
#include <optional>

namespace Brindle::GRPC {

using br::rpc::cindral::StatusDetails;

namespace {

// The numeric value of StatusCode goes into the message, so the order of that enum matters:
// Cancelled is stored as 1, Unavailable as 14. The error is kept as serialized bytes along with
// its type name, which UnpackTo checks when it is taken out again.
StatusDetails Pack(StatusCode code, const std::string& message, const PlatformError& error) {
    StatusDetails status;
    status.set_code(static_cast<int>(code));
    status.set_message(message);
    status.mutable_details()->PackFrom(error);
    return status;
}

// Gives nothing when the text can't be parsed, and also when the status has no details or details
// of another message type. The caller then falls back to the status code.
std::optional<StatusDetails> GetStatusFromMetadataEntry(const std::string& text) {
    StatusDetails status;
    PlatformError error;
    if (!ProtobufJson::TryParse(text, status) || !status.details().UnpackTo(&error))
        return std::nullopt;
    // An error without tracking details takes over the status message, so that the text isn't lost
    // to code that gets only the error. Details that are already there stay as they are.
    if (error.data().tracking_information().details().empty()) {
        error.mutable_data()->mutable_tracking_information()->set_details(status.message());
        // The status holds a serialized copy, so the changed error has to be packed again to take
        // effect.
        status.mutable_details()->PackFrom(error);
    }
    return status;
}

// Only three codes have an error of their own; the others, such as NotFound or Internal, become an
// RPC error. A DeadlineExceeded with the text "too slow" gives a status with code 4, the message
// "too slow" and a timeout error created with that same text as its details.
StatusDetails GetStatusFromException(const RpcException& exception) {
    const StatusCode code = exception.Code();
    const auto create = code == StatusCode::Cancelled          ? ErrorExtensions::CreateCancelledError
                        : code == StatusCode::Unavailable      ? ErrorExtensions::CreateUnavailableError
                        : code == StatusCode::DeadlineExceeded ? ErrorExtensions::CreateTimeoutError
                                                               : ErrorExtensions::CreateRPCError;
    return Pack(code, exception.what(), create(exception.what()));
}

// The result of unpacking goes unchecked because both sources of a status in GetStatusDetails
// ensure that it holds a PlatformError. A status from elsewhere could leave the returned error
// empty.
PlatformError ErrorOf(const StatusDetails& status) {
    PlatformError error;
    status.details().UnpackTo(&error);
    return error;
}

} // namespace

// The exception's message is the error's diagnostic text. The error itself is copied to the heap,
// so copies of the exception share one error, and the header gets by with a forward declaration of
// its type.
RpcErrorException::RpcErrorException(const PlatformError& error, std::string rpcName)
    : Exception(ProtobufJson::ToDiagnosticString(error)), _error(std::make_shared<PlatformError>(error)),
      _rpcName(std::move(rpcName)) {}

// Null when the error is of another kind. The pointer leads into the error that the exception
// holds, so it must not outlive the exception and its copies.
const br::rpc::cindral::Error_Service* ServiceErrorException::ServiceError() const {
    return GrpcError().has_service_error() ? &GrpcError().service_error() : nullptr;
}

// Only the first trailer with this exact key counts: if it is unreadable, later ones aren't tried
// and the status code decides.
StatusDetails RpcExceptionExtensions::GetStatusDetails(const RpcException& exception) {
    const auto entry = std::ranges::find_if(
        exception.Trailers(), [](const auto& trailer) { return trailer.first == GRPCMetadataKeys::StatusDetails; });
    if (entry != exception.Trailers().end())
        if (auto status = GetStatusFromMetadataEntry(entry->second))
            return *status;
    return GetStatusFromException(exception);
}

PlatformError RpcExceptionExtensions::GetError(const RpcException& exception) {
    return ErrorOf(GetStatusDetails(exception));
}

// Judges by the error and not by the status code: a readable trailer with another kind of error
// gives false even if the code is Unavailable. Without such a trailer, the codes Unavailable and
// DeadlineExceeded give true.
bool RpcExceptionExtensions::IsBackendAway(const RpcException& exception) {
    const PlatformError error = GetError(exception);
    return error.has_unavailable_error() || error.has_timeout_error();
}

// Fetches the status once and uses it twice, for the error and for the message. That message is
// the one from the trailer if it was readable, which may differ from the exception's own text.
void RpcExceptionExtensions::Log(const RpcException& exception, const std::string& rpcName) {
    const StatusDetails status = GetStatusDetails(exception);
    ErrorExtensions::Log(ErrorOf(status), rpcName, status.message());
}

// A ServiceErrorException is also an RpcErrorException, so callers that handle both must catch the
// derived type first.
void RpcExceptionExtensions::ThrowErrorException(const RpcException& exception, const std::string& rpcName) {
    const PlatformError error = GetError(exception);
    if (error.has_service_error())
        throw ServiceErrorException(error, rpcName);
    throw RpcErrorException(error, rpcName);
}

// Code and message are stored twice, in the exception and in the packed status. GetStatusDetails
// reads the packed copy, so the error given here, not the status code, decides what GetError
// returns.
RpcException RpcExceptionExtensions::CreateRpcExceptionWithStatusDetails(StatusCode statusCode,
                                                                         const std::string& message,
                                                                         const PlatformError& error) {
    return {statusCode,
            message,
            {{GRPCMetadataKeys::StatusDetails, ProtobufJson::Format(Pack(statusCode, message, error))}}};
}

// As in the factories below, the status message is a fixed text, while the details go only to the
// error.
RpcException RpcExceptionExtensions::CreateUnavailableErrorRpcException(const std::string& details) {
    return CreateRpcExceptionWithStatusDetails(StatusCode::Unavailable, "Unavailable",
                                               ErrorExtensions::CreateUnavailableError(details));
}

RpcException RpcExceptionExtensions::CreateCancelledErrorRpcException(const std::string& details) {
    return CreateRpcExceptionWithStatusDetails(StatusCode::Cancelled, "Cancelled",
                                               ErrorExtensions::CreateCancelledError(details));
}

// The same kind of error that GetStatusFromException uses for codes without one of their own.
RpcException RpcExceptionExtensions::CreateRpcErrorRpcException(const std::string& details) {
    return CreateRpcExceptionWithStatusDetails(StatusCode::InvalidArgument, "RPC Error",
                                               ErrorExtensions::CreateRPCError(details));
}

RpcException RpcExceptionExtensions::CreateTimeoutErrorRpcException(const std::string& details) {
    return CreateRpcExceptionWithStatusDetails(StatusCode::Cancelled, "Timeout",
                                               ErrorExtensions::CreateTimeoutError(details));
}

RpcException RpcExceptionExtensions::CreateSessionLostErrorRpcException(const std::string& details) {
    return CreateRpcExceptionWithStatusDetails(StatusCode::Unauthenticated, "Session Lost",
                                               ErrorExtensions::CreateSessionLostError(details));
}

RpcException RpcExceptionExtensions::CreateOfflineModeErrorRpcException(const std::string& details) {
    return CreateRpcExceptionWithStatusDetails(StatusCode::Cancelled, "Offline Session",
                                               ErrorExtensions::CreateOfflineModeError(details));
}

RpcException RpcExceptionExtensions::CreateClockChangeErrorRpcException(const std::string& details) {
    return CreateRpcExceptionWithStatusDetails(StatusCode::Cancelled, "Clock Change",
                                               ErrorExtensions::CreateClockChangeError(details));
}

RpcException RpcExceptionExtensions::CreateInvalidLinkDataErrorRpcException(const std::string& details) {
    return CreateRpcExceptionWithStatusDetails(StatusCode::InvalidArgument, "Invalid Link Data",
                                               ErrorExtensions::CreateInvalidLinkDataError(details));
}

RpcException RpcExceptionExtensions::CreateInvalidLinkProviderTokenErrorRpcException(const std::string& details) {
    return CreateRpcExceptionWithStatusDetails(StatusCode::InvalidArgument, "Invalid Provider Token",
                                               ErrorExtensions::CreateInvalidLinkProviderError(details));
}

RpcException RpcExceptionExtensions::CreateLinkLoginErrorRpcException(const std::string& details) {
    return CreateRpcExceptionWithStatusDetails(StatusCode::Unauthenticated, "Link Login",
                                               ErrorExtensions::CreateLinkLoginError(details));
}

RpcException RpcExceptionExtensions::CreateInvalidSecurityTokenErrorRpcException(const std::string& details) {
    return CreateRpcExceptionWithStatusDetails(StatusCode::InvalidArgument, "Invalid Security Token",
                                               ErrorExtensions::CreateInvalidSecurityTokenError(details));
}

RpcException RpcExceptionExtensions::CreateRootedDeviceErrorRpcException(const std::string& details) {
    return CreateRpcExceptionWithStatusDetails(StatusCode::PermissionDenied, "Rooted Device",
                                               ErrorExtensions::CreateRootedDeviceError(details));
}

RpcException RpcExceptionExtensions::CreateInvalidCountryRpcException(const std::string& details) {
    return CreateRpcExceptionWithStatusDetails(StatusCode::InvalidArgument, "Invalid Country",
                                               ErrorExtensions::CreateInvalidCountryError(details));
}

RpcException RpcExceptionExtensions::CreateInvalidPlatformRpcException(const std::string& details) {
    return CreateRpcExceptionWithStatusDetails(StatusCode::InvalidArgument, "Invalid Platform",
                                               ErrorExtensions::CreateInvalidPlatformError(details));
}

// Title, message and button are handed to the error, not to the status message. The details are
// empty; if the error's tracking details are empty too, reading it back fills them with
// "Maintenance Mode".
RpcException RpcExceptionExtensions::CreateMaintenanceErrorRpcException(const std::string& title,
                                                                        const std::string& message,
                                                                        const std::string& button) {
    return CreateRpcExceptionWithStatusDetails(StatusCode::Unavailable, "Maintenance Mode",
                                               ErrorExtensions::CreateMaintenanceError(title, message, button, ""));
}

RpcException RpcExceptionExtensions::CreateForceUpgradeErrorRpcException(const std::string& title,
                                                                         const std::string& message) {
    return CreateRpcExceptionWithStatusDetails(StatusCode::PermissionDenied, "Force Upgrade",
                                               ErrorExtensions::CreateForceUpgradeError(title, message, ""));
}

} // namespace Brindle::GRPC
