/*
 * Spaces the screens below a root apart in depth, in the order of its children, each one distance
 * further towards negative z.
 */
#include "framework/ui/screens/canvas/CanvasExtruder.h"

#include "framework/extensions/TransformExtension.h"
#include "framework/ui/screens/UIScreen.h"

namespace Brindle::UI {

void CanvasExtruder::ExtrudeCanvasUIScreens(const SceneObject& root) {
    if (!_isEnabled)
        return;
    // With a distance of 500 the screens stand at 0, -500, -1000, or at -500, -1000, -1500 if the
    // first is moved too. Children that are neither screens nor tagged use up no step.
    int depth = _applyToFirstScreen ? -_zDistance : 0;
    for (const auto& child : root.Children()) {
        if (!child->Get<UIScreen>() && !child->Get<UI3DTag>())
            continue;
        EngineExtensions::TransformExtension::SetLocalPositionZ(child->GetTransform(), static_cast<float>(depth));
        depth -= _zDistance;
    }
}

} // namespace Brindle::UI
