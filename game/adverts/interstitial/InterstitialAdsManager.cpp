/*
 * Decides when a full-screen advert may interrupt the player, and asks the gateway to load or play
 * it. Requests pass through CanVideoBePlayed(), which checks the general conditions and then
 * leaves the source's own rule to MayComeNow(): a switch in the config, a pacing by levels and
 * time, or the time spent in the background. Pacing starts when the game has loaded and moves on
 * with ended levels and finished shows. The return from the background drives itself through app
 * events, from a load on leaving to a show on coming back.
 */
#include "game/adverts/interstitial/InterstitialAdsManager.h"

#include "game/adverts/config/VideoAdsModel.h"
#include "game/adverts/gateway/IGameVideoAdsManager.h"
#include "game/adverts/gateway/VideoAdsPlacements.h"
#include "game/contracts/store/Offers.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerServices.h"
#include "game/rewards/feedback/RewardImagePopupController.h"
#include "game/rewards/feedback/RewardInstantPopupController.h"
#include "game/store/purchase/PurchaseBlockerController.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/lifecycle/IRestarter.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

#include <limits>

namespace Lexmoor {
namespace {

using enum AdsSource;

// Sources with an entry in _pacing. One that is neither here nor a case of MayComeNow() is
// refused.
constexpr AdsSource kPacedSources[] = {PushLevelEnd, PushLevelEndMultiplayer, PushLevelEndTrivia, PushLevelEndWordRow};

template <class T>
bool IsStacked() {
    return UI::UIScreenManagerExtension::GetStackedComponent<T>(&UI::Screens());
}

} // namespace

void InterstitialAdsManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_gateway);
    injector.Required(_placements);
    injector.Required(_playerData);
    injector.Required(_offerPopupSpots);
    injector.Required(_config);
    injector.Required(_appEvents);
    injector.Initializer<&InterstitialAdsManager::SetUp>(this);
}

void InterstitialAdsManager::SetUp() {
    constexpr int kLast = std::numeric_limits<int>::min();
    _gateway->OnInterstitialAdsStateUpdate.Add(
        [this](AdTypeState oldState, AdTypeState newState) { OnVideoAdsStateUpdate(oldState, newState); });
    _gateway->OnInterstitialShowFinished.Add([this](AdPlacement* placement) { OnShowFinished(*placement); });
    _appEvents->GameWasLoaded().Add([this] { BeginPacing(); });
    // From here until the game has loaded again, requests are refused and a popup that closes
    // brings no advert.
    _appEvents->GameWillRestart().Add([this] {
        _isLoaded = false;
        ForgetBackground();
    });
    _appEvents->WillGoBackground().Add([this] { OnWillGoBackground(); });
    // The lowest priority is meant to put this listener behind the others of the event, so that a
    // restart they ask for or a screen they open can already count in the checks.
    _appEvents->WasOnBackground().Add(kLast, [this] { OnWasOnBackground(); });
}

// Runs after each load of the game, so a restart begins the pacing afresh from the current level
// and time.
void InterstitialAdsManager::BeginPacing() {
    if (std::exchange(_wasCalledTooEarly, false))
        Log::b("InterstitialAdsManager",
               "InterstitialAdsManager was called before initialization but now it's initializing properly");
    _isLoaded = true;
    for (const AdsSource source : kPacedSources)
        _pacing[source].Restart(_config->AdsModel().Frequency(source), _playerData->Level(),
                                DateUtils::NowLocalTimestamp());
}

// A refusal carries its reason. The conditions go from general to particular, and the first that
// fails gives the answer.
AdPermission InterstitialAdsManager::CanVideoBePlayed(AdsSource source, InterstitialAdSpot spot, bool isLoadingVideo) {
    if (!_isLoaded) {
        // Logged once only, until BeginPacing() clears the flag and reports that all is well.
        if (!std::exchange(_wasCalledTooEarly, true))
            Log::b("InterstitialAdsManager", "InterstitialAdsManager is called before being initialized");
        return {"Service not initialized"};
    }
    if (_gateway->HasAdsProtection() || !_config->Get<bool>("interstitial_videos_enabled"))
        return {"Ads protection or disabled"};
    const int minLevel = _config->Get<int>("interstitial_videos_min_level");
    // Loading may start one level early, so that an advert can be there in time. With a minimum of
    // 10, level 9 may load but not play, and level 8 may do neither.
    if (_playerData->Level() < minLevel - (isLoadingVideo ? 1 : 0))
        return {"Not min level " + std::to_string(minLevel) + " reached"};
    const std::string spotName = EnumUtils::GetDescription(spot);
    // The default spot always passes; any other must be the one that the config names.
    if (spot != InterstitialAdSpot::Default &&
        spotName != _config->Get<std::string>("interstitial_videos_saga_map_placement"))
        return {"Interstitial spot " + spotName + " not supported"};
    return MayComeNow(source, isLoadingVideo);
}

