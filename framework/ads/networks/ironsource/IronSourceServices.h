/*
 * Declares one service for each of four ad types on top of a shared base that holds the network,
 * the manager and the event subscriptions. Each service keeps its own pending requests, together
 * with the placement keys that the network's answers are reported under. Injection fills the
 * base's pointers and then runs the service's Init, which subscribes to the events; Dispose undoes
 * this and cancels what is still pending. Loading and showing need a manager whose network has
 * finished its initialization.
 */
#pragma once

// The mediation's adverts, type by type: its calls and answers as tasks and reports.

#include "framework/ads/networks/PendingRequest.h"
#include "framework/ads/networks/ironsource/IronSourceManager.h"
#include "framework/dependency/IDisposable.h"

namespace Brindle::Scheduler {
class IRoutineRunner;
}

namespace Brindle::Ads::IronSource {

/// What the four services share.
class IronSourceService : public Object, public Dependency::IDisposable, public Dependency::IInjectable {
public:
    // An override must call this one too, or the network stays null and Init is not registered.
    void InjectMembers(Dependency::Injector& injector) override;

protected:
    // False without a manager as well, so a true answer also means that _manager is not null.
    bool IsReady() const { return _manager && _manager->ServiceReady(); }
    // The network name stays empty where the event does not say which network served the ad.
    static AdData Ad(const std::string& placementKey, const std::string& network = {}) {
        return {kProviderName, placementKey, network};
    }
    // Runs after the members are injected, so it may use _network at once.
    virtual void Init() = 0;

    AdMediation* _network = nullptr;
    // Optional, and null where no manager is bound.
    IronSourceManager* _manager = nullptr;
    std::vector<Subscription> _subscriptions;
};

// Ends a show only when the video is closed and the reward is known, or when the time for the
// reward has run out.
class IronSourceRewardedAdService : public IronSourceService, public IRewardedAdService, public IRewardedAdObserver {
public:
    /// How long a reward may come after its video was closed, in seconds.
    float RewardTimeout = 2;

    std::string ProviderName() const override { return kProviderName; }
    bool ServiceReady() const override { return IsReady(); }

    Task<bool> LoadRewardedAd(std::string placementKey, CancellationToken token) override;
    bool IsRewardedAdLoaded(const std::string& placementKey) const override;
    Task<AdReward> ShowRewardedAd(std::string placementKey, CancellationToken token) override;

    void Dispose() override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init() override;
    void OnOpened(const std::string& network);
    void OnRewarded(const std::string& name, int amount, const std::string& network);
    void OnClosed(const std::string& network);
    void OnShowFailed(const AdNetworkError& error, const std::string& network);
    void FinishShow(const std::string& network);
    // By value, because the routine outlives the event that starts it.
    Routine WaitForReward(std::string network);

    Scheduler::IRoutineRunner* _routineRunner = nullptr;
    // Loading and showing are tracked apart, so the next video can be requested while one is
    // showing.
    PendingRequest<bool> _load;
    PendingRequest<AdReward> _show;
    // Key of the load that was started last; callers who join it do not change it.
    std::string _loadPlacementKey;
    std::string _showPlacementKey;
    // Held from the reward event until the show finishes; null means that none has come.
    AdReward _reward;
    // True between the opened and the closed event. It decides whether a reward waits for the
    // closing or finishes the show.
    bool _isShowing = false;
    // The timeout running after a video was closed without a reward.
    RoutineHandle _waitForReward;
};

// Has no automatic mode and no reward: the closed event alone completes a show.
class IronSourceInterstitialAdService : public IronSourceService,
                                        public IInterstitialAdService,
                                        public IInterstitialAdObserver {
public:
    std::string ProviderName() const override { return kProviderName; }
    bool ServiceReady() const override { return IsReady(); }

    Task<bool> LoadInterstitialAd(std::string placementKey, CancellationToken token) override;
    bool IsInterstitialAdLoaded(const std::string& placementKey) const override;
    Task<bool> ShowInterstitialAd(std::string placementKey, CancellationToken token) override;

    void Dispose() override;

private:
    void Init() override;

    PendingRequest<bool> _load;
    PendingRequest<bool> _show;
    std::string _loadPlacementKey;
    std::string _showPlacementKey;
};

/// A banner shows as soon as it has loaded. There is one, whatever the placement.
class IronSourceBannerAdService : public IronSourceService, public IBannerAdService, public IBannerAdObserver {
public:
    std::string ProviderName() const override { return kProviderName; }
    bool ServiceReady() const override { return IsReady(); }

    Task<bool> LoadBannerAd(BannerAdParams parms, std::string placementKey, CancellationToken token) override;
    bool IsBannerAdLoaded(const std::string& placementKey) const override;
    bool IsBannerAdShowing() const override { return _isShowing; }
    Task<> ShowBannerAd(std::string placementKey, CancellationToken token) override;
    void DestroyBannerAd() override;
    void HideBannerAd() override;

    void Dispose() override;

private:
    void Init() override;
    void OnLoaded();
    void SetShown();
    void Dismiss(bool isUnloaded);

    PendingRequest<bool> _load;
    std::string _loadPlacementKey;
    std::string _showPlacementKey;
    // Program keys, not network names. Filled on each successful load and emptied only by
    // DestroyBannerAd.
    std::vector<std::string> _loadedPlacements;
    bool _isShowing = false;
};

// Has no load request of its own, since the network fetches the wall by itself and loading only
// reads its availability.
class IronSourceOfferWallService : public IronSourceService, public IOfferWallService, public IOfferWallObserver {
public:
    std::string ProviderName() const override { return kProviderName; }
    bool ServiceReady() const override { return IsReady(); }

    Task<bool> LoadOfferWall(std::string placementKey, CancellationToken token) override;
    bool IsOfferWallLoaded(const std::string& placementKey) const override;
    Task<> ShowOfferWall(std::string placementKey, CancellationToken token) override;

    void Dispose() override;

private:
    void Init() override;

    PendingRequest<void> _show;
    std::string _showPlacementKey;
};

} // namespace Brindle::Ads::IronSource
