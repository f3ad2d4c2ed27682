#pragma once

// One duel, from the search for an opponent to its end popup.
//
//     auto match = std::make_shared<MatchInfo>();
//     match->PlayWithBot(true);                                  // or `MatchFound`
//     OpenMatchBoard(match);                                     // when the countdown has ended

#include "game/contracts/board/BoardResult.h"
#include "game/contracts/social/SocialData.h"
#include "game/model/Forward.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

namespace Lexmoor {

class BoardSceneController;
class OnlineMatch;
struct MultiplayerGlobals;

/// What a match is worth to the hidden rating.
struct MatchStakes {
    int Gain = 0;
    int Loss = 0;

    /// By both players' trophies.
    static MatchStakes Of(std::int64_t player, std::int64_t opponent, const MultiplayerGlobals& rules);
};

class MatchInfo {
public:
    enum class OpponentType { REAL, BOT, FORCED_BOT };

    MatchInfo();

    /// The server's; empty against a bot.
    std::string MatchId;
    // Of a friendly match; empty in others.
    std::string RequestId;
    std::string RequestPlayerId;

    /// The server's side; none against a bot.
    std::shared_ptr<OnlineMatch> Server;

    /// `None` until it is decided.
    BoardResult Result = BoardResult::None;
    /// What it has given the player.
    int Trophies = 0;
    SocialData PlayerData;
    /// None until somebody is found.
    SocialDataPtr OpponentData;
    OpponentType TypeOfOpponent = OpponentType::REAL;
    /// The name of the levels that it is from; empty for those of the campaign's language.
    std::string Language;
    /// Of the tokens on the board: both players have the same.
    std::int32_t RandomSeed = 0;
    std::shared_ptr<Lexmoor::LevelModel> LevelModel;
    // Of the hidden rating. The loss is taken when the match is set up, and a win or a draw gives it back.
    int MatchMakingPointGain = 0;
    int MatchMakingPointLoss = 0;

    bool IsBot() const { return TypeOfOpponent != OpponentType::REAL; }
    bool IsFriendly() const { return !RequestId.empty(); }
    /// For analytics: 0 for a bot, -1 for one that was wanted.
    std::int64_t OpponentUserId() const;

    /// The server has found somebody. `levelJson` is a row of the duels' levels; when it can't be read this raises an
    /// exception, and changes nothing.
    void MatchFound(const std::string& matchId, std::int32_t seed, SocialData opponent, std::string_view levelJson);
    void PlayWithBot(bool forced);
    /// Whoever was found has left: a bot goes on in that name.
    void ReplaceOpponentWithBot();
    /// The match isn't played, by no fault of the player's.
    void TakeBack();

private:
    void ReadPlayerData();
    void ComputeTrophiesModifications();
};

using MatchInfoPtr = std::shared_ptr<MatchInfo>;

/// Plays the match on a board of its own, over the lobby if that is open. The search's popup closes itself.
void OpenMatchBoard(const MatchInfoPtr& match, Callback<BoardSceneController&> onOpened = {});

} // namespace Lexmoor
