#pragma once

// The game's own services; their schemas lie in proto/Lexmoor/Rpc. Each is bound with `BindUncompressedGrpcClient`,
// and refuses every call in an offline session. ServiceClient.h shows a call.

#include "framework/backend/grpc/ServiceClient.h"

namespace lexmoor::rpc {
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

struct ConfigServiceClient : Brindle::GRPC::ServiceClient {
    explicit ConfigServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "lexmoor.rpc.ConfigService";

    Unary<lexmoor::rpc::Config_Partial_Request, lexmoor::rpc::Config_Partial_Response> GetPartialAsync{this,
                                                                                                       "GetPartial"};
};

struct DictionaryServiceClient : Brindle::GRPC::ServiceClient {
    explicit DictionaryServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "lexmoor.rpc.DictionaryService";

    Unary<lexmoor::rpc::Dictionary_Request, lexmoor::rpc::Dictionary_Response> DefineWordsAsync{this, "DefineWords"};
};

struct CPAFlagServiceClient : Brindle::GRPC::ServiceClient {
    explicit CPAFlagServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "lexmoor.rpc.CPAFlagService";

    Unary<lexmoor::rpc::CPAFlag_CPAFlagRequest, lexmoor::rpc::CPAFlag_CPAFlagResponse> EventAsync{this, "Event"};
};

struct SocialServiceClient : Brindle::GRPC::ServiceClient {
    explicit SocialServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "lexmoor.rpc.SocialService";

    Unary<lexmoor::rpc::Social_SavePlayerRequest, Empty> SavePlayerAsync{this, "SavePlayer"};
    Unary<lexmoor::rpc::Social_UsersStatusRequest, lexmoor::rpc::Social_UsersStatusResponse> UsersStatusAsync{
        this, "UsersStatus"};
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

    Unary<lexmoor::rpc::Tournament_IsPlayerRegisteredRequest, lexmoor::rpc::Tournament_IsPlayerRegisteredResponse>
        IsPlayerRegisteredAsync{this, "IsPlayerRegistered"};
    Unary<lexmoor::rpc::Tournament_RankingRequest, lexmoor::rpc::Tournament_RankingResponse> RankingAsync{this,
                                                                                                          "Ranking"};
    Unary<lexmoor::rpc::Tournament_UpdateScoreRequest, Empty> UpdateScoreAsync{this, "UpdateScore"};
};

struct LeaderboardServiceClient : Brindle::GRPC::ServiceClient {
    explicit LeaderboardServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "lexmoor.rpc.LeaderboardService";

    Unary<lexmoor::rpc::Leaderboard_LocalRequest, lexmoor::rpc::Leaderboard_LocalResponse> LocalAsync{this, "Local"};
};

} // namespace Lexmoor
