#pragma once

// The player's record in duels, as the document has it under "multiplayer". Trophies themselves are a resource.

#include "game/contracts/board/BoardResult.h"
#include "game/duels/model/MultiplayerModel.h"
#include "game/model/player/PlayerServices.h"

#include "framework/dependency/IInjectable.h"

namespace Lexmoor {

class PlayerMultiplayerModel : public Object,
                               public IPlayerSection,
                               public IMultiplayerLock,
                               public Dependency::IInjectable {
public:
    /// How the bot of the next match plays.
    struct BotPace {
        /// The bot thinks longer about long words, and is paced by the player's own speed.
        bool AllowTimeBoost = false;
        int CurrentLevel = 0;
        // Seconds for a word.
        float MinTimer = 0;
        float MaxTimer = 0;
        int NonPenalizedTrophies = 0;
    };

    // The chest.
    std::int64_t ChestAvailabilityTimestamp = 0;
    int VictoriesAchievedForChest = 0;
    int VictoriesObjectiveForChest = 0;
    /// A win that the chest has yet to count.
    bool HasVictoryToken = false;

    int BotId = 0;
    /// The hidden rating.
    int MatchMakingPoints = 0;
    int DefeatCount = 0;
    int MaxTrophies = 0;
    /// Up to where the milestone bar has come.
    int LastTrophiesShown = 0;
    int GameCount = 0;
    int WinStreak = 0;
    int TrophiesBestWeek = 0;
    BotPace CurrentGame;

    void InjectMembers(Dependency::Injector& injector) override;

    bool IsMultiplayerUnlocked() const override;

    /// The next level, from 1.
    int LevelId();
    void IncrementLevel();
    void IncrementBotId();
    /// Prepares the next bot.
    void SetCurrentGameData();

    /// Also of a match that the player has left.
    void AddResult(BoardResult result);
    void GiveTrophies(int trophiesToGive, const IBoardTrackingInfoHelper* board);
    /// 0 once the week is over.
    int TrophiesCurrentWeek() const;

    bool IsChestActive() const;
    /// Counts a win into the chest, which rests once it is full. Gives the wins counted, this one included.
    int IncrementVictories();
    /// Clears the token, and counts it.
    int ConsumeVictoryToken();
    void ReduceTimestampChest(std::int64_t seconds);

    const MilestoneData* GetNextMilestone() const;
    int GetPreviousMilestoneTrophies() const;
    bool IsMilestoneClaimed(const MilestoneData& milestone) const;
    void OnMilestoneClaimed(const MilestoneData& milestone) { _milestonesClaimed.push_back(milestone.Id); }

    // The seconds between the words that somebody found in a match. Who found none, is not counted.
    void LogPlayerSpeed(const std::vector<float>& wordFoundTimes) { LogSpeed(wordFoundTimes, _playerTimes); }
    void LogOpponentSpeed(const std::vector<float>& wordFoundTimes) { LogSpeed(wordFoundTimes, _opponentTimes); }

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    void AfterInit(PlayerModel& player) override;

private:
    static void VisitValues(auto& self, const auto& field);
    static void LogSpeed(const std::vector<float>& times, std::vector<float>& means);
    void RepairLevel();
    /// After a chest that is won now.
    std::int64_t NextChestAvailability() const;

    PlayerModel* _player = nullptr;
    MultiplayerModel* _model = nullptr;

    int _levelId = 0;
    std::vector<int> _milestonesClaimed;
    int _trophiesCurrentWeek = 0;
    int _trophiesWeekSaved = 0;
    int _trophiesYearSaved = 0;
    // Mean seconds for a word, of the last matches; the oldest first.
    std::vector<float> _playerTimes, _opponentTimes;
    bool _hasMatchMakingPoints = false;
};

} // namespace Lexmoor
