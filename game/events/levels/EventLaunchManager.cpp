/*
 * Brings the player into the running event and shows the popups that belong to its map.
 * LaunchEvent picks between opening the map and asking for an update. The map is set up with
 * handlers that share one player record with the popups, so a win noted by the handlers is what
 * makes the trophy popup ready. Once the map has stabilized, both popups are added to its pool,
 * and their inserters tell when each may appear.
 */
#include "game/events/levels/EventLaunchManager.h"

#include "game/events/daily/CalendarController.h"
#include "game/events/levels/EventLevelModeHandlers.h"
#include "game/events/model/EventsModel.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/levels/LevelCollections.h"
#include "game/model/player/PlayerModel.h"
#include "game/tracking/SmallTrackers.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/runtime/device/INativeUtils.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {
namespace {

constexpr const char* kMapTemplate = "EventMap";

// Both are added at once, whatever the state of the event. IsNotReady holds the trophy back until
// all levels are won, and the other until the event is finished.
void AddPopups(SagaMapPage& map, const std::shared_ptr<const LevelEventModel>& event,
               const std::shared_ptr<PlayerEventLevelsModel>& record, int levelCount) {
    using enum LevelEventMapViewPopupPriorities;
    map.PopupPool.Add(std::make_shared<EventRewardTrophyPopupInserter>(event, record, levelCount),
                      static_cast<int>(REWARD_TROPHY));
    map.PopupPool.Add(std::make_shared<EndEventPopupInserter>(event, Bind(&map, [&map] { PopScreen(map); })),
                      static_cast<int>(END_EVENT));
}

void LaunchLevelEvent(const std::shared_ptr<const LevelEventModel>& event) {
    PushAlone(kMapTemplate, UI::WithComponent<PortraitMenuControl>([event](PortraitMenuControl& menu) {
                  const auto record = Service<PlayerEventsModel>().GetPlayerEventModel(*event);
                  // The levels depend on the campaign language, and so does their number, which
                  // the trophy popup later compares with the record.
                  const auto levels = event->MakeLevels(Service<PlayerModel>().CampaignLanguage());
                  SagaMapPage& map = menu.GetSagaMap();
                  map.SetupEventView(*levels, std::make_shared<EventLevelModeHandlers>(record, event, levels), *event);
                  map.ReturnFromLevel(false, TodaysLandscape::Picture()); // fades into the map's own
                  // The callback holds shared pointers to event and record, so both outlive this
                  // setup. The map is held by reference, which is why the callback is bound to it.
                  map.OnMapStabilized.Add(Bind(&map, [&map, event, record, count = levels->GetNumOfLevels()] {
                      AddPopups(map, event, record, count);
                  }));
              }));
}

void AskToUpdate() {
    ConfirmationPopupController::SpawnPopup([](ConfirmationPopupController& popup) {
        popup.SetTitleAndDescription("event_update_required_title", "event_update_required_desc")
            .SetConfirmationCallback([] { Service<Hardware::INativeUtils>().OpenUpgrade(); }, "alert_ok");
    });
}

} // namespace

// Asks first for a running event of any kind, then for one with levels. An event that is neither
// that nor meant for another version opens nothing.
void EventLaunchManager::LaunchEvent() {
    const auto& events = Service<EventsModel>();
    const auto running = events.RunningEvent<EventModel>();
    if (!running)
        return;
    if (const auto event = events.RunningEvent<LevelEventModel>())
        LaunchLevelEvent(event);
    else if (running->EventType == EventModel::Type::FOR_OTHER_VERSION)
        AskToUpdate();
}

// --- The popups on its map -------------------------------------------------------------------------------------------

void EventRewardTrophyPopupInserter::DisplayImpl() {
    PushPopup(EventRewardTrophyPopupController::kTemplate, Bind(this, [this](UIScreen& popup) {
                  popup.Get<EventRewardTrophyPopupController>()->Setup(*_event, *_record);
                  OnPopupCreated(popup);
              }));
}

// Without its close button the popup offers just the confirmation, and that leaves the map.
void EndEventPopupInserter::DisplayImpl() {
    ConfirmationPopupController::SpawnPopup(Bind(this, [this](ConfirmationPopupController& popup) {
        popup.SetTitleAndDescription("event_finished_title", "event_finished_description")
            .SetConfirmationCallback(_leave, "tid_ok_button")
            .HideCloseButton();
        OnPopupCreated(*popup.Get<UIScreen>());
    }));
}

void EventRewardTrophyPopupController::Setup(const LevelEventModel& event, PlayerEventLevelsModel& record) {
    auto& events = Service<PlayerEventsModel>();
    // The last win normally adds the trophy already, in the level save handler. The count keeps it
    // from being added twice.
    if (std::ranges::count(events.Trophies(), event.EventTrophy) == 0) // an older document got it only here
        events.AddTrophy(event.EventTrophy);
    // Set before the picture has loaded. IsDone reads it, so the popup counts as done from here
    // on, however the loading goes.
    record.Rewarded = true;
    // Effect and trophy stay hidden until ShowTrophy, which runs once the texture is there.
    _effect->SetActive(false);
    _trophy->SetEnabled(false);
    TextureLoadManager::LoadTexture(event.EventTrophy, *_trophy,
                                    {.OnSuccess = Bind<&EventRewardTrophyPopupController::ShowTrophy>(this)});
}

void EventRewardTrophyPopupController::ShowTrophy() {
    constexpr float kAnimDuration = 0.5f;
    Audio::Play("sfx_stinger_positive_01");
    _trophy->SetEnabled(true);
    // The trophy grows and fades in together over half a second, from 0.3 of its size unless the
    // field says otherwise. The effect starts after both.
    Sequence(this)
        .Append(Tween::ScaleTo(_trophy, 1, kAnimDuration).From(_fromScale).SetEase(Ease::OutBack))
        .Join(Tween::FadeTo(_trophy, 1, kAnimDuration).From(0.0f))
        .Call([this] { _effect->SetActive(true); });
}

void EventRewardTrophyPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("trophy", _trophy);
    fields.Required("effect", _effect);
    fields.Field("fromScale", _fromScale);
}

} // namespace Lexmoor
