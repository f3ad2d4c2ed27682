#pragma once

#include "framework/Forward.h"

namespace Brindle::Pooling {

/// A component on a pool's copy that wants to know when the copy is handed out and given back.
class IEngineRecyclable {
public:
    virtual ~IEngineRecyclable() = default;

    virtual void OnSpawn() = 0;
    virtual void OnRecycle() = 0;
};

} // namespace Brindle::Pooling
