/*
 * Puts all sources of events, the providers, behind one screen and works out its unlock level, its
 * alert and its start signal over the whole list. Injection fills the list, then OnDependencyReady
 * hooks up the signals. The screen counts as unlocked once its tutorial is completed; the levels
 * only tell when it is ready for that. The inserter uses the same list to announce a new event.
 */
#include "game/events/screen/EventsScreenManager.h"

#include "game/events/screen/EventsScreenController.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/config/GameModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Injector.h"
#include "framework/ui/tutorials/ITutorialManagerModel.h"

#include <limits>

namespace Lexmoor {

void EventsScreenManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_game);
    injector.Required(_playerData);
    injector.Required(_tutorials);
    injector.OptionalList(_providers);
    injector.Initializer<&EventsScreenManager::OnDependencyReady>(this);
}

void EventsScreenManager::OnDependencyReady() {
    // Passes each provider's signal on, so that a listener such as the page needs only this one.
    for (IEventCardProvider* provider : _providers)
        provider->OnScheduleStarted.Add([this] { OnScheduleStarted(); });
}

bool EventsScreenManager::IsUnlocked() const {
    return _tutorials->TutorialManagerModel()->HasCompletedTutorial(TutorialId);
}

bool EventsScreenManager::IsReadyToUnlock() const {
    const int level = _playerData->Level();
    // With an unlock level of 10 and a maximum of 20, a player at 9 isn't ready, one at 12 is only
    // if a provider has a new event to show, and one at 20 is in any case.
    return level >= UnlockLevel() && (std::ranges::any_of(_providers, &IEventCardProvider::IsNewEventPopupAvailable) ||
                                      level >= MaxUnlockLevel());
}

int EventsScreenManager::UnlockLevel() const {
    // With no providers this value is returned, which no ordinary player level reaches.
    int lowest = std::numeric_limits<int>::max();
    for (const IEventCardProvider* provider : _providers)
        lowest = std::min(lowest, provider->EventCardUnlockLevel());
    return lowest;
}

int EventsScreenManager::MaxUnlockLevel() const {
    return _game->Config->GetGlobal("events_screen_max_unlock_level").AsValue().ToInt();
}

bool EventsScreenManager::HasEventAlert() const {
    // A screen that isn't open gives no alert, whatever its providers report.
    return IsOpen() && std::ranges::any_of(_providers, &IEventCardProvider::HasEventCardAlert);
}

void EventsScreenManager::OpenEventsScreen() {
    PushAlone(EventsScreenController::kTemplate, [](UIScreen& screen) {
        screen.Object().GetInChildren<EventsScreenController>()->OnPageShown(); // the menu's page stands on it
    });
}

std::shared_ptr<PopupInserter> EventsScreenManager::CreateInserter(AutoPopup kind, bool fastPlay) {
    return kind == AutoPopup::EventsScreen ? std::make_shared<EventsScreenPopupInserter>(*this, fastPlay) : nullptr;
}

bool EventsScreenPopupInserter::IsDone() {
    // Done also when there is nothing to announce: the screen is locked or no provider has a new
    // event. In fast play only fast play events count.
    return PopupInserter::IsDone() || !_manager.IsUnlocked() ||
           std::ranges::none_of(_manager.Providers(), [this](const IEventCardProvider* provider) {
               return provider->IsNewEventPopupAvailable() && (!_fastPlay || provider->IsFastPlayEvent());
           });
}

void EventsScreenPopupInserter::DisplayImpl() {
    const auto& providers = _manager.Providers();
    if (const auto event = std::ranges::find_if(providers, &IEventCardProvider::IsNewEventPopupAvailable);
        event != providers.end())
        (*event)->ShowNewEventPopup();
}

} // namespace Lexmoor
