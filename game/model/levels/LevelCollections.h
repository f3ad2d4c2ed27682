#pragma once

#include "game/model/levels/LevelKinds.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace Lexmoor {

class ILevelBaseDataProvider {
public:
    virtual ~ILevelBaseDataProvider() = default;
    /// None for a level that doesn't exist.
    virtual std::shared_ptr<LevelModelShared> GetLevelBaseData(int level) = 0;
};

/// The levels of a mode beside the campaign: rows with the same "level_id" are variants, played in turn.
class LevelModelCollection : public ILevelBaseDataProvider {
public:
    LevelModelCollection() = default;
    explicit LevelModelCollection(const AttrList& levelsInfo);

    int GetNumOfLevels() const { return static_cast<int>(_levels.size()); }
    /// None for an unknown level; the nearest variant for an unknown index.
    std::shared_ptr<LevelModel> GetLevel(int level, int modelIndex) const;
    /// The level itself, else the next one that exists, else the first. Without any levels it stays as it is.
    int NearestLevel(int level) const;
    int GetNextModelIndexToPlay(int level, int currentIndex) const;
    std::shared_ptr<LevelModelShared> GetLevelBaseData(int level) override;

private:
    std::map<int, std::vector<std::shared_ptr<LevelModel>>> _levels;
};

/// The campaign, numbered from 1. It is kept on disk in partitions, so that a start with unchanged levels reads only
/// those that are asked for.
class StandardLevelModelCollection : public ILevelBaseDataProvider {
public:
    static constexpr int PartitionSize = 100;

    /// Which content the partitions hold.
    struct Source {
        /// What the names of the files begin with; without one there are no files.
        std::string BasePath;
        std::string Hash;
    };

    int GetNumOfLevels() const { return static_cast<int>(_levels.size()); }
    /// The alternative for the player's difficulty where there is one; none outside the campaign.
    std::shared_ptr<LevelModel> GetLevel(int level);
    std::shared_ptr<LevelModelShared> GetLevelBaseData(int level) override;

    void HandleStandardLevels(const AttrList& levelsInfo, const Source& source = {});
    void HandleStandardAltLevels(const AttrList& levelsInfo);
    /// True when the partitions on disk were made from this source. `rebuild` hands the rows over again, should a
    /// partition prove missing or damaged.
    bool TryToInitLevelPartition(const Source& source, std::function<void()> rebuild);

    static std::string GetLevelPartitionBasePath(const std::string& contentName);

private:
    void WriteLevelPartitions(const AttrList& levelsInfo) const;
    /// False when it is missing or damaged.
    bool ReadLevelPartition(int containedLevel);
    void Rebuild();

    std::vector<std::shared_ptr<LevelModel>> _levels;
    std::map<LevelDifficulty, std::map<int, std::shared_ptr<LevelModel>>> _altLevels;
    Source _source;
    std::function<void()> _rebuild;
};

} // namespace Lexmoor
