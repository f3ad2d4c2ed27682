/*
 * Keeps a number between two ends and shows it as a fill, a handle or both. Presses, drags, arrow
 * keys and code all go through SetValue, which limits the value, redraws and raises `changed` only
 * if the value differs. ShowValue turns the value into a share of the way, and Follow turns a
 * pointer's share back into a value.
 */
#include "engine/ui/controls/Slider.h"

#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/input/EventKind.h"

namespace Engine {

float Slider::Allowed(float value) const {
    // The ends may be reversed, as in 10 to 0, but std::clamp needs the lower one first.
    value = std::clamp(value, std::min(_min, _max), std::max(_min, _max));
    return _isWhole ? std::round(value) : value;
}

void Slider::SetValue(float value) {
    value = Allowed(value);
    if (_value == value)
        return;
    _value = value;
    ShowValue();
    changed(value);
}

void Slider::SetRange(float min, float max) {
    _min = min;
    _max = max;
    SetValue(_value);
    // SetValue redraws only when the value changes, yet an unchanged 5 moves from the middle to a
    // quarter when the range grows from 0–10 to 0–20.
    ShowValue();
}

void Slider::TurnRound() {
    using enum Direction;
    _direction = _direction == Right ? Left : _direction == Left ? Right : _direction == Up ? Down : Up;
    ShowValue();
}

void Slider::ShowValue() const {
    // Equal ends would divide by zero. A reversed range works: 8 in 10 to 0 gives -2 / -10, or
    // 0.2.
    const float share = _max == _min ? 0 : Clamp01((_value - _min) / (_max - _min));
    if (_fill) {
        auto* image = _fill->Get<Image>();
        if (image && image->Type() == ImageType::Filled)
            image->SetFillAmount(share);
        else
            AnchorBetween(_fill->GetTransform(), _direction, 0, share);
    }
    if (_handle)
        AnchorBetween(_handle->GetTransform(), _direction, share, share);
}

/// The way runs along the rectangle that holds the handle, or else the bar.
void Slider::Follow(const PointerData& pointer) {
    const SceneObject* part = _handle ? _handle : _fill;
    if (!part || !part->Parent() || pointer.button != InputFrame::Left || !IsInteractable())
        return;
    const Transform& way = part->Parent()->GetTransform();
    const Vector2 point = Screen::Current().ToLocal(way, pointer.position);
    SetValue(Lerp(_min, _max, ShareOfWay(way.GetRect(), _direction, point)));
}

void Slider::OnPointerDown(PointerData& pointer) {
    Selectable::OnPointerDown(pointer);
    Follow(pointer);
}

/// A progress bar leaves the drag to the list in which it lies.
void Slider::OnInitializePotentialDrag(PointerData& pointer) {
    if (IsInteractable()) {
        pointer.usesDragThreshold = false;
        return;
    }
    pointer.dragged = Events::kDrag.FindHandler(Object().Parent());
    // The new receiver has not had this event yet, and needs it to prepare for the drag.
    Events::kInitializePotentialDrag.Send(pointer.dragged, pointer);
}

void Slider::OnDrag(PointerData& pointer) { Follow(pointer); }

/// Arrow keys along the slider move its value, the others lead on.
void Slider::OnMove(MoveData& move) {
    using Side = MoveData::Direction;
    const bool isSideways = move.direction == Side::Left || move.direction == Side::Right;
    if (isSideways != IsSideways(_direction))
        return Selectable::OnMove(move);
    const bool isBackwards = move.direction == Side::Left || move.direction == Side::Down;
    const float step = _isWhole ? 1 : (_max - _min) / 10;
    // The key moves the handle the way it points: on a slider that runs left, the left arrow adds
    // the step. In a reversed range the step is itself negative, which keeps this true.
    SetValue(_value + (isBackwards == IsBackwards(_direction) ? step : -step));
}

void Slider::VisitFields(FieldVisitor& fields) {
    fields.Field("value", _value);
    fields.Field("min", _min);
    fields.Field("max", _max);
    fields.Field("whole", _isWhole);
    fields.Field("direction", _direction);
    fields.Field("fill", _fill);
    fields.Field("handle", _handle);
    fields.Field("changed", changed);
    Selectable::VisitFields(fields);
}

} // namespace Engine
