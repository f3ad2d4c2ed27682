/*
 * Binds the social, inbox, tournament, leaderboard and CPAFlag clients into the container it is
 * given. The config, dictionary and multiplayer clients, also declared in Clients.h, are not bound
 * here.
 */
#include "game/services/GameSocialInstaller.h"

#include "game/services/Clients.h"

#include "framework/backend/grpc/BindGrpcClient.h"

namespace Lexmoor {

void GameSocialInstaller::InstallBindings(Brindle::Dependency::IBindingContainer& container) {
    using Brindle::GRPC::BindUncompressedGrpcClient;
    BindUncompressedGrpcClient<SocialServiceClient>(container);
    BindUncompressedGrpcClient<InboxServiceClient>(container);
    BindUncompressedGrpcClient<TournamentServiceClient>(container);
    BindUncompressedGrpcClient<LeaderboardServiceClient>(container);
    BindUncompressedGrpcClient<CPAFlagServiceClient>(container);
}

} // namespace Lexmoor
