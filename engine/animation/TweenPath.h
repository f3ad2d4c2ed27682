#pragma once

// How a tween takes an object through several points.

#include <functional>
#include <optional>

namespace Engine {

struct TweenPath {
    enum class Shape { Straight, Smooth };

    Shape shape = Shape::Straight;
    /// Called with the number of every point it comes by; the start is 0.
    std::function<void(int)> onPoint;
    /// Turns the object towards the place this far ahead, as a part of the whole path.
    std::optional<float> lookAhead;
};

} // namespace Engine
