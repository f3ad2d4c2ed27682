// Letters, prizes, and what players tell each other. A message that was removed leaves its row without the payload, so
// that neither a sender who tries again nor the game's own letters bring it back.

#include "server/base/Basics.h"
#include "server/services/Accounts.h"
#include "server/services/Services.h"

#include "Lexmoor/Rpc/inbox_service.pb.h"

#include <nlohmann/json.hpp>

#include <chrono>

namespace Server {
namespace {

using lexmoor::rpc::Inbox;

// 4096 bytes, measured on the payload as it is dumped again, not as the player wrote it.
constexpr size_t kLargestPayload = 4 << 10;
constexpr size_t kLongestMessageId = 64;
// Letters from sender 0, the game and customer support, count as well; only those a player sent to
// themselves don't.
constexpr int kMostFromOthers = 200;

// RunInboxCommand hands these to its caller as plain numbers.
enum Answer { Done = 0, Malformed = 400, Refused = 403, Unknown = 501 };

std::int64_t Milliseconds() {
    return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::system_clock::now().time_since_epoch())
        .count();
}

// A missing key and a value that is no string both give an empty text, so callers test for that
// alone.
std::string TextAt(const Json& object, const char* key) {
    const auto found = object.find(key);
    return found != object.end() && found->is_string() ? found->get<std::string>() : "";
}

/// As the game reads it.
std::string KindOf(const Json& payload) {
    // "invite" and "Invite" both become "INVITE", and so does a payload without a type. Stored
    // kinds are therefore in capitals, as the queries expect.
    std::string kind = TextAt(payload, "message_type");
    for (char& letter : kind)
        letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
    return kind.empty() ? "INVITE" : kind;
}

// The first delivery wins: when the receiver already has a row with this id, the new payload is
// dropped without an error.
void Deliver(Backend& backend, std::uint64_t receiver, const std::string& id, std::uint64_t sender,
             const std::string& kind, const Json& payload) {
    backend.Store.Query("INSERT OR IGNORE INTO inbox VALUES (?, ?, ?, ?, ?, ?)", receiver, id, sender, kind,
                        Milliseconds(), payload.dump());
}

/// Whoever hears from too many, or from this one too often, is spared; the sender needn't know.
bool IsWelcome(Backend& backend, std::uint64_t receiver, std::uint64_t sender, const std::string& kind) {
    Database& store = backend.Store;
    // A sender may have one letter of a kind waiting with each receiver. For INVITE the second
    // query is stricter: it asks neither for the receiver nor for the payload, so one invitation
    // to anybody, even a removed one, rules out the next. The count always yields a row, so its
    // result is read without a test.
    return !HasBlocked(backend, receiver, sender) &&
           !store.Find(
               "SELECT 1 FROM inbox WHERE receiver_id = ? AND sender_id = ? AND kind = ? AND payload IS NOT NULL",
               receiver, sender, kind) &&
           (kind != "INVITE" || !store.Find("SELECT 1 FROM inbox WHERE sender_id = ? AND kind = 'INVITE'", sender)) &&
           store.Find("SELECT count(*) FROM inbox WHERE receiver_id = ? AND sender_id != ? AND payload IS NOT NULL",
                      receiver, receiver)
                   ->Number(0) < kMostFromOthers;
}

Answer AddMessage(Backend& backend, const Caller& caller, const Json& data) {
    const std::uint64_t receiver = ParseId(TextAt(data, "receiver_user_id"));
    const std::string messageId = TextAt(data, "message_id");
    const auto payload = data.find("payload");
    if (messageId.empty() || messageId.size() > kLongestMessageId || payload == data.end() || !payload->is_object() ||
        payload->dump().size() > kLargestPayload)
        return Malformed;

    // The caller's id keeps senders apart: "a" from user 7 is stored as "7-a" and can't take the
    // place of the "a" from user 8.
    const std::string id = std::to_string(caller.UserId) + "-" + messageId;
    const std::string kind = KindOf(*payload);
    // A prize goes only to the player's own inbox. It skips IsWelcome and keeps its payload as it
    // came.
    if (kind == "REWARD") {
        if (receiver != caller.UserId)
            return Refused;
        Deliver(backend, receiver, id, caller.UserId, kind, *payload);
        return Done;
    }
    // The member of the payload that must hold the caller's own id. Other kinds have none and are
    // refused.
    const char* const sender = kind == "INVITE" ? "invited_user_id" : kind == "FRIENDSHIP" ? "friend_user_id" : nullptr;
    if (!sender || receiver == caller.UserId || ParseId(TextAt(*payload, sender)) != caller.UserId ||
        !UserExists(backend, receiver))
        return Refused;
    // The payload is built anew from the kind and the caller's id, so nothing else that the sender
    // wrote reaches the receiver. The answer is Done even when nothing was delivered.
    if (IsWelcome(backend, receiver, caller.UserId, kind))
        Deliver(backend, receiver, id, caller.UserId, kind,
                {{"message_type", kind}, {sender, std::to_string(caller.UserId)}});
    return Done;
}

Json MessagesOf(Backend& backend, std::uint64_t userId) {
    Json messages = Json::array();
    // Letters delivered in the same millisecond share their time; rowid then keeps them in the
    // order of their arrival.
    for (const Row& row :
         backend.Store.Query("SELECT id, time, payload FROM inbox WHERE receiver_id = ? AND payload IS "
                             "NOT NULL ORDER BY time, rowid",
                             userId))
        messages.push_back(
            {{"message_id", row.Text(0)}, {"creation_ts", row.Number(1)}, {"payload", Json::parse(row.Text(2))}});
    return messages;
}

Inbox::Messages::Response GetMessages(Backend& backend, const Caller& caller, const Inbox::Messages::Request&) {
    Inbox::Messages::Response response;
    response.mutable_data()->set_payload(MessagesOf(backend, caller.UserId).dump());
    return response;
}

/// Customer support writes to one player, whatever it likes.
Inbox::Post::Response Post(Backend& backend, const Caller&, const Inbox::Post::Request& request) {
    // Tested first, because parse throws on a text that is no JSON.
    Require(IsJsonObject(request.data().payload()), "The message is no JSON object.");
    Require(UserExists(backend, request.receiver_id()), "There is no such user.");
    const Json payload = Json::parse(request.data().payload());
    // The random id makes each call a new letter, even with the same payload.
    Deliver(backend, request.receiver_id(), "support-" + RandomToken(), 0, KindOf(payload), payload);
    return {};
}

} // namespace

