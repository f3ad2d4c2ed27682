/*
 * Shows a tournament's ranking and settles it when the tournament is over. On start the screen
 * picks an ended tournament first, then a running one, then the last known ranking. All three
 * paths meet in FillInfo, which takes the newest valid ranking, fills list, texts and buttons, and
 * in the Finished state pays the prize or settles without one. The state therefore has to be right
 * before FillInfo is called; the countdown and the loading routines both depend on it.
 */
#include "game/events/tournament/EventsRankingController.h"

#include "game/contracts/Session.h"
#include "game/events/model/EventsModel.h"
#include "game/events/model/PlayerEventsModel.h"
#include "game/events/tournament/TournamentService.h"
#include "game/hud/TopBarView.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/rewards/granting/RewardsAnimationConfig.h"
#include "game/tracking/Categories.h"
#include "game/tracking/SmallTrackers.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/ConfirmationVariants.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/ResourceDisplay.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

constexpr int kRowsAbove = 2;

/// Of the first three places; else none.
std::shared_ptr<Sprite> DecorationOf(const std::string& kind, const RankingUserData& row) {
    // For "medal" and position 1 this loads "social/art/medal1".
    return row.IsTopPosition() ? Resources::Load<Sprite>("social/art/" + kind + std::to_string(row.Position)) : nullptr;
}

} // namespace

// A null error leaves the flag untouched, because the exchange is reached just for a real one.
// Later errors are dropped silently, which keeps the regular refresh from raising a popup at each
// failed load.
void EventsRankingErrors::OnError(const ErrorPtr& error) {
    if (error && !std::exchange(_hasShown, true))
        NiceErrorPopupController::SpawnPopup([error](NiceErrorPopupController& popup) { popup.Init(*error, {}); });
}

// --- A row -----------------------------------------------------------------------------------------------------------

void EventsRankingCellController::SetData(const RankingUserData& row, bool isPlayer, const EventRewardsModel& rewards,
                                          const std::string& pointsIcon) {
    RankingListCell::SetData(row, isPlayer);
    if (!pointsIcon.empty())
        TextureLoadManager::LoadTexture(pointsIcon, *_pointsIcon);
    const auto* prize = rewards.RewardOf(row.Position, row.Points);
    const size_t count = prize ? prize->Rewards.size() : 0;
    // The prize may be null, so it is dereferenced just for a slot that is shown. Rewards and
    // visuals are read at the same index and need matching entries.
    const auto show = [prize](const RewardSlot& slot, bool isShown, size_t index) {
        slot.Show(isShown ? &prize->Rewards[index] : nullptr, isShown ? prize->RewardVisuals[index] : "");
    };
    // Of two rewards, the second is the one that few win.
    show(_mainReward, count > 0, count > 1 ? 1 : 0);
    // With one reward the main slot takes index 0 and this one is hidden; with two, the main slot
    // takes index 1 and this one index 0.
    show(_secondaryReward, count > 1, 0);
}

// A slot has room for one resource, so of a pool with several the largest amount is shown. A
// visual replaces the resource's own picture, but the text still states the resource and its
// amount.
void EventsRankingCellController::RewardSlot::Show(const ResourcePool* reward, const std::string& visual) const {
    Container->SetActive(reward != nullptr);
    if (!reward)
        return;
    const auto [name, amount] = reward->MaxPair();
    const ResourceType type = LXResourcesUtils::ResourceNameToType(name);
    LXResourcesUtils::ShowResourceInImage(*Picture, name, !visual.empty()); // a figure would cover the picture
    if (!visual.empty())
        TextureLoadManager::LoadTexture(visual, *Picture);
    Locale::TextLabelExtensions::Set(*Amount, LXResourcesUtils::ResourceText(type, name, amount));
}

void EventsRankingCellController::RewardSlot::VisitFields(FieldVisitor& fields) {
    fields.Required("container", Container);
    fields.Required("picture", Picture);
    fields.Required("amount", Amount);
}

void EventsRankingCellController::VisitFields(FieldVisitor& fields) {
    fields.Required("pointsIcon", _pointsIcon);
    fields.Field("mainReward", _mainReward);
    fields.Field("secondaryReward", _secondaryReward);
    RankingListCell::VisitFields(fields);
}

