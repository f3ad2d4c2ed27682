// Analytics events: as they happen, and as the copies of those that an earlier run could not deliver.

#include "server/services/Services.h"

#include "BR/Rpc/Cindral/offline_service.pb.h"

namespace Server {
namespace {

using br::rpc::cindral::OfflineEvent;
using br::rpc::cindral::Packet;
using br::rpc::cindral::Track;
using google::protobuf::Empty;

constexpr size_t kLargestEvent = 256 << 10;
constexpr size_t kLargestOpenEvent = 32 << 10;
constexpr size_t kLongestEventName = 256;
/// Events without a login: anybody may send them, so there is an end to how many are taken and kept.
constexpr int kMostOpenEvents = 1000;
/// Bytes of events after a login that are kept, and how many each takes beside its own.
constexpr int kMostKept = 32 << 20;
// Without this share tiny events would hardly move the numbering, and far more rows could pile up
// than the byte limit suggests: an event of 10 bytes counts as 110.
constexpr int kEventOverhead = 100;
constexpr const char* kMalformed = "An event is malformed or too large.";

void Store(Backend& backend, const EventSource& source, const Track::Event& event) {
    Require(StoreEvent(backend, source, event), kMalformed);
}

Empty TrackEvents(Backend& backend, const Caller& caller, const Track::AuthorizedRequest& request) {
    for (const Track::Event& event : request.events())
        Store(backend, {true, caller.UserId, caller.SessionId}, event);
    return {};
}

// User and session are what the sender claims in the request, so they go in as a source that is
// not logged in. The count is checked before anything is stored.
Empty TrackOpenEvents(Backend& backend, const Caller&, const Track::UnauthorizedRequest& request) {
    Require(request.events_size() <= kMostOpenEvents, "These are too many events.");
    for (const Track::Event& event : request.events())
        Store(backend, {false, request.context().user_id(), request.context().session_id()}, event);
    // The subquery finds the 1001st newest open event, and the rows up to it go: of 1003, the
    // oldest three. With 1000 or fewer it yields NULL, the comparison is not true and nothing is
    // deleted.
    backend.Store.Query("DELETE FROM events WHERE user_id IS NULL AND rowid <= (SELECT rowid FROM events "
                        "WHERE user_id IS NULL ORDER BY rowid DESC LIMIT 1 OFFSET ?)",
                        kMostOpenEvents);
    return {};
}

Empty SendTrackEvents(Backend& backend, const Caller& caller, const OfflineEvent::TrackEventsRequest& request) {
    for (const auto& copy : request.events())
        Store(backend, {true, caller.UserId, copy.common_data().session_id()}, copy.event());
    return {};
}

Empty SendPacketEvents(Backend& backend, const Caller& caller, const OfflineEvent::PacketEventsRequest& request) {
    for (const auto& copy : request.events()) {
        const EventSource source{true, caller.UserId, copy.common_data().session_id()};
        Require(StoreEvent(backend, source, copy.event(), copy.common_data().ts()), kMalformed);
    }
    return {};
}

} // namespace

// The order matters: the index and the trigger name claimed_user_id, which the loop over AddColumn
// has to add to the table first.
void AddTrackService(Router& router, Database& store) {
    store.Define(R"(
        CREATE TABLE IF NOT EXISTS events (
            id TEXT PRIMARY KEY, user_id INTEGER REFERENCES users ON DELETE CASCADE, type TEXT, time INTEGER,
            data TEXT, arrivals INTEGER NOT NULL DEFAULT 1);
        CREATE INDEX IF NOT EXISTS events_by_user ON events (user_id))");
    for (const char* column : {"num", "session_id", "claimed_user_id", "claimed_session_id"})
        store.AddColumn("events", column, "INTEGER");
    // claimed_user_id refers to no table, so it may hold the id of a user who does not exist. No
    // cascade reaches these rows, and the trigger deletes them with their user instead.
    store.Define(R"(
        CREATE INDEX IF NOT EXISTS events_by_claim ON events (claimed_user_id) WHERE claimed_user_id NOT NULL;
        CREATE TRIGGER IF NOT EXISTS claims_go_with_their_user AFTER DELETE ON users
            BEGIN DELETE FROM events WHERE claimed_user_id = OLD.id; END)");
    router.Add("/br.rpc.cindral.TrackService/Track", TrackEvents);
    router.Add("/br.rpc.cindral.TrackService/UnauthorizedTrack", TrackOpenEvents, Access::Anybody);
    router.Add("/br.rpc.cindral.OfflineService/SendTrackEvents", SendTrackEvents);
    router.Add("/br.rpc.cindral.OfflineService/SendPacketEvents", SendPacketEvents);
}

bool StoreEvent(Backend& backend, const EventSource& source, const Track::Event& event) {
    const size_t largest = source.IsLoggedIn ? kLargestEvent : kLargestOpenEvent;
    // An event without data is kept as an empty object; data that does not unpack leaves json
    // empty, and the event is refused below.
    const auto json = event.data().type_url().empty() ? "{}" : UnpackJsonObject(event.data(), largest);
    if (!json || event.id().empty() || event.type().empty() ||
        std::max(event.id().size(), event.type().size()) > kLongestEventName)
        return false;
    // Claims get columns of their own, so whatever selects by user_id finds just events sent after
    // a login. A zero number, user or session is stored as NULL.
    const std::string prefix = source.IsLoggedIn ? "" : "claimed_";
    // The rows are numbered by the bytes before them, so the numbers say how many of the newest are kept.
    const std::string sql = "INSERT INTO events (rowid, id, type, time, data, num, " + prefix + "user_id, " + prefix +
                            "session_id) VALUES ((SELECT ifnull(max(rowid), 0) + ? FROM events), ?, ?, ?, ?, "
                            "nullif(?, 0), nullif(?, 0), nullif(?, 0)) "
                            "ON CONFLICT DO UPDATE SET arrivals = arrivals + 1";
    // With 5000 as the highest rowid, a logged-in event of 300 bytes gets 5400 and an open one
    // after it 5401. An id that is already there keeps its row and number, and just its arrivals
    // grow.
    backend.Store.Query(sql.c_str(), source.IsLoggedIn ? event.ByteSizeLong() + kEventOverhead : 1, event.id(),
                        event.type(), event.ts().seconds(), *json, event.num(), source.UserId, source.SessionId);
    // If the events took 924 bytes apiece, the numbers would rise in steps of 1024, and about
    // 32768 of the newest would stay.
    backend.Store.Query("DELETE FROM events WHERE user_id NOT NULL AND rowid < (SELECT max(rowid) FROM events) - ?",
                        kMostKept);
    return true;
}

// Carries the command over into a Track::Event, so that the same checks and limits apply. The time
// comes from the caller, and num stays unset and is stored as NULL.
bool StoreEvent(Backend& backend, const EventSource& source, const Packet::Command::EventCommand& command,
                const google::protobuf::Timestamp& time) {
    Track::Event event;
    event.set_id(command.id());
    event.set_type(command.type());
    *event.mutable_ts() = time;
    *event.mutable_data() = command.data();
    return StoreEvent(backend, source, event);
}

} // namespace Server
