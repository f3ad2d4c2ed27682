/*
 * Declares a typed client for each of the game's gRPC services. A client passes its service name
 * to the ServiceClient base and holds its remote methods as members, typed by request and response
 * and carrying the method's name. A call therefore starts at such a member and goes through its
 * client to the CallInvoker. The names are strings that the compiler can't check: in gRPC, service
 * and method name together address a call, so both must match the schema to the letter.
 */
#pragma once

// The game's own services; their schemas lie in proto/Lexmoor/Rpc. Each is bound with `BindUncompressedGrpcClient`,
// and refuses every call in an offline session. ServiceClient.h shows a call.

#include "framework/backend/grpc/ServiceClient.h"

namespace lexmoor::rpc {
// The message types are only declared, so that including this header doesn't pull in their
// definitions. Code that builds a request or reads a response has to include the full type itself.
class CPAFlag_CPAFlagRequest;
class CPAFlag_CPAFlagResponse;
class Config_Partial_Request;
class Config_Partial_Response;
class Dictionary_Request;
class Dictionary_Response;
class Inbox_Messages_Request;
class Inbox_Messages_Response;
class Leaderboard_LocalRequest;
class Leaderboard_LocalResponse;
class MultiPlayer_Competitive_JoinRequest;
class MultiPlayer_Competitive_LeaveRequest;
class MultiPlayer_Friendly_AcceptMatchRequest;
class MultiPlayer_Friendly_BusyMatchRequest;
class MultiPlayer_Friendly_CancelMatchRequest;
class MultiPlayer_Friendly_DeclineMatchRequest;
class MultiPlayer_Friendly_PendingFriendlyMatchesRequest;
class MultiPlayer_Friendly_PendingFriendlyMatchesResponse;
class MultiPlayer_Friendly_RequestMatchRequest;
class MultiPlayer_Friendly_RequestMatchResponse;
class MultiPlayer_Match_LeaveRequest;
class MultiPlayer_Match_ResolveWordRequest;
// An item of the Notifications stream, so one request can bring many of these.
class MultiPlayer_Notification;
class MultiPlayer_Notification_NotificationRequest;
class Social_BlockUserRequest;
class Social_BlockedUsersRequest;
class Social_BlockedUsersResponse;
class Social_SavePlayerRequest;
class Social_UnblockUserRequest;
class Social_UsersStatusRequest;
class Social_UsersStatusResponse;
class Tournament_IsPlayerRegisteredRequest;
class Tournament_IsPlayerRegisteredResponse;
class Tournament_RankingRequest;
class Tournament_RankingResponse;
class Tournament_UpdateScoreRequest;
} // namespace lexmoor::rpc

namespace Lexmoor {

// A base is constructed before the members, so ServiceClient already has the invoker and the name
// when the calls are tied to `this`. The other clients rely on the same order.
struct ConfigServiceClient : Brindle::GRPC::ServiceClient {
    explicit ConfigServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    // Static and constexpr, so it can be handed to the base before the client's own members exist.
    static constexpr const char* ServiceName = "lexmoor.rpc.ConfigService";

    // Unary is gRPC's word for one request that gets one response.
    Unary<lexmoor::rpc::Config_Partial_Request, lexmoor::rpc::Config_Partial_Response> GetPartialAsync{this,
                                                                                                       "GetPartial"};
};

struct DictionaryServiceClient : Brindle::GRPC::ServiceClient {
    explicit DictionaryServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "lexmoor.rpc.DictionaryService";

    // Members add "Async" to the remote name. The member may be renamed freely, the string may
    // not, as it has to stay the name in the schema.
    Unary<lexmoor::rpc::Dictionary_Request, lexmoor::rpc::Dictionary_Response> DefineWordsAsync{this, "DefineWords"};
};

struct CPAFlagServiceClient : Brindle::GRPC::ServiceClient {
    explicit CPAFlagServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "lexmoor.rpc.CPAFlagService";

    // The remote name is just "Event", without the service's prefix, because the service name is
    // passed on separately.
    Unary<lexmoor::rpc::CPAFlag_CPAFlagRequest, lexmoor::rpc::CPAFlag_CPAFlagResponse> EventAsync{this, "Event"};
};

struct SocialServiceClient : Brindle::GRPC::ServiceClient {
    explicit SocialServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "lexmoor.rpc.SocialService";

    // An `Empty` response carries no data: that the call ended without an error is all the caller
    // learns.
    Unary<lexmoor::rpc::Social_SavePlayerRequest, Empty> SavePlayerAsync{this, "SavePlayer"};
    Unary<lexmoor::rpc::Social_UsersStatusRequest, lexmoor::rpc::Social_UsersStatusResponse> UsersStatusAsync{
        this, "UsersStatus"};
    // Neither blocking nor unblocking returns the new list; a caller that needs it has to ask with
    // BlockedUsersAsync.
    Unary<lexmoor::rpc::Social_BlockUserRequest, Empty> BlockUserAsync{this, "BlockUser"};
    Unary<lexmoor::rpc::Social_UnblockUserRequest, Empty> UnblockUserAsync{this, "UnblockUser"};
    Unary<lexmoor::rpc::Social_BlockedUsersRequest, lexmoor::rpc::Social_BlockedUsersResponse> BlockedUsersAsync{
        this, "BlockedUsers"};
};

struct InboxServiceClient : Brindle::GRPC::ServiceClient {
    explicit InboxServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "lexmoor.rpc.InboxService";

