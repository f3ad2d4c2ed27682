// This server runs no tournaments: nobody is registered, and no score counts.

#include "server/services/Services.h"

#include "Lexmoor/Rpc/tournament_service.pb.h"

namespace Server {
namespace {

using lexmoor::rpc::Tournament;

Tournament::IsPlayerRegisteredResponse IsPlayerRegistered(Backend&, const Caller&,
                                                          const Tournament::IsPlayerRegisteredRequest&) {
    return {};
}

Tournament::RankingResponse Ranking(Backend&, const Caller&, const Tournament::RankingRequest&) { return {}; }

google::protobuf::Empty UpdateScore(Backend&, const Caller&, const Tournament::UpdateScoreRequest&) {
    throw Refusal::BadRequest("There is no such tournament.");
}

} // namespace

void AddTournamentService(Router& router, Database&) {
    router.Add("/lexmoor.rpc.TournamentService/IsPlayerRegistered", IsPlayerRegistered);
    router.Add("/lexmoor.rpc.TournamentService/Ranking", Ranking);
    router.Add("/lexmoor.rpc.TournamentService/UpdateScore", UpdateScore);
}

} // namespace Server
