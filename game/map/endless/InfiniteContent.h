#pragma once

// Behind the campaign's last level its levels come again without end, in an order that is the same for every player.

#include "game/model/Sections.h"
#include "game/model/map/LevelRewardModel.h"
#include "game/model/player/PlayerServices.h"

#include "framework/dependency/Installer.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {

/// The campaign levels that one language's replay draws from.
struct InfiniteContentModel {
    int MinLevel = 1;
    int MaxLevel = 1;

    int IndexSize() const { return MaxLevel - MinLevel + 1; }
};

/// The table "infinite_content". Its rewards count endless levels, and repeat after the last one.
class InfiniteContentModelCollection : public Object, public IConfigSection {
public:
    void Parse(const AttrDic& config) override;

    std::map<std::string, InfiniteContentModel> InfiniteContentCollection;
    int ChapterLevels = 0;

    bool LevelHasReward(int levelNumber) const { return _levelRewards.contains(ConvertLevel(levelNumber)); }
    /// None for a level without one.
    std::shared_ptr<LevelRewardModel> GetLevelRewardModel(int levelNumber) const;
    int ConvertLevel(int levelNumber) const;

private:
    LevelRewards _levelRewards;
    int _maxLevelReward = 0;
};

class InfiniteContentManager : public Object, public IEndlessLevels {
public:
    struct BackgroundData {
        std::string Background;
        std::string Particles;
    };

    /// A place beyond the order is replaced by a random one, which the player keeps. One without a level stands for the
    /// next that has one.
    int GetLevelId(const std::string& language, int levelIndex) override;
    int GetNextIndex(const std::string& language, int currentIndex) override;
    /// A level that is resumed keeps its picture. Empty when the map has none.
    BackgroundData GetNextBackground(bool newLevel);

private:
    /// The whole campaign where the table has no usable row.
    InfiniteContentModel RangeOf(const std::string& language) const;
    /// The levels in their order.
    const std::vector<int>& OrderOf(const InfiniteContentModel& range);
    int StepToLevel(const InfiniteContentModel& range, int index);

    std::map<std::pair<int, int>, std::vector<int>> _randomLevels; // by their range
};

class InfiniteContentInstaller : public Dependency::SubInstaller {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Lexmoor
