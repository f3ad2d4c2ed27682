#pragma once

#include "game/contracts/adverts/Adverts.h"

#include "framework/dependency/IInjectable.h"

namespace Brindle::Ads::Legacy {
class LegacyAudioAdType;
class LegacyBannersAdType;
class LegacyInterstitialsAdType;
class LegacyRewardedVideosAdType;
class LegacySurveyWallAdType;
} // namespace Brindle::Ads::Legacy

namespace Lexmoor {

/// Creates the place of every source. A source's text is its tag, and what the network knows it by.
class VideoAdsPlacements : public Object, public IVideoAdsPlacements, public Dependency::IInjectable {
public:
    static std::string Tag(AdsSource source);
    /// `Unknown` for a tag that no source has.
    static AdsSource SourceOf(const AdPlacement& placement);

    AdPlacement* GetRewardedVideoPlacement(AdsSource source) override;
    AdPlacement* GetInterstitialPlacement(AdsSource source) override;
    AdPlacement* GetBannerPlacement(AdsSource source) override;
    AdPlacement* GetSurveyWallPlacement(AdsSource source) override;
    AdPlacement* GetAudioAdPlacement(AdsSource source) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init();

    Ads::Legacy::LegacyRewardedVideosAdType* _rewardedVideoAdType = nullptr;
    Ads::Legacy::LegacyInterstitialsAdType* _interstitialAdType = nullptr;
    Ads::Legacy::LegacyBannersAdType* _bannerAdType = nullptr;
    Ads::Legacy::LegacySurveyWallAdType* _surveyWallAdType = nullptr;
    Ads::Legacy::LegacyAudioAdType* _audioAdType = nullptr;
};

} // namespace Lexmoor
