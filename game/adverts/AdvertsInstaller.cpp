/*
 * Wires the advert services into the dependency container and then wakes those that work by
 * listening. A manager with several roles is bound once under its concrete class, and its
 * interfaces look that binding up, so callers of different interfaces share one object and its
 * state. InstallBindings has to come first, since Initialize resolves what it bound.
 */
#include "game/adverts/AdvertsInstaller.h"

#include "game/adverts/audio/AudioAdsManager.h"
#include "game/adverts/banner/BannerAdsManager.h"
#include "game/adverts/config/VideoAdsModel.h"
#include "game/adverts/consent/IdfaManager.h"
#include "game/adverts/demo/DemoAdverts.h"
#include "game/adverts/gateway/GameVideoAdsManager.h"
#include "game/adverts/gateway/VideoAdsPlacements.h"
#include "game/adverts/interstitial/InterstitialAdsManager.h"
#include "game/adverts/popups/BoardAdButtons.h"
#include "game/adverts/popups/RemoveAdsReminderPopup.h"
#include "game/adverts/rewarded/PlayerVideoAdsData.h"
#include "game/adverts/rewarded/RewardedAdsManager.h"

namespace Lexmoor {

void AdvertsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // The installer offers itself as an initializable, which gives Initialize below its call.
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<IAdDisplay>().ToSingle<DemoAdverts>();

    BindConfigSection<VideoAdsModelCollection>(container);
    container.Bind<IAdsGlobals>().ToLookup<VideoAdsModelCollection>();
    container.Bind<IVideoAdsPlacements>().ToSingle<VideoAdsPlacements>();
    // One gateway object serves the adverts and the survey wall: both interfaces look up this
    // binding instead of making their own.
    container.Bind<GameVideoAdsManager>().ToSingle();
    container.Bind<IGameVideoAdsManager>().ToLookup<GameVideoAdsManager>();
    container.Bind<ISurveyWall>().ToLookup<GameVideoAdsManager>();

    BindConfigSection<IdfaPopupConfig>(container);
    BindPlayerSection<IdfaManager>(container);
    container.Bind<IIdfaManager>().ToLookup<IdfaManager>();
    container.Bind<AdTracking::IAdTrackingListener>().ToLookup<IdfaManager>();

    BindPlayerSection<PlayerVideoAdsData>(container);
    container.Bind<RewardedAdsManager>().ToSingle();
    container.Bind<IRewardedAdsManager>().ToLookup<RewardedAdsManager>();

    container.Bind<IInterstitialAdsManager>().ToSingle<InterstitialAdsManager>();
    container.Bind<BannerAdsManager>().ToSingle();
    container.Bind<IBannerAdsManager>().ToLookup<BannerAdsManager>();
    // The banner manager also hears the board tutorials, because the banner has to go while a
    // lesson runs.
    container.Bind<IBoardTutorialListener>().ToLookup<BannerAdsManager>();
    container.Bind<AudioAdsManager>().ToSingle();
    container.Bind<IAudioAdsManager>().ToLookup<AudioAdsManager>();

    container.Bind<IBoardWidgetSource>().ToSingle<BoardVideoButton>();
    container.Bind<IBoardWidgetSource>().ToSingle<BoardAudioButton>();
    BindConfigSection<RemoveAdsReminder>(container);
    container.Bind<IRemoveAdsReminder>().ToLookup<RemoveAdsReminder>();
}

void AdvertsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // They listen to the networks from the start on.
    container.Resolve<IAdDisplay>();
    container.Resolve<IGameVideoAdsManager>();
    container.Resolve<RewardedAdsManager>();
    container.Resolve<IInterstitialAdsManager>();
    container.Resolve<BannerAdsManager>();
    // Resolving builds the manager and runs its injection, which is where it subscribes to the
    // gateway and the app events. If it were built at its first use instead, it could miss
    // GameWasLoaded and would go on refusing with "Service not initialized".
    container.Resolve<AudioAdsManager>();
}

} // namespace Lexmoor
