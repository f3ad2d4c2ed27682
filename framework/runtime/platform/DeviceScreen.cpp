/*
 * Passes the engine's screen numbers through Validate on each read, so bad ones raise an exception
 * here instead of reaching the caller. Nothing is kept between calls.
 */
#include "framework/runtime/platform/DeviceScreen.h"

#include "framework/core/utils/Format.h"

#include "engine/base/Exception.h"
#include "engine/ui/canvas/Screen.h"

#include <cmath>

namespace Brindle::Hardware {

Vector2 DeviceScreen::Size() { return Validate(Screen::Current().Size()); }

Engine::Rect DeviceScreen::Rect() {
    const Vector2 size = Size();
    return Validate(Engine::Rect{0, 0, size.x, size.y});
}

Engine::Rect DeviceScreen::SafeArea() { return Validate(Screen::Current().SafeArea()); }

Vector2 DeviceScreen::Validate(Vector2 size) {
    constexpr float kSmallest = 1e-10f;
    // NaN needs its own test, as a less-than comparison with it is false. The limit applies to the
    // squared length, so it refuses lengths under 0.00001.
    if (std::isnan(size.x) || std::isnan(size.y) || size.SquaredLength() < kSmallest)
        throw InvalidOperationException(Format("Invalid screen data ({0},{1})", size.x, size.y));
    return size;
}

Engine::Rect DeviceScreen::Validate(const Engine::Rect& rect) {
    const bool isNumber =
        !std::isnan(rect.x) && !std::isnan(rect.y) && !std::isnan(rect.width) && !std::isnan(rect.height);
    if (!isNumber || rect == Engine::Rect())
        throw InvalidOperationException(
            Format("Invalid screen data ({0},{1}, {2},{3})", rect.x, rect.y, rect.width, rect.height));
    return rect;
}

} // namespace Brindle::Hardware
