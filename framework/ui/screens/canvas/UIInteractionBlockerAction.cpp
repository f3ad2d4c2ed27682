/*
 * Hands the template's `blocks` and `duration` values to the interaction blocker when the `Run`
 * operation is called, and does nothing if no blocker can be resolved.
 */
#include "framework/ui/screens/canvas/UIInteractionBlockerAction.h"

#include "engine/base/Fields.h"

namespace Brindle::UI {

void UIInteractionBlockerAction::Run() {
    if (IUIInteractionBlocker* blocker = _uiInteractionBlocker.Resolve())
        blocker->SetEnabledFor(_interactionState, _duration);
}

void UIInteractionBlockerAction::VisitFields(FieldVisitor& fields) {
    fields.Field("blocks", _interactionState);
    fields.Field("duration", _duration);
    fields.Operation<&UIInteractionBlockerAction::Run>("Run", this);
}

} // namespace Brindle::UI
