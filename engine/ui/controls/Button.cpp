/*
 * Leads left clicks and submits into Click, which ignores them unless the button is interactable,
 * and raises clicked before the shared tapped.
 */
#include "engine/ui/controls/Button.h"

namespace Engine {

void Button::VisitFields(FieldVisitor& fields) {
    fields.Field("clicked", clicked);
    Selectable::VisitFields(fields);
}

void Button::OnPointerClick(PointerData& pointer) {
    if (pointer.button == InputFrame::Left)
        Click();
}

void Button::OnSubmit(EventData&) { Click(); }

void Button::Click() {
    if (!IsInteractable())
        return;
    clicked();
    if (ShowsState())
        tapped();
}

} // namespace Engine
