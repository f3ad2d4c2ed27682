/*
 * Takes the callbacks of six kinds of advert, each with its own names and signatures, and declares
 * one small private set of load, show and reward methods beside them. Those private methods get
 * the kind as an `AdType` argument, so one method can serve several callbacks. The class declares
 * no fields of its own, so nothing here remembers an earlier callback. The observer bases stand
 * for those who listen to all kinds at once, the listener bases for what a network reports about
 * one kind.
 */
#pragma once

#include "framework/ads/AdListeners.h"

#include "engine/base/Object.h"

namespace Brindle::Ads {

/// Hears the networks type by type, and tells those who want to hear of all adverts.
class AdsObserver : public Object,
                    public IAdLoadObserver,
                    public IAdShowObserver,
                    public IAdRewardObserver,
                    public IRewardedAdListener,
                    public IInterstitialAdListener,
                    public IOfferWallListener,
                    public IBannerAdListener,
                    public ISurveyWallListener,
                    public IAudioAdListener {
public:
    void OnRewardedAdLoadStarted(const AdData& ad) override;
    void OnRewardedAdLoadFinished(const AdData& ad, bool success, const AdError& error) override;
    void OnRewardedAdShowStarted(const AdData& ad) override;
    // The reward arrives with the end of the show; this kind has no reward callback of its own,
    // unlike the walls.
    void OnRewardedAdShowFinished(const AdData& ad, const AdReward& reward, const AdError& error) override;

    void OnInterstitialAdLoadStarted(const AdData& ad) override;
    void OnInterstitialAdLoadFinished(const AdData& ad, bool success, const AdError& error) override;
    void OnInterstitialAdShowStarted(const AdData& ad) override;
    void OnInterstitialAdShowFinished(const AdData& ad, bool success, const AdError& error) override;

    void OnOfferWallLoadStarted(const AdData& ad) override;
    void OnOfferWallLoadFinished(const AdData& ad, bool success, const AdError& error) override;
    void OnOfferWallShowStarted(const AdData& ad) override;
    void OnOfferWallShowFinished(const AdData& ad, const AdError& error) override;
    // A wall pays through a callback apart from the end of its show, so the two have to be handled
    // separately.
    void OnOfferWallRewarded(const AdData& ad, const AdReward& reward, const AdError& error) override;

    void OnBannerAdLoadStarted(const AdData& ad) override;
    void OnBannerAdLoadFinished(const AdData& ad, bool success, const AdError& error) override;
    void OnBannerAdShowStarted(const AdData& ad) override;
    void OnBannerAdDismissed(const AdData& ad, bool unloaded, const AdError& error) override;

    void OnSurveyWallLoadStarted(const AdData& ad) override;
    void OnSurveyWallLoadFinished(const AdData& ad, bool success, const AdError& error) override;
    void OnSurveyWallShowStarted(const AdData& ad) override;
    void OnSurveyWallShowFinished(const AdData& ad, const AdError& error) override;
    void OnSurveyWallRewarded(const AdData& ad, const AdReward& reward, const AdError& error) override;

    // Pausing and resuming have no counterpart among the private methods, so both end here.
    void OnAudioAdPaused(const AdData&) override {}
    void OnAudioAdResumed(const AdData&) override {}
    void OnAudioAdLoadStarted(const AdData& ad) override;
    void OnAudioAdLoadFinished(const AdData& ad, bool success, const AdError& error) override;
    void OnAudioAdPlayStarted(const AdData& ad) override;
    void OnAudioAdPlayFinished(const AdData& ad, bool success, const AdError& error) override;

private:
    void LoadStarted(const AdData& ad, AdType type) const;
    // Takes no success flag: the outcome of a load reaches this method only through the error.
    void LoadFinished(const AdData& ad, AdType type, const AdError& error) const;
    void ShowStarted(const AdData& ad, AdType type) const;
    void ShowFinished(const AdData& ad, AdType type, const AdError& error) const;
    void Rewarded(const AdData& ad, AdType type, const AdReward& reward, const AdError& error) const;
};

} // namespace Brindle::Ads
