#include "server/services/Services.h"

#include "Lexmoor/Rpc/multiplayer_service.pb.h"

namespace Server {
namespace {

using google::protobuf::Empty;
using lexmoor::rpc::MultiPlayer;
using Competitive = MultiPlayer::Competitive;
using Friendly = MultiPlayer::Friendly;

void Notifications(Backend& backend, const Caller& caller, const MultiPlayer::Notification::NotificationRequest&) {
    backend.Duels.Listen(caller.UserId, caller.Stream);
}

Empty JoinCompetitive(Backend& backend, const Caller& caller, const Competitive::JoinRequest& request) {
    backend.Duels.Search(caller.UserId, request.table());
    return {};
}

Empty LeaveCompetitive(Backend& backend, const Caller& caller, const Competitive::LeaveRequest&) {
    backend.Duels.StopSearching(caller.UserId);
    return {};
}

Friendly::RequestMatchResponse RequestFriendlyMatch(Backend& backend, const Caller& caller,
                                                    const Friendly::RequestMatchRequest& request) {
    Friendly::RequestMatchResponse response;
    response.set_request_id(backend.Duels.Challenge(caller.UserId, request.opponent_id(), request.language()));
    response.set_opponent_id(request.opponent_id());
    return response;
}

Friendly::PendingFriendlyMatchesResponse PendingFriendlyMatches(Backend& backend, const Caller& caller,
                                                                const Friendly::PendingFriendlyMatchesRequest&) {
    Friendly::PendingFriendlyMatchesResponse response;
    for (const Duels::Request& pending : backend.Duels.RequestsTo(caller.UserId)) {
        auto& received = *response.add_pending_matches();
        received.set_request_id(pending.Id);
        *received.mutable_opponent() = PublicRecord(backend, pending.Sender);
    }
    return response;
}

/// Answers to a challenge name no user: the duels know whose they are.
template <class Request, void (Duels::*Answer)(Duels::UserId, const std::string&)>
Empty AnswerRequest(Backend& backend, const Caller& caller, const Request& request) {
    (backend.Duels.*Answer)(caller.UserId, request.request_id());
    return {};
}

Empty ResolveWord(Backend& backend, const Caller& caller, const MultiPlayer::Match::ResolveWordRequest& request) {
    backend.Duels.ClaimWord(caller.UserId, request.match_id(), request.word(), request.extra_points());
    return {};
}

Empty LeaveMatch(Backend& backend, const Caller& caller, const MultiPlayer::Match::LeaveRequest& request) {
    backend.Duels.LeaveMatch(caller.UserId, request.match_id());
    return {};
}

} // namespace

void AddMultiPlayerService(Router& router, Database&) {
    const std::string service = "/lexmoor.rpc.MultiPlayerService/";
    router.Add(service + "Notifications", Notifications);
    router.Add(service + "JoinCompetitive", JoinCompetitive);
    router.Add(service + "LeaveCompetitive", LeaveCompetitive);
    router.Add(service + "RequestFriendlyMatch", RequestFriendlyMatch);
    router.Add(service + "PendingFriendlyMatches", PendingFriendlyMatches);
    router.Add(service + "AcceptFriendlyMatch", AnswerRequest<Friendly::AcceptMatchRequest, &Duels::Accept>);
    router.Add(service + "DeclineFriendlyMatch", AnswerRequest<Friendly::DeclineMatchRequest, &Duels::Decline>);
    router.Add(service + "BusyFriendlyMatch", AnswerRequest<Friendly::BusyMatchRequest, &Duels::AnswerBusy>);
    router.Add(service + "CancelFriendlyMatch", AnswerRequest<Friendly::CancelMatchRequest, &Duels::Withdraw>);
    router.Add(service + "ResolveWord", ResolveWord);
    router.Add(service + "LeaveMatch", LeaveMatch);
}

} // namespace Server
