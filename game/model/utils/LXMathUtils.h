#pragma once

#include <concepts>

namespace Lexmoor::LXMathUtils {

/// From 0 to b - 1, also for a negative `a`.
template <std::signed_integral T>
constexpr T MathMod(T a, T b) {
    return (a % b + b) % b;
}

} // namespace Lexmoor::LXMathUtils
