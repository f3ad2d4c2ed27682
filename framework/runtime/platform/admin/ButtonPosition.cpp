/*
 * Turns a named position into a point of a three by three grid and pins a rectangle there.
 */
#include "framework/runtime/platform/admin/ButtonPosition.h"

#include "engine/base/Exception.h"
#include "engine/scene/Transform.h"

namespace Brindle::AdminPanel {

void ButtonPositionExtensions::SetPivotAndAnchors(ButtonPosition position, Transform& rectangle) {
    const int index = static_cast<int>(position); // row by row from the upper left
    if (index < 0 || index > static_cast<int>(ButtonPosition::BottomRight))
        throw ArgumentOutOfRangeException("Unknown button position: " + EnumName(position));
    // MiddleRight is 5, so column 2 and row 1 give the point (1, 0.5). Y counts upwards, hence the
    // subtraction.
    const Vector2 point{static_cast<float>(index % 3) / 2, 1 - static_cast<float>(index / 3) / 2};
    rectangle.SetPivot(point);
    rectangle.SetAnchors(point, point);
}

} // namespace Brindle::AdminPanel
