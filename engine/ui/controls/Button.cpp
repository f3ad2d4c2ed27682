#include "engine/ui/controls/Button.h"

namespace Engine {

void Button::VisitFields(FieldVisitor& fields) {
    fields.Field("clicked", clicked);
    Selectable::VisitFields(fields);
}

void Button::OnPointerClick(PointerData& pointer) {
    if (pointer.button == InputFrame::Left && IsInteractable())
        clicked();
}

void Button::OnSubmit(EventData&) {
    if (IsInteractable())
        clicked();
}

} // namespace Engine
