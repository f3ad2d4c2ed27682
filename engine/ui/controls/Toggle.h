#pragma once

// A switch with two positions.

#include "engine/assets/BoundEvent.h"
#include "engine/ui/controls/Selectable.h"

namespace Engine {

class Toggle : public Selectable, public IPointerClickHandler, public ISubmitHandler {
public:
    bool IsOn() const { return _isOn; }
    void SetOn(bool isOn);
    BoundEvent<bool> changed;

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override { ShowMark(); }
    void OnPointerClick(PointerData& pointer) override;
    void OnSubmit(EventData& event) override;

private:
    void ShowMark() const;

    bool _isOn = false;
    Ref<SceneObject> _mark; // seen while the toggle is on
};

} // namespace Engine
