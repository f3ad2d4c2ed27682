/*
 * Turns the reports of the networks, which differ by type, into one stream of loads, shows and
 * rewards. The handlers add their `AdType` and hand on to a few helpers, which pack advert and
 * type together and tell the listeners of the matching kind. No state is kept here, so a finish
 * isn't checked against a start. What has no place in the common calls, such as the success of a
 * load, ends here.
 */
#include "framework/ads/AdsObserver.h"

#include <nlohmann/json.hpp>

namespace Brindle::Ads {
namespace {

/// Of adverts that pay by having been seen: an object without members.
AdReward Seen() { return std::make_shared<const Json::JsonToken>(Json::JsonToken::object()); }

} // namespace

// The base is named because this class has several `AdObserver` bases, each with a `Tell` and a
// list of its own.
void AdsObserver::LoadStarted(const AdData& ad, AdType type) const {
    IAdLoadObserver::Tell(&IAdLoadListener::OnAdLoadStarted, AdTypeData{ad, type});
}

void AdsObserver::LoadFinished(const AdData& ad, AdType type, const AdError& error) const {
    IAdLoadObserver::Tell(&IAdLoadListener::OnAdLoadFinished, AdTypeData{ad, type}, error);
}

void AdsObserver::ShowStarted(const AdData& ad, AdType type) const {
    IAdShowObserver::Tell(&IAdShowListener::OnAdShowStarted, AdTypeData{ad, type});
}

void AdsObserver::ShowFinished(const AdData& ad, AdType type, const AdError& error) const {
    IAdShowObserver::Tell(&IAdShowListener::OnAdShowFinished, AdTypeData{ad, type}, error);
}

void AdsObserver::Rewarded(const AdData& ad, AdType type, const AdReward& reward, const AdError& error) const {
    IAdRewardObserver::Tell(&IAdRewardListener::OnAdRewarded, AdTypeData{ad, type}, reward, error);
}

void AdsObserver::OnRewardedAdLoadStarted(const AdData& ad) { LoadStarted(ad, AdType::RewardedAd); }

void AdsObserver::OnRewardedAdLoadFinished(const AdData& ad, bool, const AdError& error) {
    LoadFinished(ad, AdType::RewardedAd, error);
}

void AdsObserver::OnRewardedAdShowStarted(const AdData& ad) { ShowStarted(ad, AdType::RewardedAd); }

// Listeners hear of the end first and of the reward second. The reward call is made even when the
// video gave none, so each finish brings exactly one.
void AdsObserver::OnRewardedAdShowFinished(const AdData& ad, const AdReward& reward, const AdError& error) {
    ShowFinished(ad, AdType::RewardedAd, error);
    Rewarded(ad, AdType::RewardedAd, reward, error);
}

void AdsObserver::OnInterstitialAdLoadStarted(const AdData& ad) { LoadStarted(ad, AdType::Interstitial); }

void AdsObserver::OnInterstitialAdLoadFinished(const AdData& ad, bool, const AdError& error) {
    LoadFinished(ad, AdType::Interstitial, error);
}

void AdsObserver::OnInterstitialAdShowStarted(const AdData& ad) { ShowStarted(ad, AdType::Interstitial); }

// Here the reward comes before the end, the reverse of a rewarded video. It is an object without
// members, so a listener can test that it is there but finds no name or amount in it. Without
// success there is no reward call at all.
void AdsObserver::OnInterstitialAdShowFinished(const AdData& ad, bool success, const AdError& error) {
    if (success)
        Rewarded(ad, AdType::Interstitial, Seen(), error);
    ShowFinished(ad, AdType::Interstitial, error);
}

void AdsObserver::OnOfferWallLoadStarted(const AdData& ad) { LoadStarted(ad, AdType::OfferWall); }

void AdsObserver::OnOfferWallLoadFinished(const AdData& ad, bool, const AdError& error) {
    LoadFinished(ad, AdType::OfferWall, error);
}

void AdsObserver::OnOfferWallShowStarted(const AdData& ad) { ShowStarted(ad, AdType::OfferWall); }

// The end brings no reward with it; only `OnOfferWallRewarded` passes one on.
void AdsObserver::OnOfferWallShowFinished(const AdData& ad, const AdError& error) {
    ShowFinished(ad, AdType::OfferWall, error);
}

void AdsObserver::OnOfferWallRewarded(const AdData& ad, const AdReward& reward, const AdError& error) {
    Rewarded(ad, AdType::OfferWall, reward, error);
}

void AdsObserver::OnBannerAdLoadStarted(const AdData& ad) { LoadStarted(ad, AdType::Banner); }

void AdsObserver::OnBannerAdLoadFinished(const AdData& ad, bool, const AdError& error) {
    LoadFinished(ad, AdType::Banner, error);
}

void AdsObserver::OnBannerAdShowStarted(const AdData& ad) { ShowStarted(ad, AdType::Banner); }

// A banner has no finish, so being dismissed counts as the end of its show. Whether it was also
// unloaded is not passed on, and no reward is told.
void AdsObserver::OnBannerAdDismissed(const AdData& ad, bool, const AdError& error) {
    ShowFinished(ad, AdType::Banner, error);
}

void AdsObserver::OnSurveyWallLoadStarted(const AdData& ad) { LoadStarted(ad, AdType::SurveyWall); }

void AdsObserver::OnSurveyWallLoadFinished(const AdData& ad, bool, const AdError& error) {
    LoadFinished(ad, AdType::SurveyWall, error);
}

void AdsObserver::OnSurveyWallShowStarted(const AdData& ad) { ShowStarted(ad, AdType::SurveyWall); }

void AdsObserver::OnSurveyWallShowFinished(const AdData& ad, const AdError& error) {
    ShowFinished(ad, AdType::SurveyWall, error);
}

void AdsObserver::OnSurveyWallRewarded(const AdData& ad, const AdReward& reward, const AdError& error) {
    Rewarded(ad, AdType::SurveyWall, reward, error);
}

void AdsObserver::OnAudioAdLoadStarted(const AdData& ad) { LoadStarted(ad, AdType::AudioAd); }

void AdsObserver::OnAudioAdLoadFinished(const AdData& ad, bool, const AdError& error) {
    LoadFinished(ad, AdType::AudioAd, error);
}

// Playing counts as showing, so listeners for all types need no special case for audio.
void AdsObserver::OnAudioAdPlayStarted(const AdData& ad) { ShowStarted(ad, AdType::AudioAd); }

// The same order as for an interstitial: with success the reward and then the end, without it the
// end alone.
void AdsObserver::OnAudioAdPlayFinished(const AdData& ad, bool success, const AdError& error) {
    if (success)
        Rewarded(ad, AdType::AudioAd, Seen(), error);
    ShowFinished(ad, AdType::AudioAd, error);
}

} // namespace Brindle::Ads