// --- The list --------------------------------------------------------------------------------------------------------

void EventsRankingListController::SetData(const EventsRankingData& ranking, const EventRewardsModel& rewards,
                                          const std::string& pointsIcon) {
    constexpr double kReadingSeconds = 1;
    // Fill reads these three members, so they are set before Reset announces the new row count.
    _ranking = ranking;
    // Just the address is kept: the rewards must live as long as the list may fill rows from them.
    _rewards = &rewards;
    _pointsIcon = pointsIcon;
    Reset(static_cast<int>(_ranking.Players.size()));
    // Position 10 is index 9, so the target is index 7 and two rows stay above the player.
    // Positions up to 3, and a missing position of 0, give no positive target and no scrolling.
    const int target = _ranking.PlayerPosition - 1 - kRowsAbove;
    // The list counts as being read while it moves and for a second after a drag. Unscaled time
    // keeps that second real when game time is slowed or paused. The initial -1 lets the first
    // call scroll without any drag before it.
    if (target > 0 && !IsMoving() && Clock::Current().UnscaledTime() - _lastDragEnd > kReadingSeconds)
        ScrollTo(target, 0.5f);
}

void EventsRankingListController::OnEndDrag(PointerData& pointer) {
    RecyclingList::OnEndDrag(pointer);
    _lastDragEnd = Clock::Current().UnscaledTime();
}

// The index has to lie within the ranking last given to SetData. The player's row is recognised by
// its position, not by name.
void EventsRankingListController::Fill(SceneObject& row, int index) {
    const RankingUserData& data = _ranking.Players[static_cast<size_t>(index)];
    row.Get<EventsRankingCellController>()->SetData(data, data.Position == _ranking.PlayerPosition, *_rewards,
                                                    _pointsIcon);
}

// --- The screen ------------------------------------------------------------------------------------------------------

void EventsRankingController::OnStart() {
    auto& records = Service<PlayerEventsModel>();
    const auto running = Service<EventsModel>().RunningEvent<TournamentEventModel>();
    // An ended tournament goes before a running one, so that its prize is settled before the next
    // ranking is shown.
    if ((_tournament = records.EndedTournament()))
        ShowEnded();
    else if (running)
        ShowRunning(*running);
    else
        StartRoutine(ShowLastRanking());
    // This stays after the branches: ShowEnded and ShowRunning put the ranking into _ranking on
    // their way. Without a valid one, -1 is tracked.
    Service<EventsTrackingManager>().TrackEventsRankingOpen(_ranking.IsValid() ? _ranking.PlayerPosition : -1);
}

void EventsRankingController::ShowRunning(const TournamentEventModel& event) {
    _tournament = Service<PlayerEventsModel>().GetPlayerEventModel(event);
    // Set before FillInfo, which takes title and buttons from the state.
    _state = EventState::Running;
    TextureLoadManager::LoadTexture(event.EventBackgroundPlaying, *_background);
    _playLevelText->SetLocalizedTextKey(
        LocalizeTextKey("campaign_language_level").AddParamText(Service<PlayerModel>().CurrentLevelLabel()));
    // The new state also ends RefreshRegularly at its next check, which leaves the last load and
    // the settling to EndWithEvent.
    _countdown->OnTimeEnded.Add(Bind(this, [this] {
        _state = EventState::Finished; // what is still being loaded comes too late
        _timeLeft->SetActive(false);
        StartRoutine(EndWithEvent());
    }));
    _countdown->SetUp(static_cast<double>(event.EndTimestamp), true, CounterComponent::DisplayType::SHORT);
    FillInfo();
    StartRoutine(RefreshRegularly());
}

