/*
 * Keeps the event's state from one board to the next: which bucket of questions comes up, which
 * milestones are reached, and what can be claimed or spun. The milestone points tie this together,
 * since they serve both as the index of the next bucket and as the measure against the milestones'
 * goals. A finished run goes through CompleteBucket, and a reached milestone is paid out by
 * ClaimMilestone. SetConfig has to fill the table of milestones before SetRun can pick the run's
 * own from it. Points and draw orders are saved with the player and cleared together when a new
 * schedule starts.
 */
#include "game/minigames/trivia/TriviaFeature.h"

#include "game/contracts/features/Features.h"
#include "game/minigames/trivia/TriviaMainScreenController.h"
#include "game/model/config/ConfigParser.h"
#include "game/model/config/TableRows.h"
#include "game/model/player/PlayerModel.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/rewards/wheel/SpinningWheelModel.h"
#include "game/tracking/Categories.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

// Tabs are stored under their full name, prefix included, so the "bucket" of a language in
// levels_info has to carry the prefix too.
constexpr const char* kBucketTabs = "bucket_levels_";

} // namespace

TriviaEvent::TriviaEvent(const AttrDic& row)
    : CostContinue(ResourcePoolParser::Parse(row["cost_continue"])),
      CurrencyIcon(row.GetValue("currency_icon").ToString()),
      EventBackground(row.GetValue("event_background").ToString()),
      PuzzleBackground(std::make_shared<CustomBackground>()), Milestones(row["milestones"].AsList().ToList<int>()) {
    PuzzleBackground->Image = row.GetValue("puzzle_background").ToString();
    PuzzleBackground->Particles = row.GetValue("puzzle_background_particles").ToString();
    for (const auto& [language, info] : row["levels_info"].AsDic())
        LevelsInfo[std::string(language)] = {info.AsDic().GetValue("bucket").ToString(),
                                             info.AsDic().GetValue("letters").ToInt()};
}

TriviaFeature::TriviaFeature()
    : _milestones(std::make_unique<FeatureMilestonesManager>(std::vector<FeatureMilestoneData>(), _progress)) {
    // A new schedule starts at the first bucket again and with fresh question orders. Both have to
    // go together, as both belong to the run that was played.
    Schedule.NewScheduleStarted.Add([this](const FeatureSchedule&) {
        _progress.Clear();
        _draws.Clear();
    });
    PopupOpen.Add([this](const std::string& source) {
        AttrDic fields;
        fields.SetValue("source", source);
        // Preview is tested first, so an event that is still to come is not reported as completed
        // on account of the milestones.
        fields.SetValue("screen_status", Schedule.IsScheduleInPreview() ? "preview"
                                         : Completed()                  ? "completed"
                                                                        : "active");
        Track("trivia.main_screen_open", fields);
    });
}

void TriviaFeature::InjectMembers(Dependency::Injector& injector) {
    EventFeature::InjectMembers(injector);
    injector.Required(_player);
    injector.Required(_levels);
    injector.Initializer<&TriviaFeature::Listen>(this);
}

// Needs _levels, which InjectMembers asks for ahead of this initializer.
void TriviaFeature::Listen() { _questions.Register(*_levels, Assets()); }

// --- Its table and its runs ------------------------------------------------------------------------------------------

void TriviaFeature::SetConfig(const AttrDic& featureConfig, const AttrDic& globals) {
    LogMissingKeys(ConfigTableName(), featureConfig, {"milestones"});
    LogMissingKeys(ConfigTableName() + "/globals", globals, {"allowed_languages"});
    // Rows are appended below, so without this a second configuration would double each tab and
    // shift what the points index.
    _buckets.clear();
    for (const auto& [name, rows] : featureConfig)
        if (name.starts_with(kBucketTabs))
            for (const Attr& row : rows.AsList())
                _buckets[std::string(name)].emplace_back(row.AsDic());
    // Filled ahead of the base class's SetConfig at the end, because SetRun looks up the run's
    // milestones here.
    _allMilestones = FeatureMilestoneDataCollection(featureConfig["milestones"]);

    const auto languages = globals["allowed_languages"].AsList().ToList<std::string>();
    _allowedLanguages = {languages.begin(), languages.end()};
    TimeLeftRedSeconds = ConfigParser::GetGlobalOrDefaultValue(globals, "time_left_red_seconds", 10);
    TimeLeftWarningSfxSeconds = ConfigParser::GetGlobalOrDefaultValue(globals, "time_left_warning_sfx_seconds", 5);
    _showWidgetOnMap = ConfigParser::GetGlobalOrDefaultValue(globals, "show_widget_on_map", false);
    EventFeature::SetConfig(featureConfig, globals);
}

