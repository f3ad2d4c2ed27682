/*
 * Flips on a left click or a submit while interactable; both go through SetOn, which updates the
 * mark and then tells the listeners of the change.
 */
#include "engine/ui/controls/Toggle.h"

namespace Engine {

void Toggle::SetOn(bool isOn) {
    // Setting the same value again raises no event.
    if (_isOn == isOn)
        return;
    _isOn = isOn;
    ShowMark();
    changed(isOn);
}

void Toggle::ShowMark() const {
    if (_mark)
        _mark->SetActive(_isOn);
}

void Toggle::VisitFields(FieldVisitor& fields) {
    fields.Field("on", _isOn);
    fields.Field("mark", _mark);
    fields.Field("changed", changed);
    Selectable::VisitFields(fields);
}

void Toggle::OnPointerClick(PointerData& pointer) {
    if (pointer.button == InputFrame::Left && IsInteractable())
        SetOn(!_isOn);
}

void Toggle::OnSubmit(EventData&) {
    if (IsInteractable())
        SetOn(!_isOn);
}

} // namespace Engine
