/*
 * Registers a placement for each listed source with the advert type it belongs to, and later finds
 * it again by the source's text. The lists decide which sources a type has; Init() walks them once
 * the types are injected, and the getters depend on its having run. No placement is kept here:
 * each getter asks its advert type, and Tag() is the key that creation and lookup must share.
 * SourceOf() leads back from a placement, such as one that an event delivers, to its source.
 */
#include "game/adverts/gateway/VideoAdsPlacements.h"

#include "framework/ads/legacy/AdTypes.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/dependency/Injector.h"

namespace Lexmoor {
namespace {

using enum AdsSource;

// Init() creates rewarded placements for these sources alone, so a new source of rewarded videos
// needs an entry here besides its enum value.
constexpr AdsSource kRewardedVideos[] = {StorePopup,
                                         BoardButton,
                                         DailyPuzzle,
                                         DailyReward,
                                         MultiplayerChest,
                                         RemoveAdsTemporarily,
                                         PayOrVideoPopup,
                                         VanityItemUnlock,
                                         TriviaRetry,
                                         GameplayBombReset,
                                         GameplayTimeReset,
                                         Achievement,
                                         Bingo,
                                         DoubleRewardEndLevelScreen,
                                         DoubleRewardBonusWords,
                                         DoubleRewardDailyPuzzle,
                                         DoubleRewardDailyPuzzleMilestone,
                                         DoubleRewardMultiplayer,
                                         DoubleRewardDefault,
                                         DoubleRewardRewardPopupSpot,
                                         DoubleRewardBonusGameChoice,
                                         DoubleRewardSpinningWheel,
                                         HintBubble,
                                         DefinitionBooster,
                                         RepeatBingo,
                                         RepeatRediz,
                                         RepeatTrivia,
                                         GrammarChallengeMissDay,
                                         HappyHourStart,
                                         DoubleRewardWordRow,
                                         RepeatWordRow,
                                         DelayedChestClaim,
                                         DoubleRewardDelayedChest};
// InterstitialAdsManager has a rule for each of these: the four level ends are paced, the other
// three have their own cases in MayComeNow(). A source added here without a rule there is refused.
constexpr AdsSource kInterstitials[] = {PushLevelEnd,        PushLevelEndMultiplayer, PushLevelEndTrivia,
                                        PushLevelEndWordRow, PushWasOnBackground,     PushWordRowBack,
                                        PushWordRowNextLevel};
// StorePopup is among the rewarded videos, too. The two don't clash, because each type is given
// its own placements and searched separately.
constexpr AdsSource kSurveyWalls[] = {SurveyPopup, StorePopup};
constexpr AdsSource kAudioAds[] = {AudioMiddleLevel, AudioFreebiesButton};

/// The survey network has one wall for the whole game, and its own name for it.
constexpr char kSurveyWallId[] = "5c1e7a3f0b8d4e2a6f9c1b7d3e5a8f02";

} // namespace

std::string VideoAdsPlacements::Tag(AdsSource source) { return EnumUtils::GetDescription(source); }

// Works because Init() tags each placement with the source's own text; a placement tagged in any
// other way would not lead back to its source.
AdsSource VideoAdsPlacements::SourceOf(const AdPlacement& placement) {
    return EnumUtils::FromDescription<AdsSource>(placement.Tag);
}

void VideoAdsPlacements::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_rewardedVideoAdType);
    injector.Required(_interstitialAdType);
    injector.Required(_bannerAdType);
    injector.Required(_surveyWallAdType);
    // The one type that may be absent. The pointer then stays null, which is why Init() and
    // GetAudioAdPlacement() test it.
    injector.Optional(_audioAdType);
    injector.Initializer<&VideoAdsPlacements::Init>(this);
}

void VideoAdsPlacements::Init() {
    for (const AdsSource source : kRewardedVideos)
        _rewardedVideoAdType->CreateAdPlacement(Tag(source), Tag(source));
    for (const AdsSource source : kInterstitials)
        _interstitialAdType->CreateAdPlacement(Tag(source), Tag(source));
    // LevelBanner is the only source that gets a banner.
    _bannerAdType->CreateAdPlacement(Tag(LevelBanner), Tag(LevelBanner));
    // Both placements carry the same network id but different tags, so each keeps its own entry
    // for lookup.
    for (const AdsSource source : kSurveyWalls)
        _surveyWallAdType->CreateAdPlacement(Tag(source), kSurveyWallId);
    if (_audioAdType)
        for (const AdsSource source : kAudioAds)
            _audioAdType->CreateAdPlacement(Tag(source), Tag(source));
}

// Searches rewarded videos only: for StorePopup this asks for another placement than
// GetSurveyWallPlacement() does. GameVideoAdsManagerEmpty starts nothing when the answer is null.
AdPlacement* VideoAdsPlacements::GetRewardedVideoPlacement(AdsSource source) {
    return _rewardedVideoAdType->FindAdPlacement(Tag(source));
}

AdPlacement* VideoAdsPlacements::GetInterstitialPlacement(AdsSource source) {
    return _interstitialAdType->FindAdPlacement(Tag(source));
}

AdPlacement* VideoAdsPlacements::GetBannerPlacement(AdsSource source) {
    return _bannerAdType->FindAdPlacement(Tag(source));
}

AdPlacement* VideoAdsPlacements::GetSurveyWallPlacement(AdsSource source) {
    return _surveyWallAdType->FindAdPlacement(Tag(source));
}

// Null for every source when there is no audio type, so callers must be ready for it.
AdPlacement* VideoAdsPlacements::GetAudioAdPlacement(AdsSource source) {
    return _audioAdType ? _audioAdType->FindAdPlacement(Tag(source)) : nullptr;
}

} // namespace Lexmoor
