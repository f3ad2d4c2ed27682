/*
 * Plays the part of an advert network without one: loads and shows are timed delays whose outcome
 * is set through fields such as LoadFail and Reward. MockAdsManager::Setup makes the provider
 * ready, which loading and showing require. Load then remembers the placement, and Show uses it up
 * and opens a page that decides whether the advert was seen. The public methods of each service
 * mostly pick the listener callbacks and turn the shared Ending into their own result. Listeners
 * are told of a show's fault before the caller gets it as an exception.
 */
#include "framework/ads/mock/MockAdServices.h"

#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/CancellationTokenUtils.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/base/Fields.h"

#include <nlohmann/json.hpp>

namespace Brindle::Ads {
namespace {

Task<> Wait(double seconds, CancellationToken token) {
    return Platform::CancellationTokenUtils::Delay(seconds, std::move(token));
}

/// The framework brings a page for whoever names none. One without the view gets it.
template <class View>
View& Open(std::shared_ptr<Template> page, const char* standard) {
    // The view is searched among inactive children too, so a page that starts hidden does not get
    // a second view.
    if (!page)
        page = Resources::Require<Template>(standard);
    SceneObject& object = page->Instantiate(nullptr, CopyName::Same);
    object.KeepAcrossScenes();
    View* view = object.GetInChildren<View>(Search::WithInactive);
    return view ? *view : object.Add<View>();
}

template <class Service, class Interface, class Observer>
void BindService(Dependency::IBindingContainer& container) {
    // Both interfaces look up the one single service, so whoever loads, shows or observes works
    // with the same loaded placements and listeners.
    container.Bind<Service>().ToSingle();
    container.Bind<Interface>().template ToLookup<Service>();
    container.Bind<Observer>().template ToLookup<Service>();
}

} // namespace

void MockAdsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // The lambda reads the installer's Settings when the manager is set up, so the installer must
    // still exist by then.
    container.Bind<MockAdsManager>().ToSingle([this](auto&, MockAdsManager& manager) { manager.Settings = Settings; });
    container.Bind<IAdProvider>().ToLookup<MockAdsManager>();
    BindService<MockRewardedAdService, IRewardedAdService, IRewardedAdObserver>(container);
    BindService<MockInterstitialAdService, IInterstitialAdService, IInterstitialAdObserver>(container);
    BindService<MockOfferWallService, IOfferWallService, IOfferWallObserver>(container);
    BindService<MockSurveyWallService, ISurveyWallService, ISurveyWallObserver>(container);
    BindService<MockBannerAdService, IBannerAdService, IBannerAdObserver>(container);
    BindService<MockAudioAdService, IAudioAdService, IAudioAdObserver>(container);
}

void MockAdsInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("automaticRewardedAdLoading", Settings.AutomaticRewardedAdLoading);
    fields.Field("automaticShowBannerAfterLoading", Settings.AutomaticShowBannerAfterLoading);
    fields.Field("advert", Settings.Advert);
    fields.Field("banner", Settings.Banner);
    Installer::VisitFields(fields);
}

void MockAdsManager::Setup() {
    // Set before the listeners are told, so that one which starts loading inside its callback
    // finds the provider ready.
    ServiceReady = true;
    for (const AdType type : {AdType::RewardedAd, AdType::Interstitial, AdType::OfferWall, AdType::Banner,
                              AdType::SurveyWall, AdType::AudioAd, AdType::Unknown})
        _providerListeners.Tell(&IAdProviderListener::OnAdProviderSetupFinished, std::string(kProviderName), type);
}

// --- What all services share -----------------------------------------------------------------------------------------

template <class AdService, class Listener>
void MockAdService<AdService, Listener>::InjectMembers(Dependency::Injector& injector) {
    injector.Optional(_manager);
}

template <class AdService, class Listener>
const MockAdsSettings& MockAdService<AdService, Listener>::Settings() const {
    // Static because a reference is returned: a local default would be gone by the time the caller
    // reads it. It stands in when no manager was injected.
    static const MockAdsSettings none;
    return _manager ? _manager->Settings : none;
}

