/*
 * Runs the tournament button, which shows the icon and score of a running tournament or else a
 * preview of the next one. Init chooses between them once, and a timed routine switches to the
 * preview when the event ends. After a level, PlayPoints starts from the score before it, and a
 * routine then flies icons from the top bar to the button while one number falls and the other
 * rises. The source at the end decides whether a level's end gets the button at all.
 */
#include "game/events/tournament/EventsButtonController.h"

#include "game/board/end/EndLevelPopupBase.h"
#include "game/board/level/BaseBoardController.h"
#include "game/contracts/Session.h"
#include "game/events/model/EventsModel.h"
#include "game/events/screen/EventsScreenManager.h"
#include "game/events/tournament/EventsRankingController.h"
#include "game/events/tournament/TournamentService.h"
#include "game/hud/TopBarView.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/model/dates/DateUtils.h"
#include "game/tracking/SmallTrackers.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

/// The tournament to come, for those to whom the events page is open.
std::optional<TournamentService::Announcement> NextTournament() {
    // Both the preview and EndLevelWidget ask here, so they go by the same condition.
    return Service<EventsScreenManager>().IsUnlocked() ? Service<TournamentService>().GetFirstActivePreview()
                                                       : std::nullopt;
}

} // namespace

void EventsButtonController::Init(std::int64_t points) {
    // Only the first call has an effect, since the exchange returns the old flag while setting it.
    // PlayPoints can therefore call Init without starting a second timer.
    if (std::exchange(_initialized, true))
        return;
    Object().SetActive(true);
    SetPoints(points);
    if (const auto tournament = Service<EventsModel>().RunningEvent<TournamentEventModel>())
        SetCurrentEvent(*tournament);
    else
        SetNoEvent();
}

void EventsButtonController::SetPoints(std::int64_t points) { _score->SetText(std::to_string(points)); }

void EventsButtonController::SetCurrentEvent(const TournamentEventModel& event) {
    _preview->SetActive(false);
    TextureLoadManager::LoadTexture(event.EventBigIcon, *_icon);
    // The wait is the time left by the server's clock: with an end at 1000 and now at 940, the
    // button changes after 60 seconds.
    _routines.Start(HideWithEvent(event.EndTimestamp - DateUtils::NowServerTimestamp()));
}

Routine EventsButtonController::HideWithEvent(std::int64_t seconds) {
    co_await RealSeconds(static_cast<double>(seconds));
    SetNoEvent();
}

void EventsButtonController::SetNoEvent() {
    const auto next = NextTournament();
    // The look is null without an announcement or without a model for its type. Then the preview
    // is hidden along with the button.
    const auto look = next ? Service<EventsModel>().GetEventModelFromType(next->UiConfig) : nullptr;
    _button->Object().SetActive(false);
    _preview->SetActive(look != nullptr);
    if (look)
        TextureLoadManager::LoadTexture(look->EventBigIcon, *_previewIcon);
}

// --- The level's points ----------------------------------------------------------------------------------------------

void EventsButtonController::PlayPoints(IEndLevelPopupController& popup, std::int64_t points, std::int64_t total,
                                        Callback<> onEnd) {
    // With a total of 50, of which this level gave 10, the score starts at 40.
    Init(total - points);
    _routines.Start(Play(&popup.Foreground(), &popup.FakeTopBar(), &popup.TopBar(), points, total, std::move(onEnd)));
}

