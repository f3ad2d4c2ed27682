/*
 * Decides which card an event shows on the events screen, opens its main popup and fills the
 * card's view. Schedule events and feature calls lead to UpdateCardState, which picks a state from
 * the run, the lock and what is left to collect. SetState then looks up the row for that state in
 * the configured card set and passes the built card to the newest view, if there is one. Opening
 * the popup or showing the card of a running, unlocked event marks the run as seen, which delays
 * the next automatic opening.
 */
#include "game/features/core/EventFeature.h"

#include "game/contracts/store/Offers.h"
#include "game/model/dates/DateUtils.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/loading/UiAsset.h"
#include "game/ui/parts/ColorParser.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/ui/screens/UIScreen.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {
namespace {

// The name of a set is also its key in the feature's table. The prefix keeps a name such as
// "globals" from being read as a list of cards.
constexpr std::string_view kCardSet = "cards_";

FeatureCardState StateOf(const AttrDic& row) {
    return EnumUtils::FromDescription<FeatureCardState>(row.GetValue("id").ToString());
}

} // namespace

EventFeature::EventFeature() {
    for (auto* next : {&Schedule.ScheduleIncoming, &Schedule.SchedulePreviewStarted})
        next->Add([this](const FeatureSchedule&) {
            PreDownloadCards();
            UpdateCardState(); // what the last run has left is still to be collected
        });
    Schedule.ScheduleStarted.Add([this](const FeatureSchedule&, std::int32_t) {
        _news.Begin();
        OnScheduleStarted();
        PreDownloadCards();
        UpdateCardState();
    });
    // Goes straight to the inactive state, without asking whether a run is on as UpdateCardState
    // does.
    Schedule.ScheduleFinished.Add([this] { SetInactiveState(); });
    Schedule.CheckPendingRewardsInLastSchedule.Add([this](const FeatureSchedule&) { UpdateCardState(); });
}

// The table is stored before the base class gets it, so a schedule event raised from there would
// already find its cards in the new table.
void EventFeature::SetConfig(const AttrDic& featureConfig, const AttrDic& globals) {
    _featureConfig = featureConfig;
    _tutorial = FeatureTutorial(TutorialTemplate());
    _tutorial.SetConfig(featureConfig, Assets());
    ScheduledFeature::SetConfig(featureConfig, globals);
}

std::optional<FeatureRepetitionData> EventFeature::RepetitionData() const {
    return FeatureRepetitionData::Find(_featureConfig, RepetitionConfigId());
}

// --- The main popup --------------------------------------------------------------------------------------------------

void EventFeature::SeeRun() {
    if (IsRewardToCollect() && !Schedule.IsScheduleRunning())
        return; // what the last run has left says nothing of the next one
    LastTutorialHashId = Schedule.CurrentScheduleHashId();
    LastAutoShowTimestamp = DateUtils::NowLocalTimestamp() + TimeToAutoShow();
}

void EventFeature::OpenMainPopup(const std::string& source) {
    // The flag is set before anything opens and is saved with the player's data, so only one
    // opening counts as the first, whatever the run.
    const bool isFirst = !std::exchange(ShowedTutorial, true);
    SeeRun();
    OpenMainPopupImpl(isFirst);
    PopupOpen(source);
    // A first opening always counts as an introduction; a later one only if it brings a prize. In
    // both cases the offer event waits for EndIntroduction, otherwise it goes out right here.
    _isIntroducing = isFirst || OpensWithPrize();
    if (!_isIntroducing)
        Service<IOfferPopupSpotManager>().OnOpenEvent({});
}

// Hiding the tutorial ends the introduction. When it was opened from the card's info button and
// nothing is being introduced, that has no effect.
void EventFeature::ShowTutorial(ScreenCallback onCreated) {
    SpawnTutorial([this, onCreated](UIScreen& popup) {
        popup.Hidden.Add([this](UIScreen&) { EndIntroduction(); });
        onCreated(popup);
    });
}

