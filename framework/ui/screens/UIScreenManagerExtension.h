#pragma once

// Common ways through the stack of screens, over the manager's interface.

#include "framework/ui/screens/UIScreen.h"

namespace Brindle::UI {

class UIScreenManagerExtension {
public:
    using ScreenTemplate = IUIScreenManager::ScreenTemplate;
    using ScreenCallback = IUIScreenManager::ScreenCallback;

    static UIScreen* GetUIScreenUnderTop(const IUIScreenManager& screenManager);

    /// Shows the screen under the top, then hides the current one. Returns the former.
    static UIScreen* HideTopAndShowNewTopScreen(IUIScreenManager& screenManager, bool skipShowAnim, bool skipHideAnim,
                                                bool pop);
    /// Shows a new screen, then hides the present one. Returns the screen under the top as it is now.
    static UIScreen* ReplaceShowNewTopScreenFirst(IUIScreenManager& screenManager, const ScreenTemplate& screen,
                                                  bool skipShowAnim, bool skipHideAnim, bool pop,
                                                  ScreenCallback onCreated = {});

    /// The component on the topmost screen that has one; none when there is none.
    template <class T>
    static T* GetStackedComponent(const IUIScreenManager* screenManager, bool skipTop = false);
    template <class T>
    static T* GetStackedComponentUnderTop(const IUIScreenManager* screenManager) {
        return GetStackedComponent<T>(screenManager, true);
    }
    template <class T>
    static bool TryGetStackedComponent(const IUIScreenManager* screenManager, T*& controller) {
        return (controller = GetStackedComponent<T>(screenManager));
    }

    /// The component on the lowest screen that has one; none when there is none.
    template <class T>
    static T* GetLowestStackedComponent(const IUIScreenManager& screenManager);

    /// Hides one screen after the other until one has the component, which it returns. Without such a screen all go.
    template <class T>
    static T* HideTopUntil(IUIScreenManager& screenManager, bool skipTop = false, bool skipAnim = true,
                           bool pop = true);
};

// ---------------------------------------------------------------------------------------------------------------------

template <class T>
T* UIScreenManagerExtension::GetStackedComponent(const IUIScreenManager* screenManager, bool skipTop) {
    if (!screenManager)
        return nullptr;
    const std::vector<UIScreen*> screens = screenManager->ScreenStack();
    for (size_t i = skipTop ? 1 : 0; i < screens.size(); ++i)
        if (T* found = screens[i]->Get<T>())
            return found;
    return nullptr;
}

template <class T>
T* UIScreenManagerExtension::GetLowestStackedComponent(const IUIScreenManager& screenManager) {
    T* lowest = nullptr;
    for (const UIScreen* screen : screenManager.ScreenStack())
        if (T* found = screen->Get<T>())
            lowest = found;
    return lowest;
}

template <class T>
T* UIScreenManagerExtension::HideTopUntil(IUIScreenManager& screenManager, bool skipTop, bool skipAnim, bool pop) {
    const std::vector<UIScreen*> screens = screenManager.ScreenStack();
    const size_t first = skipTop ? 1 : 0;
    for (size_t i = first; i < screens.size(); ++i) {
        if (T* found = screens[i]->Get<T>())
            return found;
        if (screenManager.IsStack())
            screenManager.HideTop(skipAnim, pop);
        else // by name: had a screen closed itself by then, "the top" would be one that must stay
            screenManager.Hide(screens[i - first], skipAnim, pop);
    }
    return nullptr;
}

} // namespace Brindle::UI
