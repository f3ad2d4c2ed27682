/*
 * Declares the listener interfaces for attribution answers, the service that feeds them, an empty
 * version of that service, and the tracker that starts the client for the marketing side. The
 * service owns the parsed conversion data and lends it out by reference. Service and tracker each
 * get their client by injection, so neither can be used before that.
 */
#pragma once

// The attribution service of this program. Its answers go to whoever is bound as one of these listeners:
//
//     container.Bind<IAppsFlyerConversionListener>().ToLookup<MarketingConversion>();

#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/integrations/attribution/AppsFlyerParameters.h"
#include "framework/integrations/attribution/MarketingAttributionManager.h"
#include "framework/login/LoginListeners.h"

#include "platform/services/AttributionClient.h"

namespace Brindle::Login {
// Only pointers to these services are kept here, so a forward declaration is enough; the source
// file includes the full types.
class IUserService;
}
namespace Brindle::PushNotifications {
class IPushNotificationsServices;
}

namespace Brindle::AppsFlyer {

// Serves both as the tracker's name and as the source given to the marketing listeners, so whoever
// reads that source depends on its spelling.
inline constexpr const char* ServiceName = "appsflyer";

// Gets the answer as the JSON text that came from the client, ahead of the listeners for parsed
// data.
class IAppsFlyerRawConversionListener {
public:
    virtual ~IAppsFlyerRawConversionListener() = default;
    virtual void OnConversionSuccess(const std::string& json) = 0;
    virtual void OnConversionFailure(const std::string& error) = 0;
};

class IAppsFlyerConversionListener {
public:
    virtual ~IAppsFlyerConversionListener() = default;
    // The data is the service's own object, which the next answer overwrites. Copy what has to
    // last longer than the call.
    virtual void OnConversionSuccess(const AppsFlyerConversionData& data) = 0;
    virtual void OnConversionFailure(const std::string& error) = 0;
};

class IAppsFlyerInviteLinkListener {
public:
    virtual ~IAppsFlyerInviteLinkListener() = default;
    virtual void OnInviteLinkSuccess(const std::string& link) = 0;
    virtual void OnInviteLinkFailure(const std::string& error) = 0;
};

// There is no failure method, because a link that was not found or has no value is dropped before
// it gets here.
class IAppsFlyerDeepLinkListener {
public:
    virtual ~IAppsFlyerDeepLinkListener() = default;
    virtual void OnDeepLink(const AttributionLink& link) = 0;
};

class IAppsFlyer {
public:
    virtual ~IAppsFlyer() = default;

    virtual bool DebugMode() const = 0;
    virtual void SetDebugMode(bool isOn) = 0;
    virtual std::string AppId() const = 0;
    virtual std::string AppsFlyerKey() const = 0;
    /// The last that arrived.
    virtual const AppsFlyerConversionData& ConversionData() const = 0;
};

// Fills the roles of service and tracker without any client. The debug switch is remembered but
// has no further effect, and tracking an installation does nothing.
class EmptyAppsFlyer : public Object, public IAppsFlyer, public Marketing::IMarketingTracker {
public:
    bool DebugMode() const override { return _debugMode; }
    void SetDebugMode(bool isOn) override { _debugMode = isOn; }
    std::string AppId() const override { return {}; }
    std::string AppsFlyerKey() const override { return {}; }
    const AppsFlyerConversionData& ConversionData() const override { return _conversionData; }

    std::string Name() const override { return "appsflyer <empty>"; }
    void TrackInstall(bool) override {}

private:
    bool _debugMode = false;
    // Nothing writes to this, so it keeps its defaults: the status is empty, which makes Organic()
    // and NonOrganic() both false, and IsFirstLaunch() is false too.
    AppsFlyerConversionData _conversionData;
};

// Receives the client's answers through IAttributionReceiver, and deep links through a separate
// subscription. It passes itself to the client as receiver in Init, so it must outlive the
// client's use of it; Dispose stops the client.
class BrindleAppsFlyer : public Object,
                         public IAppsFlyer,
                         public IAttributionReceiver,
                         public Dependency::IInjectable,
                         public Dependency::IDisposable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    // Needs the injected client, as there is no check for null.
    void Dispose() override { _client->Stop(); }

