#pragma once

#include "framework/Forward.h"

namespace Brindle::Pooling {

/// An object that wants to know when a pool hands it out and takes it back.
class IRecyclable {
public:
    virtual ~IRecyclable() = default;

    virtual void OnSpawn() = 0;
    virtual void OnRecycle() = 0;
};

} // namespace Brindle::Pooling
