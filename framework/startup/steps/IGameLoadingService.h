#pragma once

#include "framework/Forward.h"

#include "engine/base/Task.h"

#include <string>

namespace Brindle::GameLoading {

/// A service bound under this key gets a step of its own in the start-up, after the login.
class IGameLoadingService {
public:
    virtual ~IGameLoadingService() = default;

    /// Empty to be named after the service's class.
    virtual std::string OperationName() const = 0;
    /// Over when the start-up may go on.
    virtual Task<> Load() = 0;
};

} // namespace Brindle::GameLoading
