/*
 * Works out which single state the tournament is in, and paints the events page's card from it.
 * Refresh computes the state, the event, the player's record and the end time together, and the
 * painting steps then read those fields. The countdown's end and the closing of the ranking screen
 * both lead back to Refresh, while a ranking loaded from the server is painted later, if the state
 * still allows it. The provider decides when the page should draw attention to the card. It has to
 * look for news before it shows the card, because showing an unlocked tournament marks it as
 * discovered.
 */
#include "game/events/tournament/TournamentEventCardController.h"

#include "game/contracts/Session.h"
#include "game/events/model/EventsModel.h"
#include "game/events/tournament/TournamentEventIntroPopupController.h"
#include "game/events/tournament/TournamentService.h"
#include "game/model/dates/DateUtils.h"
#include "game/tracking/SmallTrackers.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Graphic.h"

namespace Lexmoor {

// --- Its state -------------------------------------------------------------------------------------------------------

void TournamentEventCardController::Show(bool isNew) {
    // Set before Refresh, because painting asks HasAlert(), which reads it. Each call adds another
    // listener to the countdown, so a card is to be shown once and refreshed afterwards.
    _isNew = isNew;
    _countdown->OnTimeEnded.Add(Bind<&TournamentEventCardController::Refresh>(this));
    Refresh();
}

void TournamentEventCardController::Refresh() {
    _state = ComputeState();
    UpdateVisualState();
}

TournamentEventCardController::State TournamentEventCardController::ComputeState() {
    auto& events = Service<EventsModel>();
    auto& records = Service<PlayerEventsModel>();
    auto& service = Service<TournamentService>();
    // Cleared first, since the branch for an ended tournament returns without looking for an
    // event. A pending prize is thus painted from the record alone.
    _event = nullptr;
    // An ended tournament comes before a running one, so the player settles the old prize first.
    if ((_record = records.EndedTournament())) {
        if (service.RankingOf(*_record).IsValid())
            return State::PendingClaim;
        std::exchange(_record, nullptr)->Rewarded = true; // without a ranking there is no prize
    }
    // The level is checked separately below, so a player who is too low gets a locked card instead
    // of none. The end is stored before that check, which lets the locked card count down too.
    if ((_event = events.RunningEvent<TournamentEventModel>(false))) {
        _end = _event->EndTimestamp;
        if (!IsEventUnlocked())
            return State::LockedByLevel;
        // Reached after the level check, so a locked tournament stays undiscovered and is still
        // news once the player reaches the level.
        _record = records.GetPlayerEventModel(*_event);
        _record->Discovered = true;
        return State::Active;
    }
    if ((_record = records.RunningTournament())) { // the login that would announce it has failed
        _end = _record->EndTimestamp;
        return State::Active;
    }
    // Nothing runs, so the countdown goes to the start of the next tournament. Without a look for
    // its configuration there is nothing to paint, and the card stays hidden.
    const auto next = service.GetFirstActivePreview();
    if (next && (_event = events.GetEventModelFromType(next->UiConfig))) {
        _end = next->StartTimestamp;
        return State::Preview;
    }
    return State::Inactive;
}

bool TournamentEventCardController::IsEventUnlocked() const { return Service<EventsModel>().CheckPlayerLevel(); }

std::int64_t TournamentEventCardController::TimeLeft() const {
    /// The server has a moment to let the player in.
    constexpr std::int64_t kExtraPreviewSeconds = 4;
    // These two states leave _end as an earlier refresh set it, so it must not be read for them.
    if (_state == State::PendingClaim || _state == State::Inactive)
        return 0;
    // With a start at 1000 and the clock at 990, a preview shows 14 seconds and a running
    // tournament that ends at 1000 shows 10.
    return _end - DateUtils::NowServerTimestamp() + (_state == State::Preview ? kExtraPreviewSeconds : 0);
}

// --- Its looks -------------------------------------------------------------------------------------------------------

void TournamentEventCardController::UpdateVisualState() {
    const bool isShown = _state != State::Inactive;
    Object().SetActive(isShown);
    if (!isShown)
        return;
    // In every shown state at least one of the two is set: the record when active or pending, the
    // event when locked or in preview. The record wins when both are there, and the same choice is
    // made for the title and the tint.
    const std::string background = _record ? _record->EventCardBg : _event->EventCardBg;
    const std::string title = _state == State::PendingClaim ? "tournament_over_title"
                              : _record                     ? _record->RibbonText
                                                            : _event->RibbonText;
    _backgroundTitle->Init(background.empty() ? "event_tournament_default_bg" : background, title, HasAlert());
    for (const Ref<Graphic>& part : _tinted)
        part->SetTint(_record ? _record->ColorElements : _event->ColorElements);
    // Hidden at zero or below, as for a pending prize, so the counter is never set up with a
    // duration that has run out.
    _countdown->Object().SetActive(TimeLeft() > 0);
    if (TimeLeft() > 0)
        _countdown->SetUpWithDuration(TimeLeft(), true, CounterComponent::DisplayType::SHORT);
    // Must come before SetRanking, which reads the button's state to decide whether there is a
    // rank to show. Both states that activate it have a record.
    _openButton->SetActive(_state == State::Active || _state == State::PendingClaim);
    SetBubble();
    SetRanking();
}

void TournamentEventCardController::SetBubble() {
    const bool isLocked = _state == State::LockedByLevel;
    _bubble->SetActive(isLocked || _state == State::Preview);
    _bubbleLock->SetActive(isLocked);
    if (isLocked)
        _bubbleText->SetLocalizedTextKey(
            LocalizeTextKey("tournament_locked")
                .AddParamText(std::to_string(Service<EventsModel>().MinimumLevelForEvents())));
    else if (_state == State::Preview)
        _bubbleText->SetTextKey(_event->PreviewPopupDescriptionTid);
}

void TournamentEventCardController::SetRanking() {
    // Hidden until ShowRank finds a row for the player, so a refresh can't leave an old rank
    // standing.
    _rank->Object().SetActive(false);
    _rankTitle->Object().SetActive(_openButton->IsActive());
    if (!_openButton->IsActive())
        return;
    const EventsRankingData ranking = Service<TournamentService>().RankingOf(*_record);
    if (_state == State::PendingClaim) {
        // RewardOf gives no reward for a place or score that earns none. The button then offers
        // the results instead of a prize.
        const bool hasPrize =
            _record->Prizes(Service<EventsModel>()).RewardOf(ranking.PlayerPosition, ranking.PlayerPoints());
        _buttonText->SetTextKey(hasPrize ? "tournament_prize_button" : "tournament_results_button");
        _rankTitle->SetTextKey("rank_final_title");
        ShowRank(ranking);
        return;
    }
    _buttonText->SetTextKey("rankings_button");
    // Without an event no ranking is requested below, so the title would say "loading" for good.
    // It names the current rank at once instead.
    _rankTitle->SetTextKey(_event ? "rank_loading_title" : "rank_current_title");
    // Shows the ranking that is already known while the new one is on its way.
    ShowRank(ranking);
    if (_event)
        LoadRanking().Forget();
}

Task<> TournamentEventCardController::LoadRanking() {
    const ErrorPtr error = co_await Service<TournamentService>().LoadRanking();
    if (Object().IsActiveInHierarchy()) // else the player is in another event by now
        _errors.OnError(error);
    // The state is read again after the wait, because a refresh may have changed it and the record
    // may be gone. A failed request still gets here and shows the last known ranking.
    if (_state == State::Active)
        ShowRank(Service<TournamentService>().RankingOf(*_record));
}

void TournamentEventCardController::ShowRank(const EventsRankingData& ranking) {
    if (!ranking.IsValid())
        return;
    // Replaces the loading title now that there is a row. A pending prize keeps its title for the
    // final rank.
    if (_state == State::Active)
        _rankTitle->SetTextKey("rank_current_title");
    _rank->Object().SetActive(true);
    _rank->SetData(*ranking.PlayerRow(), true, _record->Prizes(Service<EventsModel>()), _record->EventBigIcon);
}

void TournamentEventCardController::ClickCardAction() {
    if (IsSessionOffline())
        return ConfirmationPopupController::SpawnPopup([](ConfirmationPopupController& popup) {
            popup.SetOfflineWithRestartContent(GameRestartTrackingSource::EVENT_POPUP);
        });
    PushAlone(EventsRankingController::kTemplate, Bind(this, [this](UIScreen& ranking) {
                  ranking.Hidden.Add(Bind(this, [this](UIScreen&) { Refresh(); })); // it may have paid the prize
              }));
}

void TournamentEventCardController::VisitFields(FieldVisitor& fields) {
    BaseEventCardController::VisitFields(fields);
    fields.Required("openButton", _openButton);
    fields.Required("buttonText", _buttonText);
    fields.Required("bubble", _bubble);
    fields.Required("bubbleLock", _bubbleLock);
    fields.Required("bubbleText", _bubbleText);
    fields.Required("rankTitle", _rankTitle);
    fields.Required("rank", _rank);
    fields.Field("tinted", _tinted);
}

// --- Who makes it ----------------------------------------------------------------------------------------------------

void TournamentCardProvider::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_service);
    injector.Required(_events);
    injector.Required(_records);
    injector.Initializer<&TournamentCardProvider::OnDependencyReady>(this);
}

