/*
 * Binds the offline session tracker, the connectivity service and the ping, and makes sure that
 * they come to life. InstallBindings only declares them, with callbacks that copy the settings
 * into the objects. Initialize then resolves those that work by listening, which nobody else may
 * ask for.
 */
#include "framework/backend/session/SessionConnectivityInstaller.h"

#include "framework/backend/grpc/BindGrpcClient.h"
#include "framework/backend/grpc/Clients.h"
#include "framework/backend/session/ConnectivityService.h"
#include "framework/backend/session/OfflineSessionTracker.h"

#include "engine/base/Fields.h"

#include <algorithm>

namespace Brindle::Connectivity {

void SessionConnectivityInstaller::StandalonePingData::VisitFields(FieldVisitor& fields) {
    fields.Field("interval", Interval);
    fields.Field("timeout", Timeout);
}

void SessionConnectivityInstaller::SettingsData::VisitFields(FieldVisitor& fields) {
    fields.Field("enable", Enable);
    fields.Field("allowOfflineSessions", AllowOfflineSessions);
    fields.Field("allowFirstSessionOffline", AllowFirstSessionOffline);
    fields.Field("offlineSessionTimeout", OfflineSessionTimeout);
    fields.Field("standalonePing", StandalonePing);
    fields.Field("connectivityChangeTrackEnabled", ConnectivityChangeTrackEnabled);
}

void SessionConnectivityInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // When disabled, not even the installer itself is bound, so Initialize is not requested
    // either.
    if (!Settings.Enable)
        return;
    container.Bind<OfflineSessionTracker>().ToSingle();
    container.Bind<IOfflineSessionTracker>().ToLookup<OfflineSessionTracker>();
    GRPC::BindGrpcClient<GRPC::PingServiceClient>(container);
    // The callback reads Settings through `this` when it runs, so the installer has to live until
    // then.
    container.Bind<ConnectivityService>().ToSingle([this](auto&, ConnectivityService& service) {
        service.AllowOfflineSession = Settings.AllowOfflineSessions;
        service.AllowFirstSessionOffline = Settings.AllowFirstSessionOffline;
        service.OfflineSessionTimeout = Settings.OfflineSessionTimeout;
    });
    // The lookups lead to the one ConnectivityService. The login that reports an error and the
    // watchers of the session must share its state.
    container.Bind<Dependency::IDisposable>().ToLookup<ConnectivityService>();
    container.Bind<ISessionWatcher>().ToLookup<ConnectivityService>();
    container.Bind<IConnectivityWatcher>().ToLookup<ConnectivityService>();
    container.Bind<Login::ILoginErrorPreprocessor>().ToLookup<ConnectivityService>();
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<ConnectivityPing>().ToSingle([this](auto&, ConnectivityPing& ping) {
        // Nothing would be a ping in each frame, and one that never gives up.
        ping.Interval = std::max(1, Settings.StandalonePing.Interval);
        // A timeout of 0 or -5 becomes 1, and 5 stays 5.
        ping.Timeout = std::max(1, Settings.StandalonePing.Timeout);
    });
    container.Bind<IConnectivityChecker>().ToLookup<ConnectivityPing>();
    container.Bind<ConnectivityTracker>().ToSingle();
}

// Resolved for the side effect: injection runs their Init, which subscribes them to the app's
// events. The ping needs no line here, since ConnectivityService requires the checker.
// ConnectivityTracker is bound in any case, but without its setting it is not created here and
// sends nothing.
void SessionConnectivityInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<OfflineSessionTracker>();
    container.Resolve<ConnectivityService>();
    if (Settings.ConnectivityChangeTrackEnabled)
        container.Resolve<ConnectivityTracker>();
}

} // namespace Brindle::Connectivity
