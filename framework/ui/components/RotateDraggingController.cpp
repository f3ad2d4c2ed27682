/*
 * Turns an object by the movement of a pointer and passes the pointer's events on to the parents.
 * A press stores its time, the start of a drag uses it to decide whether the drag is kept here,
 * and `_dragAllowed` carries that decision until the drag ends. The angles taken in
 * SetObjectToRotate are the rest position that a tween returns to.
 */
#include "framework/ui/components/RotateDraggingController.h"

#include "framework/ui/components/PropagatingEventTrigger.h"

#include "engine/base/Clock.h"
#include "engine/ui/input/EventKind.h"

namespace Brindle::UIComponents {

// Null leaves the old rest angles in place; dragging, letting go and resetting each check for an
// object before they would use them.
void RotateDraggingController::SetObjectToRotate(SceneObject* object) {
    _objectToRotate = object;
    if (object)
        _originalRotation = object->GetTransform().LocalAngles();
}

// --- The finger ------------------------------------------------------------------------------------------------------

void RotateDraggingController::OnPointerDown(PointerData& pointer) {
    Events::kPointerDown.SendUp(Object().Parent(), pointer);
    _dragStartTime = Clock::Current().Time();
}

void RotateDraggingController::OnBeginDrag(PointerData& pointer) {
    // With a threshold of 0.05 and a press at 10.00, a drag begun at 10.03 is left to the parents
    // and one begun at 10.08 turns the object. Without propagation the time doesn't matter.
    _dragAllowed = !_propagateDragEvents || Clock::Current().Time() > _dragStartTime + _dragThreshold;
    if (_dragAllowed)
        ShareBeginDrag(Object(), pointer);
    else
        Events::kBeginDrag.SendUp(Object().Parent(), pointer);
}

void RotateDraggingController::OnDrag(PointerData& pointer) {
    if (!_dragAllowed) {
        Events::kDrag.SendUp(Object().Parent(), pointer);
        return;
    }
    // A tween on its way back sets the angles too and would pull against the finger.
    StopResettingDefaultOrientation();
    if (!_objectToRotate)
        return;
    Transform& transform = _objectToRotate->GetTransform();
    // The axes cross over: 10 pixels in x at sensitivity 0.5 take the y angle from 30 to 25.
    const Vector2 turn = pointer.delta * _sensitivity;
    transform.SetLocalAngles(transform.LocalAngles() -
                             Vector3{_rotateVertically ? turn.y : 0, _rotateHorizontally ? turn.x : 0});
}

void RotateDraggingController::OnEndDrag(PointerData& pointer) {
    Events::kEndDrag.SendUp(Object().Parent(), pointer); // who was told of the beginning hears of the end
    _dragAllowed = false;
    _dragStartTime = 0;
}

void RotateDraggingController::OnPointerClick(PointerData& pointer) {
    Events::kPointerClick.SendUp(Object().Parent(), pointer);
    if (!pointer.isDragging)
        _clicked();
}

void RotateDraggingController::OnPointerUp(PointerData& pointer) {
    Events::kPointerUp.SendUp(Object().Parent(), pointer);
    constexpr float kNoticeable = 0.16f;
    // The object is checked before TurnFromOriginal, which dereferences it.
    if (_automaticallyResetRotation && _objectToRotate && TurnFromOriginal().Length() > kNoticeable)
        StartResettingDefaultOrientation();
}

// --- Turning back ----------------------------------------------------------------------------------------------------

Vector3 RotateDraggingController::TurnFromOriginal() const {
    // From 10 to 350 the difference is 340, which remainder makes -20, the short way round.
    const Vector3 turn = _objectToRotate->GetTransform().LocalAngles() - _originalRotation;
    return {std::remainder(turn.x, 360.0f), std::remainder(turn.y, 360.0f), std::remainder(turn.z, 360.0f)};
}

void RotateDraggingController::StartResettingDefaultOrientation() {
    StopResettingDefaultOrientation();
    if (!_objectToRotate)
        return;
    Transform& transform = _objectToRotate->GetTransform();
    // With rest at 10 and the object at 740, the turn is 10, so this sets 20 and the tween goes
    // back 10 degrees instead of 730.
    transform.SetLocalAngles(_originalRotation + TurnFromOriginal()); // looks the same, and full turns are forgotten
    _resetRotation = Tween::Value([&transform] { return transform.LocalAngles(); },
                                  [&transform](Vector3 angles) { transform.SetLocalAngles(angles); }, _originalRotation,
                                  _resetRotationAnimDuration)
                         .SetOwner(_objectToRotate)
                         .SetDelay(_resetWaitTime)
                         .SetEase(Ease::OutSine);
}

// The rest angles are not among the fields; OnCreate takes them from the object.
void RotateDraggingController::VisitFields(FieldVisitor& fields) {
    fields.Field("objectToRotate", _objectToRotate);
    fields.Field("rotateHorizontally", _rotateHorizontally);
    fields.Field("rotateVertically", _rotateVertically);
    fields.Field("sensitivity", _sensitivity);
    fields.Field("propagateDragEvents", _propagateDragEvents);
    fields.Field("dragThreshold", _dragThreshold);
    fields.Field("clicked", _clicked);
    fields.Field("automaticallyResetRotation", _automaticallyResetRotation);
    fields.Field("resetWaitTime", _resetWaitTime);
    fields.Field("resetRotationAnimDuration", _resetRotationAnimDuration);
}

} // namespace Brindle::UIComponents
