/*
 * Logs players in, removes them, and keeps track of which device may play as whom. A device is
 * known by the hash of its token, and a user has one session at a time. Login goes through Admit,
 * which registers an unknown id or checks the device, then gathers the answer and opens the
 * session last. A device can owe a sync: the server's document then wins over its own until
 * SaveDocument clears the debt. Remove leaves token hashes behind, which later registrations
 * consult.
 */
#include "server/base/Basics.h"
#include "server/services/Accounts.h"
#include "server/services/Services.h"

#include <google/protobuf/util/time_util.h>
#include <nlohmann/json.hpp>

namespace Server {
namespace {

using cindral::User;

constexpr size_t kLongestToken = 256;

void Register(Backend& backend, std::uint64_t userId, const std::string& tokenHash) {
    // Whoever took a deleted player's id would stand in that player's place among their friends.
    if (WasRemoved(backend, userId) &&
        !backend.Store.Find("SELECT 1 FROM former_devices WHERE user_id = ? AND token_hash = ?", userId, tokenHash))
        throw Refusal::InvalidSecurityToken();
    // A device that was marked to start afresh, or that held this very user before the removal,
    // begins in debt, and Admit then lets the server's document win. This has to be read before
    // the next statement deletes the token's entries.
    const bool owesSync =
        backend.Store.Find("SELECT 1 FROM fresh_starts WHERE token_hash = ?", tokenHash) ||
        backend.Store.Find("SELECT 1 FROM removed_devices WHERE token_hash = ? AND user_id = ?", tokenHash, userId);
    backend.Store.Query("DELETE FROM removed_devices WHERE token_hash = ?", tokenHash);
    backend.Store.Query("INSERT INTO users (id, registered) VALUES (?, ?)", userId, Now());
    backend.Store.Query("INSERT INTO devices VALUES (?, ?, ?)", userId, tokenHash, owesSync);
}

/// Whom the device has left for this user: nobody can play as them again, and they would stay in the rankings.
void ForgetGuests(Backend& backend, std::uint64_t userId, const std::string& tokenHash) {
    // A guest counts as left if it has no link and its one device is this one; with a single row
    // in the group, max(token_hash) is simply that row's hash. If the device holds 7 and 8 and
    // logs in as 9, and 8 is also on another device, just 7 is left.
    backend.Store.Query("INSERT OR IGNORE INTO left_guests SELECT user_id FROM devices "
                        "WHERE user_id != ? AND user_id NOT IN (SELECT user_id FROM links) "
                        "GROUP BY user_id HAVING count(*) = 1 AND max(token_hash) = ?",
                        userId, tokenHash);
    for (const std::string ranking : {"players", "tournament_scores"})
        backend.Store.Query(("DELETE FROM " + ranking + " WHERE user_id IN (SELECT user_id FROM left_guests)").c_str());
}

/// Whether the server's document must win over the device's.
bool Admit(Backend& backend, const User::Login::Request& request, const std::string& tokenHash) {
    // An operator can enter an existing account from a device that is not registered for it, but
    // creates none: this path returns before Register and leaves the devices as they are.
    if (!request.privileged_token().empty()) {
        if (!MatchesSecret(request.privileged_token(), backend.Settings.OperatorToken) ||
            !UserExists(backend, request.user_id()))
            throw Refusal::AccessRestricted();
        return true;
    }
    // Registering adds the device too, so the lookup below fails just for a known user with a
    // device that is not theirs.
    if (!UserExists(backend, request.user_id()))
        Register(backend, request.user_id(), tokenHash);
    const auto device = backend.Store.Find("SELECT owes_sync FROM devices WHERE user_id = ? AND token_hash = ?",
                                           request.user_id(), tokenHash);
    if (!device)
        throw Refusal::InvalidSecurityToken();
    // Somebody plays as this user again, so they no longer count as left.
    backend.Store.Query("DELETE FROM left_guests WHERE user_id = ?", request.user_id());
    const bool owesSync = device->Number(0) != 0;
    if (owesSync)
        ForgetGuests(backend, request.user_id(), tokenHash);
    return owesSync;
}

void EndStreams(Backend& backend, std::uint64_t userId) {
    const Ending ending = Refusal::SessionLost().GetEnding();
    backend.Topics.End(userId, ending);
    backend.Duels.End(userId, ending);
}

/// A user has one session: it ends the one before, also on another device.
std::uint64_t OpenSession(Backend& backend, std::uint64_t userId, const std::string& tokenHash) {
    const std::uint64_t id = RandomId();
    backend.Store.Query("REPLACE INTO sessions VALUES (?, ?, ?)", userId, id, tokenHash);
    EndStreams(backend, userId);
    return id;
}

std::string GameData(Backend& backend, std::uint64_t userId) {
    const auto game = backend.Content.GameDocument();
    const Json& config = game->at("config");
    const std::string document = LoadDocument(backend, userId);
    const Json own{{"messages", InboxOf(backend, userId, config, LevelIn(ReadDocument(backend, userId)))},
                   {"tournaments", AnnounceTournament(backend, config)}};
    // The object is put together as text. The dump of own loses its opening brace, and its members
    // and closing brace complete the whole: {"config":C,"user":U, is followed by
    // "messages":[],"tournaments":[]}. A player without a document gets the default one from the
    // game's content.
    return R"({"config":)" + backend.Content.ConfigText() + R"(,"user":)" +
           (document.empty() ? game->at("user").dump() : document) + "," + own.dump().substr(1);
}

User::Login::Response Login(Backend& backend, const Caller&, const User::Login::Request& request) {
    const std::uint64_t userId = request.user_id();
    Require(userId != 0, "The user id is missing.");
    Require(request.security_token().size() <= kLongestToken, "The security token is too long.");
    if (request.security_token().empty())
        throw Refusal::InvalidSecurityToken();
    const std::string tokenHash = Hash(request.security_token());
    // Asked before Admit, which registers an unknown id; afterwards nobody would appear to be new.
    const bool isNew = !UserExists(backend, userId);
    const bool isForced = Admit(backend, request, tokenHash);

    User::Login::Response response;
    PackJson(GameData(backend, userId), *response.mutable_game_data()->mutable_data());
    auto& data = *response.mutable_generic_data();
    *data.mutable_server_ts() = google::protobuf::util::TimeUtil::MicrosecondsToTimestamp(NowInMicroseconds());
    *data.mutable_terms_of_service() = TermsOf(backend, userId);
    data.set_app_data_updated_by(isForced ? User::BACKEND : User::PLAYER);

    if (auto campaign = CampaignFor(backend, userId))
        *data.mutable_cross_promotion() = std::move(*campaign);
    if (isNew)
        AddPush(backend, userId, "external_analytics.send_events",
                R"({"common": {"source": "local_server"}, "events": [{"name": "sign_up"}]})");

    auto& user = *data.mutable_user();
    user.set_user_id(userId);
    user.set_is_ngu(isNew);
    user.set_user_importance(HasPurchased(backend, userId) ? User::FISH : User::PLANKTON);
    // Admit has either registered the user or found them, so there is a row to read.
    user.mutable_registration_ts()->set_seconds(
        backend.Store.Find("SELECT registered FROM users WHERE id = ?", userId)->Number(0));
    ListLinks(backend, userId, *user.mutable_linked_accounts());
    // Comes last: if anything above throws, the earlier session and its streams have not been
    // ended.
    user.set_session_id(OpenSession(backend, userId, tokenHash));
    return response;
}

void Remove(Backend& backend, std::uint64_t userId) {
    // Both copies are taken before the user's row goes, as its deletion cascades to devices. The
    // entries in removed_devices are used up by the next registration with the token, while those
    // in former_devices stay and decide who may take the id again.
    backend.Store.Query("REPLACE INTO removed_devices SELECT token_hash, user_id FROM devices WHERE user_id = ?",
                        userId);
    backend.Store.Query(
        "INSERT OR IGNORE INTO former_devices SELECT user_id, token_hash FROM devices WHERE user_id = ?", userId);
    RemoveLinkedAccounts(backend, userId);
    backend.Store.Query("DELETE FROM users WHERE id = ?", userId);
    EndStreams(backend, userId);
    backend.Duels.EndRequestsTo(userId);
}

/// The guests that the device has left were the same person, and nobody else could delete them.
User::Remove::Response RemoveUser(Backend& backend, const Caller& caller, const User::Remove::Request&) {
    for (const Row& guest : backend.Store.Query(
             "SELECT user_id FROM left_guests JOIN devices USING (user_id) WHERE token_hash = ?", caller.TokenHash))
        Remove(backend, static_cast<std::uint64_t>(guest.Number(0)));
    Remove(backend, caller.UserId);
    backend.Store.EraseTraces();
    return {};
}

} // namespace

void AddUserService(Router& router, Database& store) {
    const auto has = [&](const std::string& table) {
        return store.Find("SELECT 1 FROM sqlite_master WHERE name = ?", table).has_value();
    };
    // Asked before the tables are defined, since left_guests exists from then on. links must be
    // there because the statement that fills left_guests reads it.
    const bool isBeforeLeftGuests = has("links") && !has("left_guests");
    // removed_devices, former_devices and fresh_starts do not refer to users, because their rows
    // have to outlive a deletion.
    store.Define(R"(
        CREATE TABLE IF NOT EXISTS users (id INTEGER PRIMARY KEY, registered INTEGER NOT NULL, document TEXT);
        CREATE TABLE IF NOT EXISTS devices (
            user_id INTEGER REFERENCES users ON DELETE CASCADE, token_hash TEXT, owes_sync INTEGER NOT NULL,
            PRIMARY KEY (user_id, token_hash));
        CREATE TABLE IF NOT EXISTS sessions (
            user_id INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE, id INTEGER, token_hash TEXT);
        CREATE TABLE IF NOT EXISTS removed_devices (token_hash TEXT, user_id INTEGER, PRIMARY KEY (token_hash, user_id));
        CREATE TABLE IF NOT EXISTS former_devices (user_id INTEGER, token_hash TEXT, PRIMARY KEY (user_id, token_hash));
        CREATE TABLE IF NOT EXISTS fresh_starts (token_hash TEXT PRIMARY KEY);
        CREATE TABLE IF NOT EXISTS left_guests (user_id INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE))");
    // A later row with the same token shows that the device has moved on: with row 1 for user 7
    // and row 4 for user 9, an unlinked user 7 is noted and user 9 is not.
    if (isBeforeLeftGuests) // those whose only device has gone on to another user
        store.Define(R"(
            INSERT INTO left_guests SELECT user_id FROM devices AS own WHERE user_id NOT IN (SELECT user_id FROM links)
            AND NOT EXISTS (SELECT 1 FROM devices WHERE user_id = own.user_id AND token_hash != own.token_hash)
            AND EXISTS (SELECT 1 FROM devices WHERE token_hash = own.token_hash AND rowid > own.rowid))");
    router.Add("/br.rpc.cindral.UserService/Login", Login, Access::Anybody);
    router.Add("/br.rpc.cindral.UserService/RemoveUser", RemoveUser);
}

bool UserExists(Backend& backend, std::uint64_t userId) {
    return backend.Store.Find("SELECT 1 FROM users WHERE id = ?", userId).has_value();
}

bool HasLeft(Backend& backend, std::uint64_t userId) {
    return backend.Store.Find("SELECT 1 FROM left_guests WHERE user_id = ?", userId).has_value();
}

// An id that was registered again is still in former_devices, so both conditions are needed.
bool WasRemoved(Backend& backend, std::uint64_t userId) {
    return !UserExists(backend, userId) &&
           backend.Store.Find("SELECT 1 FROM former_devices WHERE user_id = ?", userId).has_value();
}

void MoveDevice(Backend& backend, const std::string& tokenHash, std::uint64_t userId) {
    // The 1 makes the device owe a sync, even where it already had this user and owed nothing.
    backend.Store.Query("REPLACE INTO devices VALUES (?, ?, 1)", userId, tokenHash);
    // Only a session that was told so can pay the debt.
    backend.Store.Query("DELETE FROM sessions WHERE user_id = ? AND token_hash = ?", userId, tokenHash);
}

// The entry waits for the token's next registration, and goes when SaveDocument clears a debt of
// that token.
void StartAfresh(Backend& backend, const std::string& tokenHash) {
    backend.Store.Query("REPLACE INTO fresh_starts VALUES (?)", tokenHash);
}

std::string LoadDocument(Backend& backend, std::uint64_t userId) {
    const auto user = backend.Store.Find("SELECT document FROM users WHERE id = ?", userId);
    return user ? user->Text(0) : "";
}

nlohmann::json ReadDocument(Backend& backend, std::uint64_t userId) {
    const std::string text = LoadDocument(backend, userId);
    return nlohmann::json::parse(text.empty() ? "{}" : text);
}

void SaveDocument(Backend& backend, const Caller& caller, const std::string& document) {
    backend.Store.Query("UPDATE users SET document = ? WHERE id = ?", document, caller.UserId);
    // RETURNING yields a row just where there was a debt, so saves from a device that owes nothing
    // leave fresh_starts alone.
    if (backend.Store.Find("UPDATE devices SET owes_sync = 0 WHERE user_id = ? AND token_hash = ? AND owes_sync "
                           "RETURNING 1",
                           caller.UserId, caller.TokenHash))
        backend.Store.Query("DELETE FROM fresh_starts WHERE token_hash = ?", caller.TokenHash);
}

// A missing key and a value that is no integer, such as 2.5 or "3", both give 0.
std::int64_t NumberAt(const nlohmann::json& object, const char* key) {
    const auto found = object.find(key);
    return found != object.end() && found->is_number_integer() ? found->get<std::int64_t>() : 0;
}

// The highest level among the languages, and at least 1: levels 4 and 9 give 9, and an empty
// document gives 1.
std::int64_t LevelIn(const nlohmann::json& document) {
    std::int64_t level = 1;
    if (const auto languages = document.find("language_progression"); languages != document.end())
        for (const nlohmann::json& language : *languages)
            level = std::max(level, NumberAt(language, "level"));
    return level;
}

} // namespace Server
