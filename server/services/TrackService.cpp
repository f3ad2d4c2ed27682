// Analytics events: as they happen, and as the copies of those that an earlier run could not deliver.

#include "server/services/Services.h"

#include "BR/Rpc/Cindral/offline_service.pb.h"

namespace Server {
namespace {

using br::rpc::cindral::OfflineEvent;
using br::rpc::cindral::Track;
using google::protobuf::Empty;

constexpr size_t kLargestEvent = 256 << 10;
constexpr size_t kLongestName = 256;
constexpr int kMostOpenEvents = 1000;
constexpr const char* kMalformed = "An event is malformed or too large.";

void Store(Backend& backend, const Caller& caller, const Track::Event& event) {
    Require(StoreEvent(backend, caller.UserId, event.id(), event.type(), event.ts().seconds(), event.data()),
            kMalformed);
}

/// Those without a login belong to no user, whichever they name.
template <class Request>
Empty TrackEvents(Backend& backend, const Caller& caller, const Request& request) {
    Require(caller.UserId != 0 || request.events_size() <= kMostOpenEvents, "These are too many events.");
    for (const Track::Event& event : request.events())
        Store(backend, caller, event);
    return {};
}

Empty SendTrackEvents(Backend& backend, const Caller& caller, const OfflineEvent::TrackEventsRequest& request) {
    for (const auto& copy : request.events())
        Store(backend, caller, copy.event());
    return {};
}

Empty SendPacketEvents(Backend& backend, const Caller& caller, const OfflineEvent::PacketEventsRequest& request) {
    for (const auto& copy : request.events()) {
        const auto& event = copy.event();
        const std::int64_t time = copy.common_data().ts().seconds();
        Require(StoreEvent(backend, caller.UserId, event.id(), event.type(), time, event.data()), kMalformed);
    }
    return {};
}

} // namespace

void AddTrackService(Router& router, Database& store) {
    store.Define(R"(
        CREATE TABLE IF NOT EXISTS events (
            id TEXT PRIMARY KEY, user_id INTEGER REFERENCES users ON DELETE CASCADE, type TEXT, time INTEGER,
            data TEXT, arrivals INTEGER NOT NULL DEFAULT 1);
        CREATE INDEX IF NOT EXISTS events_by_user ON events (user_id))");
    router.Add("/br.rpc.cindral.TrackService/Track", TrackEvents<Track::AuthorizedRequest>);
    router.Add("/br.rpc.cindral.TrackService/UnauthorizedTrack", TrackEvents<Track::UnauthorizedRequest>,
               Access::Anybody);
    router.Add("/br.rpc.cindral.OfflineService/SendTrackEvents", SendTrackEvents);
    router.Add("/br.rpc.cindral.OfflineService/SendPacketEvents", SendPacketEvents);
}

bool StoreEvent(Backend& backend, std::uint64_t userId, const std::string& id, const std::string& type,
                std::int64_t time, const google::protobuf::Any& data) {
    const auto json = data.type_url().empty() ? "{}" : UnpackJsonObject(data, kLargestEvent);
    if (!json || id.empty() || type.empty() || std::max(id.size(), type.size()) > kLongestName)
        return false;
    backend.Store.Query("INSERT INTO events (id, user_id, type, time, data) VALUES (?, nullif(?, 0), ?, ?, ?) "
                        "ON CONFLICT DO UPDATE SET arrivals = arrivals + 1",
                        id, userId, type, time, *json);
    return true;
}

} // namespace Server
