#pragma once

// The game's way to adverts: a type of adverts for each kind, and on it the places where they show. Loads and shows are
// only asked for here; what comes of them is told by the events, and by the states of type and placement.
//
//     AdPlacement& chest = _rewardedVideos->CreateAdPlacement("chest", "chest");
//     _rewardedVideos->LoadPlacement(chest);
//     ...
//     if (chest.State() == PlacementState::Ready)
//         _rewardedVideos->ShowPlacement(chest);

#include "framework/ads/AdListeners.h"
#include "framework/ads/AdServices.h"
#include "framework/ads/legacy/AdPlacement.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Ref.h"

#include <map>

namespace Brindle::Ads::Legacy {

class BaseLegacyAdType : public EngineObject, public IAdProviderListener, public Dependency::IInjectable {
public:
    using Placements = std::map<std::string, AdPlacement>;

    AdTypeState State() const { return _state; }
    /// Idle from now on; does nothing while the network isn't ready.
    void Initialize();

    /// Tags are unique.
    AdPlacement& CreateAdPlacement(const std::string& tag, const std::string& id);
    /// None when there is none.
    AdPlacement* FindAdPlacement(const std::string& tag);
    /// Frees the tag, and hands the placement over: an empty node when there is none. Not while its advert shows, nor
    /// from its own events.
    Placements::node_type DestroyAdPlacement(const std::string& tag);
    const Placements& AvailablePlacements() const { return _placements; }

    void LoadPlacement(AdPlacement& placement);
    /// The network is asked whatever the states say. One that refuses because this advert shows already goes on with
    /// it.
    void ShowPlacement(AdPlacement& placement);

    /// The old state, the new one.
    Event<AdTypeState, AdTypeState> OnStateChanged;
    Event<AdPlacement&> OnLoadStarted;
    Event<AdPlacement&> OnLoadCompleted;
    // An error's text is empty when nothing is known of it: a video was skipped.
    Event<AdPlacement&, const std::string&> OnLoadError;
    Event<AdPlacement&> OnShowStarted;
    Event<AdPlacement&> OnShowFinished;
    Event<AdPlacement&, const std::string&> OnShowError;
    /// What is given and how much of it, where the network says so.
    Event<AdPlacement&, const std::string&, float> OnRewardReceived;
    Event<AdPlacement&, const std::string&> OnRewardError;

    void OnAdProviderSetupFinished(const std::string& provider, AdType type) override;

protected:
    explicit BaseLegacyAdType(AdType type) : _type(type) {}

    virtual const IAdService* Service() const = 0;
    virtual Task<> LoadPlacementId(std::string id) = 0;
    virtual Task<> ShowPlacementId(std::string id) = 0;
    virtual bool IsPlacementIdLoaded(const std::string& id) const = 0;

    // What the networks report, in the terms of this type.
    void LoadStarted(const AdData& ad);
    void LoadFinished(const AdData& ad, bool success, const AdError& error);
    void ShowStarted(const AdData& ad);
    // Without a placement they end whatever shows.

    /// A used-up advert has to be loaded before the next show.
    void ShowFinished(const AdData& ad, bool isUsedUp);
    void ShowFailed(const AdData& ad, const AdError& error);
    /// With an error there is no reward, either.
    void ShowEnded(const AdData& ad, bool isUsedUp, const AdError& error);
    void WallClosed(const AdData& ad, const AdError& error);
    void RewardReceived(const AdData& ad, const AdReward& reward);
    void RewardFailed(const AdData& ad, const AdError& error);

private:
    void SetState(AdTypeState state);
    /// Of those with the id that the network names, the one that showed last.
    AdPlacement* ShownPlacement(const AdData& ad);
    void EndLoad(AdPlacement& placement, bool success, const AdError& error);
    void FinishShow(AdPlacement& placement, bool isUsedUp);
    void EndShow(AdPlacement& placement, const AdError& error);
    Task<> WatchShow(AdPlacement& placement);

    const AdType _type;
    AdTypeState _state = AdTypeState::Uninitialized;
    Placements _placements;
    /// By the id. Places that share one share what it has loaded, too, but each has its own shows.
    std::map<std::string, AdPlacement*> _lastShown;

    /// The placement whose load is just being reported: asking for its id again from there would never end.
    const AdPlacement* _reported = nullptr;
};

/// A type whose adverts come from a network's `AdService`.
template <class AdService>
class ServiceAdType : public BaseLegacyAdType {
public:
    void InjectMembers(Dependency::Injector& injector) override;

protected:
    using BaseLegacyAdType::BaseLegacyAdType;

    Task<> LoadPlacementId(std::string id) override;
    Task<> ShowPlacementId(std::string id) override;
    bool IsPlacementIdLoaded(const std::string& id) const override;

    /// None without a network for it.
    AdService* _service = nullptr;

private:
    const IAdService* Service() const override { return _service; }
};

class LegacyRewardedVideosAdType : public ServiceAdType<IRewardedAdService>, public IRewardedAdListener {
public:
    LegacyRewardedVideosAdType() : ServiceAdType(AdType::RewardedAd) {}

