#pragma once

// The step of the start that asks, once, whether adverts may follow the player: first the game explains why, then the
// device asks.

#include "framework/core/collections/ListenerList.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/login/AdTrackingConsent.h"
#include "framework/login/IAdTrackingService.h"
#include "framework/login/LoginListeners.h"
#include "framework/login/services/Forward.h"

namespace Brindle::Login::AdTracking {

using namespace Brindle::AdTracking;

/// Keys of texts, chosen by the backend.
struct ExplanationData {
    /// Without one nothing is explained.
    std::string Description;
    std::string ConfirmButton;
    /// Without one the player can only go on.
    std::string DeclineButton;
};

class IAdTrackingServiceDelegate {
public:
    virtual ~IAdTrackingServiceDelegate() = default;
    /// True when the player wants to go on to the device's question.
    virtual Task<bool> ShowExplanation(ExplanationData data, CancellationToken cancellationToken) = 0;
};

class DefaultAdTrackingServiceDelegate : public Object,
                                         public IAdTrackingServiceDelegate,
                                         public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    Task<bool> ShowExplanation(ExplanationData data, CancellationToken cancellationToken) override;

private:
    Alert::IAlertViewFactory* _alerts = nullptr;
    Locale::ILocalization* _localization = nullptr;
};

class AdTrackingService : public Object,
                          public IAdTrackingService,
                          public ILoginDataListener,
                          public Dependency::IInjectable {
public:
    ~AdTrackingService() override { _cancellation.Cancel(); }
    void InjectMembers(Dependency::Injector& injector) override;

    void AddListener(IAdTrackingListener* listener) { _listeners.Add(listener); }
    void OnNewGenericData(const GenericData& data) override;
    Task<> Trigger() override;

private:
    void Init();
    void Cancel() { std::exchange(_cancellation, {}).Cancel(); }
    Task<> Show(CancellationToken token);
    Task<> Report(CancellationToken token);
    void Track(const std::string& eventName, std::optional<bool> result = {});

    AppEvents::IAppEvents* _appEvents = nullptr;
    GRPC::IGRPCRequestContext* _requestContext = nullptr;
    IAdTrackingConsent* _consent = nullptr;
    ServerEvents::IEventTracker* _eventTracker = nullptr;
    LegalAgreementServiceClient* _client = nullptr;
    IAdTrackingServiceDelegate* _delegate = nullptr;

    ExplanationData _explanation;
    ListenerList<IAdTrackingListener> _listeners;
    CancellationSource _cancellation;
};

class AdTrackingServiceInstaller : public Dependency::SubInstaller, public Dependency::IInitializable {
public:
    struct SettingsData {
        bool Enable = false;

        void VisitFields(FieldVisitor& fields);
    };

    SettingsData Settings;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

} // namespace Brindle::Login::AdTracking
