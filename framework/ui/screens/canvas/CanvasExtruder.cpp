#include "framework/ui/screens/canvas/CanvasExtruder.h"

#include "framework/extensions/TransformExtension.h"
#include "framework/ui/screens/UIScreen.h"

namespace Brindle::UI {

void CanvasExtruder::ExtrudeCanvasUIScreens(const SceneObject& root) const {
    if (!Enabled)
        return;
    int depth = ApplyToFirstScreen ? -ZDistanceBetween3DElements : 0;
    for (const auto& child : root.Children()) {
        if (!child->Get<UIScreen>() && !child->Get<UI3DTag>())
            continue;
        EngineExtensions::TransformExtension::SetLocalPositionZ(child->GetTransform(), static_cast<float>(depth));
        depth -= ZDistanceBetween3DElements;
    }
}

} // namespace Brindle::UI
