/*
 * Puts six features into the container, each in two steps. BindFeature binds the concrete class,
 * and BindRoles then names the interfaces under which other code can ask for it, so users may
 * depend on a role without knowing the feature.
 */
#include "game/features/FeaturesInstaller.h"

#include "game/features/bubble/HintBubbleFeature.h"
#include "game/features/chest/DelayedChestFeature.h"
#include "game/features/gacha/GachaFeature.h"
#include "game/features/happy_hour/HappyHourFeature.h"
#include "game/features/popups/AnnouncementPopupFeature.h"
#include "game/features/popups/RewardPopupSpotFeature.h"

namespace Lexmoor {

void FeaturesInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    BindFeature<HintBubbleFeature>(container);
    BindRoles<HintBubbleFeature, IHintBubbleSpawnController>(container);
    BindFeature<AnnouncementPopupFeature>(container);
    BindRoles<AnnouncementPopupFeature, IAnnouncementPopupFeature>(container);
    BindFeature<RewardPopupSpotFeature>(container);
    BindRoles<RewardPopupSpotFeature, IRewardPopupSpotFeature, Deeplink::IDeepLinkHandler>(container);
    BindFeature<HappyHourFeature>(container);
    // One feature may fill several roles. The class has to implement each interface listed here.
    BindRoles<HappyHourFeature, IPopupSpotProvider, IPowerUpDiscount, IConfigGlobalsModifier>(container);
    BindFeature<GachaFeature>(container);
    BindRoles<GachaFeature, IGachaFeature, IRewardDraws, IResourceCatalog>(container);
    BindFeature<DelayedChestFeature>(container);
    BindRoles<DelayedChestFeature, IBoardWidgetSource>(container);
}

} // namespace Lexmoor
