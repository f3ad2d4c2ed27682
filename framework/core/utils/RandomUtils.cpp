/*
 * Numbers are drawn from the engine's shared generator, so each draw moves its sequence on.
 * `GetUuid` asks `std::random_device` instead and leaves that sequence alone.
 */
#include "framework/core/utils/RandomUtils.h"

#include "engine/base/Random.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <limits>
#include <random>

namespace Brindle {

std::int32_t RandomUtils::Range(std::int32_t minInclusive, std::int32_t maxExclusive) {
    return Random::Shared().Range(minInclusive, maxExclusive);
}

float RandomUtils::Range(float minInclusive, float maxInclusive) {
    return Random::Shared().Range(minInclusive, maxInclusive);
}

std::uint32_t RandomUtils::GenerateUint() {
    using Limits = std::numeric_limits<std::int32_t>;
    // The cast wraps negative draws into the upper half: -1 becomes 4294967295.
    return static_cast<std::uint32_t>(Range(Limits::min(), Limits::max()));
}

std::string RandomUtils::GetUuid(std::string_view format) {
    std::random_device device;
    const std::uint32_t a = device(), b = device(), c = device(), d = device();
    // 36 characters and the closing zero.
    std::array<char, 37> text;
    // The fixed bits say: version 4 (random), RFC 4122.
    std::snprintf(text.data(), text.size(), "%08x-%04x-4%03x-%04x-%04x%08x", a, b >> 16, b & 0xFFF,
                  (c >> 16 & 0x3FFF) | 0x8000, c & 0xFFFF, d);
    std::string uuid = text.data();
    // Any other format keeps the hyphens.
    if (format == "N")
        std::erase(uuid, '-');
    return uuid;
}

} // namespace Brindle
