#include "framework/backend/errors/ErrorExtensions.h"

#include "BR/Rpc/Cindral/errors.pb.h"

namespace Brindle::GRPC {

const br::rpc::cindral::Error* ErrorExtensions::RpcError(const ErrorPtr& error) {
    return error ? std::any_cast<br::rpc::cindral::Error>(&error->Context) : nullptr;
}

} // namespace Brindle::GRPC
