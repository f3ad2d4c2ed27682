/*
 * Holds a tournament ranking and converts it from the server's response and to and from saved
 * data. Rows carry their own positions, and the player is known by position alone, so whatever
 * renumbers rows must renumber PlayerPosition with them, as With does when it merges in opponents.
 */
#include "game/events/tournament/EventsRankingData.h"

#include "game/model/utils/Documents.h"

#include "framework/core/attributes/AttrList.h"

#include "Lexmoor/Rpc/tournament_service.pb.h"

#include <numeric>

namespace Lexmoor {

// A position of 0 or less means that the player has no place, whatever the rows hold. The pointer
// leads into Players and is valid until that vector changes.
const RankingUserData* EventsRankingData::PlayerRow() const {
    const auto row = std::ranges::find(Players, PlayerPosition, &RankingUserData::Position);
    return PlayerPosition > 0 && row != Players.end() ? &*row : nullptr;
}

EventsRankingData EventsRankingData::With(const std::vector<RankingUserData>& opponents) const {
    std::vector<const RankingUserData*> rows;
    for (const auto* part : {&Players, &opponents})
        for (const RankingUserData& row : *part)
            rows.push_back(&row);
    std::vector<size_t> order(rows.size());
    std::iota(order.begin(), order.end(), 0);
    // The index breaks ties, so equal points keep their order and players stay ahead of opponents.
    // Players with 50 and 30 and an opponent with 50 come out as player, opponent, player; someone
    // formerly second is now third.
    std::ranges::sort(order, {}, [&rows](size_t i) { return std::pair(-rows[i]->Points, i); });

    EventsRankingData all{{}, TournamentId};
    for (const size_t i : order) {
        all.Players.push_back(*rows[i]);
        all.Players.back().Position = static_cast<int>(all.Players.size());
        // Compared by address, as an opponent may carry the same old position as the player.
        if (rows[i] == PlayerRow())
            all.PlayerPosition = all.Players.back().Position;
    }
    return all;
}

EventsRankingData EventsRankingData::Create(const lexmoor::rpc::Tournament_RankingResponse& response) {
    EventsRankingData ranking;
    ranking.PlayerPosition = response.position();
    ranking.TournamentId = response.tournament_data().id();
    for (const auto& entry : response.players())
        ranking.Players.push_back(
            {.Player = ReadSocialPlayer(entry.social_player()), .Position = entry.position(), .Points = entry.score()});
    return ranking;
}

AttrDic EventsRankingData::Serialize() const {
    AttrList rows;
    for (const RankingUserData& row : Players)
        rows.Add(row.Serialize());
    AttrDic data;
    data.Set("ranking", rows);
    data.Set("user", Documents::Wrap("position", AttrValue(PlayerPosition)));
    data.SetValue("tournament_id", TournamentId);
    return data;
}

// Reads the keys that Serialize writes, so the two have to change together.
EventsRankingData EventsRankingData::Deserialize(const AttrDic& data) {
    EventsRankingData ranking;
    ranking.PlayerPosition = data["user"].AsDic().GetValue("position").ToInt();
    ranking.TournamentId = data.GetValue("tournament_id").ToString();
    for (const Attr& row : data["ranking"].AsList())
        ranking.Players.push_back(RankingUserData::Deserialize(row.AsDic()));
    return ranking;
}

// Here the ranking is a dictionary: its keys are ignored, and positions count up from 1 in the
// order of iteration. The tournament id stays unset.
EventsRankingData EventsRankingData::DeserializeDeprecated(const AttrDic& data) {
    EventsRankingData ranking;
    ranking.PlayerPosition = data["user"].AsDic().GetValue("position").ToInt();
    for (const auto& [key, row] : data["ranking"].AsDic()) {
        ranking.Players.push_back(RankingUserData::Deserialize(row.AsDic()));
        ranking.Players.back().Position = static_cast<int>(ranking.Players.size());
    }
    return ranking;
}

} // namespace Lexmoor
