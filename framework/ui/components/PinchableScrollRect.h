#pragma once

#include "framework/ui/gestures/IGestureDetector.h"

#include "engine/base/Enum.h"
#include "engine/ui/controls/ScrollView.h"

namespace Brindle::UIComponents {

/// The point of the content that stays in place: between the fingers, or under the first one.
enum class PinchPivotMode { CENTER, ORIGIN };
ENUM_NAMES(PinchPivotMode, CENTER, ORIGIN)

/// A scroll view whose content two fingers make larger and smaller.
class PinchableScrollRect : public ScrollView {
public:
    /// Children of the content with this tag keep their size.
    static constexpr const char* NotScalableTag = "NotScalable";

    /// Where the content's scale is heading.
    float CurrentZoom = 1;
    PinchPivotMode PinchPivot = PinchPivotMode::CENTER;
    /// For pinches; `CurrentZoom` itself may go beyond.
    void SetZoomLimits(float min, float max);

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;
    void OnLateUpdate() override;
    void OnDisable() override;
    void OnDrag(PointerData& pointer) override;

protected:
    void SetContentPosition(Vector2 anchoredPosition) override;

private:
    void OnPinchStart(Vector2 first, Vector2 second);
    void OnPinch(Vector2 first, Vector2 second);
    void OnPinchEnd();
    bool IsCovered(Vector2 pixel) const;
    /// Between two points of the screen, as long as it looks in the view.
    float Distance(Vector2 first, Vector2 second) const;
    void MovePivotTo(Vector2 pixel);

    float _minZoom = 0.8f;
    float _maxZoom = 2;
    float _zoomLerpSpeed = 10;
    bool _doNotScaleChildren = true;

    bool _isPinching = false;
    bool _wasPinched = false; // since the last drag
    float _startPinchDist = 0;
    float _startPinchZoom = 1;
    Subscription _pinchStart;
    Subscription _pinch;
    Subscription _pinchEnd;
};

} // namespace Brindle::UIComponents
