#pragma once

// What the program asks of a network for adverts. A load is over with whether an advert is there, and fails when the
// network can't be asked. A show fails when it can't begin. Placement keys say where in the program an advert shows.

#include "framework/ads/AdData.h"

#include "engine/base/Task.h"

namespace Brindle::Ads {

class IAdProviderListener;
class IAdRevenueListener;

/// One network, set up once at the start.
class IAdProvider {
public:
    virtual ~IAdProvider() = default;

    virtual std::string ProviderName() const = 0;
    /// Begins it. `OnAdProviderSetupFinished` tells when adverts of a type can be loaded.
    virtual void Setup() = 0;
    virtual void AddProviderListener(IAdProviderListener* listener) = 0;

    // For those who connect a new network.
    virtual void ValidateIntegration() = 0;
    virtual void LaunchTestSuite() = 0;
};

class IAdProviderListener {
public:
    virtual ~IAdProviderListener() = default;
    virtual void OnAdProviderSetupFinished(const std::string& provider, AdType type) = 0;
};

class IAdRevenueObserver {
public:
    virtual ~IAdRevenueObserver() = default;
    virtual void AddRevenueListener(IAdRevenueListener* listener) = 0;
};

/// The adverts of one type that one network has.
class IAdService {
public:
    virtual ~IAdService() = default;

    virtual std::string ProviderName() const = 0;
    /// Adverts can be loaded now.
    virtual bool ServiceReady() const = 0;
};

class IRewardedAdService : public IAdService {
public:
    virtual Task<bool> LoadRewardedAd(std::string placementKey, CancellationToken token = {}) = 0;
    virtual bool IsRewardedAdLoaded(const std::string& placementKey) const = 0;
    virtual Task<AdReward> ShowRewardedAd(std::string placementKey, CancellationToken token = {}) = 0;
};

class IInterstitialAdService : public IAdService {
public:
    virtual Task<bool> LoadInterstitialAd(std::string placementKey, CancellationToken token = {}) = 0;
    virtual bool IsInterstitialAdLoaded(const std::string& placementKey) const = 0;
    /// True when it was shown and closed.
    virtual Task<bool> ShowInterstitialAd(std::string placementKey, CancellationToken token = {}) = 0;
};

/// A page of paid tasks. What it gives arrives through its listeners.
class IOfferWallService : public IAdService {
public:
    virtual Task<bool> LoadOfferWall(std::string placementKey, CancellationToken token = {}) = 0;
    virtual bool IsOfferWallLoaded(const std::string& placementKey) const = 0;
    virtual Task<> ShowOfferWall(std::string placementKey, CancellationToken token = {}) = 0;
};

/// A page of paid surveys. What it gives arrives through its listeners.
class ISurveyWallService : public IAdService {
public:
    virtual Task<bool> LoadSurveyWall(std::string placementKey, CancellationToken token = {}) = 0;
    virtual bool IsSurveyWallLoaded(const std::string& placementKey) const = 0;
    virtual Task<> ShowSurveyWall(std::string placementKey, CancellationToken token = {}) = 0;
};

class IBannerAdService : public IAdService {
public:
    virtual Task<bool> LoadBannerAd(BannerAdParams parms, std::string placementKey, CancellationToken token = {}) = 0;
    virtual bool IsBannerAdLoaded(const std::string& placementKey) const = 0;
    virtual bool IsBannerAdShowing() const = 0;
    virtual Task<> ShowBannerAd(std::string placementKey, CancellationToken token = {}) = 0;
    virtual void DestroyBannerAd() = 0;
    virtual void HideBannerAd() = 0;
};

/// Adverts that are only heard. They load when they play.
class IAudioAdService : public IAdService {
public:
    virtual Ads::AudioAdState AudioAdState() const = 0;
    /// The device is loud enough for the network.
    virtual bool DeviceVolumeAcceptable() const = 0;
    virtual void PauseAudioAd() = 0;
    virtual void ResumeAudioAd() = 0;
    virtual void StopAudioAd() = 0;
    /// True when it was heard to its end.
    virtual Task<bool> PlayAudioAd(AudioAdParams parms, std::string placementKey, CancellationToken token = {}) = 0;
};

/// Adverts of any type, by nothing but their placement.
class IGenericAdService {
public:
    virtual ~IGenericAdService() = default;

    virtual bool IsAdSupported(const std::string& placementKey) const = 0;
    virtual Task<bool> LoadAd(std::string placementKey, CancellationToken token = {}) = 0;
    virtual bool IsAdLoaded(const std::string& placementKey) const = 0;
    virtual Task<bool> ShowAd(std::string placementKey, CancellationToken token = {}) = 0;
};

} // namespace Brindle::Ads
