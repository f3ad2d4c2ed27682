#pragma once

// What tweens, clips and timelines change: values of up to four numbers, behind a pair of functions.

#include "engine/base/Math.h"

#include <array>
#include <cmath>
#include <concepts>
#include <functional>

namespace Engine {

using Numbers = std::array<double, 4>;

/// Reads and writes one value of one object. Empty when the object has no such value.
struct ValueAccess {
    std::function<Numbers()> get;
    std::function<void(const Numbers&)> set;

    explicit operator bool() const { return static_cast<bool>(set); }
};

/// A single number stands for all of a value: scale 2 is (2, 2, 2).
template <class T>
    requires std::is_arithmetic_v<T>
Numbers ToNumbers(T value) {
    const auto number = static_cast<double>(value);
    return {number, number, number, number};
}
inline const Numbers& ToNumbers(const Numbers& n) { return n; }
inline Numbers ToNumbers(Vector2 v) { return {v.x, v.y, 0, 0}; }
inline Numbers ToNumbers(Vector3 v) { return {v.x, v.y, v.z, 0}; }
inline Numbers ToNumbers(const Color& c) { return {c.r, c.g, c.b, c.a}; }

/// Whole numbers are rounded.
template <class T>
T FromNumbers(const Numbers& n) {
    const auto number = [&](size_t i) { return static_cast<float>(n[i]); };
    if constexpr (std::integral<T>)
        return static_cast<T>(std::llround(n[0]));
    else if constexpr (std::floating_point<T>)
        return static_cast<T>(n[0]);
    else if constexpr (std::same_as<T, Vector2>)
        return {number(0), number(1)};
    else if constexpr (std::same_as<T, Vector3>)
        return {number(0), number(1), number(2)};
    else
        return Color{number(0), number(1), number(2), number(3)};
}

} // namespace Engine
