/*
 * Wires the attribution service into the container according to the build's settings.
 * InstallBindings binds the client, the central BrindleAppsFlyer and the classes around it, and
 * connects that service to its four kinds of listeners. The marketing tracker, the invitation
 * generator and the link recoverer are such listeners, each bound once and looked up under its
 * further interfaces. Initialize then creates the service and these three.
 */
#include "framework/integrations/attribution/AppsFlyerInstaller.h"

#include "framework/core/utils/Unicode.h"
#include "framework/integrations/attribution/AppsFlyerLinks.h"
#include "framework/runtime/device/IAppInfo.h"

#include "engine/base/Fields.h"
#include "platform/services/LocalAttribution.h"

namespace Brindle::AppsFlyer {
namespace {

// The client and the link recoverer both get their hosts from here, so they agree on which links
// belong to the service. With the subdomain "Play" and the domain "Links.test" the list has
// "play.links.test"; without a subdomain that entry is left out, as it would begin with a dot.
std::vector<std::string> HostsOf(const AppsFlyerSettings& settings) {
    std::vector<std::string> hosts = {LocalAttribution::kHost};
    if (!settings.OneLinkSubdomain.empty())
        hosts.push_back(ToLower(settings.OneLinkSubdomain + "." + settings.OneLinkDomain));
    for (const std::string& domain : settings.OneLinkCustomDomains)
        if (!domain.empty()) // or every start without an address would be one of these links
            hosts.push_back(ToLower(domain));
    return hosts;
}

template <class Listener>
void PassOnTo(Dependency::IBindingContainer& container) {
    // The callback gets the service together with one listener of this interface, so neither class
    // has to know how the other is created.
    container.Listen<BrindleAppsFlyer, Listener>().Then(
        [](auto&, BrindleAppsFlyer* service, Listener* listener) { service->AddListener(listener); });
}

} // namespace

void AppsFlyerSettings::VisitFields(FieldVisitor& fields) {
    fields.Field("active", Active);
    fields.Field("developerKey", DeveloperKey);
    fields.Field("oneLinkId", OneLinkId);
    fields.Field("oneLinkDomain", OneLinkDomain);
    fields.Field("oneLinkSubdomain", OneLinkSubdomain);
    fields.Field("oneLinkCustomDomains", OneLinkCustomDomains);
    fields.Field("installLinks", InstallLinks);
    fields.Field("debugMode", DebugMode);
    fields.Field("overrideApplicationId", OverrideApplicationId);
}

void AppsFlyerInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    if (!Settings)
        Settings = Dependency::BuildTimeSettings::Load<AppsFlyerSettings>();
    // Leaves before IInitializable is bound, so an inactive service adds nothing to the container,
    // and Initialize has nothing to resolve.
    if (!Settings->Active)
        return;
    container.Bind<IInitializable>().ToInstance(this);
    // The callbacks here and below capture this and read Settings when the object is created, so
    // the installer has to live until then.
    container.BindDefault<IAttributionClient>().ToSingle<LocalAttribution>(
        [this](auto&, LocalAttribution& client) { client.hosts = HostsOf(*Settings); });
    container.Bind<AppsFlyerInstallLinkGenerator>().ToSingle(
        [this](auto&, AppsFlyerInstallLinkGenerator& generator) { generator.BaseUrl = Settings->InstallLinks; });

    container.Bind<BrindleAppsFlyer>().ToSingle(
        [this](Dependency::IResolutionContainer& services, BrindleAppsFlyer& service) {
            const std::string& id = Settings->OverrideApplicationId;
            // The program's own store id is asked for just when no override is given; IAppInfo
            // isn't required otherwise.
            service.Setup(Settings->DeveloperKey, Settings->OneLinkId, Settings->DebugMode,
                          id.empty() ? services.Require<Hardware::IAppInfo>().StoreId() : id,
                          Settings->OneLinkCustomDomains);
        });
    container.Bind<IAppsFlyer>().ToLookup<BrindleAppsFlyer>();
    container.Bind<Dependency::IDisposable>().ToLookup<BrindleAppsFlyer>();
    PassOnTo<IAppsFlyerRawConversionListener>(container);
    PassOnTo<IAppsFlyerConversionListener>(container);
    PassOnTo<IAppsFlyerInviteLinkListener>(container);
    PassOnTo<IAppsFlyerDeepLinkListener>(container);

    container.Bind<AppsFlyerMarketingTracker>().ToSingle();
    container.Bind<Marketing::IMarketingTracker>().ToLookup<AppsFlyerMarketingTracker>();
    container.Bind<Marketing::IConversionObserver>().ToLookup<AppsFlyerMarketingTracker>();
    container.Bind<IAppsFlyerRawConversionListener>().ToLookup<AppsFlyerMarketingTracker>();
    container.Bind<Login::ILoginMarketingConfigurer>().ToLookup<AppsFlyerMarketingTracker>();

    container.Bind<AppsFlyerInviteLinkGenerator>().ToSingle();
    // The generator that holds the open request must be the one that hears the answer, hence a
    // lookup and not a second instance.
    container.Bind<IAppsFlyerInviteLinkListener>().ToLookup<AppsFlyerInviteLinkGenerator>();
    container.Bind<Deeplink::IDeepLinkInternalGenerator>().ToLookup<AppsFlyerInviteLinkGenerator>();

    container.Bind<AppsFlyerDeepLinkRecoverer>().ToSingle(
        [this](auto&, AppsFlyerDeepLinkRecoverer& recoverer) { recoverer.SetHosts(HostsOf(*Settings)); });
    container.Bind<IAppsFlyerDeepLinkListener>().ToLookup<AppsFlyerDeepLinkRecoverer>();
    container.Bind<Deeplink::IDeepLinkInternalRecoverer>().ToLookup<AppsFlyerDeepLinkRecoverer>();
}

void AppsFlyerInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // Nobody may have asked for these yet, but they have to exist to receive callbacks.
    // AppsFlyerInstallLinkGenerator is missing here because it listens to nothing and can wait
    // until it is needed.
    container.Resolve<IAppsFlyer>();
    container.Resolve<AppsFlyerMarketingTracker>();
    container.Resolve<AppsFlyerInviteLinkGenerator>();
    container.Resolve<AppsFlyerDeepLinkRecoverer>();
}

void AppsFlyerInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("settings", Settings);
    // Without this call the visitor would miss what the base class visits.
    Installer::VisitFields(fields);
}

} // namespace Brindle::AppsFlyer
