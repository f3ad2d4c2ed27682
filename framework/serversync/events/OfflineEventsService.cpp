/*
 * Stores undelivered events in a file for each run and uploads what earlier runs left. Add and
 * Remove change the stores, WriteSoon writes the changes in groups, and WriteNow writes them at
 * once when the folder, the process or this object is about to go. Init ends with Reset, which
 * gives both stores a file. Uploads share one cancellation source, which Reset and the next
 * SendData cancel and replace, so that two passes don't work through the same files.
 */
#include "framework/serversync/events/OfflineEventsService.h"

#include "framework/backend/connectivity/ISessionWatcher.h"
#include "framework/backend/grpc/Clients.h"
#include "framework/backend/messages/SerializedStoredMessage.h"
#include "framework/backend/sync/Command.h"
#include "framework/core/io/PathsManager.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/serversync/events/EventStore.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/offline_service.pb.h"

#include <limits>

namespace Brindle::ServerEvents {

namespace fs = std::filesystem;

namespace {

// Files kept while the setting was on would otherwise stay behind once it is off. A missing folder
// is no error here.
void Prepare(EventFolder& folder, const fs::path& path, bool isAllowed) {
    std::error_code ignored;
    if (isAllowed)
        folder.Open(path);
    else
        fs::remove_all(path, ignored);
}

/// False when the server can't read one of the events, and has stored none.
template <class Request, class Method>
Task<bool> Send(const Request& batch, const Method& method, CancellationToken token) try {
    co_await method(batch, {.Cancellation = token});
    co_return true;
} catch (const GRPC::RpcException& failure) {
    // A refusal needs both the InvalidArgument status and an rpc_error in its details. Anything
    // else, such as Unavailable, is rethrown and ends the whole Upload, with the unsent events
    // still in their files.
    if (failure.Code() != GRPC::StatusCode::InvalidArgument ||
        !GRPC::RpcExceptionExtensions::GetError(failure).has_rpc_error())
        throw;
    co_return false;
}

} // namespace

OfflineEventsService::OfflineEventsService(bool allowPackets, bool allowTracks)
    : _allowPackets(allowPackets), _allowTracks(allowTracks), _packets(std::make_unique<EventStore<PacketEvents>>()),
      _tracks(std::make_unique<EventStore<TrackEvents>>()) {}

OfflineEventsService::~OfflineEventsService() { WriteNow(); }

void OfflineEventsService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_userService);
    injector.Required(_sessionWatcher);
    injector.Required(_appEvents);
    injector.Required(_requestContext);
    injector.Required(_client);
    injector.Initializer<&OfflineEventsService::Init>(this);
}

void OfflineEventsService::Init() {
    // The lowest priority puts the write behind the other listeners, so that it includes events
    // they track on the same occasion.
    constexpr int kLast = std::numeric_limits<int>::min();
    _appEvents->GameWasLoaded().Add(Bind<&OfflineEventsService::SendData>(this));
    // After "game.restart" has been tracked, before the tracker's last send.
    _appEvents->GameWillRestart().Add(-1, Bind<&OfflineEventsService::Reset>(this));
    _appEvents->WillGoBackground().Add(kLast, Bind<&OfflineEventsService::WriteNow>(this));
    _appEvents->ApplicationQuit().Add(kLast, Bind<&OfflineEventsService::WriteNow>(this));
    Reset();
}

/// A change of account becomes true with the login after the restart.
void OfflineEventsService::OnNewLocalUser(Login::LocalUser&) {
    if (_owner != _userService->UserId())
        Reset();
}

void OfflineEventsService::Reset() {
    // The stores still point at the previous folder here, so their changes must be on disk before
    // the owner and the folders change.
    WriteNow();
    _owner = _userService->UserId();
    std::exchange(_uploads, {}).Cancel();
    const fs::path folder =
        fs::path(PathsManager::AppPersistentDataPath()) / "Keystone" / std::to_string(_owner) / "Events";
    Prepare(_packets->Folder, folder / "Packet", _allowPackets);
    Prepare(_tracks->Folder, folder / "Track", _allowTracks);

    // Both stores use one name, so it must be free in both folders. If 500.bin exists under Track
    // only, both begin 501.bin, and no earlier run's file is taken over.
    std::int64_t time = TimeUtils::Timestamp();
    const auto name = [&] { return std::to_string(time) + ".bin"; };
    for (std::error_code ignored;
         fs::exists(folder / "Packet" / name(), ignored) || fs::exists(folder / "Track" / name(), ignored);)
        ++time;
    _packets->Begin(name());
    _tracks->Begin(name());
}

/// Support looks at another user's account, whose events must not mingle with those of this device's user.
bool OfflineEventsService::IsForeignAccount() const { return !_userService->PrivilegedToken().empty(); }

