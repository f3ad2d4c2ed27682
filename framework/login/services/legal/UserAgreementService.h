/*
 * Declares the service behind the agreement step, the popup contract it depends on and the
 * installer that carries its settings. The service holds one popup config and one display flag,
 * which callers read through plain getters, while login data, user clearing and the local and
 * remote loading steps reach it through the interfaces it implements. The popup itself stays
 * behind IUserAgreementDelegate, which takes a config and answers through a task. Progress is
 * described by a small record of state and age that is loaded and stored apart from the popup
 * config.
 */
#pragma once

// The step of the start that asks the player to accept the terms and to tell their age, when the backend says so.

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/login/IGameDataLoadComponent.h"
#include "framework/login/IUserAgreementService.h"
#include "framework/login/IUserService.h"
#include "framework/login/LegalConsent.h"
#include "framework/login/LoginListeners.h"
#include "framework/login/services/Forward.h"

namespace Brindle::Login::UserAgreement {

struct UserAgreementPopupConfig {
    bool Skippable = false;
    int DefaultAge = 0;
    /// The player has accepted earlier terms.
    bool UserAgreementAccepted = false;
    bool DisplayAge = false;

    std::string ToString() const;
    void VisitFields(FieldVisitor& fields);
};

// A result that nobody fills in counts as a refusal with age 0.
struct UserAgreementPopupResult {
    bool Accepted = false;
    int Age = 0;

    std::string ToString() const;
};

// The config is passed by value, so an implementation that suspends keeps its own copy while the
// service's config may change.
class IUserAgreementDelegate {
public:
    virtual ~IUserAgreementDelegate() = default;
    /// Cancelling the token closes the popup and cancels the task.
    virtual Task<UserAgreementPopupResult> ShowPopup(UserAgreementPopupConfig config,
                                                     CancellationToken cancellationToken) = 0;
};

class UserAgreementService : public Object,
                             public IUserAgreementService,
                             public ILoginDataListener,
                             public IUserServiceListener,
                             public GameData::IGameDataLoadComponent,
                             public Dependency::IInjectable {
public:
    /// For a first start without the backend.
    UserAgreementPopupConfig OfflinePopupConfig{.DefaultAge = 18};
    int OfflineAnonymousAgeLimit = 18;

    ~UserAgreementService() override;
    void InjectMembers(Dependency::Injector& injector) override;

    Task<> Trigger() override;
    bool DisplayPopup() const { return _displayPopup; }
    // Refers to the service's own config, so a later change shows through a reference that a
    // caller has kept.
    const UserAgreementPopupConfig& PopupConfig() const { return _popupConfig; }
    // False until a config with DisplayAge set has been taken over, because the flag starts as
    // false.
    bool HasAgeGate() const override { return _popupConfig.DisplayAge; }

    void OnNewGenericData(const GenericData& data) override;
    void OnStoredUserCleared() override;

    int Priority() const override { return 2; }
    Task<GameDataParseResult> LoadLocal(GameData::ConfigCatalog* catalog, CancellationToken cancellation) override;
    /// Sends an acceptance that the backend has not heard of, and notes one that the device has not.
    Task<GameDataParseResult> LoadRemote(GameData::ConfigCatalog* catalog, CancellationToken cancellation) override;

private:
    // NotDetermined comes first and so has the value 0, which is also what a value-initialised
    // state gets.
    enum class StateType { NotDetermined, Accepted, Sent };

    struct LocalData {
        StateType State = StateType::NotDetermined;
        // No real age is -1, so a record that was never filled differs from one that holds the
        // popup's 0.
        int Age = -1;
    };

    Task<> Ask(CancellationToken token);
    Task<> UpdateBackend(int age, CancellationToken token);
    void UpdateOffline(int age);
    void UpdateConsent() const;
    LocalData LoadLocalData() const;
    void Store(LocalData data) const;

    // These raw pointers start as null and own nothing; injection has to come before any use of
    // them.
    GRPC::IGRPCRequestContext* _requestContext = nullptr;
    LegalAgreementServiceClient* _client = nullptr;
    IUserService* _userService = nullptr;
    Hardware::IDeviceInfo* _deviceInfo = nullptr;
    IUserAgreementDelegate* _delegate = nullptr;
    ServerEvents::IEventTracker* _eventTracker = nullptr;
    Connectivity::ISessionWatcher* _sessionWatcher = nullptr;
    LegalConsent::ILegalConsentService* _legalConsent = nullptr;
    Storage::IJsonStorage* _storage = nullptr;

    bool _displayPopup = false;
    UserAgreementPopupConfig _popupConfig;
    // Two separate sources, so one can be cancelled and renewed without ending work that hangs on
    // the other.
    CancellationSource _life;
    CancellationSource _cancellation;
};

class UserAgreementServiceInstaller : public Dependency::SubInstaller, public Dependency::IInitializable {
public:
    struct SettingsData {
        bool Enable = false;
        // Only the age is named here, so the other members keep their defaults: not skippable,
        // nothing accepted earlier and no age shown. The service repeats the same 18 for its own
        // member, so a new default has to be set in both places.
        UserAgreementPopupConfig OfflinePopupConfig{.DefaultAge = 18};
        int OfflineAnonymousAgeLimit = 18;

        void VisitFields(FieldVisitor& fields);
    };

    SettingsData Settings;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

} // namespace Brindle::Login::UserAgreement
