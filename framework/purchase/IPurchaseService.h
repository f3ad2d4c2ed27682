#pragma once

#include "framework/Forward.h"

#include "engine/base/Task.h"

namespace Brindle::Purchase {

class IPurchaseService {
public:
    virtual ~IPurchaseService() = default;

    /// Connects to the store in the background. Over at once.
    virtual Task<> RunGameLoadingOperation() = 0;
};

} // namespace Brindle::Purchase
