#include "framework/ui/screens/canvas/UIInteractionBlocker.h"

#include "framework/dependency/Injector.h"
#include "framework/ui/screens/canvas/UIScreenManagerCanvas.h"

#include "engine/assets/Template.h"
#include "engine/base/MainThread.h"

namespace Brindle::UI {

void UIInteractionBlocker::SetInteractionEnabled(bool value) {
    if (!HasBlocker())
        _interactionBlocker = &InteractionBlockerTemplate->Instantiate(&_uiScreenManagerCanvas->Object());
    _interactionBlocker->SetActive(value);
    _interactionBlocker->MoveToFront();
}

void UIInteractionBlocker::SetEnabledFor(bool value, float duration) {
    SetInteractionEnabled(value);
    MainThread::PostAfter(duration, [self = Ref(this), value] {
        if (self)
            self->SetInteractionEnabled(!value);
    });
}

void UIInteractionBlocker::InjectMembers(Dependency::Injector& injector) { injector.Required(_uiScreenManagerCanvas); }

} // namespace Brindle::UI
