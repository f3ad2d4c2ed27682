/*
 * Runs the popup with the streak of daily quizzes, its row of day markers and the map button that
 * opens it. UpdateVisuals is the centre: it takes a new DailyGrammarStreak from the feature and
 * the calendar, then sets the buttons, the texts and the days from that one snapshot. OnStart has
 * to set _feature before the rest can work. A finished quiz, a claimed reward, a new day and the
 * end of the countdown lead back to UpdateVisuals, so the popup itself stores nothing about the
 * streak.
 */
#include "game/minigames/bonus_games/DailyGrammarChallenge.h"

#include "game/minigames/DayOfYear.h"
#include "game/minigames/bonus_games/BonusGameFeature.h"
#include "game/model/dates/WallClock.h"
#include "game/model/player/PlayerModel.h"
#include "game/rewards/box/RewardsSkeletalAnimationController.h"
#include "game/rewards/box/RewardsVisuals.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/buttons/RewardedAdButtonController.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

// Measured to the next local midnight, not 24 hours on: at 18:00 local time that is 21600 seconds,
// and with kMargin 21603. The cast drops the fraction of a second, so without the margin the
// countdown could end just before midnight, and the UpdateVisuals it sets off would still find the
// old day.
std::int64_t SecondsToTomorrow() {
    constexpr std::int64_t kMargin = 3;
    const DateTime now = DateUtils::NowServer();
    const DateTime tomorrow = (now.ToLocalTime().Date() + std::chrono::days(1)).ToUniversalTime();
    return std::chrono::duration_cast<std::chrono::seconds>(tomorrow - now).count() + kMargin;
}

} // namespace

// --- A day -----------------------------------------------------------------------------------------------------------

void DailyGrammarDayUnitController::SetDay(int day) {
    // Every label gets the number, whichever state is showing, as OnStart calls this once and the
    // states are switched later.
    for (const Ref<LocalizedTextBase>& label : _days)
        label->SetTextValue(std::to_string(day));
}

void DailyGrammarDayUnitController::SetRewardImage(const std::string& rewardImageAsset) {
    for (const Ref<Image>& image : _rewardImages)
        TextureLoadManager::LoadTexture(rewardImageAsset, *image);
}

// Switches on the object whose place in the list equals the number of the state, and the others
// off: Active is 2, so _states[2] shows. If the list is shorter than that, nothing shows.
void DailyGrammarDayUnitController::SetActiveState(State state) {
    for (size_t i = 0; i < _states.size(); ++i)
        _states[i]->SetActive(i == static_cast<size_t>(state));
}

void DailyGrammarDayUnitController::VisitFields(FieldVisitor& fields) {
    fields.Required("states", _states);
    fields.Required("days", _days);
    fields.Required("rewardImages", _rewardImages);
}

// --- The popup -------------------------------------------------------------------------------------------------------

DailyGrammarStreak DailyGrammarChallengePopupController::Streak() const {
    const int today = DayOfYear();
    // Going back as many days as the number of today lands on the last day of last year: on
    // January 2 today is 2, and two days back is December 31, day 365 or 366.
    DailyGrammarStreak streak{.LastPlayed = _feature->LastPlayedDaily(),
                              .Progress = _feature->DailyGoalProgress(),
                              .GoalDays = _feature->Daily().GoalDays,
                              .Today = today,
                              .Yesterday = DayOfYear(-1),
                              .LastDayOfLastYear = DayOfYear(-today),
                              .HasVideos = RewardedAdButtonController::IsActive(AdsSource::GrammarChallengeMissDay)};
    // Days up to yesterday that had no quiz must not count as missed. Once today's quiz is
    // finished the loop is skipped, as DaysSinceLastPlayed then gives almost a year: for day 50 it
    // is 49 - 50 + 365 = 364.
    for (int ago = streak.FinishedToday() ? 0 : streak.DaysSinceLastPlayed(); ago > 0; --ago)
        if (!_feature->HasDailyQuiz(DayOfYear(-ago)))
            ++streak.DaysWithoutQuiz;
    return streak;
}

// Goes from the day after the last played one towards yesterday and stops at the first that has a
// quiz. Last played 100 and today 104 make 3 days back, so day 101, or 102 if 101 had none.
// Yesterday is returned without asking for its quiz, so the caller has to know that there is a
// gap. If no day has passed in between, the result is today.
int DailyGrammarChallengePopupController::FirstMissedDay(const DailyGrammarStreak& streak) const {
    int ago = streak.DaysSinceLastPlayed();
    while (ago > 1 && !_feature->HasDailyQuiz(DayOfYear(-ago)))
        --ago;
    return DayOfYear(-ago);
}

