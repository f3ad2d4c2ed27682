#pragma once

// For programs with several networks for one type of adverts: sends what is asked for a placement to the network that
// serves it.
//
//     if (_ads->IsAdSupported("chest"))
//         co_await _ads->LoadAd("chest");                       // of whatever type it is
//     _ads->Show<IRewardedAdService>("chest");                  // for its reward

#include "framework/ads/AdCalls.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"

#include <algorithm>
#include <tuple>
#include <vector>

namespace Brindle::Ads {

struct AdPlacementConfig {
    AdType Type = AdType::Unknown;
    std::string PlacementKey;
    /// The `ProviderName` of its network. Empty: the first one with adverts of that type.
    std::string ServiceName;
    // Where the type has any.
    BannerAdParams Banner = {};
    AudioAdParams Audio = {};
};

/// Bound by a program that names its placements. Without it, the first network of a type has them all.
class IAdPlacementConfigProvider {
public:
    virtual ~IAdPlacementConfigProvider() = default;
    virtual const std::vector<AdPlacementConfig>& Placements() const = 0;
};

class AdRouter : public Object, public IGenericAdService, public Dependency::IInjectable {
public:
    /// The installer gives it every network's services.
    template <class AdService>
    void AddService(AdService* service) {
        auto& services = std::get<std::vector<AdService*>>(_services);
        if (std::ranges::find(services, service) == services.end())
            services.push_back(service);
    }

    /// None when no network serves the placement.
    template <class AdService>
    AdService* GetService(const std::string& placementKey) const;
    template <class AdService>
    AdService* GetService(const AdPlacementConfig& placement) const;

    // Of a known type. Without a network nothing is ever loaded, and a show fails.

    template <class AdService>
    Task<bool> Load(std::string placementKey, CancellationToken token = {});
    template <class AdService>
    bool IsLoaded(const std::string& placementKey) const;
    template <class AdService>
    auto Show(std::string placementKey, CancellationToken token = {})
        -> decltype(Ads::ShowAd(std::declval<AdService&>(), placementKey, token));
    /// No reward, or false, when there was nothing to show.
    template <class AdService>
    auto LoadAndShow(std::string placementKey, CancellationToken token = {})
        -> decltype(Show<AdService>(placementKey, token));

    /// `Show` plays an audio advert as its placement is configured, this as the caller wants it.
    Task<bool> PlayAudioAd(AudioAdParams parms, std::string placementKey, CancellationToken token = {});

    // Of the type that the placement's configuration names. What isn't configured fails; banners aren't shown this way.

    bool IsAdSupported(const std::string& placementKey) const override;
    Task<bool> LoadAd(std::string placementKey, CancellationToken token) override;
    bool IsAdLoaded(const std::string& placementKey) const override;
    Task<bool> ShowAd(std::string placementKey, CancellationToken token) override;

    // Of a configured placement, at its own network and banners too.

    /// The adverts of its type that its network has; none when no network serves it.
    const IAdService* FindService(const AdPlacementConfig& placement) const;
    bool IsLoaded(const AdPlacementConfig& placement) const;
    Task<bool> Load(const AdPlacementConfig& placement);

    // Of all networks, whatever the placement.

    bool IsBannerAdShowing() const;
    void DestroyBannerAd();
    void PauseAudioAd();
    void ResumeAudioAd();
    void StopAudioAd();

    void InjectMembers(Dependency::Injector& injector) override;

private:
    template <class AdService>
    static constexpr AdType TypeOf();
    AudioAdParams AudioParamsOf(const std::string& placementKey) const;
    /// None when it isn't configured.
    const AdPlacementConfig* Find(AdType type, const std::string& placementKey) const;
    AdType GetPlacementType(const std::string& placementKey) const;
    /// What `call` answers for the class of the services of a type.
    template <class Call>
    static auto ForType(AdType type, Call call);
    /// What `call` answers for the service of a configured placement.
    template <class Call>
    auto Ask(const std::string& placementKey, Call call) const;

    std::tuple<std::vector<IRewardedAdService*>, std::vector<IInterstitialAdService*>, std::vector<IOfferWallService*>,
               std::vector<IBannerAdService*>, std::vector<ISurveyWallService*>, std::vector<IAudioAdService*>>
        _services;
    IAdPlacementConfigProvider* _placements = nullptr;
};

// ---------------------------------------------------------------------------------------------------------------------

template <class AdService>
constexpr AdType AdRouter::TypeOf() {
    if constexpr (std::is_same_v<AdService, IRewardedAdService>)
        return AdType::RewardedAd;
    else if constexpr (std::is_same_v<AdService, IInterstitialAdService>)
        return AdType::Interstitial;
    else if constexpr (std::is_same_v<AdService, IOfferWallService>)
        return AdType::OfferWall;
    else if constexpr (std::is_same_v<AdService, IBannerAdService>)
        return AdType::Banner;
    else if constexpr (std::is_same_v<AdService, ISurveyWallService>)
        return AdType::SurveyWall;
    else
        return AdType::AudioAd;
}

template <class AdService>
AdService* AdRouter::GetService(const std::string& placementKey) const {
    const AdPlacementConfig* placement = Find(TypeOf<AdService>(), placementKey);
    return GetService<AdService>(placement ? *placement : AdPlacementConfig());
}

template <class AdService>
AdService* AdRouter::GetService(const AdPlacementConfig& placement) const {
    for (AdService* service : std::get<std::vector<AdService*>>(_services))
        if (placement.ServiceName.empty() || placement.ServiceName == service->ProviderName())
            return service;
    return nullptr;
}

template <class AdService>
Task<bool> AdRouter::Load(std::string placementKey, CancellationToken token) {
    AdService* service = GetService<AdService>(placementKey);
    if (!service)
        return Task<bool>::FromResult(false);
    if constexpr (std::is_same_v<AdService, IBannerAdService>) {
        const AdPlacementConfig* placement = Find(AdType::Banner, placementKey);
        return Ads::LoadAd(*service, placementKey, token, placement ? placement->Banner : BannerAdParams());
    } else {
        return Ads::LoadAd(*service, placementKey, token);
    }
}

template <class AdService>
bool AdRouter::IsLoaded(const std::string& placementKey) const {
    const AdService* service = GetService<AdService>(placementKey);
    return service && Ads::IsAdLoaded(*service, placementKey);
}

template <class AdService>
auto AdRouter::Show(std::string placementKey, CancellationToken token)
    -> decltype(Ads::ShowAd(std::declval<AdService&>(), placementKey, token)) {
    AdService* service = GetService<AdService>(placementKey);
    if (!service)
        throw Exception("could not find any service");
    if constexpr (std::is_same_v<AdService, IAudioAdService>)
        co_return co_await Ads::ShowAd(*service, placementKey, token, AudioParamsOf(placementKey));
    else
        co_return co_await Ads::ShowAd(*service, placementKey, token);
}

template <class AdService>
auto AdRouter::LoadAndShow(std::string placementKey, CancellationToken token)
    -> decltype(Show<AdService>(placementKey, token)) {
    if (!co_await Load<AdService>(placementKey, token))
        co_return std::remove_cvref_t<decltype(Show<AdService>(placementKey, token).Result())>();
    co_return co_await Show<AdService>(placementKey, token);
}

} // namespace Brindle::Ads
