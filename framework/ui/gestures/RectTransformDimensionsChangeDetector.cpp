/*
 * Watches the size of the actual rectangle after each frame's updates, but reports `SizeDelta`.
 * The sizes taken in `OnCreate` are the first to compare with.
 */
#include "framework/ui/gestures/RectTransformDimensionsChangeDetector.h"

#include <utility>

namespace Brindle::UIComponents {

void RectTransformDimensionsChangeDetector::OnCreate() {
    PreviousDimensions = GetTransform().SizeDelta();
    _shownSize = GetTransform().GetRect().Size();
}

void RectTransformDimensionsChangeDetector::OnLateUpdate() {
    const Vector2 shownSize = GetTransform().GetRect().Size();
    if (shownSize == std::exchange(_shownSize, shownSize))
        return;
    const Vector2 dimensions = GetTransform().SizeDelta();
    // Raised before `PreviousDimensions` is renewed, so a listener still reads the old size there.
    RectTransformDimensionsChanged(PreviousDimensions, dimensions);
    PreviousDimensions = dimensions;
}

} // namespace Brindle::UIComponents