void DailyGrammarChallengePopupController::OnStart() {
    _feature = &Service<BonusGameFeature>();
    _feature->OnDailyProgressChange.Add(Bind<&DailyGrammarChallengePopupController::UpdateVisuals>(this));
    const DailyGrammarRules& rules = _feature->Daily();
    const std::string box = Service<RewardsAssetManager>().GetRewardBoxClosedIconById(rules.BasicRewardVisualsId);
    // Markers past the goal are switched off here, and UpdateDays leaves them alone: with 5 goal
    // days and 7 markers the last 2 are hidden.
    for (int i = 0; i < std::ssize(_days); ++i) {
        _days[i]->Object().SetActive(i < rules.GoalDays);
        _days[i]->SetDay(i + 1);
        _days[i]->SetRewardImage(box);
    }
    _description->SetLocalizedTextKey(
        LocalizeTextKey("daily_challenge_description").AddParamText(std::to_string(rules.GoalDays)));
    _tomorrowTimer->OnTimeEnded.Add(Bind<&DailyGrammarChallengePopupController::UpdateVisuals>(this));
    Service<WallClock>().OnNewDay.Add(Bind<&DailyGrammarChallengePopupController::UpdateVisuals>(this));
    _videoButton->VideoFinishedSuccessfully.Add(Bind<&DailyGrammarChallengePopupController::PlayMissedChallenge>(this));
    SetUpBox();

    const DailyGrammarStreak streak = Streak();
    // A gap over the limit ends the streak, with or without videos. With a limit of 2, two missed
    // days can still be made up, three can't. This comes before the first UpdateVisuals, so that
    // the popup isn't drawn with the lost streak.
    if (streak.HasGap() && streak.MissedDays() > rules.GoalMaxMissDays)
        BreakStreak();
    UpdateVisuals();
    _feature->ShowFirstDailyTutorial();
}

void DailyGrammarChallengePopupController::SetUpBox() {
    // Subscribed before Init, or a box that loads at once would go unnoticed and never be set in
    // motion.
    _boxLoaded = _rewardBox->SkeletalAnimationLoaded.Subscribe([this] {
        _isBoxLoaded = true;
        UpdateBox();
    });
    _rewardBox->Init(_feature->Daily().GoalRewardVisualsId, false, false);
}

void DailyGrammarChallengePopupController::BreakStreak() {
    _feature->ResetDailyGoalProgress();
    ConfirmationPopupController::SpawnNotice("daily_challenge_missed_popup_title", "daily_challenge_missed_popup_desc",
                                             "daily_challenge_missed_popup_button");
}

void DailyGrammarChallengePopupController::UpdateVisuals() {
    const DailyGrammarStreak streak = Streak();
    const bool isMissing = streak.WatchVideoToPlayOldLevel();
    // A missed day asks for a video only until it is opened. From then on the play button starts
    // the same quiz directly.
    const bool isForSale = isMissing && !_feature->IsDailyOpened(FirstMissedDay(streak));
    _rewardLock->SetActive(!streak.ReadyToClaim() && !streak.ClaimedToday());
    _rewardGlow->SetActive(streak.ReadyToClaim());
    // Hidden while today's quiz is done and the progress isn't claimed. The play button then
    // either claims the reward or closes the popup.
    _closeButton->SetActive(!streak.FinishedToday() || streak.ClaimedToday());
    const bool isTomorrowNext = streak.FinishedToday() && !streak.ReadyToClaim();
    _tomorrow->SetActive(isTomorrowNext);
    if (isTomorrowNext)
        _tomorrowTimer->SetUpWithDuration(SecondsToTomorrow(), true, CounterComponent::DisplayType::SHORT);

    // Has to be set before UpdatePlayButton, which shows the play button just when this one is
    // off.
    _videoButton->Object().SetActive(isForSale);
    if (isForSale)
        _videoButton->Init(AdsSource::GrammarChallengeMissDay, LocalizeTextKey("daily_challenge_button_play"));
    _tooltip->SetActive(isMissing);
    _progression->Object().SetActive(!isMissing && !streak.ClaimedToday());
    _progression->SetLocalizedTextKey(
        LocalizeTextKey(streak.ReadyToClaim() ? "daily_challenge_full_progression" : "daily_challenge_progression")
            .AddParamText(std::to_string(streak.Progress))
            .AddParamText(std::to_string(streak.GoalDays)));
    UpdatePlayButton(streak);
    UpdateDays(streak);
    UpdateBox();
}