template <class AdService, class Listener>
void MockAdService<AdService, Listener>::RequireReady() const {
    if (!ServiceReady())
        throw Exception("service not ready");
}

template <class AdService, class Listener>
void MockAdService<AdService, Listener>::RequireLoaded(bool isLoaded) const {
    RequireReady();
    if (!isLoaded)
        throw Exception("placement not loaded");
}

// Keys are taken by value because the coroutine still needs them after the delay, when a caller's
// string may be gone. LoadFail ends in a plain false, while LoadException is rethrown after the
// listeners have heard of it. A failed load does not take back an earlier successful one of the
// same key.
template <class AdService, class Listener>
Task<bool> MockAdService<AdService, Listener>::Load(std::string placementKey, CancellationToken token, Report started,
                                                    LoadReport finished, std::function<void()> onLoaded) {
    RequireReady();
    this->Tell(started, Ad(placementKey));
    co_await Wait(LoadDelay, token);
    const bool isLoaded = !LoadFail && !LoadException;
    if (isLoaded) {
        _loadedPlacements.insert(placementKey);
        // Runs before the listeners hear of the end, so what it stores is there for a listener
        // that shows the advert at once. It is called unchecked and must not be an empty function.
        onLoaded();
    }
    this->Tell(finished, Ad(placementKey), isLoaded, FaultOfLoad());
    if (LoadException)
        std::rethrow_exception(LoadException);
    co_return isLoaded;
}

template <class AdService, class Listener>
auto MockAdService<AdService, Listener>::Show(std::string placementKey, CancellationToken token, Report started)
    -> Task<Ending> {
    RequireReady();
    this->Tell(started, Ad(placementKey));
    co_await Wait(ShowDelay, token);
    // The placement is used up even if the show is refused below, so it has to be loaded again
    // before the next try.
    _loadedPlacements.erase(placementKey);
    Ending ending;
    // Checked only after the delay, as another show may have opened its page meanwhile. If two
    // shows start together, both wait, the first to resume takes _view and the second returns with
    // an error.
    if (_view) {
        ending.Error = std::make_exception_ptr(Exception("rewarded video already loading"));
        co_return ending;
    }
    try {
        _view = &Open<MockAdView>(Settings().Advert, "ads/advert");
        ending.IsSeen = co_await _view->ShowAd(placementKey, Duration, token);
    } catch (...) {
        // The fault is returned instead of thrown, so that callers can tell their listeners of the
        // end first and rethrow afterwards.
        ending.Error = std::current_exception();
    }
    _view = nullptr; // the page is on its way out: the next advert may come
    co_return ending;
}

template <class AdService, class Listener>
Task<> MockAdService<AdService, Listener>::ShowWall(std::string placementKey, CancellationToken token, Report started,
                                                    EndReport finished, RewardReport rewarded) {
    RequireLoaded(IsLoaded(placementKey));
    const Ending ending = co_await Show(placementKey, token, started);
    // The reward is not awaited: the end of the wall is reported without waiting for RewardDelay,
    // and a fault of the reward reaches the listeners but not the caller of the show.
    if (ending.IsSeen)
        TriggerReward(placementKey, rewarded);
    this->Tell(finished, Ad(placementKey), ending.Error);
    if (ending.Error)
        std::rethrow_exception(ending.Error);
}

template <class AdService, class Listener>
Task<> MockAdService<AdService, Listener>::TriggerReward(std::string placementKey, RewardReport rewarded) {
    // The empty token keeps the reward independent of the show's cancellation. Reward and its
    // faults are read after the delay, so changes made during it still count.
    co_await Wait(RewardDelay, {});
    const AdError fault = FaultOfReward();
    this->Tell(rewarded, Ad(placementKey), fault ? nullptr : Reward, fault);
}

template <class AdService, class Listener>
AdError MockAdService<AdService, Listener>::FaultOfReward() const {
    // The order matters when several are set: RewardException wins over RewardFail, and a missing
    // Reward is a fault only if neither is set. With RewardFail and a valid Reward, listeners get
    // "reward failed" and a null reward.
    if (RewardException)
        return RewardException;
    if (RewardFail)
        return std::make_exception_ptr(Exception("reward failed"));
    return Reward ? nullptr : std::make_exception_ptr(Exception(NoReward()));
}