void TriviaFeature::SetRun(const AttrDic& row) {
    _event = TriviaEvent(row);
    // The run's row names milestones by id only; the full data comes from the table. Replacing the
    // manager ends the life of the old one, so do not hold on to milestone pointers taken from it.
    _milestones =
        std::make_unique<FeatureMilestonesManager>(_allMilestones.GetMilestones(_event.Milestones), _progress);
}

std::vector<std::string> TriviaFeature::RunPictures() const {
    std::vector<std::string> pictures{_event.CurrencyIcon, _event.EventBackground, _event.PuzzleBackground->Image};
    for (const FeatureMilestoneData& milestone : _milestones->Milestones)
        std::ranges::copy(milestone.DownloadableTextures(), std::back_inserter(pictures));
    return pictures;
}

bool TriviaFeature::IsUnlockedCustom() const {
    // An empty list of languages means that there is no restriction.
    return _allowedLanguages.empty() || _allowedLanguages.contains(_player->CampaignLanguage());
}

// --- Runs of questions -----------------------------------------------------------------------------------------------

const TriviaEvent::TriviaLevelsLanguageInfo& TriviaFeature::ActiveLevelsLanguageInfo() const {
    // Static because a reference to it is returned. With this entry MaxLetters is 0, and FillWheel
    // adds no letters.
    static const TriviaEvent::TriviaLevelsLanguageInfo none;
    // The campaign language comes first and English is the fallback. The bucket tab and the number
    // of letters are taken from the same entry, so they can't come from two languages.
    for (const std::string& language : {_player->CampaignLanguage(), std::string("en")})
        if (const auto found = _event.LevelsInfo.find(language); found != _event.LevelsInfo.end())
            return found->second;
    return none;
}

const std::vector<TriviaBucket>& TriviaFeature::Buckets() const {
    static const std::vector<TriviaBucket> none;
    // An unknown tab gives an empty list rather than an error; ActiveBucket then returns null, as
    // if all runs were done.
    const auto found = _buckets.find(ActiveLevelsLanguageInfo().BucketConfigId);
    return found == _buckets.end() ? none : found->second;
}

const TriviaBucket* TriviaFeature::ActiveBucket() const {
    const auto& buckets = Buckets();
    // The points are the index of the next bucket: with 6 buckets, 0 points give the first, 5 the
    // last and 6 none. The pointer goes into _buckets and is good only until the next SetConfig.
    return _progress.MilestonePoints < std::ssize(buckets) ? &buckets[_progress.MilestonePoints] : nullptr;
}

std::vector<TriviaLevelPtr> TriviaFeature::GenerateLevelsForActiveBucket() {
    std::vector<TriviaLevelPtr> questions;
    if (const TriviaBucket* bucket = ActiveBucket())
        for (const TriviaKind kind : bucket->Questions)
            if (auto question = GenerateLevelWithDifficulty(kind))
                questions.push_back(std::move(question));
    return questions;
}

TriviaLevelPtr TriviaFeature::GenerateLevelWithDifficulty(TriviaKind kind) {
    auto question = _draws.Draw(kind);
    // The letters are added to the drawn question itself. Their number may come from the English
    // entry, but the alphabet is that of the campaign language.
    if (question)
        FillWheel(*question, ActiveLevelsLanguageInfo().MaxLetters, _player->CampaignLanguage());
    return question;
}

void TriviaFeature::CompleteBucket(const std::vector<TriviaLevelPtr>& questions) {
    AttrDic fields;
    // Tracked before the point is added, so the event names the bucket just finished: the third
    // run is sent with bucket_id 2. The milestone fields likewise tell which one the player was
    // working towards when the run ended.
    fields.SetValue("bucket_id", _progress.MilestonePoints);
    if (const FeatureMilestoneData* milestone = _milestones->CurrentMilestone()) {
        fields.SetValue("milestone_id", milestone->Id);
        fields.SetValue("milestone_goal", milestone->Goal);
    }
    AttrList ids, difficulties;
    for (const TriviaLevelPtr& question : questions) {
        ids.AddValue(question->Level);
        difficulties.AddValue(question->Kind.Difficulty);
    }
    fields.Set("question_ids", ids);
    fields.Set("question_difficulties", difficulties);
    Track("trivia.questions_bucket_completed", fields);

    // No point is added once the buckets have run out, so finishing a run can't carry the points
    // past their number.
    if (ActiveBucket())
        _milestones->IncreaseMilestoneCount();
    UpdateCardState();
}