void EventFeature::EndIntroduction() {
    // Clearing the flag while reading it lets the offer event go out once per introduction, even
    // if both the tutorial and the prize report their end.
    if (std::exchange(_isIntroducing, false))
        Service<IOfferPopupSpotManager>().OnOpenEvent({});
}

// A run that hasn't been seen qualifies at once. A seen one has to wait: with a TimeToAutoShow of
// 3600, a popup opened at 10:00 may come by itself again from 11:00, and with 0 there is no wait.
bool EventFeature::IsNewEventPopupAvailable() const {
    return IsUnlocked() && Schedule.IsScheduleRunning() &&
           (LastTutorialHashId != Schedule.CurrentScheduleHashId() ||
            DateUtils::NowLocalTimestamp() >= LastAutoShowTimestamp);
}

void EventFeature::ShowNewEventPopup() {
    // Leaving here doesn't mark the run as seen, so the popup stays available for a later attempt.
    if (!AreAllAssetsDownloaded())
        return;
    _news.Begin();
    OpenMainPopup("auto_open_new_event");
}

// --- The card --------------------------------------------------------------------------------------------------------

bool EventFeature::HasEventCardAlert() const {
    // Asks IsUnlockedCustom and not IsUnlocked, so a player below the minimum level can still be
    // alerted to news.
    return IsActive() && IsUnlockedCustom() && (IsRewardToCollect() || _news.AreDue());
}

// A missing or badly named set is logged and gives an empty list. CardOf then finds nothing, and
// SetState falls back to Finished.
std::vector<AttrDic> EventFeature::ActiveFeatureCards() const {
    std::vector<AttrDic> cards;
    const std::string set = CardConfig();
    if (set.empty())
        Log::e("Requesting ActiveFeatureCards for " + ConfigTableName() + " without config");
    else if (const auto rows = set.starts_with(kCardSet) ? _featureConfig.TryGet(set) : std::nullopt)
        for (const Attr& row : rows->AsList())
            cards.push_back(row.AsDic());
    else
        Log::e(ConfigTableName() + " has no cards '" + set + "'");
    return cards;
}

// Requests the pictures of all rows, not just of the current state, so that a later change of
// state can find them already there.
void EventFeature::PreDownloadCards() {
    for (const AttrDic& row : ActiveFeatureCards()) {
        Assets().DownloadPngAsyncRequestAndForget(row.GetValue("icon").ToString());
        for (const std::string& picture : CardPictures(row))
            Assets().DownloadPngAsyncRequestAndForget(picture);
    }
}

// The first row with the state wins; further rows with the same id are ignored. Empty when no row
// has it.
std::optional<EventCard> EventFeature::CardOf(FeatureCardState state) const {
    for (const AttrDic& row : ActiveFeatureCards()) {
        if (StateOf(row) != state)
            continue;
        const auto text = [&row](const char* key) { return row.GetValue(key).ToString(); };
        EventCard card;
        card.CardState = state;
        // An absolute time on the server's clock, the same clock that the view's TimeLeft
        // subtracts. With 90 seconds remaining, it is now plus 90.
        card.EndTimestamp = DateUtils::NowServerTimestamp() + Schedule.RemainingActiveScheduleSeconds();
        card.IconAsset = text("icon");
        card.CardAsset = CardBackground();
        card.LevelUnlock = EventCardUnlockLevel();
        card.Title = text("title_text");
        card.Description = text("description_text");
        card.Button = text("button_text");
        // Has to come before the timer's background, whose call takes the text colour as an
        // argument.
        ColorParser::DeserializeColor(row["text_color"], card.TextColor);
        ColorParser::DeserializeColor(row["timer_background_color"], card.TextColor, card.TimerBackgroundColor);
        card.Layout = row;
        // Comes last, so that a feature can replace what the row has set.
        FillCard(card);
        return card;
    }
    return {};
}

