/*
 * Decides which screen actions strict stack mode accepts: the allowed ones return quietly, the
 * others throw.
 */
#include "framework/ui/screens/UIScreenManagerValidation.h"

#include "engine/base/Exception.h"

namespace Brindle::UI {

void UIScreenManagerStackValidation::ValidateAction(UIAction action) const {
    switch (action) {
    case UIAction::Push:
    case UIAction::Pop:
    case UIAction::PopAll:
    case UIAction::ShowTop:
    case UIAction::PushAndShow:
    case UIAction::HideTop:
    case UIAction::PushAndShowHideAll:
    case UIAction::Replace:
        return;
    case UIAction::Show:
    case UIAction::Hide:
    case UIAction::HideAll:
    case UIAction::HideAllExceptTop:
    case UIAction::ShowTopHideAll:
        throw NotSupportedException("UIAction not supported");
    }
    // Reached by a value that no case lists, such as 13, one past `Replace`. An action added to
    // the enum is thus refused until it gets a case.
    throw ArgumentOutOfRangeException("action: " + std::to_string(static_cast<int>(action)));
}

} // namespace Brindle::UI
