#pragma once

#include "framework/Forward.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace Brindle {

/// Draws from the engine's shared generator; identifiers come from the system's random source.
class RandomUtils {
public:
    static std::int32_t Range(std::int32_t minInclusive, std::int32_t maxExclusive);
    static float Range(float minInclusive, float maxInclusive);
    static std::uint32_t GenerateUint();

    /// A new random identifier: "D" (8-4-4-4-12 digits with hyphens) or "N" (32 digits).
    static std::string GetUuid(std::string_view format = "D");
};

} // namespace Brindle
