/*
 * Answers questions about the stack from what the manager's ScreenStack() returns. With an empty
 * stack, each of these gives null or false.
 */
#include "framework/ui/screens/IUIScreenManager.h"

#include "framework/ui/screens/UIScreen.h"

#include <algorithm>

namespace Brindle::UI {

UIScreen* IUIScreenManager::GetScreenFromStack(size_t index) const {
    // Fetched once, so the size check and the access see the same list.
    const std::vector<UIScreen*> screens = ScreenStack();
    return index < screens.size() ? screens[index] : nullptr;
}

bool IUIScreenManager::ShowingTop() const { return HasTopScreen() && TopScreen()->IsActiveAndEnabled(); }

// Not simply the opposite of ShowingTop: without a top screen both are false.
bool IUIScreenManager::CanShowTop() const { return HasTopScreen() && !TopScreen()->IsActiveAndEnabled(); }

bool IUIScreenManager::AnyScreenTransitioning() const {
    return std::ranges::any_of(ScreenStack(), &UIScreen::IsTransitioning);
}

bool IUIScreenManager::AnyScreenActiveAndEnabled() const {
    return std::ranges::any_of(ScreenStack(), &UIScreen::IsActiveAndEnabled);
}

} // namespace Brindle::UI
