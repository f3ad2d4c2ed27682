/*
 * Connects the survey network to the framework: an installer binds the parts, a manager configures
 * the network, and a service loads and shows survey walls. The service works with two names, the
 * program's placement key and the network's identifier, and keeps the way back from identifier to
 * key so that events can be reported under the key. Availability comes from the network's events
 * and is stored per identifier; a load waits only while nothing is known yet. A show ends when the
 * wall is dismissed or when a placement becomes ready again.
 */
#include "framework/ads/networks/tapresearch/TapResearch.h"

#include "framework/dependency/Injector.h"
#include "framework/login/IUserService.h"

#include "engine/base/Fields.h"
#include "platform/ads/IAdDisplay.h"

#include <nlohmann/json.hpp>

namespace Brindle::Ads::TapResearch {

using Placement = SurveyNetwork::Placement;

void TapResearchInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // Switches only the survey wall service. The manager and the network below are bound in either
    // case.
    if (Settings.EnableSurveyWall) {
        // The callbacks read Settings through this, so the installer has to live until they have
        // run.
        container.Bind<TapResearchSurveyWallService>().ToSingle([this](auto&, TapResearchSurveyWallService& service) {
            service.DefaultPlacementIdentifier = Settings.AndroidDefaultPlacementIdentifier;
        });
        // The interfaces look up the one service bound above, so listeners, disposal and callers
        // share its state.
        container.Bind<ISurveyWallObserver>().ToLookup<TapResearchSurveyWallService>();
        container.Bind<Dependency::IDisposable>().ToLookup<TapResearchSurveyWallService>();
        container.Bind<ISurveyWallService>().ToLookup<TapResearchSurveyWallService>();
    }
    container.Bind<TapResearchManager>().ToSingle(
        [this](auto&, TapResearchManager& manager) { manager.AppKey = Settings.AndroidAppKey; });
    container.Bind<IAdProvider>().ToLookup<TapResearchManager>();
    container.Bind<SurveyNetwork>().ToSingle(
        [this](auto&, SurveyNetwork& network) { network.Placements = {Settings.AndroidDefaultPlacementIdentifier}; });
    container.Listen<SurveyNetwork, IAdDisplay>().Then(
        [](auto&, SurveyNetwork* network, IAdDisplay* display) { network->SetDisplay(display); });
}

void TapResearchInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("androidAppKey", Settings.AndroidAppKey);
    fields.Field("androidDefaultPlacementIdentifier", Settings.AndroidDefaultPlacementIdentifier);
    fields.Field("enableSurveyWall", Settings.EnableSurveyWall);
    Installer::VisitFields(fields);
}

std::exception_ptr TapResearchException::Create(const Placement& placement) {
    // An empty message means there was no error. The null result then lets EndShow complete the
    // show instead of failing it.
    return placement.ErrorMessage.empty() ? nullptr : std::make_exception_ptr(TapResearchException(placement));
}

void TapResearchManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_network);
    injector.Optional(_userService);
    injector.Initializer<&TapResearchManager::Init>(this);
}

// Subscribes during injection, so the listener is in place before Setup configures the network.
void TapResearchManager::Init() {
    // Only now can surveys be had.
    _initialized = _network->Initialized.Subscribe([this] {
        _providerListeners.Tell(&IAdProviderListener::OnAdProviderSetupFinished, kProviderName, AdType::SurveyWall);
    });
}

void TapResearchManager::Setup() {
    _network->Configure(AppKey);
    _network->SetReceivesRewardCollections();
    // The user identifier is sent only where a user service is bound.
    if (_userService)
        _network->SetUserIdentifier(std::to_string(_userService->UserId()));
}

void TapResearchSurveyWallService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_network);
    injector.Optional(_placementConfig);
    injector.Initializer<&TapResearchSurveyWallService::Init>(this);
}

void TapResearchSurveyWallService::Init() {
    using Service = TapResearchSurveyWallService;
    _subscriptions.push_back(_network->PlacementReady.Subscribe(Bind<&Service::OnPlacementReady>(this)));
    _subscriptions.push_back(_network->PlacementExpired.Subscribe(Bind<&Service::OnPlacementExpired>(this)));
    _subscriptions.push_back(_network->RewardsCollected.Subscribe(Bind<&Service::OnRewardsCollected>(this)));
    // Surveys and events take the same handlers, since ShowSurveyWall may open either one for a
    // placement.
    for (auto* opened : {&_network->SurveyWallOpened, &_network->EventOpened})
        _subscriptions.push_back(opened->Subscribe(Bind<&Service::OnOpened>(this)));
    for (auto* dismissed : {&_network->SurveyWallDismissed, &_network->EventDismissed})
        _subscriptions.push_back(dismissed->Subscribe(Bind<&Service::OnDismissed>(this)));
}

void TapResearchSurveyWallService::Dispose() {
    _subscriptions.clear();
    _show.Cancel();
    // Callers may be waiting on several placements, so each load is cancelled. Clearing the
    // availability keeps old answers from being given afterwards.
    for (auto& [identifier, load] : _loads)
        load.Cancel();
    _placementAvailable.clear();
}

// Tries the config, then the key itself, then the default. With "wall" mapped to "abc" the result
// is "abc"; without a config it is "wall"; an empty key without a config gives
// DefaultPlacementIdentifier. The result is empty only if the default is empty too.
std::string TapResearchSurveyWallService::IdentifierOf(const std::string& placementKey) const {
    std::string identifier =
        _placementConfig ? _placementConfig->GetPlacementIdentifier(AdType::SurveyWall, placementKey) : "";
    if (identifier.empty())
        identifier = placementKey;
    return identifier.empty() ? DefaultPlacementIdentifier : identifier;
}

