#pragma once

// The program's shared generator. Its sequence is the same on every device and in every version,
// since stored seeds rebuild boards and orders from it.

#include <array>
#include <cstdint>

namespace Engine {

class Random {
public:
    using State = std::array<std::uint32_t, 4>;

    explicit Random(std::int32_t seed) { Seed(seed); }

    /// Seeded from the device's entropy once per process; draws of the whole game come from it.
    static Random& Shared();

    void Seed(std::int32_t seed);
    const State& GetState() const { return _state; }
    void SetState(const State& state) { _state = state; }

    std::uint32_t Next();
    /// At least `min`, below `max`; `min` when the range is empty.
    std::int32_t Range(std::int32_t min, std::int32_t max);
    /// Both ends included.
    float Range(float min, float max);
    /// From 0 to 1, both ends included.
    float Value();

private:
    State _state;
};

} // namespace Engine
