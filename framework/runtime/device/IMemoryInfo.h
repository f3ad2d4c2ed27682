/*
 * Describes memory as byte counts plus a separate status, so a caller can learn that memory is
 * short without comparing the counts or choosing a limit of its own.
 */
#pragma once

#include "framework/Forward.h"

#include "engine/base/Enum.h"

#include <cstdint>

namespace Brindle::Hardware {

enum class MemoryStatus : std::int32_t { Unknown, Normal, UnderMemoryWarning };
ENUM_NAMES(MemoryStatus, Unknown, Normal, UnderMemoryWarning)

/// In bytes; 0 when unknown.
class IMemoryInfo {
public:
    virtual ~IMemoryInfo() = default;

    virtual std::uint64_t TotalMemory() = 0;
    virtual std::uint64_t FreeMemory() = 0;
    /// By this program.
    virtual std::uint64_t UsedMemory() = 0;
    virtual Hardware::MemoryStatus MemoryStatus() = 0;
};

} // namespace Brindle::Hardware
