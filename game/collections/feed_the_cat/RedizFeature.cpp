/*
 * Runs the feeding event: it reads the table, picks the milestones of a run, stores progress,
 * grants rewards and fills the event's card. SetConfig keeps all milestones, and SetRun lets
 * SelectMilestones choose between the collection's and the usual ones. Milestones holds the points
 * and sends signals, which the constructor ties to the card, the rewards and the tracking. The
 * choice of list is remembered in _hadTilesToWin and saved with the progress, so it stays the same
 * through a run.
 */
#include "game/collections/feed_the_cat/RedizFeature.h"

#include "game/collections/feed_the_cat/RedizPopupController.h"
#include "game/cosmetics/VanityManager.h"
#include "game/model/config/TableRows.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/ResourcePool.h"
#include "game/rewards/feedback/RewardInstantPopupController.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/collections/ListExtensions.h"
#include "framework/dependency/Service.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

namespace Lexmoor {
namespace {

constexpr const char* kTrackCategory = "feed_rediz_milestone";

} // namespace

RedizFeature::RedizFeature() : CollectionTilesModifier(static_cast<const ScheduledFeature&>(*this)) {
    // A new run starts from zero, and whether there are tiles to win is decided afresh.
    Schedule.NewScheduleStarted.Add([this](const FeatureSchedule&) {
        Milestones.Clear();
        _hadTilesToWin.reset();
    });
    Milestones.MilestonesPointsUpdate.Add([this] { UpdateCardState(); });
    Milestones.MilestoneClaimed.Add(Bind<&RedizFeature::OnMilestoneClaimed>(this));
    Milestones.MilestonesReset.Add([this](int resets) {
        // Must come before the card is updated, since the first reset swaps the collection for the
        // usual milestones.
        SelectMilestones(); // a collection is played once
        UpdateCardState();
        AttrDic fields;
        fields.SetValue("reset_number", resets);
        Track("rediz.milestones_reset", fields);
    });
    PopupOpen.Add([this](const std::string& source) {
        AttrDic fields;
        fields.SetValue("source", source);
        Track("rediz.popup_open", fields);
    });
}

// --- Its table and its runs ------------------------------------------------------------------------------------------

void RedizFeature::SetConfig(const AttrDic& featureConfig, const AttrDic& globals) {
    Milestones.Repetitions = RequiredEntry(globals, "repetitions").AsList().ToList<std::string>();
    // Cleared because the costs are appended below, and a second config would otherwise add to the
    // first.
    Milestones.RepetitionsCosts.clear();
    for (const Attr& cost : globals["repetitions_costs"].AsList())
        Milestones.RepetitionsCosts.push_back(ResourcePoolParser::TryParse(cost));
    _foodBoardPercentage = RequiredEntry(globals, "food_board_percentage").AsValue().ToValue<float>();
    _foodBoardMinAmount = RequiredEntry(globals, "food_board_min_amount").AsValue().ToInt();

    _allMilestones.clear();
    ForEachRow(ConfigTableName(), featureConfig["milestones"], [this](const AttrDic& row) {
        _allMilestones.push_back({.Goal = row.GetValue("goal").ToInt(),
                                  .Id = row.GetValue("id").ToString(),
                                  .RewardVisualId = row.GetValue("reward_visual_id").ToString(),
                                  .Reward = ResourcePoolParser::Parse(row["reward"])});
    });
    // The base goes last: SetRun picks from _allMilestones, so a run that is set from there finds
    // the new table.
    EventFeature::SetConfig(featureConfig, globals);
}

void RedizFeature::SetRun(const AttrDic& row) {
    _event = RedizEvent(row);
    SelectMilestones();
}

/// Whoever owns all tiles as a run begins plays for the usual milestones.
void RedizFeature::SelectMilestones() {
    auto collection = MilestonesOf(_event.CollectionMilestoneIds);
    // The first element of the reward names the tile that counts as owned or not.
    const auto isOwned = [&looks = Service<VanityManager>()](const RedizMilestone& milestone) {
        return looks.IsUnlocked(looks.ItemOf(milestone.Reward.FirstElement().Name).get());
    };
    // An empty collection counts as fully owned, so it offers nothing to win.
    bool hasTilesToWin = !std::ranges::all_of(collection, isOwned);
    if (HasTakenLastRun()) { // else the progress is another's
        // The first answer is kept. Otherwise, winning the last tile in the middle of a run would
        // make all tiles owned and swap the list under the player's progress.
        _hadTilesToWin = _hadTilesToWin.value_or(hasTilesToWin);
        // After one reset the usual milestones apply, even if there were tiles to win at the
        // start.
        hasTilesToWin = *_hadTilesToWin && Milestones.CurrentAmountOfResetsDone == 0;
    }
    _isCollection = _event.CollectionIsActive && hasTilesToWin;
    Milestones.Milestones = _isCollection ? std::move(collection) : MilestonesOf(_event.MilestoneIds);
}

std::vector<RedizMilestone> RedizFeature::MilestonesOf(const std::vector<std::string>& ids) const {
    std::vector<RedizMilestone> milestones;
    // An id without a row in the table adds nothing, and an id listed twice adds its milestone
    // twice.
    for (const std::string& id : ids)
        std::ranges::copy_if(_allMilestones, std::back_inserter(milestones),
                             [&id](const RedizMilestone& milestone) { return milestone.Id == id; });
    // Ordered by goal, whatever order the ids had in the row.
    std::ranges::sort(milestones, {}, &RedizMilestone::Goal);
    return milestones;
}

std::vector<SkeletalAssetData> RedizFeature::RunFigures() const {
    return {_event.AnimationsAssets[0], _event.AnimationsAssets[1], _event.AnimationsAssets[2],
            _event.AnimationDefaultAsset};
}

// True if the skin id is the event's default figure or the id stored as SkipRedizCostumeId. Look
// goes by this to decide whether the active costume is laid over the event's pictures.
bool RedizFeature::WearsCostume() const {
    const std::string kid = RedizSkinId();
    return kid == _event.AnimationDefaultAsset.Json || kid == Service<VanityManager>().PlayerData.SkipRedizCostumeId;
}

RedizLook RedizFeature::Look() const {
    // Starts with the event's own set and replaces it part by part. A costume with a figure only
    // for age 1 leaves ages 0 and 2 as they are.
    RedizLook look{_event.AnimationsAssets, _event.CardCatsAssets, _event.ProgressDecorationsAsset};
    if (!WearsCostume())
        return look;
    const auto costume = Service<VanityManager>().ActiveCostumeRediz();
    // A costume without a figure or picture of its own leaves the event's.
    for (size_t age = 0; age < look.Animations.size(); ++age)
        if (const auto& figure = costume->AnimationsAssets[age]; figure && !figure->Json.empty())
            look.Animations[age] = *figure;
    if (!costume->CardCatsAssets.empty())
        look.CardCats = costume->CardCatsAssets;
    if (auto decorations = costume->ProgressDecorationsAsset.AsList().ToList<std::string>(); !decorations.empty())
        look.ProgressDecorations = std::move(decorations);
    return look;
}

// --- Progress --------------------------------------------------------------------------------------------------------

void RedizFeature::CustomParseData(const AttrDic& data) {
    Milestones.MilestonePoints = data.GetValue("last_saved_milestone_points").ToInt();
    Milestones.LastClaimedMilestoneGoal = data.GetValue("last_claimed_milestone_goal").ToInt();
    Milestones.CurrentAmountOfResetsDone = std::max(data.GetValue("last_amount_of_resets").ToInt(), 0);
    // A missing entry means undecided, which is not the same as false: SelectMilestones then works
    // out the answer itself.
    _hadTilesToWin.reset();
    if (data.ContainsKey("had_tiles_to_win"))
        _hadTilesToWin = data.GetValue("had_tiles_to_win").ToBool();
}

void RedizFeature::CustomSerializeData(AttrDic& data) const {
    data.SetValue("last_saved_milestone_points", Milestones.MilestonePoints);
    data.SetValue("last_claimed_milestone_goal", Milestones.LastClaimedMilestoneGoal);
    data.SetValue("last_amount_of_resets", Milestones.CurrentAmountOfResetsDone);
    // Written only once decided, so that loading can tell undecided from false. The key must match
    // the one in CustomParseData.
    if (_hadTilesToWin)
        data.SetValue("had_tiles_to_win", *_hadTilesToWin);
}

// The last run must be the one the player took part in; otherwise the pending milestone isn't
// theirs to collect.
bool RedizFeature::IsRewardToCollect() const { return Milestones.PendingMilestone() && HasTakenLastRun(); }

RedizFeatureVisualState RedizFeature::VisualState() const {
    using enum RedizFeatureVisualState;
    // Preview is asked first, before any progress counts.
    if (Schedule.IsScheduleInPreview())
        return PREVIEW;
    const bool isPending = IsRewardToCollect();
    // Once the run is over a pending reward can still be collected. Without one the state is
    // ALL_MILESTONES_ACHIEVED, even if goals were left open.
    if (!Schedule.IsScheduleRunning())
        return isPending ? READY_TO_COLLECT_INACTIVE : ALL_MILESTONES_ACHIEVED;
    if (Milestones.NextMilestone())
        return isPending ? READY_TO_COLLECT : NOTHING_TO_COLLECT;
    return Milestones.CanRepeat() ? ALL_MILESTONES_ACHIEVED_PLAY_AGAIN : ALL_MILESTONES_ACHIEVED;
}

// With no milestone left in the round a running event shows no icon, even if it could be repeated.
// A preview needs no milestone, but the assets and the unlock count for both.
bool RedizFeature::ShowsEndLevelIcon() const {
    return AreAllAssetsDownloaded() && IsUnlocked() &&
           (Schedule.IsScheduleInPreview() || (Schedule.IsScheduleRunning() && Milestones.NextMilestone()));
}

std::shared_ptr<BaseCollectibleModel> RedizFeature::CreateCollectibleModel(GridPosition position) const {
    return std::make_shared<CollectionItemModel<FeatureRedizCollectible>>(position);
}

/// The reward is the player's from here on, whatever shows it. A tile that they have already is no prize.
void RedizFeature::OnMilestoneClaimed(const RedizMilestone& milestone) {
    const auto& looks = Service<VanityManager>();
    // A copy to strike tiles from: the loop walks the milestone's own reward, which stays
    // unchanged.
    ResourcePool prizes = milestone.Reward;
    for (const auto& [name, amount] : milestone.Reward)
        if (prizes.Count() > 1 && looks.IsUnlocked(looks.ItemOf(name).get()))
            prizes.Set(name, 0);
    RewardsAnimationConfig reward(prizes, milestone.RewardVisualId, kTrackCategory, {}, {});
    Rewarder::GiveReward(&Service<PlayerModel>(), reward);
    // An open event popup shows the reward itself, otherwise a popup of its own is spawned. The
    // resources are captured by value because the reward is local and the popup may be set up
    // after this method has returned.
    if (auto* popup = UI::UIScreenManagerExtension::GetStackedComponent<RedizPopupController>(&UI::Screens()))
        popup->ShowReward(reward);
    else
        RewardInstantPopupController::SpawnPopup(
            [shown = *reward.ResourcesToGive](RewardInstantPopupController& instant) { instant.Init(shown); });
    UpdateCardState();
    AttrDic fields;
    fields.SetValue("milestone_goal", milestone.Goal);
    Track("rediz.milestone_claimed", fields);
}

void RedizFeature::Track(const std::string& event, AttrDic fields) const {
    // Events before the game has loaded are dropped, not queued.
    if (!IsGameLoaded())
        return;
    fields.SetValue("level", Service<PlayerModel>().HighestLevelNotCompleted());
    fields.SetValue("total_points", Milestones.MilestonePoints);
    fields.SetValue("time_left", Schedule.RemainingScheduleSeconds());
    TrackEvent(event, "rediz", fields);
}

// --- Card and popups -------------------------------------------------------------------------------------------------

FeatureCardState RedizFeature::ActiveState() const {
    // The same decisions as VisualState makes for a running schedule; a change to one usually
    // concerns the other.
    if (Milestones.NextMilestone())
        return IsRewardToCollect() ? FeatureCardState::Collect : FeatureCardState::Running;
    return Milestones.CanRepeat() ? FeatureCardState::PlayAgain : FeatureCardState::MilestonesAchieved;
}

void RedizFeature::FillCard(EventCard& card) const {
    const RedizLook look = Look();
    const int age = Milestones.CurrentAnimalIndex();
    card.Title = TidEventTitle();
    // Relies on the order of the enum: states before Running show the hidden cat. CardState must
    // therefore be set before the card is filled.
    card.IconAsset =
        card.CardState < FeatureCardState::Running ? _event.HiddenCat : Collections::AtOrNearest(look.CardCats, age);
    card.ProgressBarCollectable = _event.CurrencyIcon128;
    card.ProgressBarCurrentAmount = Milestones.ActiveMilestoneCurrentAmount();
    card.ProgressBarMaxAmount = Milestones.ActiveMilestoneGoalAmount();
    // One entry past the current milestone: index 0 takes entry 1. Past the end the nearest entry
    // is used.
    card.ProgressBarReward =
        Collections::AtOrNearest(_event.ProgressDecorationsAsset, Milestones.CurrentMilestoneIndex() + 1);

    // Cloned before anything is set, so the layout that the card came with keeps its values.
    card.Layout = card.Layout.Clone().AsDic();
    // The age is held within the list: with two icons, age 2 takes index 1. Without a list the
    // layout's own icon stays.
    if (const AttrList icons = card.Layout["icon_asset_array"].AsList(); icons.Count())
        card.Layout.Set("icon_asset", icons[std::min(age, icons.Count() - 1)]);
    // Comes after the general part because it replaces the reward picture chosen there.
    if (CollectionModeIsActive()) {
        card.ProgressBarReward = _event.CardCollectionRewardIcon;
        card.Layout.Set("reward_asset", _event.CardCollectionAsset);
    }
}

void RedizFeature::OnPressCard() {
    // After the run a press claims the pending milestone directly instead of taking the base's
    // way. OnMilestoneClaimed then grants and shows the reward.
    if (CardState() != FeatureCardState::CollectInactive)
        EventFeature::OnPressCard();
    else if (IsRewardToCollect())
        Milestones.ClaimNextMilestone();
}

void RedizFeature::OpenMainPopupImpl(bool isFirst) {
    PushAlone(RedizPopupController::kTemplate,
              UI::WithComponent<RedizPopupController>([isFirst](RedizPopupController& popup) { popup.Init(isFirst); }));
}

void RedizFeature::SpawnTutorial(ScreenCallback onCreated) const {
    // Slides that belong to the event take precedence over the texts from the row. The callback is
    // moved in both branches, but only one of them runs.
    if (Tutorial().Slides.TryGetEventSlides())
        return Tutorial().SpawnPopup(std::move(onCreated));
    const bool isCollection = CollectionModeIsActive();
    const FeatureTutorialModel texts{
        .TutorialMainTitleTid = _event.TutorialMainTitleTid,
        .TidTutorialTitles = isCollection ? _event.TidTutorialCollectionTitles : _event.TidTutorialTitles,
        .TidTutorialDescriptions =
            isCollection ? _event.TidTutorialCollectionDescriptions : _event.TidTutorialDescriptions,
        .TutorialImages = isCollection ? _event.TutorialCollectionImages : _event.TutorialImages};
    FeatureTutorialController::SpawnPopup(texts, "PopupTutorial_RedizFeatureVariant", std::move(onCreated));
}

} // namespace Lexmoor
