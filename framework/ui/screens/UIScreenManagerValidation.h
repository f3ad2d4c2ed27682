#pragma once

#include "framework/Forward.h"

#include "engine/base/Object.h"

namespace Brindle::UI {

/// The calls of `IUIScreenManagerActions`.
enum class UIAction {
    Push,
    Pop,
    PopAll,
    ShowTop,
    Show,
    PushAndShow,
    Hide,
    HideTop,
    HideAll,
    HideAllExceptTop,
    ShowTopHideAll,
    PushAndShowHideAll,
    Replace,
};

/// Raises an error for actions that the program doesn't allow itself.
class IUIScreenManagerValidation {
public:
    virtual ~IUIScreenManagerValidation() = default;
    virtual void ValidateAction(UIAction action) const = 0;
};

class UIScreenManagerNormalValidation : public Object, public IUIScreenManagerValidation {
public:
    void ValidateAction(UIAction) const override {}
};

/// Allows only what keeps a strict stack: the visible screen is on top.
class UIScreenManagerStackValidation : public Object, public IUIScreenManagerValidation {
public:
    void ValidateAction(UIAction action) const override;
};

} // namespace Brindle::UI
