/*
 * Wires the duels into the dependency container. `InstallBindings` declares the objects and the
 * interfaces they serve, and `Initialize` later resolves the one that has to be at work from the
 * start. The settings filled through `VisitFields` reach `MultiplayerService` when the container
 * sets it up.
 */
#include "game/duels/DuelsInstaller.h"

#include "game/duels/friends/FriendlyMatchManager.h"
#include "game/duels/lobby/MultiplayerButtons.h"
#include "game/duels/match/MultiplayerModeHandlers.h"
#include "game/duels/model/PlayerMultiplayerModel.h"
#include "game/services/Clients.h"

#include "framework/backend/grpc/BindGrpcClient.h"
#include "framework/backend/grpc/Clients.h"

#include "engine/base/Fields.h"

namespace Lexmoor {

void DuelsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // Lets the container find this installer as something to initialize, which leads to
    // `Initialize` below.
    container.Bind<IInitializable>().ToInstance(this);
    BindConfigSection<MultiplayerModel>(container);
    // A lookup hands out the object bound above under another interface, so both names share one
    // state. The other `ToLookup` lines do the same.
    container.Bind<IExtraScoreTiers>().ToLookup<MultiplayerModel>();
    container.Bind<IOpponentNames>().ToLookup<MultiplayerModel>();
    BindPlayerSection<PlayerMultiplayerModel>(container);
    container.Bind<IMultiplayerLock>().ToLookup<PlayerMultiplayerModel>();

    container.Bind<MultiplayerCollectibleAdder>().ToSingle();
    container.Bind<ITilesModifier>().ToLookup<MultiplayerCollectibleAdder>();

    container.Bind<MultiplayerEntrances>().ToSingle();
    container.Bind<IMapWidgetSource>().ToLookup<MultiplayerEntrances>();
    container.Bind<IDuelsCard>().ToLookup<MultiplayerEntrances>();

    GRPC::BindUncompressedGrpcClient<MultiPlayerServiceClient>(container);
    GRPC::DenyCompression(container, GRPC::PingServiceClient::ServiceName);
    // The delay is read through `this` when the service is set up, not now, so the installer has
    // to live until then.
    container.Bind<MultiplayerService>().ToSingle([this](auto&, MultiplayerService& service) {
        service.ServerNotificationsReconnectDelay = _settings.ServerNotificationsReconnectDelay;
    });
    container.Bind<Dependency::IDisposable>().ToLookup<MultiplayerService>();
    container.Bind<FriendlyMatchManager>().ToSingle();
}

void DuelsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<FriendlyMatchManager>(); // and with it MultiplayerService: both listen from the first load on
}

void DuelsInstaller::SettingsData::VisitFields(FieldVisitor& fields) {
    fields.Field("serverNotificationsReconnectDelay", ServerNotificationsReconnectDelay);
}

} // namespace Lexmoor
