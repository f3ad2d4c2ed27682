/*
 * Overloads chosen by the type of the service put one set of names over the differently named
 * methods of each interface, so that one template can load and show any of them. Most only pass
 * their arguments on; walls and banners add an answer of their own, because their services' shows
 * return none. Exceptions are not caught here and reach whoever awaits the task.
 */
#pragma once

// The same three calls for adverts of every type, and the two that belong together as one:
//
//     if (const AdReward reward = co_await LoadAndShowAd(*_videos, "chest"))
//         ...
//
// Without a placement, the network shows what it has.

#include "framework/ads/AdServices.h"

namespace Brindle::Ads {

// A load answers whether there is an advert.

inline Task<bool> LoadAd(IRewardedAdService& service, std::string placementKey = {}, CancellationToken token = {}) {
    return service.LoadRewardedAd(std::move(placementKey), token);
}
inline Task<bool> LoadAd(IInterstitialAdService& service, std::string placementKey = {}, CancellationToken token = {}) {
    return service.LoadInterstitialAd(std::move(placementKey), token);
}
inline Task<bool> LoadAd(IOfferWallService& service, std::string placementKey = {}, CancellationToken token = {}) {
    return service.LoadOfferWall(std::move(placementKey), token);
}
inline Task<bool> LoadAd(ISurveyWallService& service, std::string placementKey = {}, CancellationToken token = {}) {
    return service.LoadSurveyWall(std::move(placementKey), token);
}
// The params stand last here, after the token, though the service wants them first; a caller who
// doesn't care about size or position can leave them out.
inline Task<bool> LoadAd(IBannerAdService& service, std::string placementKey = {}, CancellationToken token = {},
                         BannerAdParams parms = {}) {
    return service.LoadBannerAd(parms, std::move(placementKey), token);
}
/// Audio adverts load when they play.
inline Task<bool> LoadAd(IAudioAdService&, const std::string& = {}, const CancellationToken& = {}) {
    // The task is finished already, so the joined call goes straight on to the show, which does
    // the loading.
    return Task<bool>::FromResult(true);
}
inline Task<bool> LoadAd(IGenericAdService& service, std::string placementKey = {}, CancellationToken token = {}) {
    return service.LoadAd(std::move(placementKey), token);
}

inline bool IsAdLoaded(const IRewardedAdService& service, const std::string& placementKey) {
    return service.IsRewardedAdLoaded(placementKey);
}
inline bool IsAdLoaded(const IInterstitialAdService& service, const std::string& placementKey) {
    return service.IsInterstitialAdLoaded(placementKey);
}
inline bool IsAdLoaded(const IOfferWallService& service, const std::string& placementKey) {
    return service.IsOfferWallLoaded(placementKey);
}
inline bool IsAdLoaded(const ISurveyWallService& service, const std::string& placementKey) {
    return service.IsSurveyWallLoaded(placementKey);
}
inline bool IsAdLoaded(const IBannerAdService& service, const std::string& placementKey) {
    return service.IsBannerAdLoaded(placementKey);
}
// Says yes for any key, in line with the load above, so that code that checks before it shows
// doesn't hold audio back.
inline bool IsAdLoaded(const IAudioAdService&, const std::string&) { return true; }

// A show answers with a video's reward, else with whether the advert was shown.

inline Task<AdReward> ShowAd(IRewardedAdService& service, std::string placementKey = {}, CancellationToken token = {}) {
    return service.ShowRewardedAd(std::move(placementKey), token);
}
inline Task<bool> ShowAd(IInterstitialAdService& service, std::string placementKey = {}, CancellationToken token = {}) {
    return service.ShowInterstitialAd(std::move(placementKey), token);
}
// A coroutine, since the service's task has no value to pass on. The true is reached only when the
// awaited show ended without an exception; a failed one leaves through the `co_await`.
inline Task<bool> ShowAd(IOfferWallService& service, std::string placementKey = {}, CancellationToken token = {}) {
    co_await service.ShowOfferWall(std::move(placementKey), token);
    co_return true;
}
inline Task<bool> ShowAd(ISurveyWallService& service, std::string placementKey = {}, CancellationToken token = {}) {
    co_await service.ShowSurveyWall(std::move(placementKey), token);
    co_return true;
}
inline Task<bool> ShowAd(IBannerAdService& service, std::string placementKey = {}, CancellationToken token = {}) {
    co_await service.ShowBannerAd(std::move(placementKey), token);
    co_return true;
}
inline Task<bool> ShowAd(IAudioAdService& service, std::string placementKey = {}, CancellationToken token = {},
                         AudioAdParams parms = {}) {
    return service.PlayAudioAd(parms, std::move(placementKey), token);
}
inline Task<bool> ShowAd(IGenericAdService& service, std::string placementKey = {}, CancellationToken token = {}) {
    return service.ShowAd(std::move(placementKey), token);
}

/// None, or false, when there was nothing to show. A banner's params come last.
template <class AdService, class... Params>
auto LoadAndShowAd(AdService& service, std::string placementKey = {}, CancellationToken token = {}, Params... parms)
    -> decltype(ShowAd(service, placementKey, token)) {
    // The key is copied, not moved, because the show needs it again. The service is held by
    // reference and has to outlive the task; everything else lives in the coroutine by value.
    // Extra params reach the load alone.
    if (!co_await LoadAd(service, placementKey, token, parms...))
        co_return std::remove_cvref_t<decltype(ShowAd(service).Result())>();
    // A load that succeeded is no promise: the show's own answer counts, and it can still be
    // false, empty or an exception.
    co_return co_await ShowAd(service, placementKey, token);
}

} // namespace Brindle::Ads
