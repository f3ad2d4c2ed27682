#pragma once

#include "framework/Forward.h"

#include "engine/scene/Component.h"

namespace Brindle::UI {

/// Marks an object between the screens that takes a place in the depth like one of them.
class UI3DTag : public Component {};

/// Spaces the screens apart in depth, so that what sticks out of one doesn't reach into the next.
class CanvasExtruder : public Engine::Object {
public:
    bool Enabled = true;
    bool ApplyToFirstScreen = false;
    int ZDistanceBetween3DElements = 500;

    /// Places the screens right below `root`.
    void ExtrudeCanvasUIScreens(const SceneObject& root) const;
};

} // namespace Brindle::UI
