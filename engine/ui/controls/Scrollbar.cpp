/*
 * Places a handle along its parent's rectangle and turns presses and drags on it into a value from
 * 0 to 1. Pointer input goes through SetValue, which raises `changed` only on a real change; Show
 * and SetSize move the handle silently.
 */
#include "engine/ui/controls/Scrollbar.h"

#include "engine/ui/canvas/Screen.h"

namespace Engine {

void Scrollbar::SetValue(float value) {
    value = Clamp01(value);
    if (_value == value)
        return;
    Show(value, _size);
    changed(value);
}

void Scrollbar::SetSize(float size) { Show(_value, size); }

void Scrollbar::Show(float value, float size) {
    _value = Clamp01(value);
    _size = Clamp01(size);
    // The value covers only the way the handle leaves free: value 0.5 with size 0.2 spans 0.4 to
    // 0.6.
    const float start = _value * (1 - _size);
    if (_handle)
        AnchorBetween(_handle->GetTransform(), _direction, start, start + _size);
}

float Scrollbar::ShareAt(const PointerData& pointer) const {
    if (!_handle || !_handle->Parent())
        return 0;
    const Transform& way = _handle->Parent()->GetTransform();
    return ShareOfWay(way.GetRect(), _direction, Screen::Current().ToLocal(way, pointer.position));
}

void Scrollbar::OnPointerDown(PointerData& pointer) {
    Selectable::OnPointerDown(pointer);
    const float start = _value * (1 - _size), share = ShareAt(pointer);
    const bool isOnHandle = share >= start && share <= start + _size;
    // Beside the handle, the press takes it by its middle.
    _grip = isOnHandle ? share - start : _size / 2;
    OnDrag(pointer);
}

void Scrollbar::OnDrag(PointerData& pointer) {
    // At size 1 there is no way left, and the division would be by zero.
    if (pointer.button == InputFrame::Left && IsInteractable() && _size < 1)
        SetValue((ShareAt(pointer) - _grip) / (1 - _size));
}

void Scrollbar::VisitFields(FieldVisitor& fields) {
    fields.Field("value", _value);
    fields.Field("size", _size);
    fields.Field("direction", _direction);
    fields.Field("handle", _handle);
    fields.Field("changed", changed);
    Selectable::VisitFields(fields);
}

} // namespace Engine