void TournamentCardProvider::OnDependencyReady() {
    // The service signals this when a tournament is announced, joined or settled through the
    // inbox, and the page hears of it as a change of schedule.
    _service->OnTournamentsChanged.Add([this] { OnScheduleStarted(); });
}

std::shared_ptr<const TournamentEventModel> TournamentCardProvider::UndiscoveredTournament() const {
    // A tournament without a record counts as undiscovered, just like one whose record isn't
    // marked yet. When none runs, the result is null as well.
    auto running = _events->RunningEvent<TournamentEventModel>();
    const auto record = running ? _records->FindTournament(running->EventId) : nullptr;
    return record && record->Discovered ? nullptr : running;
}

bool TournamentCardProvider::HasEventCardAlert() const {
    const auto ended = _records->EndedTournament();
    // An ended tournament without a valid ranking raises no alert, in line with ComputeState,
    // which writes it off without a prize.
    return (ended && _service->RankingOf(*ended).IsValid()) || UndiscoveredTournament() || _news.AreDue();
}

int TournamentCardProvider::EventCardUnlockLevel() const { return _events->MinimumLevelForEvents(); }

BaseEventCardController* TournamentCardProvider::InstantiateEventCard(SceneObject& parent) {
    // Has to be asked before Show below, whose refresh marks the tournament as discovered. Asked
    // afterwards, the answer would be no and the news would not begin.
    if (UndiscoveredTournament())
        _news.Begin();
    auto* card = Resources::Require<Template>(TournamentEventCardController::kTemplate)
                     ->Instantiate(&parent)
                     .Get<TournamentEventCardController>();
    card->Show(_news.ShineOn(parent));
    return card;
}

void TournamentCardProvider::ShowNewEventPopup() {
    // To be called only while IsNewEventPopupAvailable() is true, because the tournament is used
    // without a check. It is marked before the popup opens, so the popup isn't offered for it
    // again.
    _records->GetPlayerEventModel(*UndiscoveredTournament())->Discovered = true;
    _news.Begin();
    PushPopup(TournamentEventIntroPopupController::kTemplate);
}

} // namespace Lexmoor
