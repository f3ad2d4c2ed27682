/*
 * Decides whether the player has to be asked for consent, and completes a task when that is
 * settled. CollectConsent initializes the client, OnReady picks the path, and the paths end in a
 * restored session, the banner, or no question at all. The answers themselves stay with the
 * client. A change of player resets the client, so that the next player is asked afresh.
 */
#include "framework/integrations/consent/UsercentricsManager.h"

#include "framework/core/logging/Log.h"
#include "framework/core/storage/IJsonStorage.h"
#include "framework/core/storage/JsonStorageExtensions.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/dependency/Injector.h"
#include "framework/integrations/consent/LocalConsentClient.h"
#include "framework/login/AdTrackingConsent.h"

#include "engine/assets/Template.h"
#include "engine/base/Fields.h"

namespace Brindle::CMP {
namespace {

constexpr const char* kLogTag = "UsercentricsManager";
constexpr const char* kUserKey = "ConsentUserId";

} // namespace

void UsercentricsManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_client);
    injector.Optional(_adTrackingConsent);
    injector.Optional(_userService);
    injector.Required(_storage, Storage::VolatileTag);
}

bool UsercentricsManager::IsPlatformSupported() const { return _client->IsSupported(); }

// Empty until the client is initialized, so an empty result does not prove that there was no
// earlier answer.
std::string UsercentricsManager::PlatformUserId() const {
    return IsPlatformSupported() && _client->IsInitialized() ? _client->ControllerId() : "";
}

// The result says whether the matter could be settled, not what the player chose: a refusal also
// gives true, and an error from Init gives false.
Task<bool> UsercentricsManager::CollectConsent(bool forceShow) {
    if (!Enabled)
        return Task<bool>::FromResult(true);
    // This has to come before the test for initialization, because the reset it may cause can undo
    // that state and so lead to a new question.
    if (_userService)
        ForgetFormerPlayer();
    if (_client->IsInitialized())
        return Task<bool>::FromResult(true);
    // A fresh completion is needed before Init, since the callbacks given there finish whatever is
    // stored here.
    _consentCompletion = {};
    _client->Init(
        SettingsID, RulesetID, [this, forceShow](bool shouldCollect) { OnReady(shouldCollect || forceShow); },
        [this](const std::string& error) {
            Logging::Log::e(kLogTag, error);
            Finish(false);
        });
    return _consentCompletion.GetTask();
}

/// The service keeps the answers for the device, whose account may have changed since: also in an earlier run, which
/// ended before the new player was asked.
void UsercentricsManager::ForgetFormerPlayer() {
    const std::string user = std::to_string(_userService->UserId());
    // The current id is also the fallback, so with nothing stored there is no reset. With "41"
    // stored and player 42 present, the texts differ and the client is reset.
    if (LoadValue(*_storage, kUserKey, user) != user)
        _client->Reset();
    Guard([&] { SaveValue(*_storage, kUserKey, user); });
}

void UsercentricsManager::OnReady(bool shouldCollectConsent) {
    using AdTracking::StatusType;
    const StatusType status = _adTrackingConsent ? _adTrackingConsent->Status() : StatusType::NotApplicable;
    // A refusal given to the system already covers this question, so everything is denied without
    // showing a layer, even if showing was forced.
    if (status == StatusType::Denied || status == StatusType::Restricted) {
        _client->DenyAll();
        return Finish(true);
    }
    if (!shouldCollectConsent)
        return Finish(true);
    // A known session is restored in preference to asking; the banner appears only without one or
    // when restoring fails.
    if (_platformUserId.empty())
        return ShowBanner();
    _client->RestoreUserSession(
        _platformUserId, [this] { Finish(true); },
        [this](const std::string& error) {
            Logging::Log::e(kLogTag, "Failed restoring user session id " + _platformUserId + " with error " + error);
            ShowBanner();
        });
}

void UsercentricsManager::ShowBanner() {
    // The completion is captured by value, so closing this banner answers the call that opened it,
    // even if a later call has replaced the member. Any way of closing counts as done.
    _client->ShowFirstLayer([completion = _consentCompletion] { completion.TrySetResult(true); });
}

void UsercentricsManager::ShowConsentSettings() { _client->ShowSecondLayer({}); }

// Both the id and the client's state must go, or the next CollectConsent could restore the session
// of the cleared user.
void UsercentricsManager::OnStoredUserCleared() {
    _platformUserId.clear();
    if (IsPlatformSupported())
        _client->Reset();
}

void UsercentricsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    // The layers are handed over while the client is set up, because it needs them as soon as a
    // banner is shown.
    container.BindDefault<IConsentClient>().ToSingle<LocalConsentClient>(
        [this](auto&, LocalConsentClient& client) { client.SetLayers(_firstLayer, _secondLayer); });
    container.Bind<UsercentricsManager>().ToSingle([this](auto&, UsercentricsManager& manager) {
        manager.SettingsID = _settingsID;
        manager.RulesetID = _rulesetID;
    });
    container.Bind<IConsentManagementPlatform>().ToLookup<UsercentricsManager>();
    container.Bind<Login::IUserServiceListener>().ToLookup<UsercentricsManager>();
}

void UsercentricsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // Has the platform created at startup, without waiting for somebody to ask for it.
    container.Resolve<IConsentManagementPlatform>();
}

void UsercentricsInstaller::VisitFields(FieldVisitor& fields) {
    // The two ids may be left out of the data, while the layers are required, as the local client
    // cannot ask without them.
    fields.Field("settingsID", _settingsID);
    fields.Field("rulesetID", _rulesetID);
    fields.Required("firstLayer", _firstLayer);
    fields.Required("secondLayer", _secondLayer);
    Installer::VisitFields(fields);
}

} // namespace Brindle::CMP