// --- Videos ----------------------------------------------------------------------------------------------------------

Task<bool> MockRewardedAdService::LoadRewardedAd(std::string placementKey, CancellationToken token) {
    return Load(placementKey, token, &IRewardedAdListener::OnRewardedAdLoadStarted,
                &IRewardedAdListener::OnRewardedAdLoadFinished);
}

bool MockRewardedAdService::IsRewardedAdLoaded(const std::string& placementKey) const {
    // With automatic loading each key counts as loaded, so a show needs no load before it, only a
    // ready service.
    return Settings().AutomaticRewardedAdLoading || IsLoaded(placementKey);
}

Task<AdReward> MockRewardedAdService::ShowRewardedAd(std::string placementKey, CancellationToken token) {
    RequireLoaded(IsRewardedAdLoaded(placementKey));
    Ending ending = co_await Show(placementKey, token, &IRewardedAdListener::OnRewardedAdShowStarted);
    // Three endings follow. Seen with a Reward gives that reward, seen without one gives an error,
    // and unseen without a fault gives a null reward and no error.
    if (ending.IsSeen && !Reward)
        ending.Error = std::make_exception_ptr(Exception(NoReward()));
    const AdReward reward = ending.IsSeen ? Reward : nullptr;
    Tell(&IRewardedAdListener::OnRewardedAdShowFinished, Ad(placementKey), reward, ending.Error);
    if (ending.Error)
        std::rethrow_exception(ending.Error);
    co_return reward;
}

Task<bool> MockInterstitialAdService::LoadInterstitialAd(std::string placementKey, CancellationToken token) {
    return Load(placementKey, token, &IInterstitialAdListener::OnInterstitialAdLoadStarted,
                &IInterstitialAdListener::OnInterstitialAdLoadFinished);
}

Task<bool> MockInterstitialAdService::ShowInterstitialAd(std::string placementKey, CancellationToken token) {
    RequireLoaded(IsLoaded(placementKey));
    const Ending ending = co_await Show(placementKey, token, &IInterstitialAdListener::OnInterstitialAdShowStarted);
    Tell(&IInterstitialAdListener::OnInterstitialAdShowFinished, Ad(placementKey), ending.IsSeen, ending.Error);
    if (ending.Error)
        std::rethrow_exception(ending.Error);
    // An advert that was not seen is no error here: the caller gets false, and only a fault
    // throws.
    co_return ending.IsSeen;
}

// --- Walls -----------------------------------------------------------------------------------------------------------

Task<bool> MockOfferWallService::LoadOfferWall(std::string placementKey, CancellationToken token) {
    return Load(placementKey, token, &IOfferWallListener::OnOfferWallLoadStarted,
                &IOfferWallListener::OnOfferWallLoadFinished);
}

AdError MockOfferWallService::FaultOfLoad() const {
    // Gives LoadException if set, null if nothing failed, and a new "failed to load" if only
    // LoadFail is set. In that last case the listeners get an error although Load itself just
    // returns false.
    return LoadException || !LoadFail ? LoadException : std::make_exception_ptr(Exception("failed to load"));
}

Task<> MockOfferWallService::ShowOfferWall(std::string placementKey, CancellationToken token) {
    return ShowWall(placementKey, token, &IOfferWallListener::OnOfferWallShowStarted,
                    &IOfferWallListener::OnOfferWallShowFinished, &IOfferWallListener::OnOfferWallRewarded);
}

Task<bool> MockSurveyWallService::LoadSurveyWall(std::string placementKey, CancellationToken token) {
    return Load(placementKey, token, &ISurveyWallListener::OnSurveyWallLoadStarted,
                &ISurveyWallListener::OnSurveyWallLoadFinished);
}

Task<> MockSurveyWallService::ShowSurveyWall(std::string placementKey, CancellationToken token) {
    return ShowWall(placementKey, token, &ISurveyWallListener::OnSurveyWallShowStarted,
                    &ISurveyWallListener::OnSurveyWallShowFinished, &ISurveyWallListener::OnSurveyWallRewarded);
}

