#pragma once

// Shows which part of something is in view, and moves it when dragged.

#include "engine/assets/BoundEvent.h"
#include "engine/ui/controls/Direction.h"
#include "engine/ui/controls/Selectable.h"

namespace Engine {

class Scrollbar : public Selectable, public IInitializePotentialDragHandler, public IDragHandler {
public:
    /// Where the view stands, from 0 to 1.
    float Value() const { return _value; }
    void SetValue(float value);
    /// The handle's length as a share of the bar.
    float Size() const { return _size; }
    void SetSize(float size);
    /// Moves the handle without telling anybody.
    void Show(float value, float size);
    BoundEvent<float> changed;

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override { Show(_value, _size); }
    void OnPointerDown(PointerData& pointer) override;
    void OnInitializePotentialDrag(PointerData& pointer) override { pointer.usesDragThreshold = false; }
    void OnDrag(PointerData& pointer) override;

private:
    float ShareAt(const PointerData& pointer) const;

    float _value = 0;
    float _size = 0.2f;
    Direction _direction = Direction::Right;
    Ref<SceneObject> _handle;
    float _grip = 0; // where on the handle the pointer went down, as a share of the bar
};

} // namespace Engine
