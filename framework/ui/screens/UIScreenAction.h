#pragma once

#include "framework/ui/screens/BaseUIScreenAction.h"

#include "engine/assets/Template.h"
#include "engine/base/Fields.h"

namespace Brindle::UI {

/// For buttons that open and close screens:
///
///     UIScreenAction { action: PushAndShow, screen: "popups/offer" }
///     Button { clicked: UIScreenAction.Run }
class UIScreenAction : public BaseUIScreenAction {
public:
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("screen", _uiScreen);
        BaseUIScreenAction::VisitFields(fields);
    }

protected:
    IUIScreenManager::ScreenTemplate UIScreen() const override { return _uiScreen; }

private:
    IUIScreenManager::ScreenTemplate _uiScreen;
};

} // namespace Brindle::UI
