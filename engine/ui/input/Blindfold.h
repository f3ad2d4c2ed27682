#pragma once

#include "engine/scene/Component.h"

namespace Engine {

/// Lies over a view that has come by itself, until the player can have seen it. Taps are still meant for what was there
/// before, and so is the back key, of which nobody hears meanwhile.
class Blindfold : public Component {
public:
    /// It takes itself off.
    static void PutOn(SceneObject& view);
    static bool IsAnyOn();

    void OnCreate() override;
    void OnUpdate() override;

private:
    double _end = 0;
};

} // namespace Engine
