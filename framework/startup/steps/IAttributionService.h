#pragma once

#include "framework/Forward.h"

namespace Brindle::GameLoading {

/// Tells the marketing where the player came from.
class IAttributionService {
public:
    virtual ~IAttributionService() = default;
    virtual void Trigger() = 0;
};

} // namespace Brindle::GameLoading
