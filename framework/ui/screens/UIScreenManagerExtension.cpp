/*
 * Builds two compound moves on the top of the screen stack from the manager's own actions. Both
 * pick their screens before the first action, since the actions change which screen is current and
 * which lies under it.
 */
#include "framework/ui/screens/UIScreenManagerExtension.h"

namespace Brindle::UI {

UIScreen* UIScreenManagerExtension::GetUIScreenUnderTop(const IUIScreenManager& screenManager) {
    return screenManager.GetScreenFromStack(1);
}

UIScreen* UIScreenManagerExtension::HideTopAndShowNewTopScreen(IUIScreenManager& screenManager, bool skipShowAnim,
                                                               bool skipHideAnim, bool pop) {
    UIScreen* current = screenManager.CurrentScreen();
    UIScreen* underTop = GetUIScreenUnderTop(screenManager);
    screenManager.Show(underTop, skipShowAnim);
    screenManager.Hide(current, skipHideAnim, pop);
    return underTop;
}

UIScreen* UIScreenManagerExtension::ReplaceShowNewTopScreenFirst(IUIScreenManager& screenManager,
                                                                 const ScreenTemplate& screen, bool skipShowAnim,
                                                                 bool skipHideAnim, bool pop,
                                                                 ScreenCallback onCreated) {
    // With A on top of B, B is returned. Once N is pushed and A hidden with `pop`, the stack is N
    // over B, so B is again the one under the top; without `pop`, A stays between them.
    UIScreen* current = screenManager.CurrentScreen();
    UIScreen* underTop = GetUIScreenUnderTop(screenManager);
    screenManager.PushAndShow(screen, skipShowAnim, std::move(onCreated));
    if (current) // else the new one would go
        screenManager.Hide(current, skipHideAnim, pop);
    return underTop;
}

} // namespace Brindle::UI
