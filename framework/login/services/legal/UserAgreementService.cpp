/*
 * Decides whether the player must accept the terms, asks, and carries the answer to storage, the
 * backend and the consent listeners. Loading and login data set `_displayPopup` and
 * `_popupConfig`, which `Trigger` then acts on. An acceptance is stored as `Accepted` before it is
 * sent and becomes `Sent` after the backend's reply, so one given offline is sent by a later
 * `LoadRemote`. Popups run under `_cancellation`, the resending under `_life`.
 */
#include "framework/login/services/legal/UserAgreementService.h"

#include "framework/backend/connectivity/ISessionWatcher.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/storage/IJsonStorage.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Injector.h"
#include "framework/login/services/Clients.h"
#include "framework/runtime/device/IDeviceInfo.h"

#include "engine/base/Fields.h"

#include "BR/Rpc/Cindral/legal_agreement_service.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"

#include <nlohmann/json.hpp>

namespace Brindle::Login::UserAgreement {
namespace {

/// Devices have it spelled so.
constexpr const char* kStorageKey = "user_aggreement";
// Ties the record to an account, so that one player's answer doesn't count for another.
constexpr const char* kUserKey = "user_id";
// The index is the number of the `StateType`, for writing as well as reading, so the order must
// follow the enum. The names themselves are in stored records.
constexpr std::array kStateNames{"NotDetermined", "Accepted", "Sent"};

} // namespace

std::string UserAgreementPopupConfig::ToString() const {
    return Format("[Skippable={0} DefaultAge={1}]", Skippable, DefaultAge);
}

void UserAgreementPopupConfig::VisitFields(FieldVisitor& fields) {
    fields.Field("skippable", Skippable);
    fields.Field("defaultAge", DefaultAge);
    fields.Field("userAgreementAccepted", UserAgreementAccepted);
    fields.Field("displayAge", DisplayAge);
}

std::string UserAgreementPopupResult::ToString() const { return Format("[Accepted={0} Age={1}]", Accepted, Age); }

UserAgreementService::~UserAgreementService() {
    _life.Cancel();
    _cancellation.Cancel();
}

void UserAgreementService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_requestContext);
    injector.Required(_client);
    injector.Required(_userService);
    injector.Required(_deviceInfo);
    injector.Required(_delegate);
    // These three may be null and are tested before each use.
    injector.Optional(_eventTracker);
    injector.Optional(_sessionWatcher);
    injector.Optional(_legalConsent);
    injector.Required(_storage, Storage::VolatileTag);
}

void UserAgreementService::OnNewGenericData(const GenericData& data) {
    const auto& config = data.terms_of_service().config();
    _displayPopup = config.display();
    // Replaces the whole config. Whether the player has accepted before isn't known from this
    // data; `Ask` fills it in.
    _popupConfig = {
        .Skippable = config.skippable(), .DefaultAge = config.default_age(), .DisplayAge = config.display_age()};
}

void UserAgreementService::OnStoredUserCleared() { _storage->Remove(kStorageKey); }

Task<GameDataParseResult> UserAgreementService::LoadLocal(GameData::ConfigCatalog*, CancellationToken) {
    // A record in state `Accepted` or `Sent` is enough to start without the popup. With none, the
    // offline config stands in for the backend's.
    _displayPopup = LoadLocalData().State == StateType::NotDetermined;
    if (_displayPopup)
        _popupConfig = OfflinePopupConfig;
    co_return GameDataParseResult::Success;
}

Task<GameDataParseResult> UserAgreementService::LoadRemote(GameData::ConfigCatalog*, CancellationToken) {
    // An acceptance that the backend hasn't confirmed suppresses the popup, even if the backend
    // wants it, and is sent again in the background. A record in state `Sent` leaves the backend's
    // wish as it is, so a player can be asked anew.
    if (const LocalData stored = LoadLocalData(); stored.State == StateType::Accepted) {
        _displayPopup = false;
        UpdateBackend(stored.Age, _life.Token()).Forget();
    } else if (stored.State == StateType::NotDetermined && !_displayPopup) {
        Store({StateType::Sent}); // asked offline, they would replace the age that they have told on another device
    }
    co_return GameDataParseResult::Success;
}

Task<> UserAgreementService::Trigger() {
    if (!_displayPopup)
        co_return UpdateConsent();
    // `ShowPopup` refuses while the last popup isn't over, so the run before must be cancelled
    // first. The new source is in place before the old one's callbacks run.
    std::exchange(_cancellation, {}).Cancel();
    try {
        co_await Ask(_cancellation.Token());
    } catch (const TaskCancelledException&) {
        // The popup has gone, or the next trigger has taken over.
    }
}

