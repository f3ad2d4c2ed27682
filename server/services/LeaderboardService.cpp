/*
 * Ranks the players by points and answers with the top of the list and the caller's own rank.
 * Equal points are ordered by user id, so the order is the same in each call.
 */
#include "server/services/Services.h"

#include "Lexmoor/Rpc/leaderboard_service.pb.h"

namespace Server {
namespace {

using lexmoor::rpc::Leaderboard;

constexpr int kLongestList = 1000;

/// Entries count from 0, the caller's own rank from 1.
Leaderboard::LocalResponse Local(Backend& backend, const Caller& caller, const Leaderboard::LocalRequest& request) {
    // Comes before the query, which ranks only those with a row in players.
    EnsureRecord(backend, caller.UserId);
    Leaderboard::LocalResponse response;
    int position = 0;
    for (const Row& row : backend.Store.Query("SELECT user_id FROM players ORDER BY points DESC, user_id")) {
        // The walk goes on beyond the limit, since the caller may stand further down. Whoever
        // leads has entry position 0 and rank 1.
        if (position < std::min(request.limit(), kLongestList)) {
            Leaderboard::Player& entry = *response.add_players();
            *entry.mutable_social_player() = PublicRecord(backend, row.Number(0));
            entry.set_position(position);
        }
        ++position;
        if (row.Number(0) == caller.UserId)
            response.set_position(position);
    }
    return response;
}

} // namespace

void AddLeaderboardService(Router& router, Database&) { router.Add("/lexmoor.rpc.LeaderboardService/Local", Local); }

} // namespace Server