// A ranking younger than the period is not loaded again at once: with a period of 60 and an update
// 20 seconds ago, the first load comes after another 60 seconds. With no valid ranking it starts
// right away.
Routine EventsRankingController::RefreshRegularly() {
    const std::int64_t period = Service<EventsModel>().RankingRefreshTime();
    if (_ranking.IsValid() && Service<TournamentService>().SecondsSinceLastRankingDataUpdate() < period)
        co_await Seconds(static_cast<double>(period));
    while (_state == EventState::Running) {
        co_await Load();
        // The time can run out during the load. FillInfo would then find the Finished state and
        // settle here, while EndWithEvent is still fetching the final ranking.
        if (_state != EventState::Running)
            co_return;
        FillInfo();
        // At least one second passes between loads, even if the configured period is 0.
        co_await Seconds(static_cast<double>(std::max<std::int64_t>(period, 1)));
    }
}

/// Without a tournament: whatever ranking there is.
Routine EventsRankingController::ShowLastRanking() {
    // The state stays at its initial RewardGiven on this path, so FillInfo shows the ranking under
    // the title of a finished tournament and neither pays nor settles anything.
    const auto& tournaments = Service<TournamentService>();
    TextureLoadManager::LoadTexture("event_tournament_default_bg", *_background);
    _tournament = std::make_shared<PlayerEventTournamentModel>();
    // The blank record borrows the id of the service's ranking, as RankingOf looks the ranking up
    // by record.
    _tournament->EventId = tournaments.Ranking().TournamentId;
    FillInfo();
    if (IsSessionOffline() || (_ranking.IsValid() && tournaments.SecondsSinceLastRankingDataUpdate() <
                                                         Service<EventsModel>().RankingRefreshTime()))
        co_return;
    co_await Load();
    // The load may have brought the ranking of another tournament, so the id is taken again before
    // the lookup.
    _tournament->EventId = tournaments.Ranking().TournamentId;
    FillInfo();
}

/// One that fails leaves what is shown.
Routine EventsRankingController::Load() { _errors.OnError(co_await Service<TournamentService>().LoadRanking()); }

// The result of the load isn't checked here: after a failure ShowEnded goes on with the ranking
// that is at hand.
Routine EventsRankingController::EndWithEvent() {
    co_await Load();
    ShowEnded();
}

// Needs _tournament to be set, and settles through FillInfo before it returns.
void EventsRankingController::ShowEnded() {
    _state = EventState::Finished;
    TextureLoadManager::LoadTexture(_tournament->RankingBackgroundFinished, *_background);
    FillInfo();
}

void EventsRankingController::FillInfo() {
    // An invalid ranking doesn't replace the copy held here, so the list keeps its rows after the
    // service has given its ranking up.
    if (auto ranking = Service<TournamentService>().RankingOf(*_tournament); ranking.IsValid())
        _ranking = std::move(ranking);
    _title->SetTextKey(_state == EventState::Running ? _tournament->RibbonText : "tournament_over_title");
    _timeLeft->SetActive(_state == EventState::Running);
    const EventRewardsModel& rewards = _tournament->Prizes(Service<EventsModel>());
    const bool hasReward = rewards.RewardOf(_ranking.PlayerPosition, _ranking.PlayerPoints());
    _position->SetText(_ranking.IsValid() ? "#" + std::to_string(_ranking.PlayerPosition) : "");
    _list->SetData(_ranking, rewards, _tournament->EventBigIcon);
    // Comes before the claim, while the state is still Finished; the buttons are chosen from that
    // state together with the prize.
    SetButtons(hasReward);
    if (_state != EventState::Finished)
        return;
    if (hasReward)
        ClaimReward();
    else
        Service<TournamentService>().Settle(*_tournament, {});
}

// A running tournament shows play, info and close. A finished one with a prize shows just close;
// without a prize it shows the ended notice and continue, and close is hidden.
void EventsRankingController::SetButtons(bool hasReward) {
    const bool isFinished = _state == EventState::Finished;
    _eventEnded->SetActive(isFinished && !hasReward);
    _continueButton->SetActive(isFinished && !hasReward);
    _playLevelButton->SetActive(_state == EventState::Running);
    _infoButton->SetActive(_state == EventState::Running);
    _closeButton->SetActive(!isFinished || hasReward);
}

