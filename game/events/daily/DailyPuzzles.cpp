/*
 * Finds the puzzle for a day and says how many points its stars need and what a month's wins
 * bring. Levels and rewards arrive separately: OnDependencyReady registers a reader for the level
 * rows, which GetPuzzleForDay triggers, while Parse fills the reward tables from the config. Each
 * DailyPuzzleModel refers back to the collection and asks it for thresholds on every call, so the
 * collection must outlive its puzzles, and a newly parsed table applies to them at once.
 */
#include "game/events/daily/DailyPuzzles.h"

#include "game/model/config/TableRows.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/levels/LevelModel.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/dependency/Injector.h"

namespace Lexmoor {
namespace {

/// The first entry stands in for one that the list lacks; an empty list gives nothing.
template <class T>
const T& AtOrFirst(const std::vector<T>& list, int index) {
    // Static, because the function returns a reference and an empty list has no entry to refer to.
    static const T kNothing;
    // With three entries, index 2 gives the last and index 3 the first again. The index must not
    // be negative.
    return list.empty() ? kNothing : list[std::cmp_less(index, list.size()) ? index : 0];
}

} // namespace

// A puzzle ------------------------------------------------------------------------------------------------------------

DailyPuzzleModel::DailyPuzzleModel(const DateTime& date, AttrDic level, const DailyPuzzleCollection& collection)
    : Date(date.Date()), DateId(DateUtils::DateId(date)), _level(std::move(level)), _collection(collection) {}

// Writes the mutable member on the first call although it is const. The reference is to that
// member, so it lasts only as long as this puzzle.
const std::shared_ptr<LevelModel>& DailyPuzzleModel::LevelModel() const {
    if (!_levelModel)
        _levelModel = std::make_shared<Lexmoor::LevelModel>(_level, Lexmoor::LevelModel::kDailyPuzzleLevelNumber);
    return _levelModel;
}

// Needs the number of words, so the first call also builds the level.
std::vector<int> DailyPuzzleModel::WordsPerReward() const {
    return _collection.WordsPerReward(static_cast<int>(LevelModel()->Words().size()));
}

// Two thresholds give 2, four give 3.
int DailyPuzzleModel::MostStars() const { return std::min(static_cast<int>(WordsPerReward().size()), 3); }

// Counts the thresholds reached by finding the first one missed, which relies on ascending order.
// With 2, 5 and 8, 5 points miss only the 8 and give 2 stars; 8 or more miss none and give 3.
int DailyPuzzleModel::GetRewardsForForWords(std::int64_t points) const {
    const std::vector<int> thresholds = WordsPerReward();
    const auto missed = std::ranges::find_if(thresholds, [points](int threshold) { return points < threshold; });
    return static_cast<int>(missed - thresholds.begin());
}

bool DailyPuzzleModel::IsForDate(const DateTime& date) const {
    return date.Month() == Date.Month() && date.Day() == Date.Day();
}

// A month's rewards ---------------------------------------------------------------------------------------------------

MonthlyRewards::MonthlyRewards(const AttrDic& row)
    : Month(row.GetValue("month").ToInt()), IdVisuals(row["reward_visuals_id"].AsList().ToList<std::string>()),
      RewardedDays(row["rewarded_days"].AsList().ToList<int>()) {
    for (const Attr& reward : row["rewards"].AsList())
        Rewards.push_back(ResourcePoolParser::Parse(reward));
}

const ResourcePool& MonthlyRewards::GetRewardForIndex(int index) const { return AtOrFirst(Rewards, index); }

const std::string& MonthlyRewards::GetRewardVisualIdForIndex(int index) const { return AtOrFirst(IdVisuals, index); }

// All of them ---------------------------------------------------------------------------------------------------------

void DailyPuzzleCollection::InjectMembers(Dependency::Injector& injector) {
    // OnDependencyReady dereferences _levels, so it may run only after this has been injected.
    injector.Required(_levels);
    injector.Initializer<&DailyPuzzleCollection::OnDependencyReady>(this);
}

void DailyPuzzleCollection::OnDependencyReady() {
    _tab.Register(*_levels, LevelManager::LevelType::Daily, [this](const AttrList& rows) {
        // New rows replace the old ones; without this, the days of the previous language would
        // stay, as try_emplace does not overwrite.
        _puzzles.clear();
        for (const Attr& row : rows)
            _puzzles.try_emplace({row.AsDic().GetValue("month").ToInt(), row.AsDic().GetValue("day").ToInt()},
                                 row.AsDic());
    });
}

std::shared_ptr<DailyPuzzleModel> DailyPuzzleCollection::GetPuzzleForDay(const DateTime& date) {
    // The level rows must be read before the lookup, or the map may still be empty.
    _tab.Read();
    const auto level = _puzzles.find({date.Month(), date.Day()});
    return level == _puzzles.end() ? nullptr : std::make_shared<DailyPuzzleModel>(date, level->second, *this);
}

// A month without a row of its own falls back to row 0, and then to an empty static one, so the
// reference is always valid.
const MonthlyRewards& DailyPuzzleCollection::GetMonthlyRewardsForMonth(int month) const {
    static const MonthlyRewards kNone{AttrDic()};
    for (const int key : {month, 0})
        if (const auto found = _monthlyRewards.find(key); found != _monthlyRewards.end())
            return found->second;
    return kNone;
}

std::vector<int> DailyPuzzleCollection::WordsPerReward(int words) const {
    const auto configured = _wordsPerReward.find(words);
    // Without a row for the count, a puzzle of 12 words asks for 2, 6 and 10.
    return configured == _wordsPerReward.end() ? std::vector{2, words / 2, words - 2} : configured->second;
}

void DailyPuzzleCollection::Parse(const AttrDic& config) {
    _wordsPerReward.clear();
    _monthlyRewards.clear();
    const AttrDic table = config["daily_puzzles_v2"].AsDic();
    for (const Attr& row : table["config"].AsList()) {
        std::vector<int> thresholds = row.AsDic()["reward_data"].AsList().ToList<int>();
        // GetRewardsForForWords stops at the first threshold missed, so a row given as 8, 2, 5 has
        // to become 2, 5, 8.
        std::ranges::sort(thresholds);
        _wordsPerReward.try_emplace(row.AsDic().GetValue("words_amount").ToInt(), std::move(thresholds));
    }
    ForEachRow("daily_puzzles_v2/monthly_rewards", table["monthly_rewards"], [this](const AttrDic& row) {
        MonthlyRewards rewards(row);
        // The month is copied out before the row is moved, as both the key and the message need
        // it. A repeated month throws, while a repeated word count above keeps its first row.
        if (const int month = rewards.Month; !_monthlyRewards.emplace(month, std::move(rewards)).second)
            throw InvalidDataException("Month " + std::to_string(month) + " has its daily puzzles' rewards twice");
    });
}

} // namespace Lexmoor
