#pragma once

// Where rectangles lie, in their parent, in the world and on the screen. y points up.

#include "framework/Forward.h"

#include "engine/scene/Transform.h"

namespace Brindle::EngineExtensions {

class RectTransformExtensions {
public:
    static constexpr Vector2 PivotTopLeft{0, 1};
    static constexpr Vector2 PivotTopCenter{0.5f, 1};
    static constexpr Vector2 PivotTopRight{1, 1};
    static constexpr Vector2 PivotMiddleLeft{0, 0.5f};
    static constexpr Vector2 PivotMiddleCenter{0.5f, 0.5f};
    static constexpr Vector2 PivotMiddleRight{1, 0.5f};
    static constexpr Vector2 PivotBottomLeft{0, 0};
    static constexpr Vector2 PivotBottomCenter{0.5f, 0};
    static constexpr Vector2 PivotBottomRight{1, 0};

    static void SetPivotAndAnchors(Transform& transform, Vector2 pivot);
    /// Takes the parent's size and place; the pivot stays.
    static void SetSizeAsParent(Transform& transform);
    /// Lies where another rectangle lies, whatever its own parent is. Costs nothing while it does, so it may be called
    /// in each frame.
    static void Cover(Transform& transform, const Transform& other);

    // Put one of its corners, or its pivot, at a point that counts from the parent's pivot. The depth stays.
    static void SetPositionOfPivot(Transform& transform, Vector2 position);
    static void SetLeftBottomPosition(Transform& transform, Vector2 position);
    static void SetLeftTopPosition(Transform& transform, Vector2 position);
    static void SetRightBottomPosition(Transform& transform, Vector2 position);
    static void SetRightTopPosition(Transform& transform, Vector2 position);

    static Vector3 GetWorldCenterPoint(const Transform& transform);
    /// From the lower left corner in the world, as large as the rectangle's own size times `scale`.
    static Rect GetWorldRect(const Transform& transform, Vector2 scale);
    /// In screen pixels.
    static Rect GetScreenRect(const Transform& transform);

    /// The way in the world that brings the rectangle inside `bounds`.
    static Vector3 OutOfBoundsOffset(const Transform& transform, const Transform& bounds);
    /// How many of the rectangle's own corners, read as points of the screen, lie outside `bounds`.
    static int CountCornersOutOfBounds(const Transform& transform, const Transform& bounds);
    static bool IsOutOfBounds(const Transform& transform, const Transform& bounds);
    static bool IsTotallyOutOfBounds(const Transform& transform, const Transform& bounds);
};

} // namespace Brindle::EngineExtensions
