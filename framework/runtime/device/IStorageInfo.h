#pragma once

#include "framework/Forward.h"

#include <cstdint>

namespace Brindle::Hardware {

/// Of the device, in bytes; the total is 0 when nothing is known.
class IStorageInfo {
public:
    virtual ~IStorageInfo() = default;

    virtual std::uint64_t TotalStorage() = 0;
    virtual std::uint64_t FreeStorage() = 0;
    virtual std::uint64_t UsedStorage() = 0;
};

} // namespace Brindle::Hardware
