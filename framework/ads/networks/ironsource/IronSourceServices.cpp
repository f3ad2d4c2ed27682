/*
 * Turns the mediation network's calls and events into tasks and listener reports for rewarded
 * videos, interstitials, banners and the offer wall. A load or show call begins a pending request,
 * stores the placement key and then calls the network; the network's event later settles that
 * request and reports the result under the stored key. Events do not carry the program's key,
 * which is why one load and one show per ad type are tracked at a time. Calls are refused until
 * the manager has seen the network finish its initialization.
 */
#include "framework/ads/networks/ironsource/IronSourceServices.h"

#include "framework/ads/networks/ironsource/IronSourceErrors.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/scheduler/IRoutineRunner.h"

#include <nlohmann/json.hpp>

namespace Brindle::Ads::IronSource {
namespace {

// The refusal comes back as the task itself; no listener is told, since nothing was started.
template <class T>
Task<T> NotReady() {
    return Refuse<T, IronSourceException>("service not ready");
}

template <class T>
Task<T> AlreadyShowing() {
    return Refuse<T, IronSourceException>("show already in progress");
}

/// Entry for entry, as the network names them.
AdReward ToReward(const AdMediation::Credit& credit) {
    // Starts as an object, so that a credit without entries gives {} rather than null. An entry
    // named "credits" holding 5 becomes {"credits": 5}.
    Json::JsonToken reward = Json::JsonToken::object();
    for (const auto& [name, value] : credit)
        std::visit([&](const auto& plain) { reward[name] = plain; }, value);
    return std::make_shared<const Json::JsonToken>(std::move(reward));
}

} // namespace

void IronSourceService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_network);
    // Without a manager IsReady stays false and the load and show calls are refused. Past that
    // check they can use _manager without testing it.
    injector.Optional(_manager);
    // Init is virtual, so this one registration runs the Init of the concrete service.
    injector.Initializer<&IronSourceService::Init>(this);
}

// --- Rewarded videos -------------------------------------------------------------------------------------------------

void IronSourceRewardedAdService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_routineRunner);
    IronSourceService::InjectMembers(injector);
}

void IronSourceRewardedAdService::Init() {
    using Service = IronSourceRewardedAdService;
    _subscriptions.push_back(_network->RewardedVideoOpened.Subscribe(Bind<&Service::OnOpened>(this)));
    _subscriptions.push_back(_network->RewardedVideoRewarded.Subscribe(Bind<&Service::OnRewarded>(this)));
    _subscriptions.push_back(_network->RewardedVideoClosed.Subscribe(Bind<&Service::OnClosed>(this)));
    _subscriptions.push_back(_network->RewardedVideoShowFailed.Subscribe(Bind<&Service::OnShowFailed>(this)));
    _subscriptions.push_back(_network->RewardedVideoReady.Subscribe([this](const std::string& network) {
        // The ad data is built before the request completes. Code waiting for the task may start
        // the next load at once and overwrite _loadPlacementKey, and this report must still carry
        // the old key. The other handlers keep the same order.
        const AdData ad = Ad(_loadPlacementKey, network);
        _load.Complete(true);
        Tell(&IRewardedAdListener::OnRewardedAdLoadFinished, ad, true, nullptr);
    }));
    _subscriptions.push_back(_network->RewardedVideoLoadFailed.Subscribe([this](const AdNetworkError& error) {
        const AdData ad = Ad(_loadPlacementKey);
        const AdError exception = IronSourceException::CompleteLoadFailed(error, _load);
        Tell(&IRewardedAdListener::OnRewardedAdLoadFinished, ad, false, exception);
    }));
    // Counts only in automatic mode, where no load request stands behind the change. The key is
    // empty because availability holds for the whole ad type. In manual mode the ready and failed
    // events above report the result.
    _subscriptions.push_back(_network->RewardedVideoAvailability.Subscribe([this](bool isAvailable) {
        if (_manager && _manager->Settings.AutomaticRewardedAdLoading)
            Tell(&IRewardedAdListener::OnRewardedAdLoadFinished, Ad({}), isAvailable, nullptr);
    }));
}

