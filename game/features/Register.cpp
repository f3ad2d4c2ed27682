/*
 * Enters the components of the small features in the registry, each under a string key equal to
 * its class name. It holds no state and needs only the registry it is given. Cards, popups,
 * buttons and bars from several feature folders are gathered in one function, while the tutorial
 * steps are added by a function of their own, called last.
 */
#include "game/features/Register.h"

#include "game/features/bubble/HintBubbleController.h"
#include "game/features/chest/DelayedChestButtonController.h"
#include "game/features/core/EventFeature.h"
#include "game/features/core/FeatureMilestonesBar.h"
#include "game/features/core/FeatureTutorialSteps.h"
#include "game/features/gacha/GachaPoolPopup.h"
#include "game/features/happy_hour/HappyHourBanner.h"
#include "game/features/happy_hour/HappyHourPopupController.h"
#include "game/features/popups/AnnouncementPopupFeature.h"
#include "game/features/popups/RewardPopupSpotFeature.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterFeatures(Registry& registry) {
    // The key is written out by hand, not derived from the type. Renaming a class therefore leaves
    // its key as it was, and the two have to be kept in step deliberately.
    registry.Add<StandardEventCardController>("StandardEventCardController");
    registry.Add<FeatureTutorialController>("FeatureTutorialController");
    registry.Add<FeatureTutorialSlidesCellView>("FeatureTutorialSlidesCellView");
    registry.Add<FeatureTutorialSlidesPopupController>("FeatureTutorialSlidesPopupController");
    registry.Add<FeatureRepeatPopupController>("FeatureRepeatPopupController");
    registry.Add<GachaPoolEntryController>("GachaPoolEntryController");
    registry.Add<GachaPoolEntryListPopupController>("GachaPoolEntryListPopupController");
    registry.Add<AnnouncementPopupController>("AnnouncementPopupController");
    registry.Add<RewardPopupController>("RewardPopupController");
    registry.Add<HintBubbleController>("HintBubbleController");
    registry.Add<HintBubbleInfoPopupController>("HintBubbleInfoPopupController");
    registry.Add<HappyHourNotificationMessageController>("HappyHourNotificationMessageController");
    registry.Add<HappyHourPopupController>("HappyHourPopupController");
    registry.Add<DelayedChestButtonController>("DelayedChestButtonController");
    registry.Add<FeatureMilestoneObjectController>("FeatureMilestoneObjectController");
    registry.Add<FeatureMilestonesBarController>("FeatureMilestonesBarController");
    registry.Add<FeatureEndLevelIconCollectEffectController>("FeatureEndLevelIconCollectEffectController");
    // Without this call the components above would still register, but the tutorial steps would be
    // missing.
    RegisterFeatureTutorialSteps(registry);
}

} // namespace Lexmoor
