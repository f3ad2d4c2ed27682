/*
 * Drives the older advert interface: the game asks for loads and shows by placement, and network
 * callbacks, which know only a placement id, are turned into state changes and events. The
 * per-type classes at the end translate their callbacks into the shared methods of
 * `BaseLegacyAdType`, which hold all the state logic. `_lastShown` leads from an id back to the
 * placement that asked last, as several placements may share one id. Requests don't wait for their
 * outcome; the callbacks report it, with `WatchShow` filling in for refused shows that nobody
 * reports.
 */
#include "framework/ads/legacy/AdTypes.h"

#include "framework/ads/AdCalls.h"
#include "framework/core/json/JsonValues.h"
#include "framework/dependency/Injector.h"

#include <nlohmann/json.hpp>

namespace Brindle::Ads::Legacy {
namespace {

/// Empty without an error.
std::string Describe(const AdError& error) {
    return error ? ShortTypeNameOf(error) + ": " + MessageOf(error) : std::string();
}

/// The first member that the reward has; null without any. Surveys have names of their own.
Json::JsonToken Find(const AdReward& reward, std::initializer_list<const char*> names) {
    // The order of the names decides when a reward has several of them.
    for (const char* name : names)
        if (reward && reward->contains(name))
            return (*reward)[name];
    return {};
}

/// From the moment it is asked for until its end is told. What loads meanwhile is for the next show.
bool IsOnShow(const AdPlacement& placement) {
    return placement.State() == PlacementState::AboutToShow || placement.State() == PlacementState::Showing;
}

/// The network reports what comes of it; what its task says is known by then.
void Ignore(const Task<>& task) {
    task.Then([](const Task<>& over) { over.Error(); });
}

} // namespace

// Passes through both states in one call, so subscribers hear two changes. If the service isn't
// ready the state stays as it was, and a later setup report can try again.
void BaseLegacyAdType::Initialize() {
    if (!Service() || !Service()->ServiceReady())
        return;
    SetState(AdTypeState::Initializing);
    SetState(AdTypeState::Idle);
}

void BaseLegacyAdType::OnAdProviderSetupFinished(const std::string&, AdType type) {
    // Once the type has left `Uninitialized`, further setup reports are ignored and can't reset a
    // running show to `Idle`.
    if (type == _type && _state == AdTypeState::Uninitialized)
        Initialize();
}

// The new state is stored before the event, so a handler that calls `State()` sees it. Setting the
// same state again raises nothing.
void BaseLegacyAdType::SetState(AdTypeState state) {
    if (const AdTypeState oldState = std::exchange(_state, state); oldState != state)
        OnStateChanged(oldState, state);
}

AdPlacement& BaseLegacyAdType::CreateAdPlacement(const std::string& tag, const std::string& id) {
    // Built in place because a placement can't be copied. Map nodes don't move, so the returned
    // reference stays valid when other placements are added or removed.
    const auto [created, isNew] = _placements.try_emplace(tag, tag, id);
    if (!isNew)
        throw InvalidOperationException("placement already exists");
    return created->second;
}

AdPlacement* BaseLegacyAdType::FindAdPlacement(const std::string& tag) {
    const auto found = _placements.find(tag);
    return found == _placements.end() ? nullptr : &found->second;
}

BaseLegacyAdType::Placements::node_type BaseLegacyAdType::DestroyAdPlacement(const std::string& tag) {
    const AdPlacement* placement = FindAdPlacement(tag);
    if (placement && (IsOnShow(*placement) || placement == _reported))
        throw InvalidOperationException("placement is in use");
    // `_lastShown` holds plain pointers, so they have to go before the placement leaves the map.
    std::erase_if(_lastShown, [placement](const auto& shown) { return shown.second == placement; });
    return _placements.extract(tag);
}

// If "chest" and "shop" share the id "video" and "shop" was shown last, a callback for "video"
// means "shop". Before any show it means the first match in tag order, "chest". Callers have to
// expect null for an unknown id.
AdPlacement* BaseLegacyAdType::ShownPlacement(const AdData& ad) {
    if (const auto shown = _lastShown.find(ad.PlacementKey); shown != _lastShown.end())
        return shown->second;
    for (auto& [tag, each] : _placements) // a survey of an earlier run may pay before the first show
        if (each.Id == ad.PlacementKey)
            return &each;
    return nullptr;
}

// While a load is being reported, a request for the same id is dropped, even for another placement
// that shares it. An `OnLoadError` handler therefore can't retry at once.
void BaseLegacyAdType::LoadPlacement(AdPlacement& placement) {
    if (!Service() || (_reported && _reported->Id == placement.Id))
        return;
    // No `ShowPlacement` call need come before a banner's show, so the load records which
    // placement the coming show belongs to.
    if (_type == AdType::Banner) // it shows by itself
        _lastShown[placement.Id] = &placement;
    Ignore(LoadPlacementId(placement.Id));
}

void BaseLegacyAdType::ShowPlacement(AdPlacement& placement) {
    if (!Service())
        return;
    // Recorded before the network is asked, so that a callback arriving during the call already
    // finds this placement.
    _lastShown[placement.Id] = &placement;
    // Already on show: the request is passed on, but the states stay and no second watch begins.
    if (IsOnShow(placement))
        return Ignore(ShowPlacementId(placement.Id));
    // Set before the request, because `ShowFailed` ignores placements that are not on show.
    SetState(AdTypeState::AboutToShow);
    placement.SetState(PlacementState::AboutToShow);
    WatchShow(placement);
}

Task<> BaseLegacyAdType::WatchShow(AdPlacement& placement) {
    // Copied because the placement may be gone when the wait ends; the tag then tells whether it
    // still exists.
    const std::string tag = placement.Tag;
    AdError error;
    try {
        co_await ShowPlacementId(placement.Id);
        co_return;
    } catch (...) {
        error = std::current_exception();
    }
    // The lookup comes first, so the state is read only if the map still holds this placement. One
    // no longer on show has had its end told.
    if (FindAdPlacement(tag) != &placement || !IsOnShow(placement))
        co_return;
    // Most failures are reported right after this. A show that the network refused is told to nobody else.
    bool isTold = false;
    const Subscription told = placement.StateChanged.Subscribe([&](auto&&...) { isTold = true; });
    // Gives the network's own report a chance to arrive first. Any state change counts as told;
    // without one the placement is still on show, and `DestroyAdPlacement` refuses to remove it
    // meanwhile.
    co_await Delay(0);
    if (!isTold)
        EndShow(placement, error);
}

// Reaches every placement with this id. One on show keeps its state, but `OnLoadStarted` is raised
// for it too.
void BaseLegacyAdType::LoadStarted(const AdData& ad) {
    for (auto& [tag, each] : _placements) {
        if (each.Id != ad.PlacementKey)
            continue;
        if (!IsOnShow(each))
            each.SetState(PlacementState::Loading);
        OnLoadStarted(each);
    }
}

// Without a key, success makes every placement end its load. Failure does so only for those in
// `Loading`: with A loading, B ready and C showing, A gets `OnLoadError`, B turns `NotReady` with
// no load event, and C is left alone.
void BaseLegacyAdType::LoadFinished(const AdData& ad, bool success, const AdError& error) {
    const bool isReady = success && !error;
    const bool isForAll = ad.PlacementKey.empty(); // the network has loaded by itself, or has nothing left
    for (auto& [tag, each] : _placements)
        if (isForAll ? isReady || each.State() == PlacementState::Loading : each.Id == ad.PlacementKey)
            EndLoad(each, isReady, error);
        else if (isForAll && !IsOnShow(each))
            each.SetState(PlacementState::NotReady);
}

void BaseLegacyAdType::EndLoad(AdPlacement& placement, bool success, const AdError& error) {
    // The earlier value is kept and put back, so a report nested in a handler doesn't lift the
    // outer one's block. Running the handlers through the collector lets that happen before an
    // error is passed on.
    const auto reported = std::exchange(_reported, &placement);
    ErrorCollector errors;
    errors.Try([&] {
        // The state changes before the event, so an `OnLoadCompleted` handler finds the placement
        // `Ready` and may show it at once.
        if (!IsOnShow(placement))
            placement.SetState(success ? PlacementState::Ready : PlacementState::NotReady);
        if (success)
            OnLoadCompleted(placement);
        else
            OnLoadError(placement, error ? Describe(error) : "failed not load");
    });
    _reported = reported;
    errors.RaiseFirst();
}

// An unknown placement changes nothing, not even the state of the type. Otherwise the other ready
// placements are checked against the network again, since this show may have used up their advert.
void BaseLegacyAdType::ShowStarted(const AdData& ad) {
    AdPlacement* placement = ShownPlacement(ad);
    if (!placement)
        return;
    // A network may have had one advert for all places, and a banner takes the place of the last one.
    for (auto& [tag, each] : _placements)
        if (&each != placement && (each.State() == PlacementState::Ready ||
                                   (_type == AdType::Banner && each.State() == PlacementState::Showing)))
            each.SetState(IsPlacementIdLoaded(each.Id) ? PlacementState::Ready : PlacementState::NotReady);
    placement->SetState(PlacementState::Showing);
    SetState(AdTypeState::Showing);
    OnShowStarted(*placement);
}

void BaseLegacyAdType::ShowFinished(const AdData& ad, bool isUsedUp) {
    // Happens even if no placement is found, and before the events, so an `OnShowFinished` handler
    // sees the type `Idle`.
    SetState(AdTypeState::Idle);
    if (!ad.PlacementKey.empty()) {
        if (AdPlacement* placement = ShownPlacement(ad))
            FinishShow(*placement, isUsedUp);
        return;
    }
    for (auto& [tag, each] : _placements)
        if (IsOnShow(each))
            FinishShow(each, isUsedUp);
}

void BaseLegacyAdType::FinishShow(AdPlacement& placement, bool isUsedUp) {
    // An advert that isn't used up goes straight back to `Ready` without asking the network.
    placement.SetState(isUsedUp ? PlacementState::NotReady : PlacementState::Ready);
    OnShowFinished(placement);
}

// A failure may be reported both by callback and by the show's task. The check for being on show
// lets only the first raise `OnShowError`.
void BaseLegacyAdType::ShowFailed(const AdData& ad, const AdError& error) {
    if (!ad.PlacementKey.empty()) {
        AdPlacement* placement = ShownPlacement(ad);
        if (placement && IsOnShow(*placement)) // else this show has failed already
            EndShow(*placement, error);
        return;
    }
    for (auto& [tag, each] : _placements)
        if (IsOnShow(each))
            EndShow(each, error);
}

void BaseLegacyAdType::ShowEnded(const AdData& ad, bool isUsedUp, const AdError& error) {
    if (!error)
        return ShowFinished(ad, isUsedUp);
    // The reward's failure is told first, while the placement still counts as on show.
    RewardFailed(ad, error);
    ShowFailed(ad, error);
}

// Tells nothing of a reward, as walls report that in a separate callback.
void BaseLegacyAdType::WallClosed(const AdData& ad, const AdError& error) {
    error ? ShowFailed(ad, error) : ShowFinished(ad, true);
}

void BaseLegacyAdType::EndShow(AdPlacement& placement, const AdError& error) {
    AdTypeState state = AdTypeState::Idle;
    for (auto& [tag, each] : _placements)
        if (&each != &placement && IsOnShow(each)) { // the network may have refused this one for it
            // Relies on the enumerators being declared in the order `Idle`, `AboutToShow`,
            // `Showing`. If A is showing when a show of B is refused, the type returns to
            // `Showing`, not `Idle`.
            state = std::max(state,
                             each.State() == PlacementState::Showing ? AdTypeState::Showing : AdTypeState::AboutToShow);
            // The refused show may have taken over a shared id; this gives it back, so that the
            // end of the running show finds its own placement.
            _lastShown[each.Id] = &each;
        }
    SetState(state);
    placement.SetState(IsPlacementIdLoaded(placement.Id) ? PlacementState::Ready : PlacementState::NotReady);
    OnShowError(placement, Describe(error));
}

void BaseLegacyAdType::RewardReceived(const AdData& ad, const AdReward& reward) {
    AdPlacement* placement = ShownPlacement(ad);
    if (!placement)
        return;
    // Both spellings give the same event: {"currency_name": "gems", "reward_amount": 5} is told as
    // "gems" and 5. A name that is missing or not text becomes an empty string.
    const Json::JsonToken name = Find(reward, {"name", "currency_name"});
    OnRewardReceived(*placement, name.is_string() ? name.get<std::string>() : "",
                     static_cast<float>(Json::ReadNumber(Find(reward, {"amount", "reward_amount"}))));
}

void BaseLegacyAdType::RewardFailed(const AdData& ad, const AdError& error) {
    if (AdPlacement* placement = ShownPlacement(ad))
        OnRewardError(*placement, Describe(error));
}

template <class AdService>
void ServiceAdType<AdService>::InjectMembers(Dependency::Injector& injector) {
    // May leave the service null. `LoadPlacementId` and `ShowPlacementId` don't check for that;
    // they count on the base having tested `Service()` first.
    injector.Optional(_service);
}

// The id is taken by value so that the coroutine owns its copy, even if the placement is destroyed
// during the wait.
template <class AdService>
Task<> ServiceAdType<AdService>::LoadPlacementId(std::string id) {
    co_await LoadAd(*_service, id);
}

template <class AdService>
Task<> ServiceAdType<AdService>::ShowPlacementId(std::string id) {
    co_await ShowAd(*_service, id);
}

template <class AdService>
bool ServiceAdType<AdService>::IsPlacementIdLoaded(const std::string& id) const {
    return _service && IsAdLoaded(*_service, id);
}

// The template's bodies are in this source file, so a type built on another service needs its own
// line here to link.
template class ServiceAdType<IRewardedAdService>;
template class ServiceAdType<IInterstitialAdService>;
template class ServiceAdType<IBannerAdService>;
template class ServiceAdType<IOfferWallService>;
template class ServiceAdType<ISurveyWallService>;
template class ServiceAdType<IAudioAdService>;

// --- Rewarded videos -------------------------------------------------------------------------------------------------

void LegacyRewardedVideosAdType::OnRewardedAdLoadFinished(const AdData& ad, bool success, const AdError& error) {
    LoadFinished(ad, success, error);
}

void LegacyRewardedVideosAdType::OnRewardedAdShowFinished(const AdData& ad, const AdReward& reward,
                                                          const AdError& error) {
    // A skipped video counts as a failure of both reward and show, with an empty error text.
    if (error || !reward) { // without an error it was skipped
        RewardFailed(ad, error);
        ShowFailed(ad, error);
    } else {
        RewardReceived(ad, reward);
        // If the network already has another advert for this id, the placement is `Ready` again
        // without a new load.
        ShowFinished(ad, !IsPlacementIdLoaded(ad.PlacementKey));
    }
}

// --- Interstitials ---------------------------------------------------------------------------------------------------

void LegacyInterstitialsAdType::OnInterstitialAdLoadFinished(const AdData& ad, bool success, const AdError& error) {
    LoadFinished(ad, success, error);
}

// The success flag is not used; only an error makes the show fail. Each interstitial is used up by
// its show.
void LegacyInterstitialsAdType::OnInterstitialAdShowFinished(const AdData& ad, bool, const AdError& error) {
    ShowEnded(ad, true, error);
}

// --- Banners ---------------------------------------------------------------------------------------------------------

Task<> LegacyBannersAdType::LoadPlacementId(std::string id) { co_await LoadAd(*_service, id, {}, Params); }

// Changes no state here; that follows when the network reports the dismissal.
void LegacyBannersAdType::Hide() {
    if (_service)
        _service->HideBannerAd();
}

void LegacyBannersAdType::Destroy() {
    if (_service)
        _service->DestroyBannerAd();
}

void LegacyBannersAdType::OnBannerAdLoadFinished(const AdData& ad, bool success, const AdError& error) {
    LoadFinished(ad, success, error);
}

// A banner dismissed without being unloaded goes back to `Ready`, an unloaded one to `NotReady`.
void LegacyBannersAdType::OnBannerAdDismissed(const AdData& ad, bool unloaded, const AdError& error) {
    ShowEnded(ad, unloaded, error);
}

// --- Walls -----------------------------------------------------------------------------------------------------------

void LegacyOfferWallAdType::OnOfferWallLoadFinished(const AdData& ad, bool success, const AdError& error) {
    LoadFinished(ad, success, error);
}

void LegacyOfferWallAdType::OnOfferWallShowFinished(const AdData& ad, const AdError& error) { WallClosed(ad, error); }

void LegacyOfferWallAdType::OnOfferWallRewarded(const AdData& ad, const AdReward& reward, const AdError& error) {
    error ? RewardFailed(ad, error) : RewardReceived(ad, reward);
}

void LegacySurveyWallAdType::OnSurveyWallLoadFinished(const AdData& ad, bool success, const AdError& error) {
    LoadFinished(ad, success, error);
}

void LegacySurveyWallAdType::OnSurveyWallShowFinished(const AdData& ad, const AdError& error) { WallClosed(ad, error); }

// May come before any show in this run; `ShownPlacement` then falls back on the id alone.
void LegacySurveyWallAdType::OnSurveyWallRewarded(const AdData& ad, const AdReward& reward, const AdError& error) {
    error ? RewardFailed(ad, error) : RewardReceived(ad, reward);
}

// --- Audio adverts ---------------------------------------------------------------------------------------------------

Task<> LegacyAudioAdType::ShowPlacementId(std::string id) {
    // The two options are read when the show is requested, so later changes affect only the next
    // advert.
    co_await ShowAd(*_service, id, {}, {.Skippable = CanSkip, .Visible = DisplayBanner});
}

bool LegacyAudioAdType::IsPlaying() const { return _service && _service->AudioAdState() == AudioAdState::Playing; }

bool LegacyAudioAdType::IsPaused() const { return _service && _service->AudioAdState() == AudioAdState::Paused; }

bool LegacyAudioAdType::DeviceVolumeAcceptable() const { return _service && _service->DeviceVolumeAcceptable(); }

void LegacyAudioAdType::Pause() {
    if (_service)
        _service->PauseAudioAd();
}

void LegacyAudioAdType::Resume() {
    if (_service)
        _service->ResumeAudioAd();
}

void LegacyAudioAdType::Stop() {
    if (_service)
        _service->StopAudioAd();
}

void LegacyAudioAdType::OnAudioAdLoadFinished(const AdData& ad, bool success, const AdError& error) {
    // Leaves a placement on show as it is, which is why a failed load also has to end the show
    // explicitly.
    LoadFinished(ad, success, error);
    if (!success) // it would have played at once
        ShowFailed(ad, error);
}

void LegacyAudioAdType::OnAudioAdPlayFinished(const AdData& ad, bool success, const AdError& error) {
    if (error || !success) {
        RewardFailed(ad, error);
        return ShowFailed(ad, error);
    }
    // Audio reports no reward data, so a completed play raises `OnRewardReceived` with an empty
    // name. It comes before the end of the show, as for rewarded videos.
    RewardReceived(ad, nullptr);
    ShowFinished(ad, true);
}

} // namespace Brindle::Ads::Legacy
