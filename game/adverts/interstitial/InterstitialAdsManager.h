/*
 * Declares what decides when an interstitial may come and what plays it. Levels are counted apart
 * for each AdsSource by an InterstitialPacing, while the times of leaving and returning serve the
 * advert after an absence. The game's services are reached through raw pointers that are null
 * until they are injected.
 */
#pragma once

#include "game/adverts/interstitial/InterstitialPacing.h"
#include "game/contracts/adverts/Adverts.h"

#include "framework/dependency/IInjectable.h"

#include <map>

namespace Brindle::AppEvents {
class IAppEvents;
}

namespace Lexmoor {

class IGameVideoAdsManager;
class IOfferPopupSpotManager;
class IPlayerData;
class VideoAdsModelCollection;

/// Decides when an advert may cover the screen: between levels, and when the player returns after a long absence.
class InterstitialAdsManager : public Object, public IInterstitialAdsManager, public Dependency::IInjectable {
public:
    AdPermission CanVideoBePlayed(AdsSource source, InterstitialAdSpot spot, bool isLoadingVideo) override;
    void LoadVideo(AdsSource source) override;
    bool PlayVideo(AdsSource source, InterstitialAdSpot spot, ScreenCallback onOffer) override;
    void OnLevelEnded(AdsSource source) override;
    AdTypeState InterstitialAdState() const override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void SetUp();
    void BeginPacing();
    AdPermission MayComeNow(AdsSource source, bool isLoadingVideo);
    AdPermission MayComeAfterBackground() const;
    void OnShowFinished(const AdPlacement& placement);

    void OnWillGoBackground();
    void OnWasOnBackground();
    void PlayAfterBackground();
    void ForgetBackground();

    IGameVideoAdsManager* _gateway = nullptr;
    IVideoAdsPlacements* _placements = nullptr;
    IPlayerData* _playerData = nullptr;
    IOfferPopupSpotManager* _offerPopupSpots = nullptr;
    VideoAdsModelCollection* _config = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;

    bool _isLoaded = false;
    bool _wasCalledTooEarly = false;
    // One count for each source, so levels ended under one source bring no other source's advert
    // nearer. An entry made by default has no cooldown and waits for levels alone.
    std::map<AdsSource, InterstitialPacing> _pacing;

    // In server seconds; none before the player has been away.
    std::optional<std::int64_t> _wentToBackground;
    // Zero says nothing by itself; whether there was an absence is told by the optional above.
    std::int64_t _cameBack = 0;
    Subscription _loadedAfterBackground;
};

} // namespace Lexmoor