// The subscriptions go first, so that no network event reaches a service that is shutting down.
// The waiting routine must be stopped as well, since it would resume later and use this object's
// members.
void IronSourceRewardedAdService::Dispose() {
    _subscriptions.clear();
    _load.Cancel();
    _show.Cancel();
    _routineRunner->StopRoutine(_waitForReward);
}

// The placement is ignored: the network keeps one availability for all rewarded videos.
bool IronSourceRewardedAdService::IsRewardedAdLoaded(const std::string&) const {
    return _network->IsRewardedVideoAvailable();
}

Task<bool> IronSourceRewardedAdService::LoadRewardedAd(std::string placementKey, CancellationToken token) {
    if (!IsReady())
        return NotReady<bool>();
    const bool isAvailable = _network->IsRewardedVideoAvailable();
    // Answers at once in two cases: a video is already there, or the network loads by itself and a
    // request from here would add nothing. In the second case the result may be false. Listeners
    // still get a start and a finish, as for a real load.
    if (isAvailable || _manager->Settings.AutomaticRewardedAdLoading) {
        Tell(&IRewardedAdListener::OnRewardedAdLoadStarted, Ad(placementKey));
        Tell(&IRewardedAdListener::OnRewardedAdLoadFinished, Ad(placementKey), isAvailable, nullptr);
        return Task<bool>::FromResult(isAvailable);
    }
    // A second caller shares the load under way. Its key and token are not used, so the result is
    // reported under the first caller's key.
    if (_load.IsPending())
        return _load.GetTask();
    // The request and its key must be in place before the network is called, so that an answer
    // arriving during that call finds them.
    Task<bool> load = _load.Begin(token);
    _loadPlacementKey = placementKey;
    Tell(&IRewardedAdListener::OnRewardedAdLoadStarted, Ad(placementKey));
    _network->LoadRewardedVideo();
    return load;
}

Task<AdReward> IronSourceRewardedAdService::ShowRewardedAd(std::string placementKey, CancellationToken token) {
    if (!IsReady())
        return NotReady<AdReward>();
    // Shows are not shared as loads are: a second one is refused while the first is pending.
    if (_show.IsPending())
        return AlreadyShowing<AdReward>();
    Task<AdReward> show = _show.Begin(token);
    _showPlacementKey = placementKey;
    // Availability is not checked here; if the network cannot show a video, the failure arrives
    // through OnShowFailed. UsePlacement also records the name for later revenue reports.
    _network->ShowRewardedVideo(_manager->UsePlacement(AdType::RewardedAd, placementKey));
    return show;
}

void IronSourceRewardedAdService::OnOpened(const std::string& network) {
    // Drops a reward left from an earlier video, so that OnClosed cannot take it for this one.
    _reward = nullptr;
    _isShowing = true;
    Tell(&IRewardedAdListener::OnRewardedAdShowStarted, Ad(_showPlacementKey, network));
}

// The reward and the closing may come in either order. While the video is open the reward is only
// stored, and OnClosed finishes the show. After closing, the reward stops the running timeout and
// finishes the show itself.
void IronSourceRewardedAdService::OnRewarded(const std::string& name, int amount, const std::string& network) {
    _reward = MakeAdReward(name, amount);
    if (_isShowing) // it finishes when it is closed
        return;
    _routineRunner->StopRoutine(_waitForReward);
    FinishShow(network);
}

void IronSourceRewardedAdService::OnClosed(const std::string& network) {
    _isShowing = false;
    // With no reward yet, the show stays pending for RewardTimeout seconds. At the default of 2, a
    // reward that comes 1.5 seconds after closing still completes the show; if none has come after
    // 2 seconds, it fails with a timeout.
    if (_reward)
        FinishShow(network);
    else
        _waitForReward = _routineRunner->StartRoutine(WaitForReward(network));
}

// Takes the network name by value: the routine goes on after OnClosed has returned, when a
// reference could be dangling.
Routine IronSourceRewardedAdService::WaitForReward(std::string network) {
    co_await Seconds(RewardTimeout);
    const AdError error = std::make_exception_ptr(IronSourceRewardedAdTimeoutException());
    const AdData ad = Ad(_showPlacementKey, network);
    _show.Fail(error);
    Tell(&IRewardedAdListener::OnRewardedAdShowFinished, ad, nullptr, error);
}

