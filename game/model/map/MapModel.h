#pragma once

// The saga map as a row of cells, each a world with its levels. The campaign's is the service `MapModel`, made anew
// whenever the configuration is read.

#include "game/model/Sections.h"
#include "game/model/map/PathData.h"

#include "engine/base/Event.h"

#include <cstdint>
#include <memory>

namespace Lexmoor {

class MapConfig;

struct MapCellData {
    /// Where the cell lies in its map.
    struct ExternalData {
        int StartingLevel = 1;
        /// Set by `SetContentNode` for the last cell that is shown, too.
        std::shared_ptr<MapCellData> NextCellData;

        bool HasNextCell() const { return NextCellData != nullptr; }
    };

    int Idx = 0;
    /// The name of its location.
    std::string WorldMapNodeName;
    std::string NameTid;
    std::string NodeImage;
    std::string BackgroundImageUnlockedPath;
    std::string BackgroundThumbnail;
    std::string BackgroundParticles;
    Lexmoor::PathData PathData;
    int TotalLevels = 0;
    std::int64_t ReleaseDateTimestamp = 0;
    ExternalData CellExternalData;

    /// In the player's language.
    std::string Name() const;
    int StartingLevel() const { return CellExternalData.StartingLevel; }
    /// The first level behind it.
    int EndLevel() const { return StartingLevel() + TotalLevels; }
    bool IsComingSoon() const;

    /// The end of the map, in the look of the cell before it.
    static std::shared_ptr<MapCellData> CreateComingSoonCell(int idx, const MapCellData& previousCellData,
                                                             const MapConfig& mapConfig);
};

using MapCells = std::vector<std::shared_ptr<MapCellData>>;

class MapModel : public Object {
public:
    MapCells Data;
    /// Of the mode that owns the map.
    Delegate<int()> NextLevel;

    int TotalCells() const { return static_cast<int>(Data.size()); }
    /// None outside the map.
    const MapCellData* GetCellData(int index) const;
    /// -1 for a level outside the map.
    int GetCellDataIndexForLevel(int levelNumber) const;
    /// The first cell for a level outside the map; none when the map is empty.
    const MapCellData* GetCellDataForLevel(int level) const;
    /// Of the next level. Who has won all stays in the last one; none when the map is empty.
    const MapCellData* CurrentWorld() const;
    /// None for a level outside the map.
    const PathPointData* GetPathPointDataForLevel(int level) const;
    bool IsFirstLevelOfWorld(int levelNumber) const;

    /// Of the run of cells that share this one's name.
    int TotalLevelsAndStartingLevelForLocation(int mapIndex, int& startingLevel) const;
    int TotalLevelsAndStartingLevelForLocation(const MapCellData& node, int& startingLevel) const;
    bool IsLocationUnlocked(const MapCellData& mapCell) const;
};

class MapModelLoader {
public:
    /// With `parseBackgroundRewards` the reward at each chapter's end also shows the next location.
    static MapModel LoadMapData(MapConfig& mapConfig, Delegate<int()> nextLevel, bool parseBackgroundRewards);
    /// The last image serves all further levels. A missing path is logged, and empty.
    static PathData LoadPathData(const std::string& id, const std::vector<std::string>& levelImages,
                                 const std::string& alternativeId = {});
};

/// Binds the campaign's `MapConfig` and `MapModel`.
void BindCampaignMap(Dependency::IBindingContainer& container);

/// Which cells players get to see: those that have levels, once their date has come.
class ContentReleaseManager {
public:
    enum class TypeContent { ALL, RELEASED, NOT_RELEASED };

    static MapCells GetAllMapContent(int levelCount, const MapModel& mapModel, TypeContent type);
    /// None when all are released.
    static std::shared_ptr<MapCellData> GetNextMapToRelease(int levelCount, const MapModel& mapModel);
};

} // namespace Lexmoor
