/*
 * Offers pinch events from a component that looks at the engine's touches on each update. The
 * getters return the component's own events, so the references hold only as long as it lives.
 */
#pragma once

#include "framework/ui/gestures/IGestureDetector.h"

#include "engine/scene/Component.h"

namespace Brindle::GestureDetector {

class EngineGestureDetector : public Component, public IGestureDetector {
public:
    Event<Vector2, Vector2>& OnPinchStart() override { return _onPinchStart; }
    Event<Vector2, Vector2>& OnPinch() override { return _onPinch; }
    Event<>& OnPinchEnd() override { return _onPinchEnd; }

    void OnCreate() override;
    void OnUpdate() override;

private:
    Event<Vector2, Vector2> _onPinchStart;
    Event<Vector2, Vector2> _onPinch;
    Event<> _onPinchEnd;
    // Remembered between updates so that start and end are raised once per pinch.
    bool _isPinching = false;
};

} // namespace Brindle::GestureDetector
