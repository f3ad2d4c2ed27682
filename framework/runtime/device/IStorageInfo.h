#pragma once

#include "framework/Forward.h"

#include <cstdint>

namespace Brindle::Hardware {

/// Of the device, in bytes; 0 when unknown.
class IStorageInfo {
public:
    virtual ~IStorageInfo() = default;

    virtual std::uint64_t TotalStorage() = 0;
    virtual std::uint64_t FreeStorage() = 0;
    virtual std::uint64_t UsedStorage() = 0;
};

} // namespace Brindle::Hardware
