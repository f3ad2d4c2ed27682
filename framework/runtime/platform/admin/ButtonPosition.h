/*
 * Names nine places on a screen and declares the helper that moves a rectangle to one of them.
 */
#pragma once

#include "framework/Forward.h"

#include "engine/base/Enum.h"

#include <cstdint>

namespace Engine {
class Transform;
}

namespace Brindle::AdminPanel {

// The order is part of the meaning: SetPivotAndAnchors computes column and row from the number,
// three to a row, with BottomRight as the upper bound.
enum class ButtonPosition : std::int32_t {
    TopLeft,
    TopCenter,
    TopRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    BottomLeft,
    BottomCenter,
    BottomRight,
};
ENUM_NAMES(ButtonPosition, TopLeft, TopCenter, TopRight, MiddleLeft, MiddleCenter, MiddleRight, BottomLeft,
           BottomCenter, BottomRight)

class ButtonPositionExtensions {
public:
    /// Puts the rectangle's pivot and anchors there.
    static void SetPivotAndAnchors(ButtonPosition position, Transform& rectangle);
};

} // namespace Brindle::AdminPanel