AdPermission InterstitialAdsManager::MayComeNow(AdsSource source, bool isLoadingVideo) {
    const auto allow = [source](bool isOn) {
        return AdPermission{isOn ? "" : "Interstitial Video Ads of " + EnumName(source) + " are disabled"};
    };
    switch (source) {
    case PushWordRowBack:
        return allow(_config->Get<bool>("interstitial_videos_wordrow_back"));
    case PushWordRowNextLevel:
        return allow(_config->Get<bool>("interstitial_videos_wordrow_next_level"));
    case PushWasOnBackground:
        // A load is allowed at once because it starts as the player leaves, when the length of the
        // absence isn't known yet. The times are judged before the show.
        return isLoadingVideo ? AdPermission() : MayComeAfterBackground();
    default:
        break;
    }
    // Looked up with find(), as the index operator would add a pacing for a source that has none.
    const auto pacing = _pacing.find(source);
    if (pacing == _pacing.end())
        return allow(false);
    const bool isDue = pacing->second.IsDue(_config->AdsModel().Frequency(source), _playerData->Level(),
                                            DateUtils::NowLocalTimestamp(), isLoadingVideo);
    return {isDue ? "" : "Waiting frequency or cooldown"};
}

void InterstitialAdsManager::LoadVideo(AdsSource source) {
    // Asks for the default spot, so the config's choice of spot never holds up a load.
    if (CanVideoBePlayed(source, InterstitialAdSpot::Default, true))
        _gateway->LoadInterstitialVideo(source);
}

// True means that an offer popup or an advert has taken the moment, not that an advert is sure to
// follow: after a popup it still depends on the checks made when that closes.
bool InterstitialAdsManager::PlayVideo(AdsSource source, InterstitialAdSpot spot, ScreenCallback onOffer) {
    if (!CanVideoBePlayed(source, spot, false) || IsStacked<PurchaseBlockerController>()) // none for who is paying
        return false;
    // The advert follows the popup, unless the player has bought there or may see none by then, or the game restarts.
    const auto playAfter = [this, source, onOffer](UI::UIScreen& popup) {
        // Level and pacing were settled before the popup opened and are not asked again; only what
        // may have changed meanwhile is.
        popup.Remove.Add([this, source](UI::UIScreen&) {
            if (_isLoaded && !_gateway->HasAdsProtection() && !IsStacked<PurchaseBlockerController>())
                _gateway->PlayInterstitialVideo(source);
        });
        onOffer(popup);
    };
    // Offers come before the test for a loaded advert, so a popup can appear even when none is
    // ready.
    if (_offerPopupSpots->OnBeforeInterstitial(playAfter))
        return true;
    const AdPlacement* placement = _placements->GetInterstitialPlacement(source);
    // Type and placement are both tested: another interstitial may be under way although this
    // placement is Ready.
    if (_gateway->InterstitialAdState() != AdTypeState::Idle || !placement ||
        placement->State() != PlacementState::Ready)
        return false;
    _gateway->PlayInterstitialVideo(source);
    return true;
}

// Pacing counts finished shows and not requests, so a request that came to nothing uses up no
// turn. For the background source, the absence is forgotten, so that it can't bring a second
// advert.
void InterstitialAdsManager::OnShowFinished(const AdPlacement& placement) {
    const AdsSource source = VideoAdsPlacements::SourceOf(placement);
    if (source == PushWasOnBackground)
        ForgetBackground();
    else if (const auto pacing = _pacing.find(source); pacing != _pacing.end())
        pacing->second.OnShown(_config->AdsModel().Frequency(source), _playerData->Level(),
                               DateUtils::NowLocalTimestamp());
}

