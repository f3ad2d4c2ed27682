#pragma once

#include "framework/ui/screens/IUIScreenManager.h"

#include "engine/base/Enum.h"
#include "engine/scene/Component.h"

namespace Brindle::UI {

/// Lets a template do something with the screens. What it pushes is up to the class derived from it.
class BaseUIScreenAction : public Component {
public:
    enum class Action {
        None,
        Push,
        Pop,
        PopAll,
        ShowTop,
        PushAndShow,
        HideSelf,
        HideTop,
        HideAll,
        HideAllExceptTop,
        Replace,
        PushAddressable,
        PushAndShowAddressable,
        ReplaceAddressable,
    };

    /// The action on the running scene's manager. Those named "Addressable" do nothing.
    void Run();

    void VisitFields(FieldVisitor& fields) override;

protected:
    virtual IUIScreenManager::ScreenTemplate UIScreen() const = 0;

private:
    Action _action = Action::None;
    bool _skipShowAnim = false;
    bool _skipHideAnim = false;
    bool _popWhenHide = false;
    bool _hideAllBeforeAction = false;
};

ENUM_NAMES(BaseUIScreenAction::Action, None, Push, Pop, PopAll, ShowTop, PushAndShow, HideSelf, HideTop, HideAll,
           HideAllExceptTop, Replace, PushAddressable, PushAndShowAddressable, ReplaceAddressable)

} // namespace Brindle::UI
