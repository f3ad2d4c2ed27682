/*
 * Shows the feeding event's progress at the end of a level. OnCreate sets the bar back to where it
 * stood before the level's food, and Play slides the icon in, fills the bar and then offers the
 * claim. Claims and resets of milestones refresh both through BeginMilestone.
 */
#include "game/collections/feed_the_cat/RedizEndLevelInfoIconController.h"

#include "game/ui/bars/ProgressBar.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "framework/core/collections/ListExtensions.h"
#include "framework/dependency/Service.h"

#include "engine/ui/canvas/Image.h"

namespace Lexmoor {

void RedizEndLevelInfoIconController::OnCreate() {
    _feature = &Service<RedizFeature>();
    const RedizEvent& event = _feature->Run();
    // A preview has no progress to follow, so it leaves before the button and the subscriptions
    // are set up.
    if (IsPreview())
        return InitPreview(event.Icons128.empty() ? "" : event.Icons128.front());

    InitButton();
    _feature->Milestones.MilestonesPointsUpdate.Add(Bind<&RedizEndLevelInfoIconController::UpdateProgress>(this));
    _feature->Milestones.MilestoneClaimed.Add(Bind(this, [this](const RedizMilestone&) { BeginMilestone(); }));
    _feature->Milestones.MilestonesReset.Add(Bind(this, [this](int) { BeginMilestone(); }));
    TextureLoadManager::LoadTexture(event.CurrencyIcon64, *_foodIcon);
    // Has to run before the bar is set back, as it fetches amount and goal and fills the bar to
    // the current amount.
    UpdateProgress();
    _food = _feature->TilesModified;
    // With goal 50, amount 60 and 20 food the bar starts at 40. An amount of 10 with 20 food
    // starts at 0.
    _bar->SetValue(std::clamp(_currentAmount - _food, 0, _activeMilestoneGoal));
}

void RedizEndLevelInfoIconController::UpdateProgress() {
    const RedizMilestoneManager& milestones = _feature->Milestones;
    if (milestones.IsCompletedAndCanNotRepeat() || !_feature->IsActive())
        return Object().Destroy();
    _activeMilestoneGoal = milestones.ActiveMilestoneGoalAmount();
    _currentAmount = milestones.ActiveMilestoneCurrentAmount();
    _bar->Init(std::clamp(_currentAmount, 0, _activeMilestoneGoal), _activeMilestoneGoal);
    _alertIcon->SetActive(IsReached());
    TextureLoadManager::ReplaceTexture(
        Collections::AtOrNearest(_feature->Run().Icons128, milestones.CurrentAnimalIndex()), *_catIcon);
}

/// The player has done it in the popup, which hides this icon.
void RedizEndLevelInfoIconController::BeginMilestone() {
    UpdateProgress();
    ShowClaim(false);
}

/// False when there is none left in this round.
bool RedizEndLevelInfoIconController::IsReached() const {
    // Without the first test a goal of 0 would count as reached.
    return _activeMilestoneGoal > 0 && _currentAmount >= _activeMilestoneGoal;
}

Routine RedizEndLevelInfoIconController::Play() {
    if (IsPreview()) {
        co_await SlidePreviewIn();
        co_return;
    }
    co_await WaitFor(SlideIn());
    // A bar that was full before this level isn't animated: amount 80 with 20 food was already at
    // 60 of 50.
    if (_food > 0 && _currentAmount - _food < _activeMilestoneGoal) {
        _bar->SetValueAnimated(std::min(_activeMilestoneGoal, _currentAmount), {}, kBarSeconds);
        // Holds the claim back until the bar has filled.
        co_await Seconds(kBarSeconds);
    }
    ShowClaim(IsReached());
}

void RedizEndLevelInfoIconController::ShowClaim(bool isShown) {
    _claim->SetActive(isShown);
    // The bar gives way to the claim, and without a goal it stays hidden too.
    _bar->Object().SetActive(!isShown && _activeMilestoneGoal > 0);
}

void RedizEndLevelInfoIconController::OpenFeaturePopup() {
    EndLevelCollectionIcon::OpenFeaturePopup();
    ShowClaim(false);
}

void RedizEndLevelInfoIconController::VisitFields(FieldVisitor& fields) {
    EndLevelCollectionIcon::VisitFields(fields);
    fields.Required("catIcon", _catIcon);
    fields.Required("foodIcon", _foodIcon);
    fields.Required("claim", _claim);
}

} // namespace Lexmoor