// --- Milestones and the wheel ----------------------------------------------------------------------------------------

const FeatureMilestoneData* TriviaFeature::PendingMilestone() const {
    return HasTakenLastRun() ? _milestones->MilestonePendingClaim() : nullptr;
}

bool TriviaFeature::HasTurnLeft() const {
    // All four have to hold: the event is over, its run is the one the player took part in, a
    // milestone was claimed in it, and a ticket for the current wheel is there. While the schedule
    // runs, HasTicketsToSpin alone decides.
    return !Schedule.IsScheduleRunning() && HasTakenLastRun() && _milestones->LastClaimedMilestone() &&
           HasTicketsToSpin();
}

bool TriviaFeature::IsRewardToCollect() const { return PendingMilestone() || HasTurnLeft(); }

bool TriviaFeature::IsStillPlayed() const { return _screen && _screen->IsPlayingBoard(); }

std::optional<FeatureMilestoneData> TriviaFeature::ClaimMilestone() {
    const FeatureMilestoneData* pending = PendingMilestone();
    if (!pending)
        return {};
    // A copy, so that preparing the reward leaves the run's own milestone as it was configured,
    // and so that the caller has something to show whatever happens to the manager later.
    FeatureMilestoneData milestone = *pending;
    _milestones->TryClaimNextMilestone(milestone);
    // Has to come before the reward is given, so that the player gets, and the screen later shows,
    // the same prepared pool.
    Service<IGachaFeature>().PrepareResourcePool(milestone.Reward);
    // The reward is the player's from here on, whatever shows it.
    Rewarder::GiveReward(_player, milestone.Reward, Tracking::CategoryTrivia, {});
    AttrDic fields;
    fields.SetValue("milestone_id", milestone.Id);
    fields.SetValue("milestone_goal", milestone.Goal);
    Track("trivia.milestone_claimed", fields);
    UpdateCardState();
    return milestone;
}

std::shared_ptr<const SpinningWheelTheme> TriviaFeature::Wheel() const {
    const FeatureMilestoneData* milestone = _milestones->CurrentMilestone();
    return milestone ? Service<SpinningWheelModel>().GetTheme(milestone->SpinningWheelId) : nullptr;
}

bool TriviaFeature::HasTicketsToSpin() const {
    const auto wheel = Wheel();
    // A single unit of the wheel's cost resource is enough. Without a current milestone there is
    // no wheel, and tickets then don't count.
    return wheel && _player->Resources()[wheel->Cost] > 0 &&
           Service<SpinningWheelModel>().IsRewardsIdValid(wheel->RewardsId);
}

void TriviaFeature::TrackSpin() const {
    AttrDic fields;
    if (const FeatureMilestoneData* milestone = _milestones->CurrentMilestone())
        fields.SetValue("milestone_id", milestone->Id);
    Track("trivia.wheel_spin", fields);
}

void TriviaFeature::TrackTimeOut(const TriviaLevelModel& question, const std::string& playerAction) const {
    AttrDic fields;
    fields.SetValue("question_id", question.Level);
    fields.SetValue("question_difficulty", question.Kind.Difficulty);
    fields.SetValue("question_time", question.Time());
    fields.SetValue("player_action", playerAction);
    Track("trivia.question_time_out", fields);
}

void TriviaFeature::Track(const std::string& event, AttrDic fields) const {
    // Keeps events from going out while the game is still loading. The time left and the points
    // are added here, so callers pass only what is particular to their event.
    if (!IsGameLoaded())
        return;
    fields.SetValue("time_left", Schedule.RemainingScheduleSeconds());
    fields.SetValue("milestone_points", _progress.MilestonePoints);
    TrackEvent(event, "trivia", fields);
}

// --- The player document ---------------------------------------------------------------------------------------------

void TriviaFeature::CustomParseData(const AttrDic& data) {
    _progress.Parse(data);
    _draws.Parse(data["level_index"].AsList());
}

