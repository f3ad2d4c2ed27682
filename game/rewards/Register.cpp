/*
 * Pairs UI controller, panel and widget types with text names in a registry that the caller passes
 * in. The entries come in four groups: reward boxes, reward popups, the achievements list and the
 * spinning wheel. A single call works through them from top to bottom and hands the same registry
 * to a second function for the achievement tutorials. No state is kept here.
 */
#include "game/rewards/Register.h"

#include "game/rewards/box/DoubleRewardsButtonController.h"
#include "game/rewards/box/RewardBoxPanels.h"
#include "game/rewards/box/RewardInProgressBarController.h"
#include "game/rewards/box/RewardsAnimationViewController.h"
#include "game/rewards/box/RewardsAppearanceAnimationController.h"
#include "game/rewards/box/RewardsSkeletalAnimationController.h"
#include "game/rewards/feedback/RewardImagePopupController.h"
#include "game/rewards/feedback/RewardInstantPopupController.h"
#include "game/rewards/screen/AchievementTutorials.h"
#include "game/rewards/screen/AchievementsEntries.h"
#include "game/rewards/screen/AchievementsListCellController.h"
#include "game/rewards/screen/AchievementsListScreenController.h"
#include "game/rewards/screen/CellParts.h"
#include "game/rewards/wheel/SpinningWheelController.h"
#include "game/rewards/wheel/SpinningWheelRewardController.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

// A name is a plain string beside the type, so the compiler checks the type but not the text.
// Renaming a class leaves its string as it was.
void RegisterRewards(Registry& registry) {
    // In this function each string repeats the class name letter for letter, so a search for the
    // name finds both.
    registry.Add<DoubleRewardsButtonController>("DoubleRewardsButtonController");
    registry.Add<BonusGameRewardPanel>("BonusGameRewardPanel");
    registry.Add<TournamentRewardPanel>("TournamentRewardPanel");
    registry.Add<RewardInProgressBarController>("RewardInProgressBarController");
    registry.Add<RewardsAnimationViewController>("RewardsAnimationViewController");
    registry.Add<RewardsAppearanceAnimationController>("RewardsAppearanceAnimationController");
    registry.Add<RewardsSkeletalAnimationController>("RewardsSkeletalAnimationController");

    // Four types stand here against two includes from the feedback folder, so a type need not have
    // a header of its own name.
    registry.Add<RewardImagePopupController>("RewardImagePopupController");
    registry.Add<FacebookRewardPopupController>("FacebookRewardPopupController");
    registry.Add<RewardInstantPopupController>("RewardInstantPopupController");
    registry.Add<RewardPopupResourceWidget>("RewardPopupResourceWidget");

    registry.Add<AchievementsButtonController>("AchievementsButtonController");
    registry.Add<AchievementsClaimCellController>("AchievementsClaimCellController");
    registry.Add<AchievementsListCellController>("AchievementsListCellController");
    registry.Add<AchievementsListCellTimerController>("AchievementsListCellTimerController");
    registry.Add<AchievementGuideButtonController>("AchievementGuideButtonController");
    registry.Add<AchievementsListScreenController>("AchievementsListScreenController");
    registry.Add<AchievementsListController>("AchievementsListController");
    registry.Add<AchievementsPopupTutorialController>("AchievementsPopupTutorialController");
    registry.Add<AchievementsListCellRewardController>("AchievementsListCellRewardController");
    registry.Add<AchievementsListCellProgressController>("AchievementsListCellProgressController");
    registry.Add<AchievementsListCellVisualStateActive>("AchievementsListCellVisualStateActive");
    registry.Add<AchievementsListCellVisualStateColor>("AchievementsListCellVisualStateColor");
    registry.Add<AchievementsListCellVisualStateImage>("AchievementsListCellVisualStateImage");
    // The tutorials are added by their own function, so a new tutorial type belongs there and not
    // in this list.
    RegisterAchievementTutorials(registry);

    // The wheel and its parts are entered one by one. A new part needs a line here, and its header
    // among the includes if none of those declares it.
    registry.Add<SpinningWheelController>("SpinningWheelController");
    registry.Add<SpinningWheelTheWheelController>("SpinningWheelTheWheelController");
    registry.Add<SpinningWheelPieController>("SpinningWheelPieController");
    registry.Add<SpinningWheelLightController>("SpinningWheelLightController");
    registry.Add<SpinningWheelThemeController>("SpinningWheelThemeController");
    registry.Add<SpinningWheelSkipController>("SpinningWheelSkipController");
    registry.Add<SpinningWheelRewardController>("SpinningWheelRewardController");
}

} // namespace Lexmoor
