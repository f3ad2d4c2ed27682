#pragma once

// The platform's error message. Sources that look into one include "BR/Rpc/Cindral/errors.pb.h".

#include "framework/core/logging/Error.h"

#include <string>

namespace br::rpc::cindral {
class Error;
class Error_Data;
} // namespace br::rpc::cindral

namespace Brindle::GRPC {

using PlatformError = br::rpc::cindral::Error;

enum class RpcErrorType { None, Service, Connection, Unknown };

class ErrorExtensions {
public:
    /// The platform's error message that a record carries as its context; none for other records.
    static const PlatformError* RpcError(const ErrorPtr& error);
    /// A record that carries it.
    static ErrorPtr ToRecord(const PlatformError& error);

    static RpcErrorType GetRpcErrorType(const PlatformError* error);
    /// "TimeoutError", "RpcError" ...; "None" when no kind is set.
    static std::string CaseName(const PlatformError& error);
    /// Only errors of the type `Unknown` reach the log: the others are part of life.
    static void Log(const PlatformError& error, const std::string& rpcName, const std::string& details = {});
    /// The client has given the call up: what a backend answers has another tracking id.
    static bool IsWithoutAnswer(const PlatformError& error);

    static br::rpc::cindral::Error_Data CreateErrorData(const std::string& trackingId, const std::string& details);

    // The errors that the client makes itself; `details` are for analytics and logs.
    static PlatformError CreateUnavailableError(const std::string& details);
    static PlatformError CreateCancelledError(const std::string& details);
    static PlatformError CreateRPCError(const std::string& details);
    static PlatformError CreateTimeoutError(const std::string& details);
    static PlatformError CreateSessionLostError(const std::string& details);
    static PlatformError CreateOfflineModeError(const std::string& details);
    static PlatformError CreateClockChangeError(const std::string& details);
    static PlatformError CreateInvalidLinkDataError(const std::string& details);
    static PlatformError CreateInvalidLinkProviderError(const std::string& details);
    static PlatformError CreateLinkLoginError(const std::string& details);
    static PlatformError CreateInvalidSecurityTokenError(const std::string& details);
    static PlatformError CreateRootedDeviceError(const std::string& details);
    static PlatformError CreateLoginRequiredError(const std::string& details);
    static PlatformError CreateGameDataError(const std::string& details);
    static PlatformError CreateInvalidCountryError(const std::string& details);
    static PlatformError CreateInvalidPlatformError(const std::string& details);
    static PlatformError CreateMaintenanceError(const std::string& title, const std::string& message,
                                                const std::string& button, const std::string& details);
    static PlatformError CreateForceUpgradeError(const std::string& title, const std::string& message,
                                                 const std::string& details);
};

} // namespace Brindle::GRPC