    // Called before the members are filled.
    void Setup(std::string appsFlyerKey, std::string oneLinkId, bool debugMode, std::string appId,
               std::vector<std::string> oneLinkCustomDomains);

    // The overloads differ only in the interface. An object that implements several of them has to
    // be cast to one for each call, since the bare pointer would be ambiguous.
    void AddListener(IAppsFlyerRawConversionListener* listener) { _rawConversionListeners.Add(listener); }
    void AddListener(IAppsFlyerConversionListener* listener) { _conversionListeners.Add(listener); }
    void AddListener(IAppsFlyerInviteLinkListener* listener) { _inviteLinkListeners.Add(listener); }
    void AddListener(IAppsFlyerDeepLinkListener* listener) { _deepLinkListeners.Add(listener); }

    // IAppsFlyer
    bool DebugMode() const override { return _debugMode; }
    void SetDebugMode(bool isOn) override;
    std::string AppId() const override { return _appId; }
    std::string AppsFlyerKey() const override { return _appsFlyerKey; }
    // Before the first successful answer this holds the defaults. The reference stays valid as
    // long as the service, but its content changes with each new answer.
    const AppsFlyerConversionData& ConversionData() const override { return _conversionData; }

    // IAttributionReceiver
    void OnConversionDataSuccess(const std::string& json) override;
    void OnConversionDataFail(const std::string& error) override;
    void OnInviteLinkGenerated(const std::string& link) override;
    void OnInviteLinkGeneratedFailure(const std::string& error) override;

private:
    void Init();
    void OnDeepLinkReceived(const AttributionLink& link);

    // Filled by injection and not deleted here.
    IAttributionClient* _client = nullptr;
    // Stays null when no push service is bound, so test it before use.
    PushNotifications::IPushNotificationsServices* _pushNotifications = nullptr;
    std::string _appsFlyerKey;
    std::string _oneLinkId;
    bool _debugMode = false;
    std::string _appId;
    std::vector<std::string> _oneLinkCustomDomains;
    AppsFlyerConversionData _conversionData;
    // Set in Init, and holds the subscription through which OnDeepLinkReceived is called.
    Subscription _links;

    ListenerList<IAppsFlyerRawConversionListener> _rawConversionListeners;
    ListenerList<IAppsFlyerConversionListener> _conversionListeners;
    ListenerList<IAppsFlyerInviteLinkListener> _inviteLinkListeners;
    ListenerList<IAppsFlyerDeepLinkListener> _deepLinkListeners;
};

/// Starts the service once it is known who plays, and tells the login and the marketing about it.
class AppsFlyerMarketingTracker : public Object,
                                  public Marketing::IMarketingTracker,
                                  public Marketing::IConversionObserver,
                                  public IAppsFlyerRawConversionListener,
                                  public Login::ILoginMarketingConfigurer,
                                  public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    // Asks the client each time instead of keeping a copy, so it follows a change of the id.
    std::string DeviceId() const { return _client->DeviceId(); }

    std::string Name() const override { return ServiceName; }
    void TrackInstall(bool isNewInstall) override;
    void ConfigureLoginMarketing(Login::MarketingIds& ids) override;
    void AddConversionListener(Marketing::IConversionListener* listener) override { _listeners.Add(listener); }
    void OnConversionSuccess(const std::string& json) override;
    // Failures stop here, because the marketing listeners have no method for them.
    void OnConversionFailure(const std::string&) override {}

private:
    IAttributionClient* _client = nullptr;
    Login::IUserService* _userService = nullptr;
    ListenerList<Marketing::IConversionListener> _listeners;
};

} // namespace Brindle::AppsFlyer
