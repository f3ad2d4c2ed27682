#pragma once

// A value between two bounds, shown by a bar that fills and a handle that moves; either may be missing.
// Progress bars are sliders that can't be touched.

#include "engine/assets/BoundEvent.h"
#include "engine/ui/controls/Direction.h"
#include "engine/ui/controls/Selectable.h"

namespace Engine {

class Slider : public Selectable, public IInitializePotentialDragHandler, public IDragHandler {
public:
    float Value() const { return _value; }
    void SetValue(float value);
    float Min() const { return _min; }
    float Max() const { return _max; }
    void SetRange(float min, float max);
    /// From now on it grows from its other end.
    void TurnRound();
    BoundEvent<float> changed;

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override { ShowValue(); }
    void OnPointerDown(PointerData& pointer) override;
    void OnInitializePotentialDrag(PointerData& pointer) override;
    void OnDrag(PointerData& pointer) override;
    void OnMove(MoveData& move) override;

private:
    float Allowed(float value) const;
    void ShowValue() const;
    void Follow(const PointerData& pointer);

    float _value = 0;
    float _min = 0;
    float _max = 1;
    bool _isWhole = false;
    Direction _direction = Direction::Right;
    Ref<SceneObject> _fill;
    Ref<SceneObject> _handle;
};

} // namespace Engine