    bool HasVideoAvailable(const AdPlacement& placement) const { return IsPlacementIdLoaded(placement.Id); }

    void OnRewardedAdLoadStarted(const AdData& ad) override { LoadStarted(ad); }
    void OnRewardedAdLoadFinished(const AdData& ad, bool success, const AdError& error) override;
    void OnRewardedAdShowStarted(const AdData& ad) override { ShowStarted(ad); }
    void OnRewardedAdShowFinished(const AdData& ad, const AdReward& reward, const AdError& error) override;
};

class LegacyInterstitialsAdType : public ServiceAdType<IInterstitialAdService>, public IInterstitialAdListener {
public:
    LegacyInterstitialsAdType() : ServiceAdType(AdType::Interstitial) {}

    bool IsInterstitialReady(const AdPlacement& placement) const { return IsPlacementIdLoaded(placement.Id); }

    void OnInterstitialAdLoadStarted(const AdData& ad) override { LoadStarted(ad); }
    void OnInterstitialAdLoadFinished(const AdData& ad, bool success, const AdError& error) override;
    void OnInterstitialAdShowStarted(const AdData& ad) override { ShowStarted(ad); }
    void OnInterstitialAdShowFinished(const AdData& ad, bool success, const AdError& error) override;
};

class LegacyBannersAdType : public ServiceAdType<IBannerAdService>, public IBannerAdListener {
public:
    LegacyBannersAdType() : ServiceAdType(AdType::Banner) {}

    /// Of the next banner that is loaded.
    BannerAdParams Params;
    void Hide();
    void Destroy();

    void OnBannerAdLoadStarted(const AdData& ad) override { LoadStarted(ad); }
    void OnBannerAdLoadFinished(const AdData& ad, bool success, const AdError& error) override;
    void OnBannerAdShowStarted(const AdData& ad) override { ShowStarted(ad); }
    void OnBannerAdDismissed(const AdData& ad, bool unloaded, const AdError& error) override;

private:
    Task<> LoadPlacementId(std::string id) override;
};

class LegacyOfferWallAdType : public ServiceAdType<IOfferWallService>, public IOfferWallListener {
public:
    LegacyOfferWallAdType() : ServiceAdType(AdType::OfferWall) {}

    bool IsWallAvailable(const AdPlacement& placement) const { return IsPlacementIdLoaded(placement.Id); }

    void OnOfferWallLoadStarted(const AdData& ad) override { LoadStarted(ad); }
    void OnOfferWallLoadFinished(const AdData& ad, bool success, const AdError& error) override;
    void OnOfferWallShowStarted(const AdData& ad) override { ShowStarted(ad); }
    void OnOfferWallShowFinished(const AdData& ad, const AdError& error) override;
    void OnOfferWallRewarded(const AdData& ad, const AdReward& reward, const AdError& error) override;
};

class LegacySurveyWallAdType : public ServiceAdType<ISurveyWallService>, public ISurveyWallListener {
public:
    LegacySurveyWallAdType() : ServiceAdType(AdType::SurveyWall) {}

    bool IsWallAvailable(const AdPlacement& placement) const { return IsPlacementIdLoaded(placement.Id); }

    void OnSurveyWallLoadStarted(const AdData& ad) override { LoadStarted(ad); }
    void OnSurveyWallLoadFinished(const AdData& ad, bool success, const AdError& error) override;
    void OnSurveyWallShowStarted(const AdData& ad) override { ShowStarted(ad); }
    void OnSurveyWallShowFinished(const AdData& ad, const AdError& error) override;
    void OnSurveyWallRewarded(const AdData& ad, const AdReward& reward, const AdError& error) override;
};

/// Adverts load when they play; only a show is ever asked for.
class LegacyAudioAdType : public ServiceAdType<IAudioAdService>, public IAudioAdListener {
public:
    LegacyAudioAdType() : ServiceAdType(AdType::AudioAd) {}

    Event<> OnPaused;
    Event<> OnResumed;

    // Of the next advert.
    bool CanSkip = false;
    bool DisplayBanner = false;

    bool HasAdAvailable() const { return _service != nullptr; }
    bool IsPlaying() const;
    bool IsPaused() const;
    bool DeviceVolumeAcceptable() const;
    void Pause();
    void Resume();
    void Stop();

    void OnAudioAdPaused(const AdData&) override { OnPaused(); }
    void OnAudioAdResumed(const AdData&) override { OnResumed(); }
    void OnAudioAdLoadStarted(const AdData& ad) override { LoadStarted(ad); }
    void OnAudioAdLoadFinished(const AdData& ad, bool success, const AdError& error) override;
    void OnAudioAdPlayStarted(const AdData& ad) override { ShowStarted(ad); }
    void OnAudioAdPlayFinished(const AdData& ad, bool success, const AdError& error) override;

private:
    Task<> ShowPlacementId(std::string id) override;
    bool IsPlacementIdLoaded(const std::string&) const override { return false; }
};

} // namespace Brindle::Ads::Legacy
