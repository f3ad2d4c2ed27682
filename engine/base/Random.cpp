/*
 * Produces a repeatable xorshift sequence from four 32-bit words. Numbers in a range are built on
 * `Next` and cost one step each, except that an empty integer range draws nothing, so the order
 * and number of draws decide all later results.
 */
#include "engine/base/Random.h"

#include <random>

namespace Engine {

Random& Random::Shared() {
    static Random random(static_cast<std::int32_t>(std::random_device()()));
    return random;
}

void Random::Seed(std::int32_t seed) {
    constexpr std::uint32_t kMultiplier = 1812433253;
    _state[0] = static_cast<std::uint32_t>(seed);
    // Adding 1 keeps a seed of 0 from filling the state with zeros, which `Next` could never
    // leave.
    for (size_t i = 1; i < _state.size(); ++i)
        _state[i] = kMultiplier * _state[i - 1] + 1;
}

std::uint32_t Random::Next() {
    std::uint32_t t = _state[0] ^ (_state[0] << 11);
    _state = {_state[1], _state[2], _state[3], _state[3] ^ (_state[3] >> 19) ^ t ^ (t >> 8)};
    return _state[3];
}

std::int32_t Random::Range(std::int32_t min, std::int32_t max) {
    if (max <= min)
        return min;
    // Unsigned, since the span from -2000000000 to 2000000000 overflows a signed number; the sum
    // below wraps back into range.
    const auto span = static_cast<std::uint32_t>(max) - static_cast<std::uint32_t>(min);
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(min) + Next() % span);
}

float Random::Range(float min, float max) { return min + (max - min) * Value(); }

float Random::Value() { return static_cast<float>(Next() & 0x7FFFFF) / static_cast<float>(0x7FFFFF); }

} // namespace Engine
