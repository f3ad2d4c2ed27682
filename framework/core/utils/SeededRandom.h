#pragma once

// A generator of its own for each use. Saved games keep only seeds, so one seed gives one sequence for ever.

#include "framework/Forward.h"

#include <array>
#include <cstddef>
#include <cstdint>

namespace Brindle {

class SeededRandom {
public:
    /// With a seed nobody knows.
    SeededRandom();
    explicit SeededRandom(std::int32_t seed);

    /// At least 0, below 2147483647.
    std::int32_t Next();
    /// At least `min`, below `max`; `min` when the range is empty.
    std::int32_t Next(std::int32_t min, std::int32_t max);
    /// At least 0, below 1.
    double NextDouble();

private:
    static constexpr size_t kSize = 55;

    std::array<std::int32_t, kSize> _state;
    size_t _index = 0;
};

} // namespace Brindle