void DailyGrammarChallengePopupController::UpdatePlayButton(const DailyGrammarStreak& streak) {
    // The order of the cases below matters. With 7 of 7 days done, the last of them yesterday,
    // both ReadyToClaim and PlayToday hold, and the reward has to come first. A gap never meets a
    // full goal, so the first two cases don't compete.
    const auto offer = [this](const char* text, Callback<> action) {
        _playText->SetTextKey(text);
        _playButton->clicked.Add(std::move(action));
    };
    // The old handlers go first, or one click would also run the actions of earlier refreshes.
    _playButton->clicked.RemoveAll();
    _playButton->Object().SetActive(!_videoButton->Object().IsActive());
    if (streak.WatchVideoToPlayOldLevel())
        offer("daily_challenge_button_play", Bind<&DailyGrammarChallengePopupController::PlayMissedChallenge>(this));
    else if (streak.ReadyToClaim())
        offer("daily_challenge_button_claim", Bind<&DailyGrammarChallengePopupController::ClaimGoalReward>(this));
    else if (streak.PlayToday())
        offer("daily_challenge_button_play", Bind<&DailyGrammarChallengePopupController::PlayTodaysChallenge>(this));
    else
        offer("daily_challenge_finished_button", Bind<&DailyGrammarChallengePopupController::Close>(this));
}

void DailyGrammarChallengePopupController::UpdateDays(const DailyGrammarStreak& streak) {
    using enum DailyGrammarDayUnitController::State;
    // Progress is also the index of the first marker not yet done. With a progress of 2, two
    // missed days and videos at hand, marker 2 is Missed, 3 is Inactive and 4 is Active: the place
    // today's quiz takes once the gap is filled. With a full goal no marker is left at this index.
    const int next = streak.Progress;
    for (int i = 0; i < std::min(streak.GoalDays, static_cast<int>(_days.size())); ++i) {
        DailyGrammarDayUnitController& day = *_days[i];
        if (i < next) {
            // Only the last of the done markers can be today's; the earlier ones belong to past
            // days.
            day.SetActiveState(streak.FinishedToday() && i == next - 1 ? ActiveCompleted : InactiveCompleted);
        } else if (i > next) {
            const bool isToday = streak.WatchVideoToPlayOldLevel() && i == next + streak.MissedDays();
            day.SetActiveState(isToday ? Active : Inactive);
        } else if (streak.PlayToday()) {
            day.SetActiveState(Active);
        } else if (streak.FinishedToday()) {
            day.SetActiveState(Next);
        } else {
            // What is left is a gap that has to be filled with a video.
            day.SetActiveState(Missed);
        }
    }
}

// Called both when the box has loaded and at each refresh, so it doesn't matter which comes first.
// It takes its own Streak, as the loading event brings none.
void DailyGrammarChallengePopupController::UpdateBox() {
    if (!_isBoxLoaded || !Object().IsActiveInHierarchy()) // or it would rattle behind the quiz
        return;
    if (Streak().ClaimedToday())
        _rewardBox->SetOpened();
    else
        _rewardBox->PlayIdleOnce();
}

// Playing.

void DailyGrammarChallengePopupController::PlayTodaysChallenge() { PlayChallenge(DayOfYear()); }

/// Once its video was watched.
void DailyGrammarChallengePopupController::PlayMissedChallenge() {
    // The play button comes here too, for a day that is already open, so OpenDaily can get the
    // same day again.
    const int day = FirstMissedDay(Streak());
    _feature->OpenDaily(day);
    PlayChallenge(day);
}

void DailyGrammarChallengePopupController::PlayChallenge(int day) {
    // Without a quiz for that day the popup stays as it is, and only the log tells.
    // BonusGameFlowData holds the placement by value, so the launch gets a copy.
    const BonusGameFeaturePlacement* placement = _feature->DailyPlacement(day);
    if (!placement)
        return Log::e("[PlayTodaysChallenge] Daily Challenge for day " + std::to_string(day) + " not found");
    Audio::Play("btn_main");
    _feature->LaunchBonusGame({BonusGameFeaturePlacementType::DAILY, *placement},
                              Bind<&DailyGrammarChallengePopupController::AfterPlayFlow>(this));
}

