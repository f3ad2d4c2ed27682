#include "server/base/Basics.h"
#include "server/services/Accounts.h"
#include "server/services/Services.h"

#include "BR/Rpc/Cindral/json.pb.h"
#include "BR/Rpc/Cindral/packet_service.pb.h"

namespace Server {
namespace {

using cindral::Packet;
using Command = Packet::Command;
using google::protobuf::Any;

constexpr size_t kLargestDocument = 4 << 20;
constexpr size_t kLargestCommand = 16 << 10;
constexpr size_t kLongestCommandId = 64;
constexpr size_t kLongestPushToken = 4096;
/// Commands in a packet, and acknowledgements; a game sends some dozens.
constexpr int kMostInPacket = 10'000;
/// A packet is sent again only until it is answered, and the next one waits for that.
constexpr int kRememberedPackets = 20;

Any Failure(int code, const std::string& message) {
    Command::Error error;
    error.set_code(code);
    error.set_message(message);
    Any any;
    any.PackFrom(error);
    return any;
}

/// An empty answer is a success.
Any Run(Backend& backend, const Caller& caller, const Command& command) {
    switch (command.Data_case()) {
    case Command::kSyncCommand: {
        const auto document = UnpackJsonObject(command.sync_command().data(), kLargestDocument);
        if (!document)
            return Failure(400, "The player's document is no JSON object, or too large.");
        SaveDocument(backend, caller, *document);
        RenewRecord(backend, caller.UserId);
        return {};
    }
    case Command::kEventCommand: {
        const EventSource source{true, caller.UserId, caller.SessionId};
        const bool isStored = StoreEvent(backend, source, command.event_command(), command.common_data().ts());
        return isStored ? Any() : Failure(400, "The event is malformed or too large.");
    }
    case Command::kPurchaseCommand: {
        const auto& purchase = command.purchase_command();
        const bool isKnown = ConfirmPurchase(backend, caller.UserId, purchase.receipt(), purchase.gateway());
        return isKnown ? Any() : Failure(404, "The player has no such order.");
    }
    case Command::kPushEnabledCommand: {
        const auto& push = command.push_enabled_command();
        if (push.token().size() > kLongestPushToken)
            return Failure(400, "The push token is too long.");
        backend.Store.Query("REPLACE INTO push_tokens VALUES (?, ?, ?)", caller.UserId, push.token(), push.enabled());
        return {};
    }
    case Command::kCustomCommand: {
        const auto data = UnpackJsonObject(command.custom_command().data(), kLargestCommand);
        const int code = data ? RunInboxCommand(backend, caller, command.common_data().name(), *data) : 400;
        return code == 0 ? Any() : Failure(code, "The server refuses the command.");
    }
    default:
        return Failure(501, "This server doesn't know the command.");
    }
}

/// A command that comes again gets its old answer.
void AnswerCommands(Backend& backend, const Caller& caller, const Packet::Data& packet, Packet::DataResponse& answers) {
    Database& store = backend.Store;
    const auto turn = store.Find("SELECT max(turn) FROM commands WHERE user_id = ?", caller.UserId)->Number(0) + 1;
    for (const Command& command : packet.commands()) {
        const std::string& id = command.common_data().id();
        Require(!id.empty() && id.size() <= kLongestCommandId, "A command has no proper id.");
        Packet::CommandResponse& answer = *answers.add_commands();
        answer.set_id(id);
        if (const auto old =
                store.Find("SELECT answer FROM commands WHERE user_id = ? AND id = ?", caller.UserId, id)) {
            answer.mutable_response()->ParseFromString(old->Text(0));
            continue;
        }
        *answer.mutable_response() = Run(backend, caller, command);
        store.Query("INSERT INTO commands VALUES (?, ?, ?, ?)", caller.UserId, id, turn,
                    Blob{answer.response().SerializeAsString()});
    }
    store.Query("DELETE FROM commands WHERE user_id = ? AND turn + ? < ?", caller.UserId, kRememberedPackets, turn);
}

Packet::Response Receive(Backend& backend, const Caller& caller, const Packet::Request& request) {
    Require(request.has_data(), "The packet is missing.");
    Require(request.data().commands_size() <= kMostInPacket && request.acks_size() <= kMostInPacket,
            "The packet holds too much.");
    Packet::Response response;
    Packet::DataResponse& answers = *response.add_data();
    answers.set_pid(request.data().pid());
    AnswerCommands(backend, caller, request.data(), answers);

    for (const std::string& id : request.acks())
        backend.Store.Query("DELETE FROM pushes WHERE user_id = ? AND id = ?", caller.UserId, id);
    for (const Row& row : backend.Store.Query(
             "SELECT id, name, time, data FROM pushes WHERE user_id = ? ORDER BY rowid", caller.UserId)) {
        Packet::PushCommand& push = *response.mutable_push()->add_commands();
        push.set_id(row.Text(0));
        push.set_name(row.Text(1));
        push.mutable_ts()->set_seconds(row.Number(2));
        PackJson(row.Text(3), *push.mutable_data());
    }
    return response;
}

} // namespace

void AddPacketService(Router& router, Database& store) {
    store.Define(R"(
        CREATE TABLE IF NOT EXISTS commands (
            user_id INTEGER REFERENCES users ON DELETE CASCADE, id TEXT, turn INTEGER, answer BLOB,
            PRIMARY KEY (user_id, id));
        CREATE TABLE IF NOT EXISTS pushes (
            user_id INTEGER REFERENCES users ON DELETE CASCADE, id TEXT, name TEXT, time INTEGER, data TEXT,
            PRIMARY KEY (user_id, id));
        CREATE TABLE IF NOT EXISTS push_tokens (
            user_id INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE, token TEXT, is_enabled INTEGER))");
    router.Add("/br.rpc.cindral.PacketService/Packet", Receive);
}

void AddPush(Backend& backend, std::uint64_t userId, const std::string& name, const std::string& json) {
    backend.Store.Query("INSERT INTO pushes VALUES (?, ?, ?, ?, ?)", userId, RandomToken(), name, Now(), json);
}

void PackJson(std::string json, Any& any) {
    cindral::Json message;
    message.set_payload(std::move(json));
    any.PackFrom(message);
}

std::optional<std::string> UnpackJsonObject(const Any& any, size_t largest) {
    cindral::Json message;
    if (!any.UnpackTo(&message) || message.payload().size() > largest || !IsJsonObject(message.payload()))
        return std::nullopt;
    return std::move(*message.mutable_payload());
}

} // namespace Server
