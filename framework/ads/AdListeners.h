/*
 * Defines the calls by which news of adverts travels, and the base that passes them on. A service
 * reports to the listeners of its own type through an `AdObserver`; `AdsObserver` hears those and
 * repeats them to the listeners for all types, with the type packed into `AdTypeData`. Revenue has
 * a listener here, but its observer is an interface of its own in AdServices.h.
 */
#pragma once

// What happens to adverts, as their networks report it. An error is the exception that ended the load or the show, none
// when it went well.
//
// Whoever is bound as a listener hears all networks (AdsInstaller.h).

#include "framework/ads/AdData.h"
#include "framework/core/collections/ListenerList.h"

#include <exception>

namespace Brindle::Ads {

using AdError = std::exception_ptr;

// One type at a time.

class IRewardedAdListener {
public:
    virtual ~IRewardedAdListener() = default;
    virtual void OnRewardedAdLoadStarted(const AdData& ad) = 0;
    // False without an error means that the network was asked and had no advert; with an error the
    // load itself failed.
    virtual void OnRewardedAdLoadFinished(const AdData& ad, bool success, const AdError& error) = 0;
    virtual void OnRewardedAdShowStarted(const AdData& ad) = 0;
    // The reward comes in the same call as the end of the show. It is a pointer and may be none,
    // so test it before reading its members.
    virtual void OnRewardedAdShowFinished(const AdData& ad, const AdReward& reward, const AdError& error) = 0;
};

class IInterstitialAdListener {
public:
    virtual ~IInterstitialAdListener() = default;
    virtual void OnInterstitialAdLoadStarted(const AdData& ad) = 0;
    virtual void OnInterstitialAdLoadFinished(const AdData& ad, bool success, const AdError& error) = 0;
    virtual void OnInterstitialAdShowStarted(const AdData& ad) = 0;
    virtual void OnInterstitialAdShowFinished(const AdData& ad, bool success, const AdError& error) = 0;
};

class IOfferWallListener {
public:
    virtual ~IOfferWallListener() = default;
    virtual void OnOfferWallLoadStarted(const AdData& ad) = 0;
    virtual void OnOfferWallLoadFinished(const AdData& ad, bool success, const AdError& error) = 0;
    virtual void OnOfferWallShowStarted(const AdData& ad) = 0;
    virtual void OnOfferWallShowFinished(const AdData& ad, const AdError& error) = 0;
    // A call of its own, not tied to the end of the show, so a listener shouldn't count on either
    // order.
    virtual void OnOfferWallRewarded(const AdData& ad, const AdReward& reward, const AdError& error) = 0;
};

class IBannerAdListener {
public:
    virtual ~IBannerAdListener() = default;
    virtual void OnBannerAdLoadStarted(const AdData& ad) = 0;
    virtual void OnBannerAdLoadFinished(const AdData& ad, bool success, const AdError& error) = 0;
    virtual void OnBannerAdShowStarted(const AdData& ad) = 0;
    /// An unloaded one has to be loaded before it can show again.
    virtual void OnBannerAdDismissed(const AdData& ad, bool unloaded, const AdError& error) = 0;
};

class ISurveyWallListener {
public:
    virtual ~ISurveyWallListener() = default;
    virtual void OnSurveyWallLoadStarted(const AdData& ad) = 0;
    virtual void OnSurveyWallLoadFinished(const AdData& ad, bool success, const AdError& error) = 0;
    virtual void OnSurveyWallShowStarted(const AdData& ad) = 0;
    virtual void OnSurveyWallShowFinished(const AdData& ad, const AdError& error) = 0;
    virtual void OnSurveyWallRewarded(const AdData& ad, const AdReward& reward, const AdError& error) = 0;
};

class IAudioAdListener {
public:
    virtual ~IAudioAdListener() = default;
    // Pausing and resuming exist for audio alone. The interfaces for all types have no
    // counterpart, so only listeners of this kind can hear of them.
    virtual void OnAudioAdPaused(const AdData& ad) = 0;
    virtual void OnAudioAdResumed(const AdData& ad) = 0;
    virtual void OnAudioAdLoadStarted(const AdData& ad) = 0;
    virtual void OnAudioAdLoadFinished(const AdData& ad, bool success, const AdError& error) = 0;
    virtual void OnAudioAdPlayStarted(const AdData& ad) = 0;
    virtual void OnAudioAdPlayFinished(const AdData& ad, bool success, const AdError& error) = 0;
};

// All types at once.

class IAdLoadListener {
public:
    virtual ~IAdLoadListener() = default;
    virtual void OnAdLoadStarted(const AdTypeData& ad) = 0;
    // There is no success here: a load that found an advert and one that found none can both
    // arrive without an error.
    virtual void OnAdLoadFinished(const AdTypeData& ad, const AdError& error) = 0;
};

class IAdShowListener {
public:
    virtual ~IAdShowListener() = default;
    virtual void OnAdShowStarted(const AdTypeData& ad) = 0;
    virtual void OnAdShowFinished(const AdTypeData& ad, const AdError& error) = 0;
};

class IAdRewardListener {
public:
    virtual ~IAdRewardListener() = default;
    // The reward may be none, an object with a name and an amount, or one without members, for
    // adverts that pay by having been seen.
    virtual void OnAdRewarded(const AdTypeData& ad, const AdReward& reward, const AdError& error) = 0;
};

class IAdRevenueListener {
public:
    virtual ~IAdRevenueListener() = default;
    virtual void OnAdRevenue(const AdTypeData& ad, const AdRevenueData& revenue) = 0;
};

/// The side that reports to listeners of one kind.
template <class Listener>
class AdObserver {
public:
    virtual ~AdObserver() = default;

    void AddListener(Listener* listener) { _listeners.Add(listener); }
    void RemoveListener(Listener* listener) { _listeners.Remove(listener); }

protected:
    // Takes a pointer to the listener's method, such as `&IAdLoadListener::OnAdLoadStarted`, and
    // the arguments to call it with, so one template serves methods of any shape. Protected,
    // because only the side that reports may speak. In a class with several `AdObserver` bases the
    // call has to name the base, or `Tell` is ambiguous.
    template <class Method, class... Args>
    void Tell(Method method, const Args&... args) const {
        _listeners.Tell(method, args...);
    }

private:
    ListenerList<Listener> _listeners;
};

using IRewardedAdObserver = AdObserver<IRewardedAdListener>;
using IInterstitialAdObserver = AdObserver<IInterstitialAdListener>;
using IOfferWallObserver = AdObserver<IOfferWallListener>;
using IBannerAdObserver = AdObserver<IBannerAdListener>;
using ISurveyWallObserver = AdObserver<ISurveyWallListener>;
using IAudioAdObserver = AdObserver<IAudioAdListener>;
using IAdLoadObserver = AdObserver<IAdLoadListener>;
using IAdShowObserver = AdObserver<IAdShowListener>;
using IAdRewardObserver = AdObserver<IAdRewardListener>;

} // namespace Brindle::Ads