// Settles the show without going through OnClosed, so no reward is waited for.
void IronSourceRewardedAdService::OnShowFailed(const AdNetworkError& error, const std::string& network) {
    const AdData ad = Ad(_showPlacementKey, network);
    const AdError exception = IronSourceException::Create(error);
    _show.Fail(exception);
    Tell(&IRewardedAdListener::OnRewardedAdShowFinished, ad, nullptr, exception);
}

void IronSourceRewardedAdService::FinishShow(const std::string& network) {
    // Takes the reward out of the member, so that it is paid once and the next show starts without
    // one.
    const AdReward reward = std::exchange(_reward, nullptr);
    const AdData ad = Ad(_showPlacementKey, network);
    _show.Complete(reward);
    Tell(&IRewardedAdListener::OnRewardedAdShowFinished, ad, reward, nullptr);
}

// --- Interstitials ---------------------------------------------------------------------------------------------------

void IronSourceInterstitialAdService::Init() {
    _subscriptions.push_back(_network->InterstitialReady.Subscribe([this](const std::string& network) {
        const AdData ad = Ad(_loadPlacementKey, network);
        _load.Complete(true);
        Tell(&IInterstitialAdListener::OnInterstitialAdLoadFinished, ad, true, nullptr);
    }));
    _subscriptions.push_back(_network->InterstitialLoadFailed.Subscribe([this](const AdNetworkError& error) {
        const AdData ad = Ad(_loadPlacementKey);
        const AdError exception = IronSourceException::CompleteLoadFailed(error, _load);
        Tell(&IInterstitialAdListener::OnInterstitialAdLoadFinished, ad, false, exception);
    }));
    _subscriptions.push_back(_network->InterstitialOpened.Subscribe([this](const std::string& network) {
        Tell(&IInterstitialAdListener::OnInterstitialAdShowStarted, Ad(_showPlacementKey, network));
    }));
    // Closing is the success case: an interstitial has no reward to wait for, so the show
    // completes with true as soon as it is closed.
    _subscriptions.push_back(_network->InterstitialClosed.Subscribe([this](const std::string& network) {
        const AdData ad = Ad(_showPlacementKey, network);
        _show.Complete(true);
        Tell(&IInterstitialAdListener::OnInterstitialAdShowFinished, ad, true, nullptr);
    }));
    _subscriptions.push_back(
        _network->InterstitialShowFailed.Subscribe([this](const AdNetworkError& error, const std::string& network) {
            const AdData ad = Ad(_showPlacementKey, network);
            const AdError exception = IronSourceException::Create(error);
            _show.Fail(exception);
            Tell(&IInterstitialAdListener::OnInterstitialAdShowFinished, ad, false, exception);
        }));
}

void IronSourceInterstitialAdService::Dispose() {
    // Events are cut off before the requests are cancelled, so a late answer cannot settle them.
    _subscriptions.clear();
    _load.Cancel();
    _show.Cancel();
}

bool IronSourceInterstitialAdService::IsInterstitialAdLoaded(const std::string&) const {
    return _network->IsInterstitialReady();
}

Task<bool> IronSourceInterstitialAdService::LoadInterstitialAd(std::string placementKey, CancellationToken token) {
    if (!IsReady())
        return NotReady<bool>();
    // An interstitial that is already there is reported as a finished load, with no new request to
    // the network.
    if (_network->IsInterstitialReady()) {
        Tell(&IInterstitialAdListener::OnInterstitialAdLoadStarted, Ad(placementKey));
        Tell(&IInterstitialAdListener::OnInterstitialAdLoadFinished, Ad(placementKey), true, nullptr);
        return Task<bool>::FromResult(true);
    }
    // Joins the pending load; the reports keep the key of the caller who started it.
    if (_load.IsPending())
        return _load.GetTask();
    Task<bool> load = _load.Begin(token);
    _loadPlacementKey = placementKey;
    Tell(&IInterstitialAdListener::OnInterstitialAdLoadStarted, Ad(placementKey));
    _network->LoadInterstitial();
    return load;
}

