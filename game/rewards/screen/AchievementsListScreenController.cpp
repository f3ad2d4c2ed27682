/*
 * Builds the rows of daily goals and achievements and scrolls to the one that matters. The
 * screen's Init subscribes to what can change the rows and fills the list; each such event
 * rebuilds all rows from the models. Showing the screen may open the tutorial popup or start a
 * delayed scroll to something claimable. The scroll methods compute row numbers from counts of
 * daily goals and achievements, so they depend on the row order that the list's Init lays down.
 */
#include "game/rewards/screen/AchievementsListScreenController.h"

#include "game/contracts/tutorials/Tutorials.h"
#include "game/rewards/achievements/AchievementModel.h"
#include "game/rewards/daily/DailyGoalManager.h"
#include "game/rewards/screen/AchievementsListCellController.h"
#include "game/ui/BackButtonManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/ui/tutorials/ITutorialManager.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"

namespace Lexmoor {
namespace {

using Self = AchievementsListScreenController;

constexpr char kAchievementsTutorialId[] = "achievements_popup_intro_tutorial";
constexpr char kDailyGoalCompletedTutorialId[] = "dailygoal_complete_open_popup_tutorial";
constexpr float kInitialScrollDelay = 0.2f;
constexpr float kDurationScrollToReadyToClaim = 0.3f;
constexpr float kDurationTutorialScroll = 0.1f;

// Zero too when there is no daily goals model, so callers can add it to a row number without a
// check.
int DailyGoalCount() { return DailyGoals() ? static_cast<int>(DailyGoals()->CurrentPlayerProgress().size()) : 0; }

// The timeframe matters only to an achievement that has one; being active is required of both
// kinds.
bool IsListed(const AchievementModel& achievement) {
    return achievement.IsActiveAchievement() && (!achievement.IsTimeframed() || achievement.IsWithinTimeframe());
}

} // namespace

void AchievementsListController::Init(const std::vector<AchievementPtr>& achievements,
                                      const DailyGoalsProgressModel* dailyGoals) {
    // Daily goals and then daily achievements go straight into _items, while the others wait in
    // allTime, so that the order holds however the achievements are mixed in the source.
    _items.clear();
    std::vector<AchievementsListCellData> allTime;
    if (dailyGoals)
        for (const GoalProgress& goal : dailyGoals->CurrentPlayerProgress())
            _items.push_back({.DailyGoal = goal.Data});
    for (const AchievementPtr& achievement : achievements)
        if (IsListed(*achievement))
            (achievement->IsDailyAchievement ? _items : allTime).push_back({.Achievement = achievement});

    // Headings come only with daily rows; all-time achievements alone stand without one. With 2
    // daily goals, 1 daily achievement and 3 others, row 0 is a heading, 1 to 3 are daily, 4 is
    // the second heading and 5 to 7 are the rest.
    if (!_items.empty()) {
        _items.insert(_items.begin(), {.SeparatorKey = "achievement_popup_daily_separator_2"});
        if (!allTime.empty())
            _items.push_back({.SeparatorKey = "achievement_popup_alltime_separator"});
    }
    _items.insert(_items.end(), allTime.begin(), allTime.end());
    // Comes after _items is complete, since OriginalOf and Fill use the row number as an index
    // into it.
    Reset(static_cast<int>(_items.size()));
    JumpTo(0);
}

// The choice here must agree with Fill, which knows a separator by its lack of a cell controller.
SceneObject& AchievementsListController::OriginalOf(int index) {
    const AchievementsListCellData& item = _items[static_cast<size_t>(index)];
    return item.Achievement ? *Item() : item.DailyGoal ? *_dailyGoalCellTemplate : *_separatorCellTemplate;
}

void AchievementsListController::Fill(SceneObject& row, int index) {
    const AchievementsListCellData& item = _items[static_cast<size_t>(index)];
    auto* cell = row.Get<AchievementsListCellController>();
    // A separator's template needs a localized text among its children, as the result is used
    // unchecked.
    if (!cell) {
        row.GetInChildren<LocalizedTextBase>()->SetTextKey(item.SeparatorKey);
        return;
    }
    // Tutorials find rows by these names.
    row.SetName(item.DailyGoal ? "DailyGoalCell" : item.IsDaily() ? "DailyAchievementCell" : "AchievementCell");
    cell->UpdateData(item);
}

void AchievementsListController::VisitFields(FieldVisitor& fields) {
    fields.Required("separatorCellTemplate", _separatorCellTemplate);
    fields.Required("dailyGoalCellTemplate", _dailyGoalCellTemplate);
    RecyclingList::VisitFields(fields);
}

void AchievementsListScreenController::OnCreate() {
    Get<UIScreen>()->Show.Add(Bind(this, [this](UIScreen&) { OnShow(); }));
}

void AchievementsListScreenController::Init() {
    auto& achievements = Service<IAchievementsModel>();
    const Callback<const std::string&> rebuild = Bind(this, [this](const std::string&) { Rebuild(); });
    achievements.AchievementTimeFinished.Add(rebuild);
    achievements.AchievementDailyReset.Add(rebuild);
    // Renewal is listened to only if the daily goals model exists by the time Init is called.
    if (auto* goals = DailyGoals())
        goals->OnDailyGoalRenewed.Add(Bind<&Self::Rebuild>(this));
    Rebuild();
}

// Takes the list back to its top, wherever the player had scrolled to.
void AchievementsListScreenController::Rebuild() {
    _list->Init(Service<IAchievementsModel>().Achievements(), DailyGoals());
}

void AchievementsListScreenController::OnShow() {
    auto* history = FindService<ITutorialPopupsHistory>();
    if (history) {
        // With daily goals the achievements popup is marked as visited without being shown.
        // Without them it opens by itself, and only if it has not been visited yet.
        if (DailyGoalCount() > 0)
            history->VisitPopup(AchievementsPopupTutorialController::kHistoryId);
        else if (!history->HasVisitedPopup(AchievementsPopupTutorialController::kHistoryId))
            ShowTutorialPopup();
    }
    const auto* tutorials = FindService<Tutorial::ITutorialManager>();
    if (!tutorials)
        return;
    // The daily reward tutorial leads while a goal waits for its claim, that tutorial isn't
    // completed and its page hasn't been visited. With no history service the page counts as not
    // visited. The scroll then stays out of its way, and also waits for a later showing if the
    // intro tutorial isn't completed.
    const bool tutorialLeads = DailyGoals() && DailyGoals()->DailyGoalsPendingClaimCount() > 0 &&
                               !tutorials->HasCompletedTutorial(kDailyGoalCompletedTutorialId) &&
                               !(history && history->HasVisited(TaughtPage::DailyGoalReward));
    if (!tutorialLeads && tutorials->HasCompletedTutorial(kAchievementsTutorialId))
        StartRoutine(ScrollWhenNoTutorialRuns());
}

Routine AchievementsListScreenController::ScrollWhenNoTutorialRuns() {
    // The delay comes before the check, so a tutorial that starts within these 0.2 seconds still
    // holds the scroll back.
    co_await Seconds(kInitialScrollDelay);
    co_await Until([] { return !Service<Tutorial::ITutorialManager>().HasActive(); });
    SmoothScrollToReadyToClaim();
}

void AchievementsListScreenController::ShowTutorialPopup() {
    // Recorded here as well as in OnShow, because the button also opens the popup through this
    // method.
    if (auto* history = FindService<ITutorialPopupsHistory>())
        history->VisitPopup(AchievementsPopupTutorialController::kHistoryId);
    UI::OpenScreen(AchievementsPopupTutorialController::kTemplate);
}

void AchievementsListScreenController::Back() { Service<BackButtonManager>().BackButtonPressed(); }

void AchievementsListScreenController::SmoothScrollToReadyToClaim() {
    // A claimable daily goal goes before any achievement. With nothing to claim, the list stays
    // where it is.
    if (const auto goal = DailyGoals() ? DailyGoals()->DailyGoalPendingClaimIndex() : std::nullopt) {
        ScrollTo(*goal, kDurationScrollToReadyToClaim);
        return;
    }
    const auto& achievements = Service<IAchievementsModel>().Achievements();
    if (const auto found = std::ranges::find_if(achievements, &AchievementModel::IsGoalToClaim);
        found != achievements.end()) {
        const int headings = std::ranges::any_of(_list->Items(), &AchievementsListCellData::IsDaily) ? 1 : 0;
        ScrollTo(DailyGoalCount() + static_cast<int>(found - achievements.begin()) + headings,
                 kDurationScrollToReadyToClaim);
    }
}

// With no daily rows the target is row 0, the first achievement. With 3 daily goals and 2 daily
// achievements, all listed, it is row 5, the last one above the all-time heading.
void AchievementsListScreenController::SmoothScrollToAchievementCell(Callback<> onComplete) {
    const auto daily =
        std::ranges::count_if(Service<IAchievementsModel>().Achievements(), &AchievementModel::IsDailyAchievement);
    ScrollTo(DailyGoalCount() + static_cast<int>(daily), kDurationTutorialScroll, std::move(onComplete));
}

void AchievementsListScreenController::SmoothScrollToCompleteDailyGoalCell(Callback<> onComplete) {
    // There is no row to go to, so the caller is called back at once rather than left waiting.
    if (DailyGoalCount() == 0) {
        onComplete();
        return;
    }
    const auto& goals = DailyGoals()->CurrentPlayerProgress();
    const auto place = static_cast<int>(std::ranges::find_if(goals, &GoalProgress::IsToClaim) - goals.begin());
    // One is added for the heading in row 0. Of 3 goals with the second claimable, place is 1 and
    // the target row 2. If none is claimable, place is 3, and the cap turns 4 into 3, the last
    // goal's row.
    ScrollTo(std::min(place + 1, DailyGoalCount()), kDurationTutorialScroll, std::move(onComplete));
}

void AchievementsListScreenController::ScrollTo(int index, float seconds, Callback<> onComplete) {
    // An empty list has nothing to scroll and starts no animation whose end could call back.
    if (_list->Count() == 0)
        onComplete();
    else
        _list->ScrollTo(index, seconds).OnKill([onComplete] { onComplete(); });
}

void AchievementsListScreenController::VisitFields(FieldVisitor& fields) {
    fields.Required("list", _list);
    fields.Operation<&Self::ShowTutorialPopup>("ShowTutorialPopup", this);
    fields.Operation<&Self::Back>("Back", this);
}

void AchievementsPopupTutorialController::Close() {
    Audio::Play("btn_close");
    UI::CloseScreen(*this);
}

void AchievementsPopupTutorialController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&AchievementsPopupTutorialController::Close>("Close", this);
}

} // namespace Lexmoor
