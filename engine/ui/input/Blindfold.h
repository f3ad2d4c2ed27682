#pragma once

#include "engine/scene/Component.h"

namespace Engine {

/// Lies over a view that has come by itself, until the player can have seen it. The taps that it takes are still meant
/// for what was there before, and so is the back key.
class Blindfold : public Component {
public:
    /// It takes itself off.
    static SceneObject& PutOn(SceneObject& view);
    static bool IsAnyOn();
};

} // namespace Engine
