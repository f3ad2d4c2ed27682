/*
 * Turns the action and flags set in a template into one call on the screen manager, which queues
 * the work. The derived class's UIScreen() is asked only by the actions that bring in a new
 * screen.
 */
#include "framework/ui/screens/BaseUIScreenAction.h"

#include "framework/ui/screens/Screens.h"

#include "engine/base/Fields.h"

namespace Brindle::UI {

void BaseUIScreenAction::Run() {
    IUIScreenManager& manager = Screens();
    switch (_action) {
    case Action::Push:
        return manager.Push(UIScreen());
    case Action::Pop:
        return manager.Pop();
    case Action::PopAll:
        return manager.PopAll();
    case Action::ShowTop:
        // Only this action and PushAndShow look at `_hideAllBeforeAction`. The skip flag for
        // hiding matters here only if the others are hidden too.
        return _hideAllBeforeAction ? manager.ShowTopHideAll(_skipShowAnim, _skipHideAnim)
                                    : manager.ShowTop(_skipShowAnim);
    case Action::PushAndShow:
        return _hideAllBeforeAction ? manager.PushAndShowHideAll(UIScreen(), _skipShowAnim, _skipHideAnim)
                                    : manager.PushAndShow(UIScreen(), _skipShowAnim);
    case Action::HideSelf:
        // `UI::` is needed because the member function UIScreen hides the type's name. Outside of
        // any screen this passes none, which the manager takes as the top screen.
        return manager.Hide(Object().GetInParents<UI::UIScreen>(), _skipHideAnim, _popWhenHide);
    case Action::HideTop:
        return manager.HideTop(_skipHideAnim, _popWhenHide);
    case Action::HideAll:
        return manager.HideAll(_skipHideAnim, _popWhenHide);
    case Action::HideAllExceptTop:
        return manager.HideAllExceptTop(_skipHideAnim, _popWhenHide);
    case Action::Replace:
        return manager.Replace(UIScreen(), _skipShowAnim, _skipHideAnim);
    default:
        return;
    }
}

void BaseUIScreenAction::VisitFields(FieldVisitor& fields) {
    fields.Field("action", _action);
    fields.Field("skipShowAnim", _skipShowAnim);
    fields.Field("skipHideAnim", _skipHideAnim);
    fields.Field("pop", _popWhenHide);
    fields.Field("hideAll", _hideAllBeforeAction);
    fields.Operation<&BaseUIScreenAction::Run>("Run", this);
}

} // namespace Brindle::UI
