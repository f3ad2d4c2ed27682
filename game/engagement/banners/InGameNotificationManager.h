/*
 * Keeps banner messages in order of arrival, each with the player it was meant for, and feeds them
 * to one reusable view, which stays empty until a check first needs it.
 */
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
class IPlayerData;

/// The queue of banners. It waits while a screen is on top that must not be covered, and outlives a restart of the same
/// player.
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
    // The screen that went may have been the one holding banners back, so the queue is tried
    // again.
    void OnScreenRemoved(UI::UIScreen&) { CheckShowMessage(); }
    void Track(const std::string& eventName, GameNotificationMessage::MessageType type) const;

    struct Waiting {
        // Compared with the current player's id at each check; an entry that differs is dropped.
        std::uint64_t PlayerId;
        std::shared_ptr<GameNotificationMessage> Message;
    };

    ServerEvents::IEventTracker* _eventTracker = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    IPlayerData* _playerData = nullptr;
    std::deque<Waiting> _messages;
    // Made by View(). Code that must not create a banner tests this field instead.
    Ref<InGameNotificationController> _view;
};

} // namespace Lexmoor
