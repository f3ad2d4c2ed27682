/*
 * AppsFlyerDeepLinkRecoverer turns incoming links into an event, and the two generators build
 * outgoing ones. The invitation generator is asynchronous and keeps the open request as its state
 * between the call and the client's callback; the install link generator answers directly and
 * keeps no state of a call.
 */
#pragma once

// The attribution service's part in links: it reads those of its own hosts, and writes invitations.

#include "framework/integrations/attribution/BrindleAppsFlyer.h"
#include "framework/integrations/links/DeepLinkConverters.h"
#include "framework/integrations/links/DeepLinkPlugins.h"

namespace Brindle::Hardware {
class IAppInfo;
class IDeviceInfo;
} // namespace Brindle::Hardware

namespace Brindle::AppsFlyer {

class AppsFlyerDeepLinkRecoverer : public Object,
                                   public IAppsFlyerDeepLinkListener,
                                   public Deeplink::IDeepLinkInternalRecoverer {
public:
    // Has to be called before Hosts() is of use; the installer does so when it creates the
    // recoverer.
    void SetHosts(std::vector<std::string> hosts) { _hosts = std::move(hosts); }

    const std::vector<std::string>& Hosts() const override { return _hosts; }
    Event<const Deeplink::DeepLinkData&>& DeepLinkRecovered() override { return _deepLinkRecovered; }
    // Subscribers get a reference to a temporary that ends with this call, so whoever needs the
    // data later must copy it.
    void OnDeepLink(const AttributionLink& link) override { _deepLinkRecovered.Raise(RecoverDeepLink(link)); }

private:
    Deeplink::DeepLinkData RecoverDeepLink(const AttributionLink& link) const;

    Deeplink::QueryDeepLinkConverter _converter;
    std::vector<std::string> _hosts;
    Event<const Deeplink::DeepLinkData&> _deepLinkRecovered;
};

/// Makes one link at a time.
class AppsFlyerInviteLinkGenerator : public Object,
                                     public IAppsFlyerInviteLinkListener,
                                     public Deeplink::IDeepLinkInternalGenerator,
                                     public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    int Priority() const override { return 0; }
    std::string Name() const override { return ServiceName; }
    Task<std::string> GenerateDeepLink(const Deeplink::DeepLinkData& data,
                                       const CancellationToken& cancellation) override;
    Task<std::string> GenerateUserInviteLink(const TextDictionary& parameters, const CancellationToken& cancellation);

    void OnInviteLinkSuccess(const std::string& link) override;
    void OnInviteLinkFailure(const std::string& error) override;

private:
    // The result and the registration with the caller's token sit in one object, so they leave
    // _request together when the request ends.
    struct Request {
        TaskCompletion<std::string> Completion;
        Subscription Cancellation;
    };

    static std::string BaseUri();
    void CancelGenerateTask();

    IAttributionClient* _client = nullptr;
    Deeplink::QueryDeepLinkConverter _converter;
    // Filled from the start of GenerateUserInviteLink until success, failure or cancellation. A
    // new request is accepted only while it is empty.
    std::optional<Request> _request;
};

/// Links to the game's store page that tell where the player clicked.
class AppsFlyerInstallLinkGenerator : public Object, public Dependency::IInjectable {
public:
    // The store id is appended with nothing in between, so this must already end with the slash.
    std::string BaseUrl;

    void InjectMembers(Dependency::Injector& injector) override;
    std::string GenerateInstallLink(const std::string& mediaSource, const std::string& campaign) const;

private:
    Hardware::IDeviceInfo* _deviceInfo = nullptr;
    Hardware::IAppInfo* _appInfo = nullptr;
};

} // namespace Brindle::AppsFlyer
