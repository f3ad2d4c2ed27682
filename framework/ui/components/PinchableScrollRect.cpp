/*
 * Zooms a scroll view's content with two fingers. The start of a pinch stores distance and zoom
 * and moves the content's pivot to the fingers; each step then sets CurrentZoom from the ratio of
 * distances, and OnLateUpdate brings the real scale towards it. While _isPinching is set,
 * SetContentPosition ignores the scroll view's own moves.
 */
#include "framework/ui/components/PinchableScrollRect.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"

#include "engine/base/Clock.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/input/EventSystem.h"

#include <utility>

namespace Brindle::UIComponents {

// `min` must not exceed `max`, as std::clamp requires. A CurrentZoom outside the limits stays
// there until the next pinch.
void PinchableScrollRect::SetZoomLimits(float min, float max) {
    _minZoom = min;
    _maxZoom = max;
}

void PinchableScrollRect::OnStart() {
    auto* gestures = FindService<GestureDetector::IGestureDetector>();
    if (!gestures) {
        Log::e("GestureDetector service not installed", this);
        return;
    }
    _pinchStart = gestures->OnPinchStart().Subscribe(Bind<&PinchableScrollRect::OnPinchStart>(this));
    _pinch = gestures->OnPinch().Subscribe(Bind<&PinchableScrollRect::OnPinch>(this));
    _pinchEnd = gestures->OnPinchEnd().Subscribe(Bind<&PinchableScrollRect::OnPinchEnd>(this));
}

void PinchableScrollRect::OnDisable() {
    // Left set, _isPinching would go on blocking the scrolling once the view is enabled again.
    OnPinchEnd();
    ScrollView::OnDisable();
}

// --- Pinching --------------------------------------------------------------------------------------------------------

/// What lies over the view, as a popup does, takes its own pinches.
bool PinchableScrollRect::IsCovered(Vector2 pixel) const {
    PointerData pointer(0);
    pointer.position = pixel;
    std::vector<RaycastResult> hits;
    EventSystem::RaycastAll(pointer, hits);
    const SceneObject* top = hits.empty() ? nullptr : hits.front().object;
    // Only the front hit counts; the view itself, its descendants and an empty spot are no cover.
    return top && top != &Object() && !top->IsDescendantOf(Object());
}

void PinchableScrollRect::OnPinchStart(Vector2 first, Vector2 second) {
    if (!IsActiveAndEnabled() || !Content() || !Screen::Current().SafeArea().Contains(first) || IsCovered(first))
        return;
    _startPinchDist = Distance(first, second);
    if (!(_startPinchDist > 0)) // two fingers on one point: no distance to compare with
        return;
    _startPinchZoom = CurrentZoom;
    MovePivotTo(PinchPivot == PinchPivotMode::CENTER ? (first + second) / 2 : first);
    _isPinching = _wasPinched = true;
}

void PinchableScrollRect::OnPinch(Vector2 first, Vector2 second) {
    // From zoom 1 at distance 200, a distance of 300 gives 1.5, and 500 gives 2.5, cut to a
    // maximum of 2.
    if (_isPinching && Content())
        CurrentZoom = std::clamp(_startPinchZoom * Distance(first, second) / _startPinchDist, _minZoom, _maxZoom);
}

void PinchableScrollRect::OnPinchEnd() {
    // Without a pinch in progress this does nothing, so a running scroll is not stopped.
    if (std::exchange(_isPinching, false))
        StopMovement(); // what the pinch moved was no throw
}

float PinchableScrollRect::Distance(Vector2 first, Vector2 second) const {
    const Transform& content = Content()->GetTransform();
    const Screen& screen = Screen::Current();
    // The scale factor cancels the content's own zoom: fingers 150 units apart at scale 1.5 are
    // 100 apart in the content, and 75 at scale 2, yet both give 150. Otherwise the zoom would
    // feed back into its own measure.
    return (screen.ToLocal(content, first) - screen.ToLocal(content, second)).Length() * content.LocalScale().x;
}

void PinchableScrollRect::MovePivotTo(Vector2 pixel) {
    Transform& content = Content()->GetTransform();
    const Vector2 size = content.GetRect().Size();
    if (size.x == 0 || size.y == 0)
        return;
    // Measured before the pivot moves, as local points count from it. With size 400 by 200 and a
    // point at (100, -50), the pivot goes from (0.5, 0.5) to (0.75, 0.25), and at scale 2 the
    // position shifts by (200, -100) to make up for it.
    const Vector2 way = Screen::Current().ToLocal(content, pixel);
    const Vector3 position = content.LocalPosition();
    content.SetPivot(content.Pivot() + Vector2{way.x / size.x, way.y / size.y});
    content.SetLocalPosition(position + Vector3(way) * content.LocalScale().x); // the content stays where it is
}

void PinchableScrollRect::SetContentPosition(Vector2 anchoredPosition) {
    if (!_isPinching)
        ScrollView::SetContentPosition(anchoredPosition);
}

void PinchableScrollRect::OnDrag(PointerData& pointer) {
    // A finger that stays after a pinch scrolls on from where the pinch has left the content.
    if (std::exchange(_wasPinched, _isPinching))
        OnBeginDrag(pointer);
    else
        ScrollView::OnDrag(pointer);
}

// --- Zooming ---------------------------------------------------------------------------------------------------------

void PinchableScrollRect::OnLateUpdate() {
    ScrollView::OnLateUpdate();
    if (!Content())
        return;
    // At speed 10, a frame of 0.02 s covers 0.2 of the way: from 1 towards 2 the scale becomes
    // 1.2, then 1.36. The clamp keeps long frames from overshooting.
    const float share = Clamp01(_zoomLerpSpeed * Clock::Current().DeltaTime());
    const auto approach = [share](Transform& transform, float scale) {
        transform.SetLocalScale(Lerp(transform.LocalScale(), Vector3{scale, scale, scale}, share));
    };
    approach(Content()->GetTransform(), CurrentZoom);
    if (!_doNotScaleChildren)
        return;
    // Only direct children are looked at. At zoom 2 a tagged child heads for 0.5, which gives 1 in
    // all; CurrentZoom must not be 0 here.
    for (const auto& child : Content()->Children())
        if (child->Tag() == NotScalableTag)
            approach(child->GetTransform(), 1 / CurrentZoom);
}

void PinchableScrollRect::VisitFields(FieldVisitor& fields) {
    fields.Field("minZoom", _minZoom);
    fields.Field("maxZoom", _maxZoom);
    fields.Field("zoomLerpSpeed", _zoomLerpSpeed);
    fields.Field("doNotScaleChildren", _doNotScaleChildren);
    fields.Field("pinchPivot", PinchPivot);
    ScrollView::VisitFields(fields);
}

} // namespace Brindle::UIComponents