Task<> UserAgreementService::Ask(CancellationToken token) {
    UserAgreementPopupConfig config = _popupConfig;
    // True for `Accepted` and `Sent` alike; it can lead the delegate to the update view.
    config.UserAgreementAccepted = LoadLocalData().State != StateType::NotDetermined;
    if (_eventTracker)
        _eventTracker->Track("terms_of_service.popup_shown", nullptr, ServerEvents::TrackOptions::System).Forget();
    const UserAgreementPopupResult result = co_await _delegate->ShowPopup(config, token);
    // The service may be gone or a newer run may have begun, so nothing is stored for a cancelled
    // popup.
    token.ThrowIfCancelled();

    // Writes the default record over the old one, so the next offline start asks again.
    if (!result.Accepted)
        co_return Store({});
    // Stored before the sending, so that a failed call or a closed program doesn't lose the
    // answer.
    Store({StateType::Accepted, result.Age});
    if (_sessionWatcher && _sessionWatcher->Session() == Connectivity::SessionMode::Offline)
        UpdateOffline(result.Age);
    else
        co_await UpdateBackend(result.Age, token);
}

/// An acceptance that doesn't arrive stays `Accepted`.
Task<> UserAgreementService::UpdateBackend(int age, CancellationToken token) {
    cindral::LegalAgreement::Request request;
    *request.mutable_context() = _requestContext->Create();
    request.set_age(age);
    request.set_user_id(_userService->UserId());
    request.set_country(_deviceInfo->Country());
    try {
        const auto response = co_await _client->SendAsync(request, {.Cancellation = token});
        // Comes before the members are used, since the destructor cancels both tokens that are
        // passed in here.
        token.ThrowIfCancelled();
        if (response.has_terms_of_service_data())
            _userService->User()->ApplyTerms(response.terms_of_service_data());
        Store({StateType::Sent, age});
        // Reads the user's flags, so it has to follow `ApplyTerms`.
        UpdateConsent();
    } catch (const GRPC::RpcException& failure) {
        GRPC::RpcExceptionExtensions::Log(failure, "Send");
    }
}

// Sets the flags itself, as no backend can. With a limit of 16, an age of 15 makes the user
// anonymous and under age, without Facebook; 16 does the opposite. The record stays `Accepted`.
void UserAgreementService::UpdateOffline(int age) {
    LocalUser& user = *_userService->User();
    user.IsAnonymous = user.IsUnderAgeOfConsent = age < OfflineAnonymousAgeLimit;
    user.IsFacebookEnabled = !user.IsAnonymous;
    UpdateConsent();
}

// Anonymity alone decides both tracking and selling; the age flag is passed on separately.
void UserAgreementService::UpdateConsent() const {
    const LocalUser& user = *_userService->User();
    if (_legalConsent)
        _legalConsent->UpdateConsent({.DoNotTrackUser = user.IsAnonymous,
                                      .DoNotSellUserData = user.IsAnonymous,
                                      .UserIsUnderage = user.IsUnderAgeOfConsent});
}

UserAgreementService::LocalData UserAgreementService::LoadLocalData() const {
    Json::JsonToken record;
    Guard([&] { record = _storage->Load(kStorageKey).value_or(nullptr); });
    LocalData data;
    // A record without a user id is taken as the current user's; one with a different id is
    // ignored. A null record, as when nothing was stored, ends here too.
    if (!record.is_object() || (record.contains(kUserKey) && record[kUserKey] != _userService->UserId()))
        return data; // of another account, perhaps a child's
    // A name that isn't in the table leaves the default state, so the player counts as not asked.
    for (size_t state = 0; state < kStateNames.size(); ++state)
        if (record["state"] == kStateNames[state])
            data.State = static_cast<StateType>(state);
    if (record["age"].is_number_integer())
        data.Age = record["age"].get<int>();
    return data;
}

void UserAgreementService::Store(LocalData data) const {
    Json::JsonToken record{{"state", kStateNames[static_cast<size_t>(data.State)]}, {kUserKey, _userService->UserId()}};
    // A negative age stands for none and is left out, so loading then keeps the default age.
    if (data.Age >= 0)
        record["age"] = data.Age;
    Guard([&] { _storage->Save(kStorageKey, record); }); // else the player is only asked again
}

void UserAgreementServiceInstaller::SettingsData::VisitFields(FieldVisitor& fields) {
    fields.Field("enable", Enable);
    fields.Field("offlinePopupConfig", OfflinePopupConfig);
    fields.Field("offlineAnonymousAgeLimit", OfflineAnonymousAgeLimit);
}

void UserAgreementServiceInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    if (!Settings.Enable)
        return;
    container.Bind<IInitializable>().ToInstance(this);
    // Copies the settings into the service as it is made. The lookups below share this one
    // instance, and with it the popup state that the different callbacks set.
    container.Bind<UserAgreementService>().ToSingle([this](auto&, UserAgreementService& service) {
        service.OfflinePopupConfig = Settings.OfflinePopupConfig;
        service.OfflineAnonymousAgeLimit = Settings.OfflineAnonymousAgeLimit;
    });
    container.Bind<IUserAgreementService>().ToLookup<UserAgreementService>();
    container.Bind<ILoginDataListener>().ToLookup<UserAgreementService>();
    container.Bind<GameData::IGameDataLoadComponent>().ToLookup<UserAgreementService>();
    container.Bind<IUserServiceListener>().ToLookup<UserAgreementService>();
}

/// The service must be there when the login's answer arrives.
void UserAgreementServiceInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<UserAgreementService>();
}

} // namespace Brindle::Login::UserAgreement