// A reward goes before completion: an event with all done and something still to collect shows
// Collect.
FeatureCardState EventFeature::ActiveState() const {
    if (IsRewardToCollect())
        return FeatureCardState::Collect;
    return Completed() ? FeatureCardState::MilestonesAchieved : FeatureCardState::Running;
}

// During a run, a locked feature shows UnlockAt whatever its progress, since ActiveState is asked
// only once it is unlocked.
void EventFeature::UpdateCardState() {
    if (!Schedule.IsScheduleRunning())
        SetInactiveState();
    else
        SetState(IsUnlocked() ? ActiveState() : FeatureCardState::UnlockAt);
}

void EventFeature::SetInactiveState() {
    using enum FeatureCardState;
    // There may be no such run, and this method runs again at every update outside a run, hence
    // both checks.
    const auto takeRun = [this](const FeatureSchedule* run) {
        if (run && !HasTaken(*run))
            TakeRun(*run);
    };
    // The progress is the last run's. Nothing shows the next one before its preview, which waits for what is left.
    takeRun(Schedule.LastSchedule());
    // Asked after the last run has been taken. Something to collect keeps the previewed run from
    // being taken, and also hides the preview behind CollectInactive.
    const bool isToCollect = IsRewardToCollect(), isInPreview = Schedule.IsScheduleInPreview();
    if (isInPreview && !isToCollect && !IsStillPlayed())
        takeRun(Schedule.CurrentSchedule());
    SetState(isToCollect ? CollectInactive : isInPreview ? Preview : Finished);
}

void EventFeature::SetState(FeatureCardState state) {
    using enum FeatureCardState;
    // These states invite the player into the event or announce it, so they need its assets.
    // States about a reward, a lock or completion stay as they are.
    if ((state == ComingSoon || state == Preview || state == Running) && !AreAllAssetsDownloaded())
        state = Offline;
    // Finished means no card at all. Any other state without a row is logged and becomes Finished,
    // so Running without its assets ends there too if the set has no row for Offline.
    const auto card = state == Finished ? std::nullopt : CardOf(state);
    if (!card && state != Finished) {
        Log::e("Feature " + ConfigTableName() + " does not have card state " + EnumName(state));
        state = Finished;
    }
    _cardState = state;
    // The card is a local of this method, so the pointer holds only during the call; null stands
    // for no card.
    if (_card)
        _card->UpdateState(card ? &*card : nullptr);
}

BaseEventCardController* EventFeature::InstantiateEventCard(SceneObject& parent) {
    // A feature locked only by the player's level passes and gets a card in the UnlockAt state.
    if (!IsUnlockedCustom())
        return nullptr;
    // A locked event isn't marked as seen, so its popup can still open by itself after the unlock.
    if (Schedule.IsScheduleRunning() && IsUnlocked())
        SeeRun();
    auto* card = Resources::Require<Template>(CardTemplate())->Instantiate(&parent).Get<StandardEventCardController>();
    // The view reads its feature without checking for null, so it must be set before
    // UpdateCardState sends the first card. That call reaches this view only because _card is
    // assigned before it.
    card->SetFeature(*this, _news.ShineOn(parent));
    card->OnClickCardButton.Add([this] { OnPressCard(); });
    _card = card;
    UpdateCardState();
    return card;
}

void EventFeature::OnPressCard() {
    OpenMainPopup("event_screen");
    Audio::Play("btn_main");
}

// --- The card's view -------------------------------------------------------------------------------------------------

void StandardEventCardController::SetFeature(EventFeature& feature, bool isNew) {
    _feature = &feature;
    _isNew = isNew;
}

// False while at least one second of preview is left, even though the feature is switched on.
bool StandardEventCardController::IsEventActive() const {
    return _feature->IsActive() && _feature->Schedule.RemainingSchedulePreviewSeconds() < 1;
}

// _isNew keeps the value from the view's creation, while the state follows the card.
bool StandardEventCardController::HasAlert() const {
    using enum FeatureCardState;
    return Card().CardState == Collect || Card().CardState == CollectInactive || _isNew;
}

