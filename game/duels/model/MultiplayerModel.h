#pragma once

// How the duels are played: the table "multiplayer" of the configuration, and the levels of the language's tab of that
// name.

#include "game/board/collectibles/Prizes.h"
#include "game/contracts/social/Social.h"
#include "game/model/Sections.h"
#include "game/model/config/Lots.h"
#include "game/model/levels/LevelCollections.h"
#include "game/model/levels/LevelTab.h"

#include "framework/dependency/IInjectable.h"

#include "engine/base/Math.h"

#include <optional>

namespace Lexmoor {

/// A bot. Its name says so.
struct OpponentData {
    std::string Name;
    std::string Avatar;
    std::string Tile;
};

struct MilestoneData {
    int Id = 0;
    int Trophies = 0;
    ResourcePool Reward;
};

/// How the chest rests after it was opened.
enum class ChestCooldownType { NO_COOLDOWN, COOLDOWN, DAILY };
ENUM_NAMES(ChestCooldownType, NO_COOLDOWN, COOLDOWN, DAILY)

struct MultiplayerGlobals {
    // Who plays whom.
    bool Active = false;
    bool PvPActive = false;
    /// Games against bots before the first search for a person.
    int MinBotGames = 0;
    int MinPlayerLevel = 0;
    std::int64_t FriendsRefreshIntervalSeconds = 0;
    Color PlayerColor{0, 0, 0, 0};
    Color OpponentColor{0, 0, 0, 0};

    // The chest.
    int VictoriesCountForChest = 0;
    Lexmoor::ChestCooldownType ChestCooldownType = Lexmoor::ChestCooldownType::NO_COOLDOWN;
    int ChestCooldownTime = 0; // seconds
    int ChestCooldownData = 0; // days

    // How good a bot is. Its level falls from the starting one to 1 while its trophies rise to their maximum.
    int StartingLevel = 0;
    int MaxTrophies = 0;
    // Seconds of thought for each level.
    float MinTimerIncrement = 0;
    float MaxTimerIncrement = 0;
    int AiTrophyDifferenceRange = 0;
    int MaxPenalizedLevel = 0;

    // Which word a bot takes.
    float AiKnownLettersImportance = 0;
    float AiBaseWordImportanceKey = 0;
    float AiWordLengthImportanceKey = 0;
    float AiFirstLetterImportance = 0;
    float AiBestChoiceMultiplier = 0;

    // What a match is worth to the hidden rating.
    int UsualMinTrophyWin = 0;
    int UsualMaxTrophyWin = 0;
    int MinTrophyLoss = 0;
    int HelpWinTrophiesThreshold = 0;
    int TrophyMaxSoftLimit = 0;
    int MinTrophyGain = 0;
    int WinBonusTrophies = 0;

    // A bot keeps the player's pace.
    int FunDeactivateThreshold = 0;
    float FunTimeFactorMin = 0;
    float FunTimeFactorMax = 0;
    float FunAccelerateBotTimer = 0;
    float FunAccelerateBotValue = 0;

    // Tokens on the board.
    bool CollectiblesEnabled = false;
    bool CollectiblesSumEnabled = false;
    bool CollectiblesMultEnabled = false;
};

class MultiplayerModel : public Object,
                         public MultiplayerGlobals,
                         public IConfigSection,
                         public IExtraScoreTiers,
                         public IOpponentNames,
                         public Dependency::IInjectable {
public:
    using Function = ExtraScoreCollectibleModel::Function;

    void InjectMembers(Dependency::Injector& injector) override;
    void Parse(const AttrDic& config) override;

    /// Of the language that is played; empty before its content has come.
    const LevelModelCollection& Levels();

    int OpponentDataCount() const { return static_cast<int>(_opponents.size()); }
    /// Opponents take turns. One without a name when the configuration has none.
    OpponentData GetOpponentData(int index) const;
    std::string GetOpponentName(int level) const override { return GetOpponentData(level).Name; }

    /// The lowest first.
    const std::vector<MilestoneData>& MilestonesData() const { return _milestones; }
    /// None once all are claimed.
    const MilestoneData* GetNextMilestoneNotClaimed(const std::vector<int>& milestonesClaimed) const;
    /// Of the milestone before the next unclaimed one; 0 without one.
    int GetLastMilestoneClaimedTrophies(const std::vector<int>& milestonesClaimed) const;

    /// What a bot gains in trophies when the player has won so often in a row.
    std::optional<int> StreakPenalty(int streak) const;

    int GetTierIndex(int scoreValue, Function collectibleType) const override;
    // Each draws one number, or none from an empty list.
    int RandomCollectibleAmount(Random& random) const;
    Function RandomCollectibleType(Random& random) const;
    int GetRandomCollectibleValue(Function collectibleType, Random& random) const;

private:
    struct Penalty {
        int Streak;
        int Trophies;
    };

    void OnDependencyReady();
    void ParseGlobals(const AttrList& rows);
    /// What several rows list under one key adds up.
    void AddLots(const std::string& key, const Attr& value);

    LevelManager* _levelManager = nullptr;
    LevelTab _levelTab;
    LevelModelCollection _levels;
    std::vector<OpponentData> _opponents;
    std::vector<MilestoneData> _milestones;
    std::vector<Penalty> _penalties;

    Lots<int> _amounts, _sumValues, _multValues;
    Lots<Function> _functions;
    std::vector<int> _sumTiers, _multTiers;
};

} // namespace Lexmoor
