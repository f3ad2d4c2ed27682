#pragma once

// Where every analytics event goes. Most travel as commands in the next packet; those of the system, and those that
// need no login, in batches of their own once a second. A copy stays on the device until an event's fate is known.

#include "framework/backend/events/IEventTrackerErrors.h"
#include "framework/backend/events/IGameEventTracker.h"
#include "framework/backend/messages/Forward.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Object.h"

#include <deque>

namespace br::rpc::cindral {
class Error;
} // namespace br::rpc::cindral
namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Connectivity {
class IConnectivityWatcher;
class ISessionWatcher;
} // namespace Brindle::Connectivity
namespace Brindle::GRPC {
class IGRPCConnectionManager;
class IGRPCRequestContext;
struct TrackServiceClient;
} // namespace Brindle::GRPC
namespace Brindle::Login {
class IUserService;
}
namespace Brindle::Scheduler {
class IUpdateScheduler;
}
namespace Brindle::ServerSync {
class EventCommand;
class ICommandQueue;
} // namespace Brindle::ServerSync

namespace Brindle::ServerEvents {

class IOfflineEventsService;

class EventTracker : public Object,
                     public IEventTracker,
                     public IGameEventTracker,
                     public IEventTrackerErrors,
                     public Scheduler::IUpdateable,
                     public Dependency::IInjectable,
                     public Dependency::IDisposable {
public:
    static constexpr const char* LogTag = "EventTracker";
    static constexpr int StartEventNumber = 1;
    /// Of each kind. Older ones are left to their copies on the device.
    static constexpr size_t kMaxPendingEvents = 1000;

    /// Logs each event in full.
    bool EventBreadcrumbs = true;
    /// Patterns of the names that are sent without a session.
    std::vector<std::string> UnauthorizedEvents;

    using IEventTracker::Track;
    /// Cancelled when a restart leaves the event to its copy.
    Task<ErrorPtr> Track(const std::string& eventName, const nlohmann::ordered_json& data,
                         TrackOptions trackOptions = TrackOptions::None,
                         CancellationToken cancellationToken = {}) override;
    Task<ErrorPtr> TrackFunnel(const FunnelOperation& operation, CancellationToken cancellationToken = {}) override;
    Task<ErrorPtr> TrackLevelUp(int level, const nlohmann::ordered_json& data,
                                CancellationToken cancellationToken = {}) override;
    Task<ErrorPtr> TrackResource(const ResourceOperation& operation, CancellationToken cancellationToken = {}) override;

    Event<const ErrorPtr&>& GeneralError() override { return _generalError; }
    bool IsRunning() const { return _isRunning; }
    /// The next authorized event's.
    int LastEventNumber() const { return _lastEventNumber; }

    void Update() override;
    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

private:
    struct EventRequestData;
    using Batch = std::vector<std::shared_ptr<EventRequestData>>;

    /// The events of one kind of request.
    struct Lane {
        bool IsAuthorized;
        Batch Pending = {};
        Task<> Sending = {};
    };

    /// Gone once it is delivered.
    struct SentCommand {
        std::weak_ptr<ServerSync::EventCommand> Command;
        TaskCompletion<ErrorPtr> Completion;
    };

    void Init();
    void Start();
    void Stop();
    void Reset();
    void OnGameWillRestart();

    Task<ErrorPtr> TrackByRequest(Lane& lane, const std::string& eventName, const GRPC::AnyPtr& data,
                                  CancellationToken token);
    Task<ErrorPtr> TrackByCommand(const std::string& eventName, const GRPC::AnyPtr& data, CancellationToken token);

    void StartSending(Lane& lane);
    Task<> SendBatch(Lane& lane, Batch batch);
    template <class Request>
    Request CreateRequest(const Batch& batch) const;
    void OnError(Lane& lane, const Batch& batch, std::uint64_t sessionId, const br::rpc::cindral::Error& error);
    void NotifySentEvents(Lane& lane, const Batch& batch, const ErrorPtr& error);

    GRPC::IGRPCRequestContext* _requestContext = nullptr;
    GRPC::TrackServiceClient* _client = nullptr;
    GRPC::IGRPCConnectionManager* _connection = nullptr;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;
    Login::IUserService* _userService = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    IOfflineEventsService* _offlineEvents = nullptr;
    std::vector<IEventHydrater*> _hydraters;
    Connectivity::ISessionWatcher* _sessionWatcher = nullptr;
    Connectivity::IConnectivityWatcher* _connectivityWatcher = nullptr;
    ServerSync::ICommandQueue* _commandQueue = nullptr;

    Event<const ErrorPtr&> _generalError;
    Lane _authorized{true};
    Lane _unauthorized{false};
    std::deque<SentCommand> _lastCommands;
    CancellationSource _cancellation;
    int _lastEventNumber = StartEventNumber;
    bool _isRunning = false;
    bool _isInitialized = false;
};

} // namespace Brindle::ServerEvents
