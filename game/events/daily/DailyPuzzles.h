#pragma once

// The crosswords for the days of the year, and what winning them brings. "Today" is always the device's own day.
//
// A puzzle belongs to a day of the year, so the same ones come back each year, with a new record for the player.

#include "game/model/Sections.h"
#include "game/model/levels/LevelTab.h"
#include "game/model/resources/ResourcePool.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/utils/DateTime.h"
#include "framework/dependency/IInjectable.h"

#include <map>

namespace Lexmoor {

class DailyPuzzleCollection;

class DailyPuzzleModel {
public:
    DailyPuzzleModel(const DateTime& date, AttrDic level, const DailyPuzzleCollection& collection);

    const DateTime Date;
    /// "20270302": the key of the player's record.
    const std::string DateId;

    /// Built when it is first wanted.
    const std::shared_ptr<Lexmoor::LevelModel>& LevelModel() const;
    /// How many butterflies the first star needs, the second, and so on.
    std::vector<int> WordsPerReward() const;
    /// Three, or fewer where the table has fewer rewards.
    int MostStars() const;
    int GetRewardsForForWords(std::int64_t points) const;
    /// In any year.
    bool IsForDate(const DateTime& date) const;

private:
    const AttrDic _level;
    const DailyPuzzleCollection& _collection;
    mutable std::shared_ptr<Lexmoor::LevelModel> _levelModel;
};

/// What so many wins in a month bring.
struct MonthlyRewards {
    explicit MonthlyRewards(const AttrDic& row);

    /// From 1; 0 is for months without rewards of their own.
    int Month = 0;
    // One entry for each reward.
    std::vector<std::string> IdVisuals;
    /// Ascending.
    std::vector<int> RewardedDays;
    std::vector<ResourcePool> Rewards;

    /// The wins that bring the last one.
    int Length() const { return RewardedDays.empty() ? 0 : RewardedDays.back(); }
    // Beyond the last reward they give the first.
    const ResourcePool& GetRewardForIndex(int index) const;
    const std::string& GetRewardVisualIdForIndex(int index) const;
};

class DailyPuzzleCollection : public Object, public IConfigSection, public Dependency::IInjectable {
public:
    /// None for a day without one, and before the levels of a language are loaded.
    std::shared_ptr<DailyPuzzleModel> GetPuzzleForDay(const DateTime& date);
    const MonthlyRewards& GetMonthlyRewardsForMonth(int month) const;
    /// For a puzzle of so many words.
    std::vector<int> WordsPerReward(int words) const;

    void Parse(const AttrDic& config) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnDependencyReady();

    LevelManager* _levels = nullptr;
    LevelTab _tab;
    /// By month and day.
    std::map<std::pair<int, int>, AttrDic> _puzzles;
    std::map<int, std::vector<int>> _wordsPerReward;
    std::map<int, MonthlyRewards> _monthlyRewards;
};

} // namespace Lexmoor
