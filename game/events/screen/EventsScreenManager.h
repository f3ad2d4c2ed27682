#pragma once

// Whether the events screen is open to the player, and wants attention.

#include "game/contracts/events/EventCards.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/modes/popups/PopupPool.h"

#include "framework/dependency/IInjectable.h"

namespace Brindle::Tutorial {
class ITutorialManagerModelSource;
}

namespace Lexmoor {

class GameModel;
class IPlayerData;

class EventsScreenManager : public Object,
                            public IMenuAlertSource,
                            public IPopupInserterSource,
                            public Dependency::IInjectable {
public:
    /// Opens the screen for good.
    static constexpr const char* TutorialId = "event_screen_tutorial";

    const std::vector<IEventCardProvider*>& Providers() const { return _providers; }

    bool IsUnlocked() const;
    /// Some event has something new to show, or the player has come far enough.
    bool IsReadyToUnlock() const;
    bool IsOpen() const { return IsUnlocked() || IsReadyToUnlock(); }
    /// The lowest level of all events.
    int UnlockLevel() const;
    /// From here on it opens whatever the events do.
    int MaxUnlockLevel() const;
    bool HasEventAlert() const;

    static void OpenEventsScreen();

    std::shared_ptr<PopupInserter> CreateInserter(AutoPopup kind, bool fastPlay) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnDependencyReady();

    GameModel* _game = nullptr;
    IPlayerData* _playerData = nullptr;
    Tutorial::ITutorialManagerModelSource* _tutorials = nullptr;
    std::vector<IEventCardProvider*> _providers;
};

/// Opens the popup of the first event that has a new one, once.
class EventsScreenPopupInserter : public PopupInserter {
public:
    EventsScreenPopupInserter(const EventsScreenManager& manager, bool fastPlay)
        : _manager(manager), _fastPlay(fastPlay) {}

protected:
    void DisplayImpl() override;
    bool IsDone() override;

private:
    const EventsScreenManager& _manager;
    const bool _fastPlay;
};

} // namespace Lexmoor
