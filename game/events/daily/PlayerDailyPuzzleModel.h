#pragma once

// What the player has done with the daily puzzles: one record for each day, the puzzle in progress, and the month's
// wins.

#include "game/contracts/events/Events.h"
#include "game/events/daily/DailyPuzzles.h"
#include "game/model/player/PlayerRecords.h"

namespace Lexmoor {

class ConfigModel;

/// Of one day. Past days are opened by a payment or a video, and so are replays.
struct FinishedDailyPuzzleModel {
    std::string DateId;
    /// The most stars reached.
    int AchievedRewards = 0;
    /// The last play was won; a replay begins it anew.
    bool Finished = false;
    /// Whether the puzzle was won at least once, and has counted for its month.
    bool Played = false;
    /// The next win brings no reward, and only the stars that are new.
    bool Repeating = false;
    /// Opened, and not won since.
    bool Payed = false;

    void UpdatePuzzleResults(int stars);
};

/// The puzzle in progress.
struct SavedDailyPuzzleModel {
    std::string DateId;
    /// None before its board has come up.
    std::shared_ptr<SavedLevelModel> SavedLevel;
};

class PlayerDailyPuzzleModel : public Object,
                               public IPlayerSection,
                               public IFinishedDailyPuzzles,
                               public IDailyPuzzle,
                               public Dependency::IInjectable {
public:
    std::optional<SavedDailyPuzzleModel> SavedDailyPuzzle;
    std::map<std::string, FinishedDailyPuzzleModel> FinishedDailyPuzzleData;

    bool IsDailyPuzzleUnlocked() const override;

    /// None for a day that was neither won nor opened.
    const FinishedDailyPuzzleModel* GetFinishedDailyPuzzleModel(const std::string& dateId) const;
    bool IsDailyPuzzleFinished(const std::string& dateId) const override;
    /// The next win of the day is its first one, and brings a reward.
    bool IsFirstTime(const std::string& dateId) const;

    void SaveFinishedDailyPuzzle(const DailyPuzzleModel& puzzle, int stars);
    /// A past day's or a replay. It stays open until it is won, also on later days. One that was won begins anew.
    void OpenPaidPuzzle(const DailyPuzzleModel& puzzle);

    /// Restores the puzzle into a fresh board, or begins it. One of another day is given up.
    std::shared_ptr<SavedLevelModel> LoadSavedLevel(const DailyPuzzleModel& puzzle, const SavedTiles& board,
                                                    std::vector<std::string>& wordsFound,
                                                    std::map<std::string, std::string>& replacementsWordsFound);
    void DeleteDailyLevel() { SavedDailyPuzzle.reset(); }

    // The month, which stays until the next one is begun: its last boxes may still wait.
    bool IsMonthOver() const;
    void BeginMonth();
    const MonthlyRewards& CurrentMonthlyRewards() const;
    int AmountDailyWon() const;
    /// Won, and still in their boxes.
    std::vector<int> UnclaimedRewards() const;
    bool RewardAlreadyClaimed(int index) const;
    /// None when it was claimed before. The caller gives it.
    const ResourcePool* ClaimReward(int index);

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    void OnCampaignLanguageChanged(PlayerModel&) override { DeleteDailyLevel(); }
    int FinishedCount() const override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void ResetButterflies() const;

    PlayerModel* _player = nullptr;
    ConfigModel* _config = nullptr;
    DailyPuzzleCollection* _puzzles = nullptr;
    int _month = 0;
    int _year = 0;
    std::vector<int> _claimedRewards;
};

} // namespace Lexmoor
