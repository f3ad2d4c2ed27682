#pragma once

// The program's shared generator. Its sequence is the same on every device and in every version,
// since stored seeds rebuild boards and orders from it.

#include "engine/base/Exception.h"

#include <array>
#include <cstdint>
#include <utility>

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
    bool FlipCoin() { return Range(0, 2) == 1; }

    /// One element of a list that is not empty.
    template <class List>
    auto Pick(const List& list) {
        return list[IndexIn(list)];
    }
    /// The same, and the list loses it.
    template <class List>
    auto Take(List& list) {
        const auto drawn = list.begin() + IndexIn(list);
        auto element = std::move(*drawn);
        list.erase(drawn);
        return element;
    }
    /// Draws once for each element but the last.
    template <class List>
    List Shuffled(List list) {
        const auto count = static_cast<std::int32_t>(list.size());
        for (std::int32_t i = 0; i + 1 < count; ++i)
            std::swap(list[i], list[Range(i, count)]);
        return list;
    }

private:
    template <class List>
    std::int32_t IndexIn(const List& list) {
        if (std::empty(list))
            throw ArgumentOutOfRangeException("There is nothing to draw from.");
        return Range(0, static_cast<std::int32_t>(std::size(list)));
    }

    State _state;
};

} // namespace Engine