void TriviaFeature::CustomSerializeData(AttrDic& data) const {
    // This assignment replaces the whole dictionary, so the draw orders have to be added after it.
    // CustomParseData reads both back from the same level.
    data = _progress.Serialize();
    data.Set("level_index", _draws.Serialize());
}

// --- Card, map and screen --------------------------------------------------------------------------------------------

int TriviaFeature::GoalBefore(const FeatureMilestoneData& milestone) const {
    // Relies on goals that rise along the list, since the last smaller one wins. With goals 1, 3
    // and 6 the result for 6 is 3, and for 1 it is 0.
    int goal = 0;
    for (const FeatureMilestoneData& each : _milestones->Milestones)
        if (each.Goal < milestone.Goal)
            goal = each.Goal;
    return goal;
}

void TriviaFeature::FillCard(EventCard& card) const {
    const bool canSpin = _player->Resources().Get(ResourceType::TRIVIA_SPINNING_WHEEL_TICKET) > 0;
    const FeatureMilestoneData* current = _milestones->CurrentMilestone();
    // True with a ticket in hand, and also when the milestone in progress would give one.
    const bool leadsToSpin =
        canSpin || (current && current->Reward.Get(ResourceType::TRIVIA_SPINNING_WHEEL_TICKET) > 0);
    // Takes the text from the card's layout if it has one under the key, and otherwise leaves the
    // text as it stands.
    const auto replace = [&card](std::string& text, const char* key) {
        if (std::string other = card.Layout.GetValue(key).ToString(); !other.empty())
            text = std::move(other);
    };
    card.Title = TidEventTitle();
    if (card.CardState == FeatureCardState::Running && leadsToSpin)
        replace(card.Description, "description_on_spin");
    // While the event runs, the button speaks of a spin only with a ticket in hand. In the collect
    // state a milestone that gives a ticket is enough, as claiming it leads to the wheel.
    if ((card.CardState == FeatureCardState::Running && canSpin) ||
        (card.CardState == FeatureCardState::Collect && leadsToSpin))
        replace(card.Button, "button_on_spin");
    card.ProgressBarCollectable = _event.CurrencyIcon;
    if (!current)
        return;

    // With a ticket, the way that has earned it is shown, full; one from another event has none.
    const FeatureMilestoneData* claimed = _milestones->LastClaimedMilestone();
    const bool showsEarned = canSpin && claimed;
    if (const auto& prize = (showsEarned ? claimed : current)->Icon)
        card.ProgressBarReward = prize->Texture;
    const int claimedGoal = claimed ? claimed->Goal : 0;
    const FeatureMilestoneData* next = _milestones->NextMilestoneToClaim();
    // The bar covers only the stretch since the last claimed goal. With goals 1, 3 and 6, the 3
    // claimed and 4 points, it shows 1 of 3.
    card.ProgressBarMaxAmount = next ? next->Goal - claimedGoal : 0;
    card.ProgressBarCurrentAmount = _progress.MilestonePoints - claimedGoal;
    // Overrides the two amounts above with the full stretch of the claimed milestone. In the same
    // example, a ticket in hand gives 3 - 1, so the bar shows 2 of 2.
    if (showsEarned)
        card.ProgressBarCurrentAmount = card.ProgressBarMaxAmount = claimedGoal - GoalBefore(*claimed);
}

std::shared_ptr<Template> TriviaFeature::MapWidget() const {
    return _showWidgetOnMap ? Resources::Require<Template>("Trivia/TriviaWidget") : nullptr;
}

bool TriviaFeature::OpensWithPrize() const {
    // In preview, a ticket alone does not count as a prize. A turn left from the run that is over
    // still does, by way of IsRewardToCollect.
    return IsRewardToCollect() || (HasTicketsToSpin() && !Schedule.IsScheduleInPreview());
}

void TriviaFeature::OpenMainPopupImpl(bool isFirst) {
    _questions.Read(); // the next run's pictures are on their way then
    PushAlone(TriviaMainScreenController::kTemplate,
              UI::WithComponent<TriviaMainScreenController>([this, isFirst](TriviaMainScreenController& screen) {
                  // Set before Init, so that IsStillPlayed can ask the screen whether a board is
                  // being played on it.
                  _screen = &screen;
                  screen.Init(isFirst);
              }));
}

} // namespace Lexmoor
