#pragma once

#include "framework/Forward.h"

namespace Engine {
class SceneObject;
}

namespace Brindle::UI {

/// Spaces the screens apart in depth, so that what sticks out of one doesn't reach into the next.
class ICanvasExtruder {
public:
    virtual ~ICanvasExtruder() = default;

    /// While it is off, screens stay where they are.
    virtual bool Enabled() const = 0;
    virtual void SetEnabled(bool isEnabled) = 0;
    virtual bool ApplyToFirstScreen() const = 0;
    virtual void SetApplyToFirstScreen(bool isApplied) = 0;
    virtual int ZDistanceBetween3DElements() const = 0;
    virtual void SetZDistanceBetween3DElements(int distance) = 0;

    /// Places the screens right below `root`.
    virtual void ExtrudeCanvasUIScreens(const SceneObject& root) = 0;
};

} // namespace Brindle::UI
