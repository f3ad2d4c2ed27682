/*
 * Shows how long the adverts stay away, as a text that hides itself and as a button with a
 * countdown. Both read the seconds from the player's resource pool and subscribe to its changes.
 * The button also gives way to the permanent resource, whether owned or still in the inbox. Its
 * countdown runs by itself between changes of the pool, so `_outOfTime` and `_secondsLeft` serve
 * to tell which changes call for a new one.
 */
#include "game/map/main_menu/NoAdsWidgets.h"

#include "game/contracts/Session.h"
#include "game/contracts/adverts/IRemoveAdsReminder.h"
#include "game/contracts/social/IInbox.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/model/utils/LXUtils.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

ResourcePool& Owned() { return Service<PlayerModel>().Resources(); }
std::int64_t SecondsLeft() { return Owned().Get(ResourceType::TIMED_NO_ADS); }
bool IsFreeForGood() { return Owned().Get(ResourceType::NO_ADS) > 0; }

/// Whether a game without adverts is paid for, and the player has yet to open the letter that brings it.
bool WillBeFreeForGood() {
    const auto* inbox = FindService<IInbox>();
    return inbox && inbox->Holds(LXResourcesUtils::ResourceTypeToName(ResourceType::NO_ADS));
}

} // namespace

void NoAdsTimerWidget::OnAppear() {
    if (!Object().IsActive())
        return;
    _resourcesModified = Owned().Modified.Subscribe([this] { UpdateTimer(); });
    UpdateTimer();
}

void NoAdsTimerWidget::UpdateTimer() {
    // The subscription outlives the hiding, so time added later brings the widget back.
    Object().SetActive(SecondsLeft() > 0);
    if (SecondsLeft() > 0)
        _timer->SetText(LXUtils::GetLocalizedTime(SecondsLeft(), true));
}

void NoAdsTimerWidget::VisitFields(FieldVisitor& fields) {
    fields.Required("timer", _timer);
    fields.Operation<&NoAdsTimerWidget::OnAppear>("OnAppear", this);
}

bool TimedNoAdsButtonController::IsGameTypeActive() const {
    return !IsFreeForGood() && SecondsLeft() > 0 && !WillBeFreeForGood();
}

void TimedNoAdsButtonController::InitImpl() {
    // With the permanent resource there is nothing to count down, so neither event is listened to.
    if (IsFreeForGood())
        return;
    _resourcesModified = Owned().Modified.Subscribe([this] { OnResourcesModified(); });
    _timeLeftCounter->OnTimeEnded.Add(Bind<&TimedNoAdsButtonController::OnTimeEnded>(this));
}

void TimedNoAdsButtonController::OnEnable() {
    GameTypeButtonImpl::OnEnable();
    RestartCountdown();
}

void TimedNoAdsButtonController::RestartCountdown() {
    _outOfTime = SecondsLeft() < 1;
    // The counter is only set up while the button has a reason to be there, so it gets at least
    // one second.
    if (IsGameTypeActive())
        _timeLeftCounter->SetUpWithDuration(SecondsLeft(), true, CounterComponent::DisplayType::SHORT);
}

void TimedNoAdsButtonController::OnTimeEnded() {
    // The pool may still hold a last second here. The flag lets its next change refresh the
    // button, even though the seconds have not risen.
    _outOfTime = true;
    UpdateVisualState();
}

void TimedNoAdsButtonController::OnResourcesModified() {
    // Stores the new value and compares with the old. From 0 to 3600 is a rise and restarts the
    // countdown; from 3600 to 3599, or a change of some other resource, leaves the running one
    // alone.
    const std::int64_t before = std::exchange(_secondsLeft, SecondsLeft());
    if (IsFreeForGood()) {
        UpdateVisualState();
        _resourcesModified.Reset();
    } else if (_outOfTime || _secondsLeft > before) {
        // Also for the last second, which may be taken off after the countdown has ended.
        UpdateVisualState();
        // Also clears `_outOfTime` if there is time again.
        RestartCountdown();
    }
}

void TimedNoAdsButtonController::OnClickImpl() {
    auto* reminder = FindService<IRemoveAdsReminder>();
    if (!reminder || IsSessionOffline())
        return;
    if (WillBeFreeForGood()) // the letter came while the button was there
        return UpdateVisualState();
    reminder->ShowPopup(TrackingOpenSource::OfferPopup_TimedNoAdsSagaMap);
    Audio::Play("btn_close");
    Audio::Play("btn_shop");
}

void TimedNoAdsButtonController::VisitFields(FieldVisitor& fields) {
    fields.Required("timeLeftCounter", _timeLeftCounter);
}

} // namespace Lexmoor
