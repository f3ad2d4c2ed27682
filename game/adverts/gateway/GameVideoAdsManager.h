#pragma once

#include "game/adverts/gateway/IGameVideoAdsManager.h"
#include "game/contracts/adverts/Adverts.h"

#include "framework/dependency/IInjectable.h"

namespace Brindle::Ads::Legacy {
class BaseLegacyAdType;
class LegacyAdsManager;
class LegacyAudioAdType;
class LegacyBannersAdType;
class LegacyInterstitialsAdType;
class LegacyRewardedVideosAdType;
class LegacySurveyWallAdType;
} // namespace Brindle::Ads::Legacy

namespace Lexmoor {

class LoadingBlockerController;
class PlayerModel;

/// Starts adverts only when their type and their place are ready, and keeps the game's own sounds out of their way.
class GameVideoAdsManager : public Object,
                            public IGameVideoAdsManager,
                            public ISurveyWall,
                            public Dependency::IInjectable {
public:
    bool HasAdsProtection() const override;

    AdTypeState InterstitialAdState() const override;
    AdTypeState RewardedAdsState() const override;
    AdTypeState BannerState() const override;
    AdTypeState SurveyWallState() const override;
    AdTypeState AudioAdState() const override;

    void LoadInterstitialVideo(AdsSource source) override;
    void PlayInterstitialVideo(AdsSource source) override;
    void LoadRewardedVideo(AdsSource source) override;
    void PlayRewardedVideo(AdsSource source) override;
    bool HasRewardedVideoAvailable(AdPlacement& placement) const override;
    void ShowBanner(AdsSource source) override;
    void HideBanner(AdsSource source) override;
    void PlayAudioAd(AdsSource source, bool canSkip, bool displayBanner) override;

    bool AreSurveysAvailable() const override { return _adsGlobals->AreSurveysAvailable(); }
    void LoadSurveyWall(AdsSource source) override;
    bool IsSurveyWallReady(AdsSource source) const override;
    void ShowSurveyWall(AdsSource source) override;

    void InjectMembers(Dependency::Injector& injector) override;

protected:
    /// To all but audio adverts.
    virtual void ListenToNetworks();
    /// Until the advert ends; a few seconds at most.
    void ShowLoading();
    void PauseAudioAd();
    void EndVideo();

    IVideoAdsPlacements* _adsPlacements = nullptr;

private:
    void OnDependencyReady();
    void ListenToVideos();
    void ListenToSurveys();
    void ListenToAudio();

    static void Load(Ads::Legacy::BaseLegacyAdType& type, AdPlacement* placement, const std::string& what);
    void PauseMusic();
    void ResumeMusic();
    /// The audio advert's, if a full-screen one has interrupted it; else the game's.
    void ResumeSound();
    bool IsFullScreenAdOn() const;
    void BeginVideo();
    void PaySurvey(const AdPlacement& placement, float amount);

    Ads::Legacy::LegacyAdsManager* _videoAdsManager = nullptr;
    Ads::Legacy::LegacyInterstitialsAdType* _interstitialAdType = nullptr;
    Ads::Legacy::LegacyRewardedVideosAdType* _rewardedVideoAdType = nullptr;
    Ads::Legacy::LegacyBannersAdType* _bannerAdType = nullptr;
    Ads::Legacy::LegacySurveyWallAdType* _surveyWallAdType = nullptr;
    Ads::Legacy::LegacyAudioAdType* _audioAdType = nullptr;
    IAdsGlobals* _adsGlobals = nullptr;
    PlayerModel* _playerModel = nullptr;

    /// The advert has silenced the game.
    bool _mustRestoreMusic = false;
    /// A full-screen advert has interrupted the audio advert, which a player may pause, too.
    bool _holdsAudioAd = false;
    Ref<LoadingBlockerController> _loadingBlocker;
    bool _isLoadingShown = false;
    Ref<UI::UIScreen> _coveredScreen;
};

} // namespace Lexmoor
