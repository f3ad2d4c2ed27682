#include "server/services/Accounts.h"
#include "server/services/Services.h"

#include "Lexmoor/Rpc/social_service.pb.h"

#include <nlohmann/json.hpp>

namespace Server {
namespace {

using google::protobuf::Empty;
using lexmoor::rpc::Social;

constexpr size_t kLargestRecord = 8 << 10;
constexpr int kMostUsers = 5000;
constexpr size_t kLongestName = 15; // UTF-16 units, as the game counts

/// As others may see it. Games would fetch whatever address stood in it.
Social::Player Clean(Social::Player player) {
    player.clear_picture_url();
    player.set_name(CutName(player.name()));
    player.set_level(std::max(player.level(), 0));
    player.set_points(std::max<std::int64_t>(player.points(), 0));
    player.set_multiplayer_points(std::max<std::int64_t>(player.multiplayer_points(), 0));
    return player;
}

/// Of a player whose game has only sent their progress so far.
Social::Player RecordFromDocument(Backend& backend, std::uint64_t userId) {
    nlohmann::json document = ReadDocument(backend, userId);
    const auto textAt = [&](const char* key) {
        return document.contains(key) && document[key].is_string() ? document[key].get<std::string>() : "";
    };
    Social::Player player;
    player.set_name(textAt("name"));
    player.set_avatar(textAt("avatar"));
    player.set_level(static_cast<int>(LevelIn(document)));
    player.set_points(NumberAt(document["resources"], "travel_points"));
    player.set_multiplayer_points(NumberAt(document["resources"], "trophies"));
    for (const auto& [language, progress] : document["language_progression"].items())
        (*player.mutable_progression())[language] = static_cast<int>(NumberAt(progress, "level"));
    player = Clean(std::move(player));
    if (player.ByteSizeLong() > kLargestRecord) { // everybody's ranking would carry it
        player.clear_avatar();
        player.clear_progression();
    }
    return player;
}

void StoreRecord(Backend& backend, std::uint64_t userId, const Social::Player& player, bool isOwn) {
    backend.Store.Query("REPLACE INTO players (user_id, points, record, is_own) VALUES (?, ?, ?, ?)", userId,
                        player.points(), Blob{player.SerializeAsString()}, isOwn);
}

Empty SavePlayer(Backend& backend, const Caller& caller, const Social::SavePlayerRequest& request) {
    const Social::Player& player = request.player();
    if (player.id() != caller.UserId)
        throw Refusal::SessionLost();
    Require(player.ByteSizeLong() <= kLargestRecord, "The player's record is too large.");
    StoreRecord(backend, caller.UserId, Clean(player), true);
    return {};
}

Social::UsersStatusResponse UsersStatus(Backend& backend, const Caller& caller,
                                        const Social::UsersStatusRequest& request) {
    Require(request.users_size() <= kMostUsers, "Too many users.");
    Social::UsersStatusResponse response;
    for (const std::uint64_t userId : request.users())
        if (UserExists(backend, userId))
            (*response.mutable_users_status())[userId] =
                backend.Topics.IsListening(userId) && !HasBlocked(backend, userId, caller.UserId);
    return response;
}

Empty BlockUser(Backend& backend, const Caller& caller, const Social::BlockUserRequest& request) {
    if (!UserExists(backend, request.blocked_user_id()))
        return {}; // and nothing to keep away
    backend.Store.Query("INSERT OR IGNORE INTO blocks VALUES (?, ?)", caller.UserId, request.blocked_user_id());
    return {};
}

Empty UnblockUser(Backend& backend, const Caller& caller, const Social::UnblockUserRequest& request) {
    backend.Store.Query("DELETE FROM blocks WHERE user_id = ? AND blocked_id = ?", caller.UserId,
                        request.blocked_user_id());
    return {};
}

Social::BlockedUsersResponse BlockedUsers(Backend& backend, const Caller& caller, const Social::BlockedUsersRequest&) {
    Social::BlockedUsersResponse response;
    for (const Row& row : backend.Store.Query("SELECT blocked_id FROM blocks WHERE user_id = ?", caller.UserId))
        *response.add_blocked_users() = PublicRecord(backend, row.Number(0));
    return response;
}

} // namespace

std::string CutName(const std::string& name) {
    size_t units = 0;
    for (size_t i = 0; i < name.size(); ++i) {
        const auto byte = static_cast<unsigned char>(name[i]);
        if ((byte & 0xC0) == 0x80)
            continue; // goes on with a character
        if ((units += byte >= 0xF0 ? 2 : 1) > kLongestName)
            return name.substr(0, i);
    }
    return name;
}

void AddSocialService(Router& router, Database& store) {
    store.Define(R"(
        CREATE TABLE IF NOT EXISTS players (
            user_id INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE, points INTEGER NOT NULL, record BLOB);
        CREATE TABLE IF NOT EXISTS blocks (
            user_id INTEGER REFERENCES users ON DELETE CASCADE, blocked_id INTEGER REFERENCES users ON DELETE CASCADE,
            PRIMARY KEY (user_id, blocked_id)))");
    store.AddColumn("players", "is_own", "INTEGER"); // the game has sent the record
    router.Add("/lexmoor.rpc.SocialService/SavePlayer", SavePlayer);
    router.Add("/lexmoor.rpc.SocialService/UsersStatus", UsersStatus);
    router.Add("/lexmoor.rpc.SocialService/BlockUser", BlockUser);
    router.Add("/lexmoor.rpc.SocialService/UnblockUser", UnblockUser);
    router.Add("/lexmoor.rpc.SocialService/BlockedUsers", BlockedUsers);
}

void EnsureRecord(Backend& backend, std::uint64_t userId) {
    if (!backend.Store.Find("SELECT 1 FROM players WHERE user_id = ?", userId))
        StoreRecord(backend, userId, RecordFromDocument(backend, userId), false);
}

void RenewRecord(Backend& backend, std::uint64_t userId) {
    if (backend.Store.Find("SELECT 1 FROM players WHERE user_id = ? AND is_own = 0", userId))
        StoreRecord(backend, userId, RecordFromDocument(backend, userId), false);
}

bool HasBlocked(Backend& backend, std::uint64_t userId, std::uint64_t otherId) {
    return backend.Store.Find("SELECT 1 FROM blocks WHERE user_id = ? AND blocked_id = ?", userId, otherId).has_value();
}

Social::Player PublicRecord(Backend& backend, std::uint64_t userId) {
    Social::Player player;
    if (const auto row = backend.Store.Find("SELECT record FROM players WHERE user_id = ?", userId))
        player.ParseFromString(row->Text(0));
    else
        player = RecordFromDocument(backend, userId);
    player.set_id(userId);
    return player;
}

} // namespace Server
