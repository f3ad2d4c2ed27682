/*
 * Keeps the current screen manager and the delegates that can forbid the back button. A new
 * manager is stored before the canvas is switched off and on, and listeners are told last, so they
 * already find it through `UIScreenManager`.
 */
#include "framework/ui/screens/canvas/UIScreenManagerCanvas.h"

#include "framework/dependency/Injector.h"
#include "framework/ui/screens/IBackButtonDelegate.h"
#include "framework/ui/screens/UIScreenManager.h"
#include "framework/ui/screens/canvas/ICanvasExtruder.h"

#include <algorithm>

namespace Brindle::UI {

IUIScreenManager* UIScreenManagerCanvas::UIScreenManager() const { return _screenManager; }

void UIScreenManagerCanvas::SetCurrentScreenManager(UI::UIScreenManager& manager) {
    _screenManager = &manager;
    Refresh();
    _managerChanged.Raise();
}

void UIScreenManagerCanvas::Refresh() {
    Object().SetActive(false);
    Object().SetActive(true);
}

void UIScreenManagerCanvas::RemoveBackButtonDelegate(IBackButtonDelegate* delegate) {
    const auto found = std::ranges::find(_backButtonDelegates, delegate);
    // Erases one entry: a delegate added twice must be removed twice, and an unknown one is
    // ignored.
    if (found != _backButtonDelegates.end())
        _backButtonDelegates.erase(found);
}

bool UIScreenManagerCanvas::IsBackButtonAllowed() const {
    return std::ranges::all_of(_backButtonDelegates, &IBackButtonDelegate::IsBackButtonAllowed);
}

void UIScreenManagerCanvas::InjectMembers(Dependency::Injector& injector) { injector.Required(_canvasExtruder); }

} // namespace Brindle::UI
