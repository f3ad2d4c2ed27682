#pragma once

#include "game/social/rankings/RankingData.h"

namespace lexmoor::rpc {
class Tournament_RankingResponse;
}

namespace Lexmoor {

/// A tournament's ranking, as the server has it, or as the player sees it: among the moor's animals.
struct EventsRankingData : RankingData {
    /// Empty in rankings that an older version has stored.
    std::string TournamentId;

    /// Whether the ranking has the player's row.
    bool IsValid() const { return PlayerRow() != nullptr; }
    const RankingUserData* PlayerRow() const;
    std::int64_t PlayerPoints() const { return IsValid() ? PlayerRow()->Points : 0; }

    /// By points; of equals the real players come first.
    EventsRankingData With(const std::vector<RankingUserData>& opponents) const;

    static EventsRankingData Create(const lexmoor::rpc::Tournament_RankingResponse& response);
    AttrDic Serialize() const;
    /// Not valid when there is none.
    static EventsRankingData Deserialize(const AttrDic& data);
    /// From the days when the rows stood in a dictionary, in their order.
    static EventsRankingData DeserializeDeprecated(const AttrDic& data);
};

} // namespace Lexmoor