void AddInboxService(Router& router, Database& store) {
    // Letters go with their receiver, but sender_id refers to no table: it may be 0, and a letter
    // outlives the account of its sender.
    store.Define(R"(
        CREATE TABLE IF NOT EXISTS inbox (
            receiver_id INTEGER REFERENCES users ON DELETE CASCADE, id TEXT, sender_id INTEGER, kind TEXT, time INTEGER,
            payload TEXT, PRIMARY KEY (receiver_id, id));
        CREATE INDEX IF NOT EXISTS inbox_senders ON inbox (sender_id, kind))");
    router.Add("/lexmoor.rpc.InboxService/GetMessages", GetMessages);
    router.Add("/lexmoor.rpc.InboxService/Post", Post, Access::Operator);
}

int RunInboxCommand(Backend& backend, const Caller& caller, const std::string& name, const std::string& json) {
    const Json data = Json::parse(json);
    if (name == "inbox.message.add")
        return AddMessage(backend, caller, data);
    if (name != "inbox.message.remove")
        return Unknown;
    // Reaches only the caller's own inbox. An id that isn't there changes nothing and is still
    // answered with Done.
    backend.Store.Query("UPDATE inbox SET payload = NULL WHERE receiver_id = ? AND id = ?", caller.UserId,
                        TextAt(data, "message_id"));
    return Done;
}

// Delivers the game's letters that are due at this level, then lists the whole inbox. It may run
// any number of times, since the letters keep their ids from the config. A letter for level 5 is
// passed over at level 4 and arrives with the first call at 5; one without a level counts as level
// 0.
Json InboxOf(Backend& backend, std::uint64_t userId, const Json& config, std::int64_t level) {
    ForEachRow(config, "/inbox_letters/inbox_letters", [&](const Json& letter) {
        const Json& payload = letter.at("payload");
        Require(payload.is_object(), "The payload is no object.");
        if (letter.value("level", std::int64_t{0}) <= level)
            Deliver(backend, userId, letter.at("id"), 0, KindOf(payload), payload);
    });
    return MessagesOf(backend, userId);
}

} // namespace Server
