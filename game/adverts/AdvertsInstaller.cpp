#include "game/adverts/AdvertsInstaller.h"

#include "game/adverts/config/VideoAdsModel.h"
#include "game/adverts/demo/DemoAdverts.h"
#include "game/adverts/gateway/GameVideoAdsManager.h"
#include "game/adverts/gateway/VideoAdsPlacements.h"
#include "game/adverts/rewarded/PlayerVideoAdsData.h"
#include "game/adverts/rewarded/RewardedAdsManager.h"

namespace Lexmoor {

void AdvertsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<IAdDisplay>().ToSingle<DemoAdverts>();

    BindConfigSection<VideoAdsModelCollection>(container);
    container.Bind<IAdsGlobals>().ToLookup<VideoAdsModelCollection>();
    container.Bind<IVideoAdsPlacements>().ToSingle<VideoAdsPlacements>();
    container.Bind<GameVideoAdsManager>().ToSingle();
    container.Bind<IGameVideoAdsManager>().ToLookup<GameVideoAdsManager>();
    container.Bind<ISurveyWall>().ToLookup<GameVideoAdsManager>();

    BindPlayerSection<PlayerVideoAdsData>(container);
    container.Bind<RewardedAdsManager>().ToSingle();
    container.Bind<IRewardedAdsManager>().ToLookup<RewardedAdsManager>();
}

void AdvertsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // They listen to the networks from the start on.
    container.Resolve<IAdDisplay>();
    container.Resolve<IGameVideoAdsManager>();
    container.Resolve<RewardedAdsManager>();
}

} // namespace Lexmoor
