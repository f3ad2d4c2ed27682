#pragma once

// A network for trying adverts of every type by hand. It takes the real ones' place when the program's list of
// installers names it instead of them:
//
//     MockAdsInstaller { }

#include "framework/ads/AdListeners.h"
#include "framework/ads/AdServices.h"
#include "framework/ads/mock/MockAdViews.h"
#include "framework/dependency/IInjectable.h"
#include "framework/dependency/Installer.h"

#include "engine/assets/Forward.h"

#include <set>

namespace Brindle::Ads {

struct MockAdsSettings {
    /// Rewarded videos need no load.
    bool AutomaticRewardedAdLoading = false;
    /// A banner shows as soon as it has loaded.
    bool AutomaticShowBannerAfterLoading = false;
    std::shared_ptr<Template> Advert;
    std::shared_ptr<Template> Banner;
};

class MockAdsInstaller : public Dependency::Installer {
public:
    MockAdsSettings Settings;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
};

class MockAdsManager : public Object, public IAdProvider {
public:
    static constexpr char kProviderName[] = "mock";

    MockAdsSettings Settings;
    bool ServiceReady = false;

    std::string ProviderName() const override { return kProviderName; }
    void Setup() override;
    void AddProviderListener(IAdProviderListener* listener) override { _providerListeners.Add(listener); }
    void ValidateIntegration() override {}
    void LaunchTestSuite() override {}

private:
    ListenerList<IAdProviderListener> _providerListeners;
};

/// What the services of all types share: an advert waits, tells its listeners, and shows its page.
template <class AdService, class Listener>
class MockAdService : public EngineObject,
                      public AdService,
                      public AdObserver<Listener>,
                      public Dependency::IInjectable {
public:
    // Change them to try what else a network may do. Times are in seconds.

    /// How long an advert must run to count as seen.
    float Duration = 5;
    float LoadDelay = 0;
    float ShowDelay = 0;
    bool LoadFail = false;
    /// With what every load fails.
    AdError LoadException;
    AdReward Reward = MakeAdReward("mock", 1);
    // Of walls, whose reward comes after they have closed.
    float RewardDelay = 2;
    bool RewardFail = false;
    /// With what every reward fails.
    AdError RewardException;

    std::string ProviderName() const override { return MockAdsManager::kProviderName; }
    bool ServiceReady() const override { return !_manager || _manager->ServiceReady; }
    void InjectMembers(Dependency::Injector& injector) override;

protected:
    using Report = void (Listener::*)(const AdData&);
    using LoadReport = void (Listener::*)(const AdData&, bool, const AdError&);
    using EndReport = void (Listener::*)(const AdData&, const AdError&);
    using RewardReport = void (Listener::*)(const AdData&, const AdReward&, const AdError&);

    struct Ending {
        bool IsSeen = false;
        AdError Error;
    };

    static AdData Ad(const std::string& placementKey) { return {MockAdsManager::kProviderName, placementKey, {}}; }
    bool IsLoaded(const std::string& placementKey) const { return _loadedPlacements.contains(placementKey); }
    const MockAdsSettings& Settings() const;
    void RequireReady() const;
    void RequireLoaded(bool isLoaded) const;
    /// With what a load is reported that fails.
    virtual AdError FaultOfLoad() const { return LoadException; }
    virtual const char* NoReward() const { return "Mock reward is null"; }

    /// `onLoaded` runs before the listeners hear of it.
    Task<bool> Load(
        std::string placementKey, CancellationToken token, Report started, LoadReport finished,
        std::function<void()> onLoaded = [] {});
    /// Raises an error when the show can't begin; how one ends is for the caller to tell.
    Task<Ending> Show(std::string placementKey, CancellationToken token, Report started);
    /// The reward follows later.
    Task<> ShowWall(std::string placementKey, CancellationToken token, Report started, EndReport finished,
                    RewardReport rewarded);

    /// None in a program that binds a single service by itself.
    MockAdsManager* _manager = nullptr;
    std::set<std::string> _loadedPlacements;
    Ref<MockAdView> _view;

private:
    Task<> TriggerReward(std::string placementKey, RewardReport rewarded);
    /// None when the player gets the reward.
    AdError FaultOfReward() const;
};

class MockRewardedAdService : public MockAdService<IRewardedAdService, IRewardedAdListener> {
public:
    Task<bool> LoadRewardedAd(std::string placementKey, CancellationToken token) override;
    bool IsRewardedAdLoaded(const std::string& placementKey) const override;
    Task<AdReward> ShowRewardedAd(std::string placementKey, CancellationToken token) override;
};

class MockInterstitialAdService : public MockAdService<IInterstitialAdService, IInterstitialAdListener> {
public:
    Task<bool> LoadInterstitialAd(std::string placementKey, CancellationToken token) override;
    bool IsInterstitialAdLoaded(const std::string& placementKey) const override { return IsLoaded(placementKey); }
    Task<bool> ShowInterstitialAd(std::string placementKey, CancellationToken token) override;
};

class MockOfferWallService : public MockAdService<IOfferWallService, IOfferWallListener> {
public:
    Task<bool> LoadOfferWall(std::string placementKey, CancellationToken token) override;
    bool IsOfferWallLoaded(const std::string& placementKey) const override { return IsLoaded(placementKey); }
    Task<> ShowOfferWall(std::string placementKey, CancellationToken token) override;

private:
    AdError FaultOfLoad() const override;
    const char* NoReward() const override { return "mock reward is null"; }
};

class MockSurveyWallService : public MockAdService<ISurveyWallService, ISurveyWallListener> {
public:
    Task<bool> LoadSurveyWall(std::string placementKey, CancellationToken token) override;
    bool IsSurveyWallLoaded(const std::string& placementKey) const override { return IsLoaded(placementKey); }
    Task<> ShowSurveyWall(std::string placementKey, CancellationToken token) override;
};

class MockBannerAdService : public MockAdService<IBannerAdService, IBannerAdListener> {
public:
    Task<bool> LoadBannerAd(BannerAdParams parms, std::string placementKey, CancellationToken token) override;
    bool IsBannerAdLoaded(const std::string& placementKey) const override { return IsLoaded(placementKey); }
    bool IsBannerAdShowing() const override { return _banner; }
    Task<> ShowBannerAd(std::string placementKey, CancellationToken token) override;
    void HideBannerAd() override { Dismiss(false); }
    void DestroyBannerAd() override { Dismiss(true); }

private:
    void Dismiss(bool isUnloaded);

    std::optional<BannerAdParams> _loadedParams;
    Ref<MockBannerAdView> _banner;
};

class MockAudioAdService : public MockAdService<IAudioAdService, IAudioAdListener> {
public:
    Ads::AudioAdState AudioAdState() const override;
    bool DeviceVolumeAcceptable() const override { return _isDeviceLoudEnough; }
    void SetDeviceVolumeAcceptable(bool isAcceptable) { _isDeviceLoudEnough = isAcceptable; }
    void PauseAudioAd() override;
    void ResumeAudioAd() override;
    void StopAudioAd() override;
    Task<bool> PlayAudioAd(AudioAdParams parms, std::string placementKey, CancellationToken token) override;

private:
    /// What is heard.
    AdData Playing() const { return Ad(_view ? _view->PlacementKey() : ""); }

    bool _isPaused = false;
    bool _isDeviceLoudEnough = true;
};

} // namespace Brindle::Ads
