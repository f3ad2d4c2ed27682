/*
 * A subtractive generator: each draw replaces one word of a ring of 55 by its difference from the
 * word 21 places on. The constructor fills and stirs the ring, and the other draws build on
 * `Next()`. Constants and order of steps determine the sequence, so changing them changes what a
 * saved seed yields.
 */
#include "framework/core/utils/SeededRandom.h"

#include "engine/base/Random.h"

#include <limits>

namespace Brindle {
namespace {

constexpr std::int32_t kBig = std::numeric_limits<std::int32_t>::max();
constexpr std::int32_t kSeedBase = 161803398;
constexpr size_t kLead = 21;
constexpr size_t kSpread = 21;
constexpr size_t kWarmUpLead = 31;
constexpr int kWarmUps = 4;

/// The difference, brought back to 0 and above; wraps where it leaves 32 bits.
std::int32_t Subtract(std::int32_t a, std::int32_t b) {
    // Unsigned, because signed overflow would be undefined.
    const auto difference = static_cast<std::int32_t>(static_cast<std::uint32_t>(a) - static_cast<std::uint32_t>(b));
    return difference < 0 ? difference + kBig : difference;
}

} // namespace

SeededRandom::SeededRandom() : SeededRandom(static_cast<std::int32_t>(Random::Shared().Next())) {}

SeededRandom::SeededRandom(std::int32_t seed) {
    // The state is filled in leaps, from the last word on: each place gets the difference of the two words before it.
    const std::int32_t size = seed == std::numeric_limits<std::int32_t>::min() ? kBig : seed < 0 ? -seed : seed;
    // A seed and its negative share one sequence, as only the size counts.
    std::int32_t previous = kSeedBase - size;
    std::int32_t current = 1;
    _state[kSize - 1] = previous;
    // 21 and 55 have no common factor, so the leaps reach each remaining place once: 20, 41, 7 and
    // so on.
    for (size_t i = 1; i < kSize; ++i) {
        _state[kSpread * i % kSize - 1] = current;
        const std::int32_t next = Subtract(previous, current);
        previous = current;
        current = next;
    }
    for (int round = 0; round < kWarmUps; ++round)
        for (size_t i = 0; i < kSize; ++i)
            _state[i] = Subtract(_state[i], _state[(i + kWarmUpLead) % kSize]);
}

std::int32_t SeededRandom::Next() {
    std::int32_t& word = _state[_index];
    word = Subtract(word, _state[(_index + kLead) % kSize]);
    // Keeps `NextDouble` below 1.
    if (word == kBig)
        --word;
    _index = (_index + 1) % kSize;
    return word;
}

std::int32_t SeededRandom::Next(std::int32_t min, std::int32_t max) {
    if (max <= min)
        return min;
    // The widest range has 4294967295 values, too many for 32 bits.
    const auto count = static_cast<double>(static_cast<std::int64_t>(max) - min);
    return static_cast<std::int32_t>(min + static_cast<std::int64_t>(NextDouble() * count));
}

double SeededRandom::NextDouble() { return static_cast<double>(Next()) / kBig; }

} // namespace Brindle
