/*
 * Sets up one duel against a found player or a bot and works out its stakes. MatchFound and
 * PlayWithBot both fill in the opponent and the level first and end in
 * ComputeTrophiesModifications, which takes the possible loss from the rating at once. TakeBack
 * returns it when the match isn't played.
 */
#include "game/duels/match/MatchInfo.h"

#include "game/duels/model/PlayerMultiplayerModel.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/utils/Documents.h"

#include "framework/dependency/Service.h"

#include "engine/base/Random.h"

#include <limits>

namespace Lexmoor {

MatchInfo::MatchInfo() { ReadPlayerData(); }

void MatchInfo::ReadPlayerData() {
    if (const SocialData* player = Service<IGameSocialUserManager>().LocalPlayerSocialData())
        PlayerData = *player;
}

std::int64_t MatchInfo::OpponentUserId() const {
    switch (TypeOfOpponent) {
    case OpponentType::REAL:
        return OpponentData ? static_cast<std::int64_t>(ParseUserId(OpponentData->Id).value_or(0)) : 0;
    case OpponentType::BOT:
        return 0;
    case OpponentType::FORCED_BOT:
        break;
    }
    return -1;
}

void MatchInfo::MatchFound(const std::string& matchId, std::int32_t seed, SocialData opponent,
                           std::string_view levelJson) {
    const int number = Service<PlayerModel>().HighestLevelNotCompleted();
    AttrDic row = Documents::FromJson(levelJson).AsDic();
    // Read before the row may be wrapped, for after that its top level need not hold the language.
    const std::string language = row.GetValue("language").ToString();
    if (!row.ContainsKey("data"))
        row = Documents::Wrap("data", row);
    auto level = std::make_shared<Lexmoor::LevelModel>(row, number, number);
    // The last check before members are set: all above works on locals, so an exception leaves the
    // match as it was.
    if (level->Words().empty())
        throw SerializationException("The match's level has no words.");

    ReadPlayerData(); // a challenge may have waited, and the player won trophies meanwhile
    MatchId = matchId;
    Language = language;
    RandomSeed = seed;
    OpponentData = std::make_shared<SocialData>(std::move(opponent));
    LevelModel = std::move(level);
    TypeOfOpponent = OpponentType::REAL;
    ComputeTrophiesModifications();
}

void MatchInfo::PlayWithBot(bool forced) {
    auto& player = Service<PlayerMultiplayerModel>();
    auto& rules = Service<MultiplayerModel>();
    player.IncrementBotId();
    const auto bot = rules.GetOpponentData(player.BotId);
    OpponentData = std::make_shared<SocialData>();
    OpponentData->Name = bot.Name;
    OpponentData->MaxLevel = OpponentData->Level = Service<PlayerModel>().HighestLevelNotCompleted();
    OpponentData->Points = 10;
    // Equal points give a strength of 0.5 in MatchStakes::Of, unless the player has none.
    OpponentData->MultiplayerPoints = PlayerData.MultiplayerPoints;
    OpponentData->AvatarId = bot.Avatar;
    OpponentData->CustomTile = bot.Tile;
    player.SetCurrentGameData();
    LevelModel = rules.Levels().GetLevel(player.LevelId(), 0);
    TypeOfOpponent = forced ? OpponentType::FORCED_BOT : OpponentType::BOT;
    using Limits = std::numeric_limits<std::int32_t>;
    RandomSeed = Random::Shared().Range(Limits::min(), Limits::max());
    if (LevelModel) // a language may have none; then there is no match to lose
        ComputeTrophiesModifications();
}

void MatchInfo::ReplaceOpponentWithBot() {
    // Level, seed, the opponent's data and the stakes stay, so the loss taken at the start isn't
    // taken twice.
    Server = nullptr;
    TypeOfOpponent = OpponentType::BOT;
    Service<PlayerMultiplayerModel>().SetCurrentGameData();
}

void MatchInfo::TakeBack() {
    // The exchange leaves 0 behind, so a second call gives nothing more.
    Service<PlayerMultiplayerModel>().MatchMakingPoints += std::exchange(MatchMakingPointLoss, 0);
}

void MatchInfo::ComputeTrophiesModifications() {
    const auto stakes =
        MatchStakes::Of(PlayerData.MultiplayerPoints, OpponentData->MultiplayerPoints, Service<MultiplayerModel>());
    MatchMakingPointGain = stakes.Gain;
    MatchMakingPointLoss = stakes.Loss;
    // A second call would take another loss and forget the first, so TakeBack has to come between.
    Service<PlayerMultiplayerModel>().MatchMakingPoints -= stakes.Loss;
}

/// Against a stronger opponent there is more to win and less to lose.
MatchStakes MatchStakes::Of(std::int64_t player, std::int64_t opponent, const MultiplayerGlobals& rules) {
    const auto least = static_cast<float>(rules.UsualMinTrophyWin), most = static_cast<float>(rules.UsualMaxTrophyWin);
    float strength = 0; // from 0 to 1; 0.5 among equals
    if (player != 0) {
        // With 1000 against 500 the lead is 0.5 and strength 0.75; against 2000 or more strength
        // is 0. A player at 0 skips the division and counts as the weakest.
        const float lead = static_cast<float>(player - opponent) / static_cast<float>(player);
        strength = lead < -1 ? 0 : (std::min(lead, 1.0f) + 1) * 0.5f;
    }
    // Gain and loss mix the two bounds in opposite ways, and the casts cut fractions off: with
    // least 10, most 30 and strength 0.75 the gain is 15 and the loss 25.
    int gain = static_cast<int>((1 - strength) * most + strength * least);
    std::int64_t loss = static_cast<int>(strength * most + (1 - strength) * least);

    const std::int64_t threshold = rules.HelpWinTrophiesThreshold, limit = rules.TrophyMaxSoftLimit;
    if (player > threshold) {
        const float part =
            static_cast<float>(std::min(player, limit) - threshold) / static_cast<float>(limit - threshold);
        gain = limit == threshold ? 0
                                  : static_cast<int>((1 - part) * static_cast<float>(rules.MinTrophyGain) +
                                                     part * static_cast<float>(gain));
    } else {
        // Up to the threshold the loss shrinks with the player's trophies: 25 at 250 of 1000
        // becomes 6. The check keeps a threshold of 0 out of the division.
        loss = threshold == 0 ? 0 : loss * player / threshold;
    }
    // The cap by the player's trophies comes last and beats the minimum: with 3 trophies and a
    // MinTrophyLoss of 5 the loss is 3.
    return {gain, static_cast<int>(std::min(std::max<std::int64_t>(loss, rules.MinTrophyLoss), player))};
}

} // namespace Lexmoor
