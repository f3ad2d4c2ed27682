/*
 * Polls the escape key in each scheduler update and raises the back button event when the key goes
 * down. `Initialize` uses the scheduler at once, so injection must have set it by then.
 */
#include "framework/ui/screens/canvas/EscapeKeyBackButtonInputService.h"

#include "framework/dependency/Injector.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

#include "engine/ui/input/Initiative.h"
#include "engine/ui/input/Input.h"

namespace Brindle::UI {

EscapeKeyBackButtonInputService::~EscapeKeyBackButtonInputService() {
    // Still null if injection never took place.
    if (_updateScheduler)
        _updateScheduler->Remove(this);
}

void EscapeKeyBackButtonInputService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_updateScheduler);
    injector.Initializer<&EscapeKeyBackButtonInputService::Initialize>(this);
}

void EscapeKeyBackButtonInputService::Initialize() { _updateScheduler->Add(this); }

void EscapeKeyBackButtonInputService::Update() {
    if (!Input::WentDown(Key::Escape))
        return;
    // Lives to the end of the function, so the listeners run within its scope.
    const auto initiative = Initiative::OfPlayer();
    _backButtonPressed.Raise();
}

} // namespace Brindle::UI
