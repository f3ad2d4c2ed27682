#include "server/services/Accounts.h"
#include "server/services/Services.h"

#include "Lexmoor/Rpc/social_service.pb.h"

namespace Server {
namespace {

using google::protobuf::Empty;
using lexmoor::rpc::Social;

constexpr size_t kLargestRecord = 8 << 10;
constexpr int kMostUsers = 5000;

Empty SavePlayer(Backend& backend, const Caller& caller, const Social::SavePlayerRequest& request) {
    const Social::Player& player = request.player();
    if (player.id() != caller.UserId)
        throw Refusal::SessionLost();
    Require(player.ByteSizeLong() <= kLargestRecord, "The player's record is too large.");
    backend.Store.Query("REPLACE INTO players VALUES (?, ?, ?)", caller.UserId, player.points(),
                        Blob{player.SerializeAsString()});
    return {};
}

Social::UsersStatusResponse UsersStatus(Backend& backend, const Caller&, const Social::UsersStatusRequest& request) {
    Require(request.users_size() <= kMostUsers, "Too many users.");
    Social::UsersStatusResponse response;
    for (const std::uint64_t userId : request.users())
        if (UserExists(backend, userId))
            (*response.mutable_users_status())[userId] = backend.Topics.IsListening(userId);
    return response;
}

Empty BlockUser(Backend& backend, const Caller& caller, const Social::BlockUserRequest& request) {
    Require(UserExists(backend, request.blocked_user_id()), "There is no such user.");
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

void AddSocialService(Router& router, Database& store) {
    store.Define(R"(
        CREATE TABLE IF NOT EXISTS players (
            user_id INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE, points INTEGER NOT NULL, record BLOB);
        CREATE TABLE IF NOT EXISTS blocks (
            user_id INTEGER REFERENCES users ON DELETE CASCADE, blocked_id INTEGER REFERENCES users ON DELETE CASCADE,
            PRIMARY KEY (user_id, blocked_id)))");
    router.Add("/lexmoor.rpc.SocialService/SavePlayer", SavePlayer);
    router.Add("/lexmoor.rpc.SocialService/UsersStatus", UsersStatus);
    router.Add("/lexmoor.rpc.SocialService/BlockUser", BlockUser);
    router.Add("/lexmoor.rpc.SocialService/UnblockUser", UnblockUser);
    router.Add("/lexmoor.rpc.SocialService/BlockedUsers", BlockedUsers);
}

Social::Player PublicRecord(Backend& backend, std::uint64_t userId) {
    Social::Player player;
    if (const auto row = backend.Store.Find("SELECT record FROM players WHERE user_id = ?", userId))
        player.ParseFromString(row->Text(0));
    player.set_id(userId);
    return player;
}

} // namespace Server