/// None for a placement that the program never asked for.
std::optional<AdData> TapResearchSurveyWallService::AdOf(const std::string& identifier) const {
    const auto key = _placementMap.find(identifier);
    if (key == _placementMap.end())
        return std::nullopt;
    return AdData{kProviderName, key->second, {}};
}

Task<bool> TapResearchSurveyWallService::LoadSurveyWall(std::string placementKey, CancellationToken token) {
    if (!ServiceReady())
        return Refuse<bool>("service not ready");
    const std::string identifier = IdentifierOf(placementKey);
    if (identifier.empty())
        return Refuse<bool>("no placement identifier defined");
    // Stored before any answer is looked up, so that later events for this identifier can be
    // reported. If two keys lead to one identifier, the last one used gets the reports.
    _placementMap[identifier] = placementKey;
    // A known answer is returned even when it is false, as after an expiry. It changes when the
    // network next reports the placement.
    if (const auto known = _placementAvailable.find(identifier); known != _placementAvailable.end())
        return Task<bool>::FromResult(known->second);
    PendingRequest<bool>& load = _loads[identifier];
    // Callers for the same identifier share one pending load, which OnPlacementReady or
    // OnPlacementExpired settles. No network call is needed here, because the network announces
    // its placements unasked.
    return load.IsPending() ? load.Join(token) : load.Begin(token);
}

bool TapResearchSurveyWallService::IsSurveyWallLoaded(const std::string& placementKey) const {
    const auto known = _placementAvailable.find(IdentifierOf(placementKey));
    // A placement the network has not reported yet counts as not loaded.
    return known != _placementAvailable.end() && known->second;
}

Task<> TapResearchSurveyWallService::ShowSurveyWall(std::string placementKey, CancellationToken token) {
    if (!IsSurveyWallLoaded(placementKey))
        co_await LoadSurveyWall(placementKey, token);
    // The checks come after the wait, because another show may have begun in the meantime. They
    // throw because a coroutine cannot return a refused task.
    const std::string identifier = IdentifierOf(placementKey);
    if (!ServiceReady())
        throw Exception("service not ready");
    if (_show.IsPending())
        throw Exception("show already in progress");
    if (identifier.empty())
        throw Exception("no placement identifier defined");
    _placementMap[identifier] = placementKey;
    // Begun before the network is called, so that a dismissal reported during the call finds the
    // request.
    const Task<> show = _show.Begin(token);
    // An event set up for the identifier goes before the ordinary survey wall.
    _network->HasEvent(identifier) ? _network->ShowEvent(identifier) : _network->ShowSurveyWall(identifier);
    co_await show;
}

void TapResearchSurveyWallService::OnPlacementReady(const Placement& placement) {
    const std::optional<AdData> ad = AdOf(placement.Identifier);
    // A ready report during a show is taken as its end, so the waiting caller gets an error
    // instead of waiting for a dismissal.
    if (_show.IsPending())
        EndShow(ad ? &*ad : nullptr, std::make_exception_ptr(Exception("survey wall cancelled")));
    constexpr int kNotReady = -1;
    // Code -1 stores false, completes the load with false and gives listeners an error; another
    // code, such as 0, stores true and gives none.
    const bool isReady = placement.Code != kNotReady;
    const AdError error = isReady ? nullptr : std::make_exception_ptr(Exception("TapResearch SDK not ready"));
    // Stored before the load completes, so that a caller resumed by it already finds the new
    // state.
    _placementAvailable[placement.Identifier] = isReady;
    _loads[placement.Identifier].Complete(isReady);
    if (ad)
        Tell(&ISurveyWallListener::OnSurveyWallLoadFinished, *ad, isReady, error);
}

void TapResearchSurveyWallService::OnPlacementExpired(const std::string& identifier) {
    // Stays a known false, so loads answer at once until the placement is ready again. Listeners
    // are not told.
    _placementAvailable[identifier] = false;
    _loads[identifier].Complete(false);
}

void TapResearchSurveyWallService::OnRewardsCollected(const std::vector<SurveyNetwork::Reward>& rewards) {
    for (const SurveyNetwork::Reward& reward : rewards) {
        const std::optional<AdData> ad = AdOf(reward.PlacementIdentifier);
        // Without a known key there is nothing to report the reward under, so only this reward is
        // skipped and the rest go on.
        if (!ad)
            continue;
        // Each inner pair starts with a string, which makes the JSON library build an object
        // rather than an array.
        const auto given =
            std::make_shared<const Json::JsonToken>(Json::JsonToken{{"reward_amount", reward.RewardAmount},
                                                                    {"currency_name", reward.CurrencyName},
                                                                    {"transaction_id", reward.TransactionIdentifier},
                                                                    {"payout_event", reward.PayoutEvent}});
        Tell(&ISurveyWallListener::OnSurveyWallRewarded, *ad, given, nullptr);
    }
}

void TapResearchSurveyWallService::OnOpened(const Placement& placement) {
    if (const std::optional<AdData> ad = AdOf(placement.Identifier))
        Tell(&ISurveyWallListener::OnSurveyWallShowStarted, *ad);
}

void TapResearchSurveyWallService::OnDismissed(const Placement& placement) {
    const std::optional<AdData> ad = AdOf(placement.Identifier);
    // For an unknown placement the pointer is null: the show still ends, but no listener is told.
    EndShow(ad ? &*ad : nullptr, TapResearchException::Create(placement));
}

// The task is settled first and the listeners are told after it. A null error means success for
// both.
void TapResearchSurveyWallService::EndShow(const AdData* ad, const AdError& error) {
    if (error)
        _show.Fail(error);
    else
        _show.Complete();
    if (ad)
        Tell(&ISurveyWallListener::OnSurveyWallShowFinished, *ad, error);
}

} // namespace Brindle::Ads::TapResearch
