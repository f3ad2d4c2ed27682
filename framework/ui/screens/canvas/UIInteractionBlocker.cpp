/*
 * Blocks taps with one instance of a template under the canvas, made on first use and again after
 * the old one has died.
 */
#include "framework/ui/screens/canvas/UIInteractionBlocker.h"

#include "framework/dependency/Injector.h"
#include "framework/ui/screens/canvas/UIScreenManagerCanvas.h"

#include "engine/assets/Template.h"
#include "engine/base/MainThread.h"

namespace Brindle::UI {

void UIInteractionBlocker::SetInteractionEnabled(bool value) {
    // `Show` comes first, as it clears `_isWanted` when it makes a new blocker and would wipe out
    // a value stored before.
    Show(value);
    _isWanted = value;
}

void UIInteractionBlocker::SetEnabledFor(bool value, float duration) {
    Show(value);
    MainThread::PostAfter(duration, [self = Ref(this)] {
        // Reads `_isWanted` when the time is over, so a later `SetInteractionEnabled` counts.
        if (self && self->HasBlocker())
            self->Show(self->_isWanted);
    });
}

void UIInteractionBlocker::Show(bool value) {
    if (!HasBlocker()) {
        _interactionBlocker = &InteractionBlockerTemplate->Instantiate(&_uiScreenManagerCanvas->Object());
        _isWanted = false; // whoever wanted it went with the former scene
    }
    _interactionBlocker->SetActive(value);
    _interactionBlocker->MoveToFront();
}

void UIInteractionBlocker::InjectMembers(Dependency::Injector& injector) { injector.Required(_uiScreenManagerCanvas); }

} // namespace Brindle::UI
