/*
 * Supplies tutorials with conditions that wait for a screen, steps that scroll the achievements
 * list, and observers that report progress to the daily goals. The conditions share one base,
 * which does the listening, while derived classes only add what must hold. What there is to teach
 * is asked of the services each time, so a component keeps no more than a subscription or a flag
 * between Start and Reset.
 */
#include "game/rewards/screen/AchievementTutorials.h"

#include "game/rewards/daily/DailyGoalManager.h"
#include "game/rewards/screen/AchievementsListScreenController.h"

#include "framework/dependency/Service.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"
#include "framework/ui/tutorials/ITutorialComponent.h"
#include "framework/ui/tutorials/ITutorialObserver.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {
namespace {

using AchievementsScreen = AchievementsListScreenController;

/// Completes when a screen is shown while achievements are open, and for as long as there is something to teach.
class IsAchievementTutorialComponent : public Tutorial::TutorialComponent {
public:
    // The condition is tested when a screen is shown, not on Start itself. If it fails then, the
    // next screen tests it again.
    void Start() override {
        _screenShown = UI::Screens().ShowScreen().Subscribe([this](UIScreen&) {
            if (Service<IAchievementsFeatureStatus>().IsOpen() && Holds())
                Complete();
        });
    }
    // Asks Holds() anew on each call, so a completed condition turns false again once, say, the
    // last pending goal has been claimed.
    bool Completed() const override { return TutorialComponent::Completed() && Holds(); }
    void Reset() override { _screenShown.Reset(); }

private:
    virtual bool Holds() const { return true; }

    Subscription _screenShown;
};

// DailyGoals() can be null, which counts as nothing to teach, as does an empty list of progress.
class IsDailyGoalTutorialComponent : public IsAchievementTutorialComponent {
    bool Holds() const override { return DailyGoals() && !DailyGoals()->CurrentPlayerProgress().empty(); }
};

class IsDailyGoalCompleteTutorialComponent : public IsAchievementTutorialComponent {
    bool Holds() const override { return DailyGoals() && DailyGoals()->DailyGoalsPendingClaimCount() > 0; }
};

/// Completes when the list has scrolled, or at once without the screen.
template <void (AchievementsScreen::*Scroll)(Callback<>)>
class ScrollStep : public Tutorial::TutorialComponent {
public:
    void Start() override {
        // Each start makes a new flag, which the callback shares. A scroll that ends after Reset,
        // or after a second Start, sets the old flag and can't complete the new run.
        _hasArrived = std::make_shared<bool>(false);
        if (auto* screen = UI::UIScreenManagerExtension::GetStackedComponent<AchievementsScreen>(&UI::Screens()))
            (screen->*Scroll)([hasArrived = _hasArrived] { *hasArrived = true; });
        else
            *_hasArrived = true;
    }
    // Null before Start and after Reset, which reads as not completed.
    bool Completed() const override { return _hasArrived && *_hasArrived; }
    void Reset() override { _hasArrived = nullptr; }

private:
    std::shared_ptr<bool> _hasArrived;
};

/// Has the cells drop their highlights after each step.
class AchievementsIntroTutorialObserver : public DataAsset, public Tutorial::ITutorialObserver {
    void OnStepCompleted(Tutorial::ITutorial&, Tutorial::ITutorialStep&) override {
        Service<DailyGoalManager>().CompleteStepFromTutorial();
    }
};

/// Has the daily goals' cells filled anew at the end.
class DailyGoalCompleteTutorialObserver : public DataAsset, public Tutorial::ITutorialObserver {
    void OnCompleted(Tutorial::ITutorial&) override {
        if (auto* goals = DailyGoals())
            goals->CompleteFromTutorial();
    }
};

} // namespace

// The strings are the keys of the registry and don't always match the C++ names, so renaming a
// class or method must leave them alone. Each ScrollStep is a type of its own, made by the method
// it is given.
void RegisterAchievementTutorials(Registry& registry) {
    registry.Add<IsAchievementTutorialComponent>("IsAchievementTutorialComponent");
    registry.Add<IsDailyGoalTutorialComponent>("IsDailyGoalTutorialComponent");
    registry.Add<IsDailyGoalCompleteTutorialComponent>("IsDailyGoalCompleteTutorialComponent");
    registry.Add<ScrollStep<&AchievementsScreen::SmoothScrollToAchievementCell>>(
        "SmoothScrollToAchievementCellTutorialStep");
    registry.Add<ScrollStep<&AchievementsScreen::SmoothScrollToCompleteDailyGoalCell>>(
        "SmoothScrollToCompletedDailyGoalCellTutorialStep");
    registry.Add<AchievementsIntroTutorialObserver>("AchievementsIntroTutorialObserver");
    registry.Add<DailyGoalCompleteTutorialObserver>("DailyGoalCompleteTutorialObserver");
}

} // namespace Lexmoor
