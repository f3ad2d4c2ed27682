#include "game/features/FeaturesInstaller.h"

#include "game/features/gacha/GachaFeature.h"
#include "game/features/popups/AnnouncementPopupFeature.h"
#include "game/features/popups/RewardPopupSpotFeature.h"

namespace Lexmoor {

void FeaturesInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    BindFeature<AnnouncementPopupFeature>(container);
    BindRoles<AnnouncementPopupFeature, IAnnouncementPopupFeature>(container);
    BindFeature<RewardPopupSpotFeature>(container);
    BindRoles<RewardPopupSpotFeature, IRewardPopupSpotFeature>(container);
    BindFeature<GachaFeature>(container);
    BindRoles<GachaFeature, IGachaFeature, IResourceCatalog>(container);
}

} // namespace Lexmoor
