/*
 * Turns a player's place in an endless order into a campaign level, and picks the background that
 * goes with it. `Parse` fills the ranges by language and a table of rewards;
 * `InfiniteContentManager` picks a range, shuffles it with a seed made from its ends and walks
 * through it by index. The background's counters, and a place drawn at random, go to
 * `PlayerModel`; the manager itself holds just shuffled orders, which it can make again.
 */
#include "game/map/endless/InfiniteContent.h"

#include "game/map/campaign/StandardStrategies.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/config/ConfigParser.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/map/MapConfig.h"
#include "game/model/map/MapModel.h"
#include "game/model/player/PlayerModel.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"

#include "engine/base/Random.h"

namespace Lexmoor {
namespace {

using BackgroundData = InfiniteContentManager::BackgroundData;

constexpr int kHighestLevel = 100'000;

// Players' documents hold places in these orders: neither their seeds nor their draws may change.

std::vector<int> GenerateRandomLevels(const InfiniteContentModel& range) {
    // A shuffle that fills as it goes: the value at the drawn place moves to the end and `i` takes
    // its place, so each offset from `MinLevel` appears once. For levels 3 to 5 the seed is 8;
    // draws of 0, 0 and 1 would give {0}, {1, 0} and {1, 2, 0}, which are levels 4, 5 and 3.
    Random random(range.MinLevel + range.MaxLevel);
    std::vector<int> order(range.IndexSize());
    for (int i = 0; i < range.IndexSize(); ++i) {
        const int place = random.Range(0, i + 1);
        order[i] = order[place];
        order[place] = i;
    }
    return order;
}

// Cells that share a picture count once, with the particles of the first of them. The seed is the
// number of cells, so a map that grows may get another order.
std::vector<BackgroundData> GenerateRandomBackgrounds(const MapModel& map) {
    std::vector<BackgroundData> left, order;
    for (const auto& cell : map.Data) {
        const std::string& picture = cell->BackgroundImageUnlockedPath;
        if (!picture.empty() && !std::ranges::count(left, picture, &BackgroundData::Background))
            left.push_back({picture, cell->BackgroundParticles});
    }
    for (Random random(map.TotalCells()); !left.empty();)
        order.push_back(random.Take(left));
    return order;
}

} // namespace

void InfiniteContentModelCollection::Parse(const AttrDic& config) {
    const AttrDic table = config["infinite_content"].AsDic();
    InfiniteContentCollection.clear();
    for (const Attr& data : table["infinite_content"].AsList()) {
        const AttrDic row = data.AsDic();
        const std::string language = row.GetValue("language").ToString();
        InfiniteContentModel model{row.GetValue("min_level").ToInt(), row.GetValue("max_level").ToInt()};
        // The order is made of the whole range, and its seed adds both ends.
        model.MinLevel = std::clamp(model.MinLevel, 0, kHighestLevel);
        model.MaxLevel = std::clamp(model.MaxLevel, 0, kHighestLevel);
        // Such a row is still stored: `RangeOf` turns down a size below 1, while a range of one
        // level remains usable.
        if (model.IndexSize() <= 1)
            Log::e("[Infinite Content] Invalid max/min levels for language " + language);
        InfiniteContentCollection.emplace(language, model);
    }
    _levelRewards.clear();
    _maxLevelReward = MapConfig::ParseLevelRewardsData(table["level_rewards"], _levelRewards);
    ChapterLevels = ConfigParser::ParseGlobalJson(table["globals"]).GetValue("chapter_levels").ToInt();
}

// The model carries the number that was asked for, not the row's, so a repeated reward names its
// own level.
std::shared_ptr<LevelRewardModel> InfiniteContentModelCollection::GetLevelRewardModel(int levelNumber) const {
    const auto row = _levelRewards.find(ConvertLevel(levelNumber));
    if (row == _levelRewards.end())
        return nullptr;
    return std::make_shared<LevelRewardModel>(levelNumber, row->second->Reward(), row->second->VisualsId);
}

// With 50 as the last reward, level 50 gives 0 and so 50 again, 51 gives 1 and 120 gives 20.
// Without rewards the number stays as it is, which also avoids dividing by zero.
int InfiniteContentModelCollection::ConvertLevel(int levelNumber) const {
    const int place = _maxLevelReward == 0 ? levelNumber : levelNumber % _maxLevelReward;
    return place == 0 ? _maxLevelReward : place;
}

InfiniteContentModel InfiniteContentManager::RangeOf(const std::string& language) const {
    const int lastLevel = std::max(1, CampaignLevelCount());
    const auto& rows = Service<InfiniteContentModelCollection>().InfiniteContentCollection;
    const auto row = rows.find(language);
    // The range must share a level with the campaign, or `StepToLevel` would search without end.
    const bool isUsable = row != rows.end() && row->second.IndexSize() > 0 && row->second.MinLevel <= lastLevel &&
                          row->second.MaxLevel >= LevelModel::kFirstLevelNumber;
    return isUsable ? row->second : InfiniteContentModel{1, lastLevel};
}

const std::vector<int>& InfiniteContentManager::OrderOf(const InfiniteContentModel& range) {
    // Languages with the same range share one order.
    std::vector<int>& order = _randomLevels[{range.MinLevel, range.MaxLevel}];
    if (order.empty())
        order = GenerateRandomLevels(range);
    return order;
}

/// The campaign may be shorter than the range.
int InfiniteContentManager::StepToLevel(const InfiniteContentModel& range, int index) {
    // The index must lie within the range. If places 0 to 3 hold levels 2, 4, 1 and 3 and the
    // campaign ends at 3, index 1 moves on to 2, which is level 1.
    const std::vector<int>& order = OrderOf(range);
    const auto hasLevel = [&](int place) {
        const int level = order[place] + range.MinLevel;
        return level >= LevelModel::kFirstLevelNumber && level <= std::max(1, CampaignLevelCount());
    };
    while (!hasLevel(index))
        index = (index + 1) % range.IndexSize();
    return index;
}

int InfiniteContentManager::GetLevelId(const std::string& language, int levelIndex) {
    const InfiniteContentModel range = RangeOf(language);
    if (levelIndex < 0 || levelIndex >= range.IndexSize()) {
        levelIndex = Random::Shared().Range(0, range.IndexSize());
        Service<PlayerModel>().SetNextRandomLevelIndex(levelIndex);
    }
    return OrderOf(range)[StepToLevel(range, levelIndex)] + range.MinLevel;
}

int InfiniteContentManager::GetNextIndex(const std::string& language, int currentIndex) {
    const InfiniteContentModel range = RangeOf(language);
    if (currentIndex < 0 || currentIndex >= range.IndexSize())
        return 0;
    // Steps first, as `GetLevelId` does: in the example of `StepToLevel`, place 1 was played as
    // place 2, so the next is 3. The bare index plus 1 would bring level 1 again.
    return (StepToLevel(range, currentIndex) + 1) % range.IndexSize();
}

BackgroundData InfiniteContentManager::GetNextBackground(bool newLevel) {
    const std::vector<BackgroundData> backgrounds = GenerateRandomBackgrounds(Service<MapModel>());
    int& index = Service<PlayerModel>().CurrentRandomBackgroundIndex;
    if (newLevel) {
        int& count = Service<PlayerModel>().CurrentRandomBackgroundCount;
        // With a limit of 3, the count reaches 3 on the third new level; the fourth moves to the
        // next picture and counts as its first.
        if (count >= Service<ConfigModel>().GetGlobal<int>("infinite_content_random_background_levels")) {
            count = 0;
            ++index;
        }
        ++count;
    }
    if (index < 0 || index >= std::ssize(backgrounds))
        index = 0;
    return backgrounds.empty() ? BackgroundData() : backgrounds[index];
}

void InfiniteContentInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    BindConfigSection<InfiniteContentModelCollection>(container);
    container.Bind<InfiniteContentManager>().ToSingle();
    container.Bind<IEndlessLevels>().ToLookup<InfiniteContentManager>();
}

} // namespace Lexmoor
