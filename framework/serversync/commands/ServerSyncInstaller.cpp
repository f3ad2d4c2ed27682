/*
 * Binds the command queue and the receiver of pushed commands. Settings decide whether
 * ICommandQueue is a LocalCommandQueue or the CommandQueue, which also brings its gRPC client and
 * a tracker that reports general errors as analytics events. Both queues go through the same setup
 * for send interval and ping, and both are bound for disposal through the interface.
 */
#include "framework/serversync/commands/ServerSyncInstaller.h"

#include "framework/backend/grpc/BindGrpcClient.h"
#include "framework/backend/grpc/Clients.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/Injector.h"
#include "framework/serversync/commands/CommandQueue.h"
#include "framework/serversync/commands/CommandReceiver.h"

#include "engine/base/Fields.h"

#include "BR/Rpc/Cindral/errors.pb.h"

#include <nlohmann/json.hpp>

namespace Brindle::ServerSync {

namespace {

/// Tells analytics of the queue's general errors.
class CommandQueueTracker : public Object, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override {
        injector.Required(_queue);
        injector.Required(_eventTracker);
        injector.Initializer<&CommandQueueTracker::Init>(this);
    }

private:
    void Init() { _errors = _queue->GeneralError().Subscribe(Bind<&CommandQueueTracker::OnGeneralError>(this)); }

    void OnGeneralError(const ErrorPtr& record) {
        const GRPC::PlatformError* error = GRPC::ErrorExtensions::RpcError(record);
        // Errors that aren't RPC errors, or that carry no tracking id, are passed over, so each
        // event has an id.
        if (!error || error->data().tracking_information().id().empty())
            return;
        // Ordered, so that error_id is written before error_desc inside {"error": {"sync": ...}}.
        nlohmann::ordered_json data;
        data["error"]["sync"] = {{"error_id", error->data().tracking_information().id()},
                                 {"error_desc", error->data().tracking_information().details()}};
        _eventTracker->Track("errors.sync", data, ServerEvents::TrackOptions::System);
    }

    ICommandQueue* _queue = nullptr;
    ServerEvents::IEventTracker* _eventTracker = nullptr;
    Subscription _errors;
};

} // namespace

void ServerSyncInstaller::SettingsData::VisitFields(FieldVisitor& fields) {
    fields.Field("useEmpty", UseEmpty);
    fields.Field("ignoreResponses", IgnoreResponses);
    fields.Field("sendInterval", SendInterval);
    fields.Field("pingEnabled", PingEnabled);
}

void ServerSyncInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // Settings are read through this when setup runs, not copied here, so the installer must still
    // exist by then.
    const auto setup = [this](auto&, ICommandQueue& queue) {
        queue.SetSendInterval(Settings.SendInterval);
        queue.SetPingEnabled(Settings.PingEnabled);
    };
    if (Settings.UseEmpty) {
        container.Bind<ICommandQueue>().ToSingle<LocalCommandQueue>(setup);
    } else {
        container.Bind<CommandQueue>().ToSingle([this, setup](auto& services, CommandQueue& queue) {
            setup(services, queue);
            queue.IgnoreResponses = Settings.IgnoreResponses;
        });
        // A lookup, so whoever asks for the interface gets the CommandQueue that was set up above,
        // not a second one.
        container.Bind<ICommandQueue>().ToLookup<CommandQueue>();
        GRPC::BindGrpcClient<GRPC::PacketServiceClient>(container);
        container.Bind<CommandQueueTracker>().ToSingle();
        // The tracker's class is local here, so nothing else can ask for it; it is resolved along
        // with IEventTracker.
        container.Listen<ServerEvents::IEventTracker>().ThenResolve<CommandQueueTracker>();
    }
    container.Bind<Dependency::IDisposable>().ToLookup<ICommandQueue>();
    container.Bind<ICommandReceiver>().ToSingle<CommandReceiver>();
}

} // namespace Brindle::ServerSync
