#pragma once

#include "tests/framework/backend/BackendTest.h"

#include "framework/backend/messages/Payloads.h"
#include "framework/serversync/commands/CommandQueue.h"
#include "framework/serversync/commands/ServerSyncInstaller.h"
#include "framework/serversync/events/ServerEventsInstaller.h"
#include "framework/serversync/stats/CrashlyticsCustomKeys.h"
#include "framework/serversync/stats/QualityStats.h"
#include "framework/startup/LoadingTimeHandler.h"

#include "BR/Rpc/Cindral/packet_service.pb.h"

namespace Tests {

class ServerSyncTest : public BackendTest {
protected:
    using Wire = br::rpc::cindral::Packet;

    struct LoadingTime : Object, GameLoading::ILoadingTimeHandler {
        double Time() const override { return 1.5; }
    };

    ServerSyncTest() { events->Settings.EventBreadcrumbs = false; }

    void BindMore(Dependency::IBindingContainer& container) override {
        container.Bind<GameLoading::ILoadingTimeHandler>().ToSingle<LoadingTime>();
        container.Install(sync);
        container.Install(events);
        container.Install<QualityStats::QualityStatsInstaller>();
        container.Install<Crash::CrashlyticsCustomKeysInstaller>();
    }

    /// Says yes to each command.
    static Wire::Response Accepting(const FakeCallInvoker::Waiting& call) {
        const auto request = call.RequestAs<Wire::Request>();
        Wire::Response response;
        auto& data = *response.add_data();
        data.set_pid(request.data().pid());
        for (const auto& command : request.data().commands())
            data.add_commands()->set_id(command.common_data().id());
        return response;
    }

    std::shared_ptr<ServerSync::ServerSyncInstaller> sync = std::make_shared<ServerSync::ServerSyncInstaller>();
    std::shared_ptr<ServerEvents::ServerEventsInstaller> events =
        std::make_shared<ServerEvents::ServerEventsInstaller>();
};

} // namespace Tests
