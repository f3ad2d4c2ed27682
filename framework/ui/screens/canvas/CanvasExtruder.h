#pragma once

#include "framework/ui/screens/canvas/ICanvasExtruder.h"

#include "engine/scene/Component.h"

namespace Brindle::UI {

/// Marks an object between the screens that takes a place in the depth like one of them.
class UI3DTag : public Component {};

class CanvasExtruder : public Engine::Object, public ICanvasExtruder {
public:
    bool Enabled() const override { return _isEnabled; }
    void SetEnabled(bool isEnabled) override { _isEnabled = isEnabled; }
    bool ApplyToFirstScreen() const override { return _applyToFirstScreen; }
    void SetApplyToFirstScreen(bool isApplied) override { _applyToFirstScreen = isApplied; }
    int ZDistanceBetween3DElements() const override { return _zDistance; }
    void SetZDistanceBetween3DElements(int distance) override { _zDistance = distance; }

    void ExtrudeCanvasUIScreens(const SceneObject& root) override;

private:
    bool _isEnabled = true;
    bool _applyToFirstScreen = false;
    int _zDistance = 500;
};

} // namespace Brindle::UI
