/*
 * Polls the touches every frame and turns them into a pinch's start, moves and end; anything but
 * two touches counts as no pinch.
 */
#include "framework/ui/gestures/EngineGestureDetector.h"

#include "engine/ui/input/Input.h"

#include <utility>

namespace Brindle::GestureDetector {

void EngineGestureDetector::OnCreate() { Input::SetMultiTouch(true); }

void EngineGestureDetector::OnUpdate() {
    if (_onPinch.IsEmpty())
        return;
    const auto& touches = Input::Touches();
    if (touches.size() != 2) {
        if (std::exchange(_isPinching, false))
            _onPinchEnd.Raise();
        return;
    }
    const Vector2 first = touches[0].position, second = touches[1].position;
    // The first frame raises both start and pinch. A third finger ends the pinch, and lifting it
    // starts a new one.
    if (!std::exchange(_isPinching, true))
        _onPinchStart.Raise(first, second);
    _onPinch.Raise(first, second);
}

} // namespace Brindle::GestureDetector