Task<bool> IronSourceInterstitialAdService::ShowInterstitialAd(std::string placementKey, CancellationToken token) {
    if (!IsReady())
        return NotReady<bool>();
    if (_show.IsPending())
        return AlreadyShowing<bool>();
    // Begun before the network call, because closing or failing may be reported while that call
    // still runs.
    Task<bool> show = _show.Begin(token);
    _showPlacementKey = placementKey;
    _network->ShowInterstitial(_manager->UsePlacement(AdType::Interstitial, placementKey));
    return show;
}

// --- Banner ----------------------------------------------------------------------------------------------------------

void IronSourceBannerAdService::Init() {
    _subscriptions.push_back(_network->BannerLoaded.Subscribe([this] { OnLoaded(); }));
    _subscriptions.push_back(_network->BannerLoadFailed.Subscribe([this](const AdNetworkError& error) {
        const AdData ad = Ad(_loadPlacementKey);
        const AdError exception = IronSourceException::CompleteLoadFailed(error, _load);
        Tell(&IBannerAdListener::OnBannerAdLoadFinished, ad, false, exception);
    }));
}

void IronSourceBannerAdService::Dispose() {
    _subscriptions.clear();
    _load.Cancel();
}

bool IronSourceBannerAdService::IsBannerAdLoaded(const std::string& placementKey) const {
    // Unlike the other services this answers by placement, from the keys collected in OnLoaded
    // since the last destroy.
    return std::ranges::find(_loadedPlacements, placementKey) != _loadedPlacements.end();
}

Task<bool> IronSourceBannerAdService::LoadBannerAd(BannerAdParams parms, std::string placementKey,
                                                   CancellationToken token) {
    if (!IsReady())
        return NotReady<bool>();
    // A second load is refused rather than joined, since its size, position and placement may
    // differ from those of the load under way.
    if (_load.IsPending())
        return Refuse<bool, IronSourceException>("load already in progress");
    Task<bool> load = _load.Begin(token);
    _loadPlacementKey = placementKey;
    // The size is carried over by its number, so the values of both enums must agree. The
    // placement name is given to the network here, at load time, and not in ShowBannerAd.
    _network->LoadBanner(static_cast<AdMediation::BannerSize>(parms.Size), parms.Adaptative,
                         parms.Position == BannerAdPosition::Top, _manager->UsePlacement(AdType::Banner, placementKey));
    return load;
}

void IronSourceBannerAdService::OnLoaded() {
    // Loading a key twice lists it twice, which does no harm: the list is only searched and
    // cleared as a whole.
    _loadedPlacements.push_back(_loadPlacementKey);
    const AdData ad = Ad(_loadPlacementKey);
    _load.Complete(true);
    Tell(&IBannerAdListener::OnBannerAdLoadFinished, ad, true, nullptr);
    // Taken from the copy, since a listener or the waiting caller may have begun another load by
    // now. The banner appears by itself once loaded, so showing is recorded without a call to the
    // network.
    _showPlacementKey = ad.PlacementKey;
    SetShown();
}

void IronSourceBannerAdService::SetShown() {
    _isShowing = true;
    Tell(&IBannerAdListener::OnBannerAdShowStarted, Ad(_showPlacementKey));
}

Task<> IronSourceBannerAdService::ShowBannerAd(std::string placementKey, CancellationToken) {
    if (!IsReady())
        return NotReady<void>();
    // Passes after HideBannerAd, which keeps the list of loaded placements, but not after
    // DestroyBannerAd, which empties it.
    if (!IsBannerAdLoaded(placementKey))
        return Refuse<void, IronSourceException>("banner not loaded");
    _showPlacementKey = placementKey;
    // The network sends no event for this that the service listens to, so the start is reported
    // directly and no request is left pending.
    _network->DisplayBanner();
    SetShown();
    return {};
}

void IronSourceBannerAdService::HideBannerAd() {
    Dismiss(false);
    _network->HideBanner();
}

