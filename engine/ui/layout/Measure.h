#pragma once

// How layouts learn what size their children would like.

#include "engine/base/Math.h"
#include "engine/scene/Forward.h"

namespace Engine {

enum class Axis { Horizontal, Vertical };

constexpr float Along(Axis axis, Vector2 v) { return axis == Axis::Horizontal ? v.x : v.y; }

/// Lengths in canvas units; a negative one is no wish. `flexible` is a share of the room that is left over.
struct SizeWish {
    float min = -1;
    float preferred = -1;
    float flexible = -1;
};

/// A component that knows what size its object should have.
class ILayoutElement {
public:
    virtual ~ILayoutElement() = default;
    virtual SizeWish Measure(Axis axis) const = 0;
    /// Among the components of one object the highest decides; equal ones give the largest wish.
    virtual int MeasurePriority() const { return 0; }
};

/// What the object's components wish, taken together: no length is negative, and none is preferred below the minimum.
SizeWish MeasureObject(const SceneObject& object, Axis axis);

} // namespace Engine
