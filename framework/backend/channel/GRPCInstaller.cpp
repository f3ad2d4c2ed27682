/*
 * Binds the channel, its settings, the request contexts and the interceptors into the container,
 * then starts the first connection. The connection manager is set up as it is created, with the
 * peer check and, if its digest matches, the root certificate, so both are in place when
 * Initialize calls Connect. The callbacks hold a pointer to the installer, which must therefore
 * outlive the manager.
 */
#include "framework/backend/channel/GRPCInstaller.h"

#include "framework/backend/channel/GRPCConnectionManager.h"
#include "framework/backend/channel/SessionInterceptors.h"
#include "framework/backend/environment/IBackendEnvironment.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/CryptographyUtils.h"

#include "engine/assets/TextAsset.h"
#include "engine/base/Application.h"
#include "engine/base/Fields.h"

namespace Brindle::GRPC {

namespace {

// The lookup makes the interceptor's own type and the common base lead to one object.
// GRPCShutdownService relies on this: it asks for the cancellation interceptor by its own type and
// must reach the one that the connection manager has in its list.
template <class T>
void BindInterceptor(Dependency::IBindingContainer& container) {
    container.Bind<T>().ToSingle();
    container.Bind<GRPCInterceptor>().ToLookup<T>();
}

// The names are the methods that may still be called offline; they are compared exactly, case
// included.
std::unique_ptr<OfflineModeGRPCInterceptor> CreateOfflineModeGRPCInterceptor() {
    return std::make_unique<OfflineModeGRPCInterceptor>(std::set<std::string>{"UnauthorizedTrack", "Ping"});
}

} // namespace

void GRPCInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<GRPCConnectionManager>().ToSingle(
        [this](auto&, GRPCConnectionManager& manager) { SetupGRPCConnectionManager(manager); });
    container.Bind<IGRPCConnectionManager>().ToLookup<GRPCConnectionManager>();
    container.Bind<Dependency::IDisposable>().ToLookup<GRPCConnectionManager>();
    // One object under four types: what it stores as a login listener is what it later hands out
    // as the settings provider.
    container.Bind<GRPCChannelSettingsProvider>().ToSingle();
    container.Bind<IGRPCChannelSettingsProvider>().ToLookup<GRPCChannelSettingsProvider>();
    container.Bind<Login::ILoginDataListener>().ToLookup<GRPCChannelSettingsProvider>();
    container.Bind<Login::ILoginErrorListener>().ToLookup<GRPCChannelSettingsProvider>();
    container.Bind<GRPCShutdownService>().ToSingle();
    container.Bind<IGRPCRequestContext>().ToSingle<GRPCRequestContext>();
    container.Bind<IGRPCBasicRequestContext>().ToSingle<GRPCBasicRequestContext>();
    container.Bind<GRPCCallInvoker>().ToSingle();
    container.Bind<CallInvoker>().ToLookup<GRPCCallInvoker>();

    BindInterceptor<StatsGRPCInterceptor>(container);
    BindInterceptor<TraceGRPCInterceptor>(container);
    BindInterceptor<UserSessionGRPCInterceptor>(container);
    BindInterceptor<CompressionGRPCInterceptor>(container);
    BindInterceptor<CancellationTokenGRPCInterceptor>(container);
    // Made by a function because the constructor needs the allow list, for which BindInterceptor
    // has no place.
    container.Bind<OfflineModeGRPCInterceptor>().ToMethod(CreateOfflineModeGRPCInterceptor);
    container.Bind<GRPCInterceptor>().ToLookup<OfflineModeGRPCInterceptor>();
}

void GRPCInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // Resolved only for its effect: its Init hooks the quit event, and the result isn't needed
    // here.
    container.Resolve<GRPCShutdownService>();
    const Backend::Environment environment = container.Require<Backend::IBackendEnvironment>().Environment();
    // Start-up doesn't wait for the server. Connect isn't a coroutine, so the invoker already has
    // its channel when the task is let go.
    container.Resolve<IGRPCConnectionManager>()
        ->Connect(environment.Server, environment.UseTLS, environment.Port())
        .Forget();
}

void GRPCInstaller::VisitFields(FieldVisitor& fields) {
    Installer::VisitFields(fields);
    fields.Required("rootCertificate", Settings.RootCertificate);
    fields.Required("rootCertificateSha256", Settings.RootCertificateSHA256);
    fields.Required("domain", Settings.Domain);
}

// The dot keeps the match at a label's border: with the domain "b.test", "a.b.test" passes, while
// "ab.test" and "b.test" itself don't.
bool GRPCInstaller::VerifyPeer(const std::string& targetName) const {
    return targetName.ends_with(Settings.Domain.starts_with('.') ? Settings.Domain : "." + Settings.Domain);
}

bool GRPCInstaller::HasValidCertificate() const {
    std::string text = Settings.RootCertificate ? Settings.RootCertificate->Text() : "";
    // The digest is taken over plain line feeds, so a file saved with the other line ends still
    // matches: "a\r\nb" becomes "a\nb", and the search goes on behind the line feed.
    for (size_t at = 0; (at = text.find("\r\n", at)) != std::string::npos; ++at)
        text.erase(at, 1);
    return !text.empty() && CryptographyUtils::SHA256(text) == Settings.RootCertificateSHA256;
}

void GRPCInstaller::SetupGRPCConnectionManager(GRPCConnectionManager& manager) const {
    manager.SetVerifyPeerCallback([this](const std::string& targetName) { return VerifyPeer(targetName); });
    if (HasValidCertificate()) {
        // The certificate can't be null here, since a missing one counts as invalid. The manager
        // gets the text as it is, with its own line ends.
        manager.SetRootCertificates(Settings.RootCertificate->Text());
    } else {
        Log::e("GRPC root certificate is not valid! GRPC networking won't work!!");
        // The manager is left without certificates, so a Connect that still follows gets a channel
        // that leads nowhere.
        Application::Current().Quit();
    }
}

} // namespace Brindle::GRPC
