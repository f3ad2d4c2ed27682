#pragma once

// How a call to the backend fails:
//
//     try {
//         co_await _client->PingAsync(request);
//     } catch (const RpcException& failure) {
//         RpcExceptionExtensions::Log(failure, "Ping");
//         if (RpcExceptionExtensions::GetError(failure).has_timeout_error()) ...
//     }

#include "framework/backend/errors/ErrorExtensions.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace br::rpc::cindral {
class Error_Service;
class StatusDetails;
} // namespace br::rpc::cindral

namespace Brindle::GRPC {

/// Headers or trailers, in their order.
using Metadata = std::vector<std::pair<std::string, std::string>>;

struct GRPCMetadataKeys {
    static constexpr const char* StatusDetails = "grpc-status-details";
};

enum class StatusCode {
    OK,
    Cancelled,
    Unknown,
    InvalidArgument,
    DeadlineExceeded,
    NotFound,
    AlreadyExists,
    PermissionDenied,
    ResourceExhausted,
    FailedPrecondition,
    Aborted,
    OutOfRange,
    Unimplemented,
    Internal,
    Unavailable,
    DataLoss,
    Unauthenticated,
};

/// A failed call. Its message is the status text.
class RpcException : public Exception {
public:
    RpcException(StatusCode code, const std::string& detail, Metadata trailers = {})
        : Exception(detail), _code(code), _trailers(std::move(trailers)) {}

    StatusCode Code() const { return _code; }
    const Metadata& Trailers() const { return _trailers; }

private:
    StatusCode _code;
    Metadata _trailers;
};

/// Carries the platform's error out of a service.
class RpcErrorException : public Exception {
public:
    RpcErrorException(const PlatformError& error, std::string rpcName);

    const PlatformError& GrpcError() const { return *_error; }
    const std::string& RpcName() const { return _rpcName; }
    void Log(const std::string& rpcName) const { ErrorExtensions::Log(*_error, rpcName); }

private:
    std::shared_ptr<const PlatformError> _error;
    std::string _rpcName;
};

/// The error is one that the called service defines.
class ServiceErrorException : public RpcErrorException {
public:
    using RpcErrorException::RpcErrorException;

    const br::rpc::cindral::Error_Service* ServiceError() const;
};

class RpcExceptionExtensions {
public:
    /// What the backend said in its trailer; where that is missing or unreadable, what the status code says.
    static br::rpc::cindral::StatusDetails GetStatusDetails(const RpcException& exception);
    static PlatformError GetError(const RpcException& exception);
    /// Unavailable, or out of time: a little later the same call may be answered.
    static bool IsBackendAway(const RpcException& exception);
    static void Log(const RpcException& exception, const std::string& rpcName);
    /// Raises a `ServiceErrorException` or an `RpcErrorException`.
    [[noreturn]] static void ThrowErrorException(const RpcException& exception, const std::string& rpcName);

    // Failed calls that the client makes itself.
    static RpcException CreateRpcExceptionWithStatusDetails(StatusCode statusCode, const std::string& message,
                                                            const PlatformError& error);
    static RpcException CreateUnavailableErrorRpcException(const std::string& details);
    static RpcException CreateCancelledErrorRpcException(const std::string& details);
    static RpcException CreateRpcErrorRpcException(const std::string& details);
    static RpcException CreateTimeoutErrorRpcException(const std::string& details);
    static RpcException CreateSessionLostErrorRpcException(const std::string& details);
    static RpcException CreateOfflineModeErrorRpcException(const std::string& details);
    static RpcException CreateClockChangeErrorRpcException(const std::string& details);
    static RpcException CreateInvalidLinkDataErrorRpcException(const std::string& details);
    static RpcException CreateInvalidLinkProviderTokenErrorRpcException(const std::string& details);
    static RpcException CreateLinkLoginErrorRpcException(const std::string& details);
    static RpcException CreateInvalidSecurityTokenErrorRpcException(const std::string& details);
    static RpcException CreateRootedDeviceErrorRpcException(const std::string& details);
    static RpcException CreateInvalidCountryRpcException(const std::string& details);
    static RpcException CreateInvalidPlatformRpcException(const std::string& details);
    static RpcException CreateMaintenanceErrorRpcException(const std::string& title, const std::string& message,
                                                           const std::string& button);
    static RpcException CreateForceUpgradeErrorRpcException(const std::string& title, const std::string& message);
};

} // namespace Brindle::GRPC
