#pragma once

// Copies of the events that are not delivered yet, in "Keystone/<user>/Events/Packet" and ".../Track": a file for each
// run of the game. What earlier runs left behind is uploaded whenever the game has loaded online.

#include "framework/Forward.h"
#include "framework/dependency/IInjectable.h"
#include "framework/login/LoginListeners.h"

#include "engine/base/Object.h"
#include "engine/base/Task.h"

#include <memory>

namespace br::rpc::cindral {
class OfflineEvent_PacketEventsRequest;
class OfflineEvent_TrackEventsRequest;
class Track_Event;
} // namespace br::rpc::cindral
namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Connectivity {
class ISessionWatcher;
}
namespace Brindle::GRPC {
class IGRPCRequestContext;
struct OfflineServiceClient;
} // namespace Brindle::GRPC
namespace Brindle::Login {
class IUserService;
}
namespace Brindle::ServerSync {
class EventCommand;
}

namespace Brindle::ServerEvents {

template <class Request>
class EventStore;

class IOfflineEventsService {
public:
    virtual ~IOfflineEventsService() = default;

    /// Whether copies are kept of the events that go as commands, and of those that go by request.
    virtual bool AllowPackets() const = 0;
    virtual bool AllowTracks() const = 0;

    virtual void Add(const ServerSync::EventCommand& command) = 0;
    virtual void Remove(const ServerSync::EventCommand& command) = 0;
    virtual void Add(const br::rpc::cindral::Track_Event& event) = 0;
    virtual void Remove(const br::rpc::cindral::Track_Event& event) = 0;
};

class EmptyOfflineEventsService : public Object, public IOfflineEventsService {
public:
    bool AllowPackets() const override { return false; }
    bool AllowTracks() const override { return false; }
    void Add(const ServerSync::EventCommand&) override {}
    void Remove(const ServerSync::EventCommand&) override {}
    void Add(const br::rpc::cindral::Track_Event&) override {}
    void Remove(const br::rpc::cindral::Track_Event&) override {}
};

class OfflineEventsService : public Object,
                             public IOfflineEventsService,
                             public Login::ILoginUserListener,
                             public Dependency::IInjectable {
public:
    using PacketEvents = br::rpc::cindral::OfflineEvent_PacketEventsRequest;
    using TrackEvents = br::rpc::cindral::OfflineEvent_TrackEventsRequest;

    /// Events in one call.
    static constexpr int BatchSize = 10;
    /// Real seconds for which changes gather before they are written.
    static constexpr double kWriteDelay = 1;

    OfflineEventsService(bool allowPackets, bool allowTracks);
    ~OfflineEventsService() override;

    bool AllowPackets() const override { return _allowPackets; }
    bool AllowTracks() const override { return _allowTracks; }
    void Add(const ServerSync::EventCommand& command) override;
    void Remove(const ServerSync::EventCommand& command) override;
    void Add(const br::rpc::cindral::Track_Event& event) override;
    void Remove(const br::rpc::cindral::Track_Event& event) override;

    const PacketEvents& GetCurrentPacketEvents() const;
    const TrackEvents& GetCurrentTrackEvents() const;

    void OnNewLocalUser(Login::LocalUser& user) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init();
    void Reset();
    bool IsForeignAccount() const;
    void WriteSoon();
    void WriteNow();
    void SendData();
    template <class Request, class Method>
    Task<> Upload(EventStore<Request>& store, const Method& method, const char* rpcName);

    /// Whose folder the copies go to.
    std::uint64_t _owner = 0;
    Login::IUserService* _userService = nullptr;
    Connectivity::ISessionWatcher* _sessionWatcher = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    GRPC::IGRPCRequestContext* _requestContext = nullptr;
    GRPC::OfflineServiceClient* _client = nullptr;

    bool _allowPackets;
    bool _allowTracks;
    std::unique_ptr<EventStore<PacketEvents>> _packets;
    std::unique_ptr<EventStore<TrackEvents>> _tracks;
    /// There while a write is due.
    std::shared_ptr<Nothing> _dueWrite;
    /// Ends with the run that began the uploads.
    CancellationSource _uploads;
};

} // namespace Brindle::ServerEvents
