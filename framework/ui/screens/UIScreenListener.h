#pragma once

// Calls operations when something happens to other screens:
//
//     UIScreenListener { event: Shown, screens: ["shop"], call: badge.Clear }

#include "framework/ui/screens/IUIScreenManager.h"

#include "engine/assets/BoundEvent.h"
#include "engine/scene/Component.h"

namespace Brindle::UI {

enum class ScreenListenableActions { Create, Show, Shown, Hide, Hidden, Remove };
ENUM_NAMES(ScreenListenableActions, Create, Show, Shown, Hide, Hidden, Remove)

class UIScreenListener : public Component {
public:
    void OnStart() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void OnScreenEvent(UIScreen& screen);

    bool _listenAnyScreen = false;
    /// Names of templates, or how they begin.
    std::vector<std::string> _screenNamesToListen;
    ScreenListenableActions _eventToListen = ScreenListenableActions::Create;
    BoundEvent<> _onScreenEvent;
    Subscription _subscription;
};

} // namespace Brindle::UI