// The way back from a quiz and from the goal's reward alike.
void DailyGrammarChallengePopupController::AfterPlayFlow() {
    if (!IsDying()) // the game was closed after the last answer
        UpdateVisuals();
}

void DailyGrammarChallengePopupController::ClaimGoalReward() {
    const DailyGrammarRules& rules = _feature->Daily();
    // Too much progress is only logged; the reward is given all the same.
    if (const int progress = _feature->DailyGoalProgress(); progress > rules.GoalDays)
        Log::e("Claimed Daily Grammar Challenge reward with a progress of " + std::to_string(progress) + " when " +
               std::to_string(rules.GoalDays) + " was expected");
    RewardsAnimationConfig reward(rules.GoalReward, rules.GoalRewardVisualsId, Tracking::CategoryDailyGrammarChallenge,
                                  std::to_string(DayOfYear()),
                                  Bind<&DailyGrammarChallengePopupController::AfterPlayFlow>(this));
    reward.TidTitle = "daily_challenge_title";
    reward.TidDescription = {};
    reward.OpenBoxAutomatically = true;
    reward.DoubleRewardConfig = {AdsSource::DoubleRewardBonusGameChoice};
    // Reset before the reward is given, so that the refresh in AfterPlayFlow no longer offers a
    // claim. If today's quiz was played, it shows the opened box, otherwise it offers that quiz.
    _feature->ResetDailyGoalProgress();
    Service<IRewardsAnimationManager>().GiveReward(reward);
}

void DailyGrammarChallengePopupController::OnPressInfo() {
    Audio::Play("btn_main");
    _feature->ShowTutorial();
}

void DailyGrammarChallengePopupController::Close() {
    Audio::Play("btn_close");
    PopScreen(*this);
}

void DailyGrammarChallengePopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("play", _playButton);
    fields.Required("playText", _playText);
    fields.Required("close", _closeButton);
    fields.Required("video", _videoButton);
    fields.Required("rewardBox", _rewardBox);
    fields.Required("rewardGlow", _rewardGlow);
    fields.Required("rewardLock", _rewardLock);
    fields.Required("description", _description);
    fields.Required("progression", _progression);
    fields.Required("tooltip", _tooltip);
    fields.Required("days", _days);
    fields.Required("tomorrow", _tomorrow);
    fields.Required("tomorrowTimer", _tomorrowTimer);
    // Only these two are offered by name. The actions of the play button change with the streak,
    // so UpdatePlayButton binds them in code.
    fields.Operation<&DailyGrammarChallengePopupController::Close>("Close", this);
    fields.Operation<&DailyGrammarChallengePopupController::OnPressInfo>("OnPressInfo", this);
}

// --- The button ------------------------------------------------------------------------------------------------------

/// The screen's event also reaches a button that is switched off.
void DailyGrammarButtonController::OnCreate() {
    // Without a screen above it, the button still follows the new day.
    if (auto* menu = Object().GetInParents<UIScreen>())
        menu->Shown.Add(Bind(this, [this](UIScreen&) { UpdateState(); }));
    Service<WallClock>().OnNewDay.Add(Bind<&DailyGrammarButtonController::UpdateState>(this));
    UpdateState();
}

void DailyGrammarButtonController::UpdateState() {
    const auto& grammar = Service<BonusGameFeature>();
    const bool isUnlocked = grammar.IsDailyUnlocked(), isNew = !grammar.WasPlayedToday();
    Object().SetActive(isUnlocked);
    _newBadge->SetActive(isNew);
    // Needs both: a new quiz raises no alert while the feature is locked.
    Service<PlayerModel>().ShowedDailyGrammarAlert = isUnlocked && isNew;
}

void DailyGrammarButtonController::OpenScreen() {
    Audio::Play("btn_main");
    Service<TrackingManager>().OpenController("dailygrammar", TrackingOpenSource::DailyGrammar_ButtonSagaMap);
    PushAlone(DailyGrammarChallengePopupController::kTemplate);
}

void DailyGrammarButtonController::VisitFields(FieldVisitor& fields) {
    fields.Required("newBadge", _newBadge);
    fields.Operation<&DailyGrammarButtonController::OpenScreen>("OpenScreen", this);
}

} // namespace Lexmoor