    Unary<lexmoor::rpc::Inbox_Messages_Request, lexmoor::rpc::Inbox_Messages_Response> GetMessagesAsync{this,
                                                                                                        "GetMessages"};
};

struct TournamentServiceClient : Brindle::GRPC::ServiceClient {
    explicit TournamentServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "lexmoor.rpc.TournamentService";

    // Asking about the registration is a call of its own; the other two calls don't have to be
    // used for it.
    Unary<lexmoor::rpc::Tournament_IsPlayerRegisteredRequest, lexmoor::rpc::Tournament_IsPlayerRegisteredResponse>
        IsPlayerRegisteredAsync{this, "IsPlayerRegistered"};
    Unary<lexmoor::rpc::Tournament_RankingRequest, lexmoor::rpc::Tournament_RankingResponse> RankingAsync{this,
                                                                                                          "Ranking"};
    // Answers with `Empty`, so a ranking that reflects the new score has to be fetched with
    // RankingAsync.
    Unary<lexmoor::rpc::Tournament_UpdateScoreRequest, Empty> UpdateScoreAsync{this, "UpdateScore"};
};

// All unary calls here but RequestFriendlyMatchAsync and PendingFriendlyMatchesAsync answer with
// `Empty`. They tell whether the call went through and nothing more, so anything further has to
// come another way, such as the Notifications stream.
struct MultiPlayerServiceClient : Brindle::GRPC::ServiceClient {
    explicit MultiPlayerServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "lexmoor.rpc.MultiPlayerService";

    Unary<lexmoor::rpc::MultiPlayer_Competitive_JoinRequest, Empty> JoinCompetitiveAsync{this, "JoinCompetitive"};
    Unary<lexmoor::rpc::MultiPlayer_Competitive_LeaveRequest, Empty> LeaveCompetitiveAsync{this, "LeaveCompetitive"};
    Unary<lexmoor::rpc::MultiPlayer_Friendly_RequestMatchRequest,
          lexmoor::rpc::MultiPlayer_Friendly_RequestMatchResponse>
        RequestFriendlyMatchAsync{this, "RequestFriendlyMatch"};
    Unary<lexmoor::rpc::MultiPlayer_Friendly_AcceptMatchRequest, Empty> AcceptFriendlyMatchAsync{this,
                                                                                                 "AcceptFriendlyMatch"};
    Unary<lexmoor::rpc::MultiPlayer_Friendly_DeclineMatchRequest, Empty> DeclineFriendlyMatchAsync{
        this, "DeclineFriendlyMatch"};
    Unary<lexmoor::rpc::MultiPlayer_Friendly_CancelMatchRequest, Empty> CancelFriendlyMatchAsync{this,
                                                                                                 "CancelFriendlyMatch"};
    Unary<lexmoor::rpc::MultiPlayer_Friendly_BusyMatchRequest, Empty> BusyFriendlyMatchAsync{this, "BusyFriendlyMatch"};
    Unary<lexmoor::rpc::MultiPlayer_Friendly_PendingFriendlyMatchesRequest,
          lexmoor::rpc::MultiPlayer_Friendly_PendingFriendlyMatchesResponse>
        PendingFriendlyMatchesAsync{this, "PendingFriendlyMatches"};
    Unary<lexmoor::rpc::MultiPlayer_Match_LeaveRequest, Empty> LeaveMatchAsync{this, "LeaveMatch"};
    // The response holds no verdict on the word, only that the call succeeded.
    Unary<lexmoor::rpc::MultiPlayer_Match_ResolveWordRequest, Empty> ResolveWordAsync{this, "ResolveWord"};
    // The only streaming call in these clients. A single request opens it, and the server may then
    // send any number of messages until the stream ends or fails, so the caller has to keep
    // reading rather than wait for one answer.
    ServerStreaming<lexmoor::rpc::MultiPlayer_Notification_NotificationRequest, lexmoor::rpc::MultiPlayer_Notification>
        Notifications{this, "Notifications"};
};

struct LeaderboardServiceClient : Brindle::GRPC::ServiceClient {
    explicit LeaderboardServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "lexmoor.rpc.LeaderboardService";

    Unary<lexmoor::rpc::Leaderboard_LocalRequest, lexmoor::rpc::Leaderboard_LocalResponse> LocalAsync{this, "Local"};
};

} // namespace Lexmoor
