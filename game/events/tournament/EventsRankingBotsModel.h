#pragma once

// The animals of the moor that play along in tournaments. Their scores grow toward targets as time goes by, and those
// behind the player are drawn to them.

#include "game/model/Sections.h"
#include "game/social/rankings/RankingData.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"

namespace Brindle::Login {
class IUserService;
}

namespace Lexmoor {

/// The table "tournament_bots".
class EventsRankingBotsConfig : public Object, public IConfigSection {
public:
    struct Opponent {
        std::string Name;
        std::string Avatar;
    };

    bool Enabled = false;
    /// How much of its distance to the player a bot behind them makes up.
    float Rubberband = 0;
    /// How far a step may lie beside its mark, as a share.
    float Deviation = 0;
    std::vector<Opponent> Opponents;
    /// A row for each bot, with its last score for each importance of the player: "score_whale".
    AttrList Progression;

    void Parse(const AttrDic& config) override;
};

class EventsRankingBotsModel : public Object, public IPlayerSection, public Dependency::IInjectable {
public:
    /// The next bots are others, and begin at 0.
    void ResetEventData();
    /// Of the tournament that they play in, in server seconds.
    void SetTime(std::int64_t start, std::int64_t end);
    /// Each call is a step. None has the name of somebody in the ranking, as far as there are names.
    std::vector<RankingUserData> GetCurrentBots(std::int64_t playerPoints, const RankingData& ranking);

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    struct Bot {
        std::string Name;
        int CurrentScore = 0;
        int TargetScore = 0;
    };

    void GenerateBots(const RankingData& ranking);
    void UpdateBots(std::int64_t playerPoints);
    /// Of the tournament's time, up to 1.
    float TimeShare() const;
    std::string ScoreKey() const;

    EventsRankingBotsConfig* _config = nullptr;
    Login::IUserService* _users = nullptr;

    std::vector<Bot> _bots;
    std::int64_t _startTime = 0;
    std::int64_t _endTime = 0;
};

} // namespace Lexmoor
