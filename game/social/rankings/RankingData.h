#pragma once

// Ranked players: of the server, of the friends and, stored in the player document, of tournaments.

#include "game/contracts/social/SocialData.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Object.h"
#include "engine/base/Task.h"
#include "engine/scene/Component.h"

namespace Brindle::GRPC {
class IGRPCRequestContext;
}
namespace lexmoor::rpc {
class Leaderboard_LocalResponse;
}

namespace Lexmoor {

class ConfigModel;
struct LeaderboardServiceClient;

enum class RankingType { Local, Friends, Empty };
ENUM_NAMES(RankingType, Local, Friends, Empty)

struct RankingUserData {
    SocialData Player;
    /// From 1; less is no position.
    int Position = 0;
    std::int64_t Points = 0;

    bool IsValidPosition() const { return Position > 0; }
    bool IsTopPosition() const { return IsValidPosition() && Position < 4; }

    // Name, avatar, picture, position and points: all that a stored ranking needs.
    AttrDic Serialize() const;
    static RankingUserData Deserialize(const AttrDic& data);
};

struct RankingData {
    /// In the order in which they are shown.
    std::vector<RankingUserData> Players;
    /// The row with this position is the player's.
    int PlayerPosition = 0;

    static RankingData Create(const lexmoor::rpc::Leaderboard_LocalResponse& response);
    /// The player among friends; of equals the friends come first.
    static RankingData OfFriends(std::vector<SocialData> friends, const SocialData& player);
};

/// Asks the server, tells analytics, and tells the player what went wrong while the asking screen is in front. An
/// `asker` is none where the player hasn't asked.
class RankingsDataLoader : public Object, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    void Load(RankingType type, const Component* asker, Callback<const RankingData&> onLoaded, Callback<> onFailed) {
        Ask(type, asker, std::move(onLoaded), std::move(onFailed)).Forget();
    }
    /// For a ranking that isn't loaded, since the player is offline. `Load` does it by itself.
    static void TrackOpen(RankingType type);

private:
    Task<> Ask(RankingType type, Ref<const Component> asker, Callback<const RankingData&> onLoaded,
               Callback<> onFailed);
    void ShowError();

    ConfigModel* _config = nullptr;
    GRPC::IGRPCRequestContext* _requestContext = nullptr;
    LeaderboardServiceClient* _client = nullptr;
    bool _showingErrorPopup = false;
};

} // namespace Lexmoor