// Goes below zero once the end has passed.
std::int64_t StandardEventCardController::TimeLeft() const {
    return Card().EndTimestamp - DateUtils::NowServerTimestamp();
}

void StandardEventCardController::Init(const EventCard& card) {
    BaseEventCardController::Init(card);
    const auto text = [&card](const char* key) {
        // The colour of the card's row replaces the one in the text's own layout. Without a layout
        // the result is empty.
        auto asset = TextUiAsset::GetAsset(card.Layout, key);
        if (asset)
            asset->Color = card.TextColor;
        return asset;
    };
    _timer->Init(UiAsset::GetAsset(card.Layout, "countdown_asset"));
    _timerBackground->SetColor(card.TimerBackgroundColor);
    _titleAsset->Init(text("title_asset"));
    InitProgressBar();

    _descriptionAsset->Init(text("description_asset"));
    LocalizeTextKey description(card.Description);
    // Only this state's text gets a parameter, the level at which the event unlocks.
    if (card.CardState == FeatureCardState::UnlockAt)
        description.AddParamText(std::to_string(card.LevelUnlock));
    _description->SetLocalizedTextKey(description);

    _buttonAsset->Init(UiAsset::GetAsset(card.Layout, "button_asset"));
    _buttonText->SetTextKey(card.Button);
    // Without a layout in the row no icon is set up, even if the card names a picture.
    const auto icon = UiAsset::GetAsset(card.Layout, "icon_asset");
    _icon->Init(icon ? std::optional(DownloadableUiAsset(card.IconAsset, *icon)) : std::nullopt);
    _infoButton->Init(UiAsset::GetAsset(card.Layout, "info_asset"));
}

void StandardEventCardController::InitProgressBar() {
    const EventCard& card = Card();
    const auto bar = UiAsset::GetAsset(card.Layout, "progress_bar_asset");
    _progressBarAsset->Init(bar);
    const auto show = [&](DownloadableUiAssetController& icon, const char* key, const std::string& picture) {
        // Both icons belong to the bar: without "progress_bar_asset" they get nothing, even when
        // the row has layouts for them.
        const auto asset = bar ? UiAsset::GetAsset(card.Layout, key) : std::nullopt;
        icon.Init(asset ? std::optional(DownloadableUiAsset(picture, *asset)) : std::nullopt);
    };
    show(*_rewardIcon, "reward_asset", card.ProgressBarReward);
    show(*_collectableIcon, "collectable_asset", card.ProgressBarCollectable);
    if (!bar)
        return;
    _progressBarBackground->SetColor(card.TextColor);
    // Progress beyond the goal is cut to a full bar: 12 of 10 shows as 10 of 10.
    _progressBar->Init(std::min(card.ProgressBarCurrentAmount, card.ProgressBarMaxAmount), card.ProgressBarMaxAmount,
                       card.ProgressBarBaseAmount);
}

void StandardEventCardController::ClickInfo() { _feature->ShowTutorial(); }

void StandardEventCardController::VisitFields(FieldVisitor& fields) {
    BaseEventCardController::VisitFields(fields);
    fields.Required("timer", _timer);
    fields.Required("timerBackground", _timerBackground);
    fields.Required("titleAsset", _titleAsset);
    fields.Required("progressBarAsset", _progressBarAsset);
    fields.Required("progressBar", _progressBar);
    fields.Required("progressBarBackground", _progressBarBackground);
    fields.Required("rewardIcon", _rewardIcon);
    fields.Required("collectableIcon", _collectableIcon);
    fields.Required("descriptionAsset", _descriptionAsset);
    fields.Required("description", _description);
    fields.Required("buttonAsset", _buttonAsset);
    fields.Required("buttonText", _buttonText);
    fields.Required("icon", _icon);
    fields.Required("infoButton", _infoButton);
    fields.Operation<&StandardEventCardController::ClickInfo>("ClickInfo", this);
}

} // namespace Lexmoor
