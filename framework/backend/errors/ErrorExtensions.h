#pragma once

#include "framework/core/logging/Error.h"

namespace br::rpc::cindral {
class Error;
}

namespace Brindle::GRPC {

class ErrorExtensions {
public:
    /// The platform's error message that a record carries as its context; none for other records.
    static const br::rpc::cindral::Error* RpcError(const ErrorPtr& error);
};

} // namespace Brindle::GRPC
