#pragma once

#include "framework/Forward.h"

#include "engine/base/Math.h"

namespace Brindle::Hardware {

/// The device's screen in pixels. What can't be a screen (no size, no numbers) is an `InvalidOperationException`.
class DeviceScreen {
public:
    static Vector2 Size();
    static Engine::Rect Rect();
    static Engine::Rect SafeArea();

    static Vector2 Validate(Vector2 size);
    static Engine::Rect Validate(const Engine::Rect& rect);
};

} // namespace Brindle::Hardware