void InterstitialAdsManager::OnLevelEnded(AdsSource source) {
    if (!_isLoaded)
        return;
    // Each source counts its own levels. The three sources without pacing are expected here and
    // pass silently; any other is logged as an error.
    if (const auto pacing = _pacing.find(source); pacing != _pacing.end())
        pacing->second.OnLevelEnded();
    else if (source != PushWordRowBack && source != PushWordRowNextLevel && source != PushWasOnBackground)
        Log::e("Tried to ask for an interstitial Ads Source that is not supported [" +
               EnumUtils::GetDescription(source) + "]");
}

AdTypeState InterstitialAdsManager::InterstitialAdState() const { return _gateway->InterstitialAdState(); }

// --- After the background --------------------------------------------------------------------------------------------

AdPermission InterstitialAdsManager::MayComeAfterBackground() const {
    const auto longest = _config->Get<std::int64_t>("interstitial_videos_on_foreground_max_wait_time");
    // A longest time of -1 switches these adverts off.
    if (!_wentToBackground || longest == -1)
        return {"Timers not ready"};
    const auto shortest = _config->Get<std::int64_t>("interstitial_videos_on_background_time");
    const std::int64_t away = _cameBack - *_wentToBackground;
    if (away < shortest)
        return {"Not enough time in background (" + std::to_string(away) + "s while expecting more than " +
                std::to_string(shortest) + "s)"};
    const std::int64_t back = DateUtils::NowServerTimestamp() - _cameBack;
    if (back >= longest)
        return {"Too much time in foreground (" + std::to_string(back) + "s while expecting less than " +
                std::to_string(longest) + "s)"};
    if (IsStacked<PurchaseBlockerController>() || IsStacked<RewardInstantPopupController>() ||
        IsStacked<RewardImagePopupController>())
        return {"Ongoing Purchase Process/Animation"};
    if (IsStacked<IBarsAdverts>())
        return {"Somebody may wait for the player"};
    const auto reward = Videos().RewardedAdsState();
    if (reward != IRewardedAdsManager::RewardState::IDLE)
        return {"Ongoing Rewarded video with state " + EnumName(reward)};
    return {};
}

void InterstitialAdsManager::OnWillGoBackground() {
    // Taken from the same clock as _cameBack, since the two are subtracted. Each departure
    // overwrites the last, so absences don't add up.
    _wentToBackground = DateUtils::NowServerTimestamp();
    LoadVideo(PushWasOnBackground);
}

void InterstitialAdsManager::OnWasOnBackground() {
    // There is no departure to measure from, for instance after a restart has cleared it.
    if (!_wentToBackground)
        return;
    _cameBack = DateUtils::NowServerTimestamp();
    if (Service<AppEvents::IRestarter>().IsRestartDue()) // an advert would only hold it up
        return ForgetBackground();
    // Used without a test for null: this relies on VideoAdsPlacements listing the source among its
    // interstitials.
    AdPlacement* placement = _placements->GetInterstitialPlacement(PushWasOnBackground);
    if (placement->State() == PlacementState::Ready)
        return PlayAfterBackground();
    if (placement->State() == PlacementState::AboutToShow || placement->State() == PlacementState::Showing)
        return; // it is on the screen
    // Subscribed before the load is asked for, so that even one that ends at once is heard. A load
    // begun on leaving and still running is caught, too.
    _loadedAfterBackground =
        placement->StateChanged.Subscribe([this](AdPlacement&, PlacementState, PlacementState state) {
            if (state == PlacementState::Ready)
                PlayAfterBackground();
        });
    LoadVideo(PushWasOnBackground);
}

void InterstitialAdsManager::PlayAfterBackground() {
    // Dropped first, so that one return brings one attempt. PlayVideo() then checks the times
    // again, and an advert that took too long to load is turned down.
    _loadedAfterBackground.Reset();
    PlayVideo(PushWasOnBackground, InterstitialAdSpot::Default, {});
}

// Clears both halves together: without a departure time, MayComeAfterBackground() refuses until
// the player leaves again, and without the subscription, a late load starts nothing.
void InterstitialAdsManager::ForgetBackground() {
    _wentToBackground.reset();
    _loadedAfterBackground.Reset();
}

} // namespace Lexmoor
