/*
 * Counts what can be claimed and leads the player to it, by a cell that offers one thing at a time
 * and by a menu button. Both read the achievements model and the daily goals' progress, where
 * missing progress counts as no goals. Events of the models make them look again, so neither keeps
 * a list of its own. The two ways to open the screen share one setup function and each tracks its
 * source.
 */
#include "game/rewards/screen/AchievementsEntries.h"

#include "game/model/player/PlayerModel.h"
#include "game/rewards/achievements/AchievementModel.h"
#include "game/rewards/achievements/AchievementsTrackingManager.h"
#include "game/rewards/daily/DailyGoalManager.h"
#include "game/rewards/screen/AchievementsListCellController.h"
#include "game/rewards/screen/AchievementsListScreenController.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"

namespace Lexmoor {
namespace {

using AchievementsScreen = AchievementsListScreenController;

void SetUp(AchievementsScreen& screen) { screen.Init(); }

} // namespace

// With 2 achievements and 3 daily goals pending this gives 5, and without daily progress 2.
int RewardsToClaim() {
    const auto* goals = Service<DailyGoalManager>().Progress();
    return Service<IAchievementsModel>().AchievementsToClaim() + (goals ? goals->DailyGoalsPendingClaimCount() : 0);
}

void OpenAchievementsScreen(const std::string& source) {
    PushPopup<AchievementsScreen>(AchievementsScreen::kTemplate, SetUp);
    Service<AchievementsTrackingManager>().TrackOpenAchievementsScreen(source);
}

// On an early return nothing is subscribed and the cell's visibility is left as it was.
void AchievementsClaimCellController::Init() {
    auto& achievements = Service<IAchievementsModel>();
    if (!Service<IAchievementsFeatureStatus>().IsOpen() || !achievements.ShowEndLevelClaimCell())
        return;
    // What it offers may end while it is on the screen.
    for (auto* end : {&achievements.AchievementDailyReset, &achievements.AchievementTimeFinished})
        end->Add(Bind(this, [this](const std::string&) { UpdateData(); }));
    UpdateData();
}

// Daily goals go before achievements. A claim of the thing on show calls this again, which is how
// the cell moves on to the next.
void AchievementsClaimCellController::UpdateData() {
    auto* goals = Service<DailyGoalManager>().Progress();
    const auto& achievements = Service<IAchievementsModel>().Achievements();
    const auto achievement = std::ranges::find_if(achievements, &AchievementModel::IsGoalToClaim);

    AchievementsListCellData data;
    // The optional is tested, not the number in it, so index 0 is a valid goal.
    if (const auto index = goals ? goals->DailyGoalPendingClaimIndex() : std::nullopt) {
        data.DailyGoal = goals->CurrentPlayerProgress()[static_cast<size_t>(*index)].Data;
        _claimed = goals->OnDailyGoalClaimed.Subscribe(Bind(this, [this] { UpdateData(); }));
    } else if (achievement != achievements.end()) {
        data.Achievement = *achievement;
        _claimed = data.Achievement->GoalClaimed.Subscribe(Bind(this, [this](GoalModel&) { UpdateData(); }));
    } else {
        // Nothing is left to follow, but the handlers added in Init stay and can bring the cell
        // back.
        _claimed.Reset();
        Object().SetActive(false);
        return;
    }
    Object().SetActive(true);
    Get<AchievementsListCellController>()->UpdateData(std::move(data));
}

bool AchievementsButtonController::IsGameTypeActive() const { return Service<IAchievementsFeatureStatus>().Active(); }

bool AchievementsButtonController::IsGameTypeUnlocked() const {
    return Service<IAchievementsFeatureStatus>().PlayerIsEnoughLevel();
}

// The flag is kept in the player's model and not on the button, so another button reads the same
// value.
bool AchievementsButtonController::MustDisplayUnlockAnimation() const {
    return Service<PlayerAchievementsModel>().MustDisplayUnlockAnimation;
}

void AchievementsButtonController::SetMustDisplayUnlockAnimation(bool must) {
    Service<PlayerAchievementsModel>().MustDisplayUnlockAnimation = must;
}

// Also writes to the player model: the alert counts as showed when the number isn't 0, and the
// mark is taken back when it is 0 or achievements are closed.
int AchievementsButtonController::MustDisplayAlertNumber() const {
    const int count = Service<IAchievementsFeatureStatus>().IsOpen() ? RewardsToClaim() : 0;
    Service<PlayerModel>().ShowedAchievementsAlert = count != 0;
    return count;
}

// The handlers are added whether or not achievements are open. Each event checks that anew, so the
// button starts to update once they open.
void AchievementsButtonController::InitImpl() {
    const auto update = [this] {
        if (Service<IAchievementsFeatureStatus>().IsOpen())
            UpdateVisualState();
    };
    auto& achievements = Service<IAchievementsModel>();
    achievements.GoalCompleted.Add(Bind(this, [update](AchievementModel&, GoalModel&) { update(); }));
    for (auto* end : {&achievements.AchievementDailyReset, &achievements.AchievementTimeFinished})
        end->Add(Bind(this, [update](const std::string&) { update(); }));
}

// Uses PushAlone, where OpenAchievementsScreen uses PushPopup, and so has to track the opening
// itself.
void AchievementsButtonController::OnClickImpl() {
    PushAlone(AchievementsScreen::kTemplate, UI::WithComponent<AchievementsScreen>(SetUp));
    Audio::Play("btn_main");
    Service<AchievementsTrackingManager>().TrackOpenAchievementsScreen(AchievementOpenSource::BUTTON_SAGA_MAP);
}

} // namespace Lexmoor
