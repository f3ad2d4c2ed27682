#pragma once

// The way in which the value of a slider or scroll bar grows.

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/scene/Transform.h"

#include <utility>

namespace Engine {

enum class Direction { Right, Left, Up, Down };
ENUM_NAMES(Direction, Right, Left, Up, Down)

constexpr bool IsSideways(Direction direction) { return direction == Direction::Right || direction == Direction::Left; }

constexpr bool IsBackwards(Direction direction) { return direction == Direction::Left || direction == Direction::Down; }

/// Anchors a rectangle to the part of its parent between two fractions of the way.
inline void AnchorBetween(Transform& transform, Direction direction, float from, float to) {
    if (IsBackwards(direction))
        from = 1 - std::exchange(to, 1 - from);
    const Vector2 min = transform.AnchorMin(), max = transform.AnchorMax();
    if (IsSideways(direction))
        transform.SetAnchors({from, min.y}, {to, max.y});
    else
        transform.SetAnchors({min.x, from}, {max.x, to});
}

/// How far along the way a point of the rectangle lies, from 0 to 1.
inline float ShareOfWay(const Rect& rect, Direction direction, Vector2 point) {
    const float length = IsSideways(direction) ? rect.width : rect.height;
    const float place = IsSideways(direction) ? point.x - rect.x : point.y - rect.y;
    const float share = length > 0 ? Clamp01(place / length) : 0;
    return IsBackwards(direction) ? 1 - share : share;
}

} // namespace Engine