// Reached from FillInfo when the player's place and points have earned a prize, which is why row
// and prize are dereferenced without a check.
void EventsRankingController::ClaimReward() {
    const RankingUserData row = *_ranking.PlayerRow();
    const auto& prize = *_tournament->Prizes(Service<EventsModel>()).RewardOf(row.Position, row.Points);
    const AttrList boxes = Service<ConfigModel>().GetGlobal<AttrList>("tournament_rewards_visual_ids");
    // First place takes box 2 whatever it wins; other places take box 1 for more than one reward
    // and box 0 for a single one.
    const int box = row.Position == 1 ? 2 : prize.Rewards.size() > 1 ? 1 : 0;
    // Read before Settle, which takes the ranking from the service. This place goes to tracking,
    // while the animation shows the one in the row.
    const int position = Service<TournamentService>().PositionAmongPlayers();
    // Leaving Finished before anything is given keeps a later FillInfo from paying a second time.
    _state = EventState::RewardGiven;

    RewardsAnimationConfig config(prize.Total(), boxes.Get<std::string>(box), Tracking::CategoryEvent,
                                  position > 0 ? std::to_string(position) : "");
    config.TidTitle = config.TidDescription = "";
    config.TournamentRankingData = {.UserData = row.Player,
                                    .Position = row.Position,
                                    .PositionIcon = DecorationOf("medal", row),
                                    .PositionFrame = DecorationOf("frame", row)};
    Service<IRewardsAnimationManager>().GiveReward(config);
    Service<EventsTrackingManager>().TrackEventsPriceCollected(position);
    Service<TournamentService>().Settle(*_tournament, *config.ResourcesToGive);
}

// --- Its buttons -----------------------------------------------------------------------------------------------------

void EventsRankingController::CloseScreen() {
    // While close is hidden, after an end without a prize, a request to close the screen is
    // ignored and the player has to take the continue button.
    if (_closeButton->IsActive())
        Close();
}

void EventsRankingController::Close() {
    Audio::Play("btn_close");
    PopScreen(*this);
}

void EventsRankingController::PlayLevel() {
    SagaMapPage::PlayNextLevel(Bind<&EventsRankingController::Close>(this), [] { Audio::Play("btn_close"); });
}

void EventsRankingController::OnInfoPressed() {
    Audio::Play("btn_main");
    PushPopup<ITournamentTutorialPopup>("Tutorials/PopupTutorialTournamentVariant",
                                        [](ITournamentTutorialPopup& popup) { popup.Init(); });
}

void EventsRankingButtonController::OnStart() {
    Button& button = *Get<Button>();
    // Handlers added earlier are dropped, so a click does nothing besides opening the ranking.
    button.clicked.RemoveAll();
    button.clicked.Add([] {
        Audio::Play("btn_main");
        PushAlone(EventsRankingController::kTemplate);
    });
}

// The popup has no close button, so the player leaves by confirming, and that closes the ranking
// screen too.
void EventsRankingController::DisplayFinalMessage() {
    ConfirmationPopupController::SpawnPopup(Bind(this, [this](ConfirmationPopupController& popup) {
        popup.SetTitleAndDescription("event_end_title", "event_end_desc")
            .SetConfirmationCallback(Bind<&EventsRankingController::Close>(this), "event_end_final")
            .HideCloseButton();
    }));
}

void EventsRankingController::VisitFields(FieldVisitor& fields) {
    fields.Required("list", _list);
    fields.Required("background", _background);
    fields.Required("title", _title);
    fields.Required("position", _position);
    fields.Required("timeLeft", _timeLeft);
    fields.Required("countdown", _countdown);
    fields.Required("eventEnded", _eventEnded);
    fields.Required("continueButton", _continueButton);
    fields.Required("playLevelButton", _playLevelButton);
    fields.Required("playLevelText", _playLevelText);
    fields.Required("infoButton", _infoButton);
    fields.Required("closeButton", _closeButton);
    fields.Operation<&EventsRankingController::Close>("Close", this);
    fields.Operation<&EventsRankingController::PlayLevel>("PlayLevel", this);
    fields.Operation<&EventsRankingController::OnInfoPressed>("OnInfoPressed", this);
    fields.Operation<&EventsRankingController::DisplayFinalMessage>("DisplayFinalMessage", this);
}

} // namespace Lexmoor