void IronSourceBannerAdService::DestroyBannerAd() {
    // Cleared before listeners are told, so that one asking IsBannerAdLoaded from its callback
    // already gets false.
    _loadedPlacements.clear();
    Dismiss(true);
    _network->DestroyBanner();
}

// The flag lets listeners tell a hidden banner (false), which can be shown again, from a destroyed
// one (true), which must be loaded first.
void IronSourceBannerAdService::Dismiss(bool isUnloaded) {
    _isShowing = false;
    Tell(&IBannerAdListener::OnBannerAdDismissed, Ad(_showPlacementKey), isUnloaded, nullptr);
    _load.Cancel();
}

// --- Offer wall ------------------------------------------------------------------------------------------------------

void IronSourceOfferWallService::Init() {
    // The network announces availability without a placement, hence the empty key.
    _subscriptions.push_back(_network->OfferWallAvailability.Subscribe([this](bool isAvailable) {
        Tell(&IOfferWallListener::OnOfferWallLoadFinished, Ad({}), isAvailable, nullptr);
    }));
    _subscriptions.push_back(_network->OfferWallOpened.Subscribe(
        [this] { Tell(&IOfferWallListener::OnOfferWallShowStarted, Ad(_showPlacementKey)); }));
    _subscriptions.push_back(_network->OfferWallClosed.Subscribe([this] {
        const AdData ad = Ad(_showPlacementKey);
        _show.Complete();
        Tell(&IOfferWallListener::OnOfferWallShowFinished, ad, nullptr);
    }));
    _subscriptions.push_back(_network->OfferWallShowFailed.Subscribe([this](const AdNetworkError& error) {
        const AdData ad = Ad(_showPlacementKey);
        const AdError exception = IronSourceException::Create(error);
        _show.Fail(exception);
        Tell(&IOfferWallListener::OnOfferWallShowFinished, ad, exception);
    }));
    // Credits are reported apart from the show: they neither complete nor fail its task, and they
    // go under the key of the last show.
    _subscriptions.push_back(_network->OfferWallCredited.Subscribe([this](const AdMediation::Credit& credit) {
        Tell(&IOfferWallListener::OnOfferWallRewarded, Ad(_showPlacementKey), ToReward(credit), nullptr);
    }));
    _subscriptions.push_back(_network->OfferWallCreditsFailed.Subscribe([this](const AdNetworkError& error) {
        Tell(&IOfferWallListener::OnOfferWallRewarded, Ad(_showPlacementKey), nullptr,
             IronSourceException::Create(error));
    }));
}

void IronSourceOfferWallService::Dispose() {
    _subscriptions.clear();
    _show.Cancel();
}

bool IronSourceOfferWallService::IsOfferWallLoaded(const std::string&) const {
    return _network->IsOfferWallAvailable();
}

// Starts nothing on the network: it reports the present availability as a load that begins and
// ends at once. A wall that becomes available later is reported by the event in Init.
Task<bool> IronSourceOfferWallService::LoadOfferWall(std::string placementKey, CancellationToken) {
    if (!IsReady())
        return NotReady<bool>();
    const bool isAvailable = _network->IsOfferWallAvailable();
    Tell(&IOfferWallListener::OnOfferWallLoadStarted, Ad(placementKey));
    Tell(&IOfferWallListener::OnOfferWallLoadFinished, Ad(placementKey), isAvailable, nullptr);
    return Task<bool>::FromResult(isAvailable);
}

Task<> IronSourceOfferWallService::ShowOfferWall(std::string placementKey, CancellationToken token) {
    if (!IsReady())
        return NotReady<void>();
    if (_show.IsPending())
        return AlreadyShowing<void>();
    // Refused before the request begins, so that a missing wall leaves no show pending.
    if (!_network->IsOfferWallAvailable())
        return Refuse<void, IronSourceException>("offer wall not loaded");
    Task<> show = _show.Begin(token);
    _showPlacementKey = placementKey;
    _network->ShowOfferWall(_manager->UsePlacement(AdType::OfferWall, placementKey));
    return show;
}

} // namespace Brindle::Ads::IronSource
