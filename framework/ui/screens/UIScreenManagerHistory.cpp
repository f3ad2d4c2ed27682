/*
 * Keeps a pile of snapshots of which stacked screens were visible and restores the latest first.
 * Saving and restoring wait in the manager's queue, so a snapshot shows the stack as earlier
 * operations left it, not as it was at the call.
 */
#include "framework/ui/screens/UIScreenManagerHistory.h"

#include "framework/core/collections/ListExtensions.h"
#include "framework/ui/screens/UIScreen.h"

namespace Brindle::UI {

void UIScreenManagerStackHistory::Push() {
    _manager->PushScreenOperation(Bind<&UIScreenManagerStackHistory::Save>(this));
}

void UIScreenManagerStackHistory::Pop() {
    _manager->PushScreenOperation(Bind<&UIScreenManagerStackHistory::Restore>(this));
}

void UIScreenManagerStackHistory::Save() {
    std::vector<UIScreenState>& states = _history.emplace_back();
    // A screen in its hide animation is still active but counts as hidden, or Restore would bring
    // it back.
    for (UIScreen* screen : _manager->ScreenStack())
        states.push_back({screen, screen->Object().IsActive() && !screen->IsTransitioningOut()});
}

/// Without animations and events.
void UIScreenManagerStackHistory::Restore() {
    if (_history.empty())
        return;
    const std::vector<UIScreenState> states = std::move(_history.back());
    _history.pop_back();
    const std::vector<UIScreen*> stack = _manager->ScreenStack();
    // A remembered screen may be gone or off the stack by now and is then passed over. Screens
    // pushed since the snapshot aren't touched.
    for (const UIScreenState& state : states)
        if (state.Screen && Collections::ContainsReference(stack, state.Screen.Get()))
            state.Screen->Restore(state.Active);
}

} // namespace Brindle::UI
