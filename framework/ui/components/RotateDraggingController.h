#pragma once

#include "framework/Forward.h"

#include "engine/animation/Tween.h"
#include "engine/assets/BoundEvent.h"
#include "engine/ui/input/Handlers.h"

namespace Brindle::UIComponents {

/// Turns an object with the finger, like something on a turntable; on request it turns back when let go.
class RotateDraggingController : public Component,
                                 public IPointerDownHandler,
                                 public IPointerUpHandler,
                                 public IPointerClickHandler,
                                 public IBeginDragHandler,
                                 public IDragHandler,
                                 public IEndDragHandler {
public:
    /// Resets turn the object back to how it stands now.
    void SetObjectToRotate(SceneObject* object);

    void StartResettingDefaultOrientation();
    void StopResettingDefaultOrientation() { _resetRotation.Kill(); }

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override { SetObjectToRotate(_objectToRotate); }
    void OnPointerDown(PointerData& pointer) override;
    void OnPointerUp(PointerData& pointer) override;
    void OnPointerClick(PointerData& pointer) override;
    void OnBeginDrag(PointerData& pointer) override;
    void OnDrag(PointerData& pointer) override;
    void OnEndDrag(PointerData& pointer) override;

private:
    /// In degrees around each axis, at most half a turn.
    Vector3 TurnFromOriginal() const;

    Ref<SceneObject> _objectToRotate;
    bool _rotateHorizontally = true;
    bool _rotateVertically = false;
    float _sensitivity = 1; // degrees per pixel
    bool _propagateDragEvents = false;
    float _dragThreshold = 0.05f;
    BoundEvent<> _clicked;
    bool _automaticallyResetRotation = false;
    float _resetWaitTime = 2;
    float _resetRotationAnimDuration = 1;

    double _dragStartTime = 0;
    bool _dragAllowed = false;
    Vector3 _originalRotation;
    Tween _resetRotation;
};

} // namespace Brindle::UIComponents