void OfflineEventsService::Add(const ServerSync::EventCommand& command) {
    if (!_allowPackets || IsForeignAccount())
        return;
    auto& copy = _packets->Add();
    *copy.mutable_common_data()->mutable_ts() = command.Cmd().common_data().ts();
    // Stored with the event because the upload comes from a later run, whose own session may be
    // another.
    copy.mutable_common_data()->set_session_id(_userService->SessionId());
    *copy.mutable_event() = command.Cmd().event_command();
    WriteSoon();
}

void OfflineEventsService::Add(const br::rpc::cindral::Track_Event& event) {
    if (!_allowTracks || IsForeignAccount())
        return;
    auto& copy = _tracks->Add();
    *copy.mutable_common_data()->mutable_ts() = event.ts();
    copy.mutable_common_data()->set_session_id(_userService->SessionId());
    *copy.mutable_event() = event;
    WriteSoon();
}

void OfflineEventsService::Remove(const ServerSync::EventCommand& command) {
    if (_packets->Remove(command.Cmd().event_command().id()))
        WriteSoon();
}

void OfflineEventsService::Remove(const br::rpc::cindral::Track_Event& event) {
    if (_tracks->Remove(event.id()))
        WriteSoon();
}

const OfflineEventsService::PacketEvents& OfflineEventsService::GetCurrentPacketEvents() const {
    return _packets->Current();
}

const OfflineEventsService::TrackEvents& OfflineEventsService::GetCurrentTrackEvents() const {
    return _tracks->Current();
}

void OfflineEventsService::WriteSoon() {
    if (_dueWrite)
        return;
    // Serves as the flag that a write is due and as the ticket of this one callback. WriteNow
    // drops it, so the callback finds its weak pointer expired and returns before touching this,
    // even after destruction. Changes at 0, 0.3 and 0.9 seconds share the write at 1; one at 1.2
    // starts a new wait.
    _dueWrite = std::make_shared<Nothing>();
    MainThread::PostAfter(kWriteDelay, [this, due = std::weak_ptr(_dueWrite)] {
        if (due.expired())
            return;
        _dueWrite = nullptr;
        _packets->WriteChanges();
        _tracks->WriteChanges();
    });
}

void OfflineEventsService::WriteNow() {
    _dueWrite = nullptr;
    _packets->WriteChanges();
    _tracks->WriteChanges();
    _packets->Folder.WaitForWrites();
    _tracks->Folder.WaitForWrites();
}

void OfflineEventsService::SendData() {
    if (_sessionWatcher->Session() != Connectivity::SessionMode::Online || IsForeignAccount())
        return;
    std::exchange(_uploads, {}).Cancel();
    if (_allowPackets)
        Upload(*_packets, _client->SendPacketEventsAsync, "SendPacketEvents").Forget();
    if (_allowTracks)
        Upload(*_tracks, _client->SendTrackEventsAsync, "SendTrackEvents").Forget();
}

/// The events of a refused batch go one by one, and only the refused ones are dropped. Any other failure leaves the
/// rest to the next load.
template <class Request, class Method>
Task<> OfflineEventsService::Upload(EventStore<Request>& store, const Method& method, const char* rpcName) try {
    const CancellationToken token = _uploads.Token();
    std::vector<fs::path> files = store.Folder.Files();
    // The current file still changes with Add and Remove, and its events may yet be delivered the
    // normal way.
    std::erase(files, store.CurrentFile());
    if (!files.empty()) {
        store.WriteChanges();
        store.Folder.WaitForWrites();
    }
    store.ForgetPrevious();

    Request batch;
    *batch.mutable_context() = _requestContext->Create();
    for (const fs::path& file : files) {
        const std::shared_ptr<Request> left = GRPC::SerializedStoredMessage<Request>::TryGet(file);
        if (left && left->events().empty())
            store.Folder.Write(file, {});
        // Counts the events that still have to go alone. Of 25 events, calls carry 10, 10 and 5.
        // If the second call is refused, this becomes 10 and nothing is removed; the next ten
        // calls carry one event each, and the last 5 then go together.
        int single = 0;
        while (left && !left->events().empty()) {
            const int count = single > 0 ? 1 : std::min(left->events_size(), BatchSize);
            batch.mutable_events()->Assign(left->events().begin(), left->events().begin() + count);
            if (!co_await Send(batch, method, token) && count > 1) {
                single = count;
                continue;
            }
            // Reached after a success and after the refusal of a lone event, which is dropped here
            // so that it can't block those behind it.
            single = std::max(single - 1, 0);
            left->mutable_events()->DeleteSubrange(0, count);
            // Written after each step, so that a later failure doesn't cause accepted events to be
            // sent again.
            store.Folder.Write(file, left->SerializeAsString());
        }
    }
} catch (const GRPC::RpcException& failure) {
    GRPC::RpcExceptionExtensions::Log(failure, rpcName);
}

} // namespace Brindle::ServerEvents