// --- Banners ---------------------------------------------------------------------------------------------------------

Task<bool> MockBannerAdService::LoadBannerAd(BannerAdParams parms, std::string placementKey, CancellationToken token) {
    // The lambda refers to parms in this coroutine's frame, which stays alive because Load is
    // awaited right here. The parameters are stored only if the load succeeds.
    const bool isLoaded = co_await Load(placementKey, token, &IBannerAdListener::OnBannerAdLoadStarted,
                                        &IBannerAdListener::OnBannerAdLoadFinished, [&] { _loadedParams = parms; });
    // The load has been reported as finished by now, so a fault while showing comes out of this
    // task as an exception after listeners heard of a success.
    if (isLoaded && Settings().AutomaticShowBannerAfterLoading)
        co_await ShowBannerAd(placementKey, token);
    co_return isLoaded;
}

Task<> MockBannerAdService::ShowBannerAd(std::string placementKey, CancellationToken token) {
    RequireReady();
    if (_banner)
        throw Exception("banner already showing");
    // The check is for the last loaded parameters, not for the placement's key. They are not
    // cleared after a show, so a dismissed banner can be shown again without a new load.
    if (!_loadedParams)
        throw Exception("banner was not loaded");
    Tell(&IBannerAdListener::OnBannerAdShowStarted, Ad(placementKey));
    co_await Wait(ShowDelay, token);
    _loadedPlacements.erase(placementKey);
    try {
        // Checked again because another call may have opened the banner during the delay. In that
        // case the same view is used once more, with the position of the latest load.
        if (!_banner)
            _banner = &Open<MockBannerAdView>(Settings().Banner, "ads/banner");
        _banner->ShowAd(_loadedParams->Position);
    } catch (...) {
        Tell(&IBannerAdListener::OnBannerAdDismissed, Ad(placementKey), true, std::current_exception());
        throw;
    }
}

void MockBannerAdService::Dismiss(bool isUnloaded) {
    if (!_banner)
        throw Exception("banner already hidden");
    _banner->Remove();
    // Cleared before the listeners are told, so that one of them may show the next banner from its
    // callback.
    _banner = nullptr;
    Tell(&IBannerAdListener::OnBannerAdDismissed, Ad({}), isUnloaded, AdError());
}

// --- Audio adverts ---------------------------------------------------------------------------------------------------

Task<bool> MockAudioAdService::PlayAudioAd(AudioAdParams, std::string placementKey, CancellationToken token) {
    // Clears a pause left from the last advert. While another one plays, its pause must survive
    // the refused attempt. No load is required before playing.
    if (!_view) // else this one is refused
        _isPaused = false;
    const Ending ending = co_await Show(placementKey, token, &IAudioAdListener::OnAudioAdPlayStarted);
    Tell(&IAudioAdListener::OnAudioAdPlayFinished, Ad(placementKey), ending.IsSeen, ending.Error);
    if (ending.Error)
        std::rethrow_exception(ending.Error);
    co_return ending.IsSeen;
}

AudioAdState MockAudioAdService::AudioAdState() const {
    // Checked first, so a leftover pause flag does not matter once the page is gone. During
    // ShowDelay there is no page yet, and the state is still Stopped.
    if (!_view)
        return AudioAdState::Stopped;
    return _isPaused ? AudioAdState::Paused : AudioAdState::Playing;
}

void MockAudioAdService::PauseAudioAd() {
    // The exchange sets the flag and tests its old value in one step: a second pause in a row
    // throws and leaves the advert paused.
    if (std::exchange(_isPaused, true))
        throw Exception("audio ad already paused");
    Tell(&IAudioAdListener::OnAudioAdPaused, Playing());
}

void MockAudioAdService::ResumeAudioAd() {
    if (!std::exchange(_isPaused, false))
        throw Exception("audio ad not paused");
    Tell(&IAudioAdListener::OnAudioAdResumed, Playing());
}

void MockAudioAdService::StopAudioAd() {
    if (_view)
        _view->HideAd();
}

} // namespace Brindle::Ads
