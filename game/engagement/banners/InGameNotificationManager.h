#pragma once

#include "game/contracts/engagement/Engagement.h"

#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"
#include "engine/base/Ref.h"

#include <deque>

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::ServerEvents {
class IEventTracker;
}
namespace Brindle::UI {
class UIScreen;
}

namespace Lexmoor {

class InGameNotificationController;

/// The queue of banners. It waits while a screen is on top that must not be covered, and outlives a restart.
class InGameNotificationManager : public Object, public IInGameNotificationManager, public Dependency::IInjectable {
public:
    void AddMessage(std::shared_ptr<GameNotificationMessage> message) override;
    void CheckShowMessage() override;
    void PauseVisualNotifications() override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init();
    void OnGameWillRestart();
    InGameNotificationController& View();
    void OnScreenRemoved(UI::UIScreen&) { CheckShowMessage(); }
    void Track(const std::string& eventName, GameNotificationMessage::MessageType type) const;

    ServerEvents::IEventTracker* _eventTracker = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    std::deque<std::shared_ptr<GameNotificationMessage>> _messages;
    Ref<InGameNotificationController> _view;
};

} // namespace Lexmoor
