/*
 * Leads a call from a placement key to the network that serves it. The configuration gives the key
 * its type, `ForType` turns this runtime value into a service class, and `GetService` picks the
 * network from that class's list in `_services`. `Ask` joins these steps for callers that know
 * only a key, while callers with a whole `AdPlacementConfig` skip the search for the type. The
 * calls for banners and audio at the end go to all networks of their kind, without any placement.
 */
#include "framework/ads/routing/AdRouter.h"

#include "framework/dependency/Injector.h"

namespace Brindle::Ads {
namespace {

/// In the order in which a key that two types have is looked for.
constexpr AdType kRoutedTypes[] = {AdType::RewardedAd, AdType::Interstitial, AdType::AudioAd, AdType::OfferWall,
                                   AdType::SurveyWall};

/// A video's reward, too, says that it was shown.
template <class AdService, class... Params>
Task<bool> WasShown(AdService& service, std::string placementKey, CancellationToken token, Params... parms) {
    // Key and parameters are copies that live as long as the coroutine. The service is only
    // referred to and must outlive the wait.
    co_return static_cast<bool>(co_await ShowAd(service, placementKey, token, parms...));
}

} // namespace

// Optional, so `_placements` may stay null. `Find` then finds nothing, and every key has an
// unknown type.
void AdRouter::InjectMembers(Dependency::Injector& injector) { injector.Optional(_placements); }

// The pointer leads into the provider's own list and holds only while that list stays unchanged.
// Of two entries with the same type and key the first counts.
const AdPlacementConfig* AdRouter::Find(AdType type, const std::string& placementKey) const {
    if (!_placements)
        return nullptr;
    const auto& all = _placements->Placements();
    const auto found = std::ranges::find_if(all, [&](const AdPlacementConfig& placement) {
        return placement.Type == type && placement.PlacementKey == placementKey;
    });
    return found == all.end() ? nullptr : &*found;
}

AudioAdParams AdRouter::AudioParamsOf(const std::string& placementKey) const {
    const AdPlacementConfig* placement = Find(AdType::AudioAd, placementKey);
    return placement ? placement->Audio : AudioAdParams();
}

// Takes the key by value, since a reference could dangle once the coroutine is suspended.
Task<bool> AdRouter::PlayAudioAd(AudioAdParams parms, std::string placementKey, CancellationToken token) {
    IAudioAdService* service = GetService<IAudioAdService>(placementKey);
    if (!service)
        throw Exception("could not find any service");
    co_return co_await service->PlayAudioAd(parms, placementKey, token);
}

// A key configured both as an interstitial and as a rewarded advert gives `RewardedAd`, which
// stands first in `kRoutedTypes`. Banners aren't in that list, so a key that only a banner has
// gives `Unknown`.
AdType AdRouter::GetPlacementType(const std::string& placementKey) const {
    const auto type = std::ranges::find_if(kRoutedTypes, [&](AdType each) { return Find(each, placementKey); });
    return type == std::end(kRoutedTypes) ? AdType::Unknown : *type;
}

template <class Call>
auto AdRouter::ForType(AdType type, Call call) {
    switch (type) {
    case AdType::RewardedAd:
        return call.template operator()<IRewardedAdService>();
    case AdType::Interstitial:
        return call.template operator()<IInterstitialAdService>();
    case AdType::Banner:
        return call.template operator()<IBannerAdService>();
    case AdType::AudioAd:
        return call.template operator()<IAudioAdService>();
    case AdType::OfferWall:
        return call.template operator()<IOfferWallService>();
    case AdType::SurveyWall:
        return call.template operator()<ISurveyWallService>();
    default:
        throw Exception("could not find placement type");
    }
}

// Fails in two ways: `ForType` throws for a key without a routed type, and the test below for a
// type without a matching network.
template <class Call>
auto AdRouter::Ask(const std::string& placementKey, Call call) const {
    return ForType(GetPlacementType(placementKey), [&]<class AdService>() {
        AdService* service = GetService<AdService>(placementKey);
        if (!service)
            throw Exception("could not find service");
        return call(*service);
    });
}

bool AdRouter::IsAdSupported(const std::string& placementKey) const {
    return GetPlacementType(placementKey) != AdType::Unknown;
}

Task<bool> AdRouter::LoadAd(std::string placementKey, CancellationToken token) {
    // Audio adverts count as loaded here, without a question to their network.
    if (GetPlacementType(placementKey) == AdType::AudioAd)
        co_return true;
    co_return co_await Ask(placementKey, [&](auto& service) { return Ads::LoadAd(service, placementKey, token); });
}

bool AdRouter::IsAdLoaded(const std::string& placementKey) const {
    // Comes first because `Ask` would throw for a key that isn't configured, where the answer
    // should be false.
    return IsAdSupported(placementKey) &&
           Ask(placementKey, [&](const auto& service) { return Ads::IsAdLoaded(service, placementKey); });
}

Task<bool> AdRouter::ShowAd(std::string placementKey, CancellationToken token) {
    co_return co_await Ask(placementKey, [&]<class AdService>(AdService& service) {
        // Decided at compile time, as only the audio service takes these parameters.
        if constexpr (std::is_same_v<AdService, IAudioAdService>)
            return WasShown(service, placementKey, token, AudioParamsOf(placementKey));
        else
            return WasShown(service, placementKey, token);
    });
}

const IAdService* AdRouter::FindService(const AdPlacementConfig& placement) const {
    // `ForType` would throw for this type, but here no service is an ordinary answer.
    if (placement.Type == AdType::Unknown)
        return nullptr;
    // The lambda names its return type because the pointers to six different classes need one
    // common type.
    return ForType(placement.Type,
                   [&]<class AdService>() -> const IAdService* { return GetService<AdService>(placement); });
}

bool AdRouter::IsLoaded(const AdPlacementConfig& placement) const {
    return ForType(placement.Type, [&]<class AdService>() {
        const AdService* service = GetService<AdService>(placement);
        return service && Ads::IsAdLoaded(*service, placement.PlacementKey);
    });
}

// Answers false without a network, where `LoadAd` throws. Banner parameters come straight from the
// given configuration, with no second search by key.
Task<bool> AdRouter::Load(const AdPlacementConfig& placement) {
    return ForType(placement.Type, [&]<class AdService>() {
        AdService* service = GetService<AdService>(placement);
        if (!service)
            return Task<bool>::FromResult(false);
        if constexpr (std::is_same_v<AdService, IBannerAdService>)
            return Ads::LoadAd(*service, placement.PlacementKey, {}, placement.Banner);
        else
            return Ads::LoadAd(*service, placement.PlacementKey);
    });
}

bool AdRouter::IsBannerAdShowing() const {
    return std::ranges::any_of(std::get<std::vector<IBannerAdService*>>(_services),
                               &IBannerAdService::IsBannerAdShowing);
}

void AdRouter::DestroyBannerAd() {
    for (IBannerAdService* service : std::get<std::vector<IBannerAdService*>>(_services))
        if (service->IsBannerAdShowing())
            service->DestroyBannerAd();
}

void AdRouter::PauseAudioAd() {
    for (IAudioAdService* service : std::get<std::vector<IAudioAdService*>>(_services))
        if (service->AudioAdState() == AudioAdState::Playing)
            service->PauseAudioAd();
}

void AdRouter::ResumeAudioAd() {
    for (IAudioAdService* service : std::get<std::vector<IAudioAdService*>>(_services))
        if (service->AudioAdState() == AudioAdState::Paused)
            service->ResumeAudioAd();
}

void AdRouter::StopAudioAd() {
    for (IAudioAdService* service : std::get<std::vector<IAudioAdService*>>(_services))
        if (service->AudioAdState() != AudioAdState::Stopped)
            service->StopAudioAd();
}

} // namespace Brindle::Ads