Routine EventsButtonController::Play(Ref<SceneObject> foreground, Ref<SceneObject> fakeTopBar, Ref<TopBarView> bar,
                                     std::int64_t points, std::int64_t total, Callback<> onEnd) {
    constexpr float kWay = -130, kSlideSeconds = 0.5f, kFlightSeconds = 0.3f;
    constexpr std::int64_t kMostIcons = 4;
    // The button can't be clicked until the points have arrived.
    _button->SetInteractable(false);
    auto& counter = *bar->GetResourceContainer(ResourceType::CURRENT_LEVEL_EVENT_POINTS);
    // The counter is counted down by hand below, so its automatic updates have to pause or they
    // could overwrite the number.
    counter.UpdateAutomatically = false;
    counter.AmountLabel->SetText(std::to_string(points));
    bar->SwapParentForContainer(fakeTopBar, ResourceType::CURRENT_LEVEL_EVENT_POINTS);
    bar->ShowEventContainer();
    co_await Tween::MoveAnchoredXTo(Object(), 0, kSlideSeconds).From(kWay);

    const std::int64_t icons = std::min(kMostIcons, points);
    std::int64_t given = 0;
    Tween last;
    for (std::int64_t i = 1; i <= icons; ++i) {
        // Each icon carries an equal whole share and the last one the remainder as well: 10 points
        // on 4 icons give 2, 4, 6 and then 10. Fewer than 4 points send one icon for each. With
        // none the loop is skipped, so there is no division by zero.
        given = i == icons ? points : given + points / icons;
        SceneObject& icon = counter.Icon->Object().Clone(foreground);
        icon.GetTransform().SetPosition(counter.Icon->GetTransform().Position());
        last = Tween::MoveTo(icon, _icon->GetTransform().Position(), kFlightSeconds)
                   .SetEase(Ease::OutQuad)
                   .OnComplete([&icon] {
                       // The icon is captured by reference and ends here, so nothing may use it
                       // after its flight.
                       icon.Destroy();
                       Audio::Play("sfx_travel_points");
                   });
        // Both numbers change when an icon leaves, not when it lands, and their sum stays the
        // total. With 10 of 50 points, the first icon leaves 8 in the bar and 42 on the button.
        counter.AmountLabel->SetText(std::to_string(points - given));
        SetPoints(total - points + given);
        // Icons leave 0.1 seconds apart but fly for 0.3, so several are in the air together.
        co_await Seconds(0.1);
    }
    // All flights take equally long, so the icon that left last also lands last, and waiting for
    // it is enough.
    co_await last;
    // Takes back what was changed on the bar and the button before the flight. The caller is told
    // last and finds both restored.
    counter.UpdateAutomatically = true;
    bar->RestoreContainerParent(ResourceType::CURRENT_LEVEL_EVENT_POINTS);
    bar->HideEventContainer();
    _button->SetInteractable(true);
    onEnd();
}

// --- Ways on ---------------------------------------------------------------------------------------------------------

void EventsButtonController::OnClicked() {
    Audio::Play("btn_main");
    // An offline session gets an offer to restart in place of the ranking.
    if (IsSessionOffline())
        ConfirmationPopupController::SpawnPopup([](ConfirmationPopupController& popup) {
            popup.SetOfflineWithRestartContent(GameRestartTrackingSource::EVENT_POPUP);
        });
    else
        PushAlone(EventsRankingController::kTemplate);
}

void EventsButtonController::OpenEventsScreen() {
    constexpr int kEventsPage = 3;
    // Outside an end-of-level popup there is no bottom bar to move, and the click does nothing.
    if (auto* popup = Object().GetInParents<EndLevelPopupBase>())
        popup->BottomBarGoTo(kEventsPage);
}

void EventsButtonController::VisitFields(FieldVisitor& fields) {
    fields.Required("button", _button);
    fields.Required("icon", _icon);
    fields.Required("score", _score);
    fields.Required("preview", _preview);
    fields.Required("previewIcon", _previewIcon);
    fields.Operation<&EventsButtonController::OnClicked>("OnClicked", this);
    fields.Operation<&EventsButtonController::OpenEventsScreen>("OpenEventsScreen", this);
}

std::shared_ptr<Template> EventsButtonSource::EndLevelWidget(const BaseBoardController& board) const {
    const bool isCampaign =
        board.CurrentGameType == GameType::SAGA_MAP || board.CurrentGameType == GameType::SAGA_MAP_INFINITE;
    // These are the two cases for which Init has something to show, a running tournament or an
    // announced one. Without either, or outside the campaign, the result is null.
    const bool hasTournament = Service<EventsModel>().RunningEvent<TournamentEventModel>() || NextTournament();
    return isCampaign && hasTournament ? Resources::Require<Template>("EventsButton") : nullptr;
}

} // namespace Lexmoor
