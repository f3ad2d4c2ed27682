#pragma once

#include "framework/Forward.h"

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace Brindle::UIComponents {

/// Tells when its object's rectangle has got another size. Sizes are relative to the anchors, so the previous and the
/// new one may be equal: a stretched rectangle follows its parent.
class RectTransformDimensionsChangeDetector : public Component {
public:
    /// With the previous and the new size.
    Event<Vector2, Vector2> RectTransformDimensionsChanged;
    Vector2 PreviousDimensions;

    void OnCreate() override;
    void OnLateUpdate() override;

private:
    Vector2 _shownSize;
};

} // namespace Brindle::UIComponents
