#pragma once

// What the game makes of a failed call to the backend.

#include "game/Forward.h"

#include "framework/backend/errors/RpcException.h"

namespace Lexmoor {

class LMRpcExceptionExtensions {
public:
    static void LogAsErrorFiltered(const GRPC::RpcException& exception, const std::string& rpcName) {
        GRPC::RpcExceptionExtensions::Log(exception, rpcName);
    }
    /// Part of life: cancelled, timed out, offline, unavailable, in maintenance, or too old a version.
    static bool IsSafeError(const GRPC::PlatformError& error);
};

} // namespace Lexmoor
