/*
 * Builds the map from its configured rows and answers which cell, path point or location a level
 * belongs to. Loading turns each row into a cell whose levels are counted from its path, and
 * numbers the cells on from one another, so the lookups can search them by level. `NextLevel` is a
 * callback, so questions about progress follow the player without a reload. Release dates are only
 * looked at when content is listed by `ContentReleaseManager`.
 */
#include "game/model/map/MapModel.h"

#include "game/model/config/GameModel.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/map/MapConfig.h"
#include "game/model/player/PlayerModel.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizeTextKey.h"

#include "engine/assets/Resources.h"
#include "engine/base/Fields.h"

#include <algorithm>

namespace Lexmoor {
namespace {

using PointType = PathPointData::PointType;

std::shared_ptr<MapPathData> FindPath(const std::string& id) {
    return id.empty() ? nullptr : Resources::Load<MapPathData>("MapCells/" + std::string(StringUtils::Trim(id)));
}

int CountLevels(const PathData& path) {
    return static_cast<int>(std::ranges::count(path, PointType::Level, &PathPointData::Type));
}

void AddChapterRewards(const MapCells& cells, MapConfig& mapConfig) {
    std::string location;
    for (const auto& cell : cells) {
        const int levelBefore = cell->StartingLevel() - 1;
        if (cell->WorldMapNodeName == location || levelBefore < 1)
            continue;
        if (const auto reward = mapConfig.GetLevelRewardModel(levelBefore)) {
            // Changes the model that the config itself holds, so loading twice from the same
            // config would add the entry twice.
            reward->AddFakeReward(cell->NodeImage, cell->NameTid, false, false);
            location = cell->WorldMapNodeName;
        } else {
            Log::e("Last level of a chapter must have a reward. Level " + std::to_string(levelBefore) +
                   " doesn't have any");
        }
    }
}

/// Follows the campaign's `MapConfig`, which is read just before it.
class CampaignMap : public MapModel, public IConfigSection {
public:
    void Parse(const AttrDic&) override {
        GameModel& game = Service<GameModel>();
        // Only the `MapModel` part is replaced, so whoever holds this object sees the new map. The
        // callback looks up the player when it is called, not while parsing.
        MapModel::operator=(MapModelLoader::LoadMapData(
            game.Get<MapConfig>(), [&game] { return game.Player->HighestLevelNotCompleted(); },
            !game.UseStarProgression()));
    }
};

} // namespace

// --- Paths and cells -------------------------------------------------------------------------------------------------

PathData MapPathData::Points() const {
    PathData points;
    // Points are stored as runs: one with `Times` 3 gives three equal points. A negative count has
    // to become 0 first, as the cast would make it huge.
    for (const Run& run : _runs)
        points.insert(points.end(), static_cast<size_t>(std::max(0, run.Times)), run.Point);
    return points;
}

void MapPathData::VisitFields(FieldVisitor& fields) {
    fields.Field("color", PathColor);
    fields.Required("points", _runs);
}

void MapPathData::Run::VisitFields(FieldVisitor& fields) {
    fields.Field("type", Point.Type);
    fields.Field("times", Times);
    fields.Field("position", Point.Position);
    fields.Field("hasPrevCurve", Point.HasPrevCurve);
    fields.Field("prevCurve", Point.PrevCurvePosition);
    fields.Field("hasNextCurve", Point.HasNextCurve);
    fields.Field("nextCurve", Point.NextCurvePosition);
}

std::string MapCellData::Name() const { return Locale::LocalizeTextKey(NameTid).Localize(); }

bool MapCellData::IsComingSoon() const {
    return std::ranges::count(PathData, PointType::ComingSoon, &PathPointData::Type) > 0;
}

std::shared_ptr<MapCellData> MapCellData::CreateComingSoonCell(int idx, const MapCellData& previousCellData,
                                                               const MapConfig& mapConfig) {
    // Paths come round every third cell, and each may have an end that fits it.
    const auto& rows = mapConfig.MapCellConfigs;
    // With 12 rows, the cell at index 12 looks for the path of row 9 with "EndPath" added. Indexes
    // below 3 have no such row and use the plain "EndPath".
    const bool hasRow = idx >= 3 && idx - 3 < std::ssize(rows);
    auto cell = std::make_shared<MapCellData>(previousCellData);
    cell->Idx = idx;
    cell->NameTid = "tid_coming_soon";
    // The list holds one image because `LoadPathData` logs an error when a path with levels comes
    // with none.
    cell->PathData = MapModelLoader::LoadPathData("EndPath", {""}, hasRow ? rows[idx - 3].Path + "EndPath" : "");
    cell->TotalLevels = CountLevels(cell->PathData);
    // The copy still has the previous cell's start and its link to the next one. This cell starts
    // where that one ends, and nothing follows it.
    cell->CellExternalData = {previousCellData.EndLevel(), nullptr};
    return cell;
}

// --- The map ---------------------------------------------------------------------------------------------------------

const MapCellData* MapModel::GetCellData(int index) const {
    // Gives null outside the map, which the callers use to pass on a -1 from the index lookup and
    // to stop at either end.
    return index >= 0 && index < TotalCells() ? Data[index].get() : nullptr;
}

int MapModel::GetCellDataIndexForLevel(int levelNumber) const {
    // Needs the cells in ascending order. An end level is one past the cell's last: with ends 21
    // and 41, level 21 skips the first cell and lands in the second. Level 0 finds the first cell
    // but lies before its start, so it gives -1.
    const auto cell = std::ranges::upper_bound(Data, levelNumber, {}, &MapCellData::EndLevel);
    return cell == Data.end() || levelNumber < (*cell)->StartingLevel() ? -1 : static_cast<int>(cell - Data.begin());
}

const MapCellData* MapModel::GetCellDataForLevel(int level) const {
    // A level outside the map falls back to the first cell, so this is null only for an empty map.
    return GetCellData(std::max(0, GetCellDataIndexForLevel(level)));
}

const MapCellData* MapModel::CurrentWorld() const {
    const int cell = GetCellDataIndexForLevel(NextLevel());
    // Unlike above, a next level that no cell has gives the last cell, as when the player has
    // finished them all.
    return GetCellData(cell < 0 ? TotalCells() - 1 : cell);
}

const PathPointData* MapModel::GetPathPointDataForLevel(int level) const {
    const MapCellData* cell = GetCellData(GetCellDataIndexForLevel(level));
    if (!cell)
        return nullptr;
    // Counts down at level points only: in a cell that starts at 21, level 23 skips two of them
    // and takes the third. The result is used without a check for the end, which relies on
    // `TotalLevels` being counted from this same path.
    int levelsBefore = level - cell->StartingLevel();
    return &*std::ranges::find_if(cell->PathData, [&](const PathPointData& point) {
        return point.Type == PointType::Level && levelsBefore-- == 0;
    });
}

bool MapModel::IsFirstLevelOfWorld(int levelNumber) const {
    const PathPointData* point = GetPathPointDataForLevel(levelNumber);
    if (!point)
        return false;
    // Walks back over control points to the nearest other point. World, Control, Level gives true;
    // for the second level in World, Level, Control, Level it stops at the first one and gives
    // false. The pointers can be compared because both lookups end in the same cell.
    for (const PathPointData* first = GetCellDataForLevel(levelNumber)->PathData.data(); point != first;)
        if ((--point)->Type != PointType::Control)
            return point->Type == PointType::World;
    return false;
}

int MapModel::TotalLevelsAndStartingLevelForLocation(int mapIndex, int& startingLevel) const {
    return TotalLevelsAndStartingLevelForLocation(*Data.at(mapIndex), startingLevel);
}

int MapModel::TotalLevelsAndStartingLevelForLocation(const MapCellData& node, int& startingLevel) const {
    // Steps from neighbour to neighbour while the name stays the same. This needs each `Idx` to be
    // the cell's place in `Data`.
    const auto farthest = [&](int step) {
        const MapCellData* cell = &node;
        while (const MapCellData* next = GetCellData(cell->Idx + step)) {
            if (next->WorldMapNodeName != node.WorldMapNodeName)
                break;
            cell = next;
        }
        return cell;
    };
    startingLevel = farthest(-1)->StartingLevel();
    // Two cells of one location with levels 21 to 40 and 41 to 60 start at 21 and end at 61, which
    // makes 40 levels.
    return farthest(1)->EndLevel() - startingLevel;
}

bool MapModel::IsLocationUnlocked(const MapCellData& mapCell) const {
    int startingLevel = 0;
    TotalLevelsAndStartingLevelForLocation(mapCell, startingLevel);
    // The start is that of the whole location, so its cells unlock together, the later ones
    // included.
    return NextLevel() >= startingLevel;
}

// --- Loading ---------------------------------------------------------------------------------------------------------

MapModel MapModelLoader::LoadMapData(MapConfig& mapConfig, Delegate<int()> nextLevel, bool parseBackgroundRewards) {
    MapModel map;
    map.NextLevel = std::move(nextLevel);
    for (const MapConfig::MapCellConfig& row : mapConfig.MapCellConfigs) {
        const PathData path = LoadPathData(row.Path, row.LevelImages);
        // The index is taken before the cell is added and so equals its place. Levels run on
        // across cells: paths with 20 and 15 levels start at 1 and 21, and the next cell at 36.
        const auto cell = std::make_shared<MapCellData>(MapCellData{
            .Idx = map.TotalCells(),
            .WorldMapNodeName = row.MapName,
            .NameTid = row.PlaceName,
            .NodeImage = row.NodeImage,
            .BackgroundImageUnlockedPath = row.BackgroundImage,
            .BackgroundThumbnail = row.BackgroundThumbnail,
            .BackgroundParticles = row.BackgroundParticles,
            .PathData = path,
            .TotalLevels = CountLevels(path),
            .ReleaseDateTimestamp = row.ReleaseDateTimestamp,
            .CellExternalData = {map.Data.empty() ? 1 : map.Data.back()->EndLevel(), nullptr},
        });
        // The link can only be set now that the following cell exists; the last cell keeps none.
        if (!map.Data.empty())
            map.Data.back()->CellExternalData.NextCellData = cell;
        map.Data.push_back(cell);
    }
    // Comes last, as it needs the finished cells with their starting levels.
    if (parseBackgroundRewards)
        AddChapterRewards(map.Data, mapConfig);
    return map;
}

PathData MapModelLoader::LoadPathData(const std::string& id, const std::vector<std::string>& levelImages,
                                      const std::string& alternativeId) {
    // The alternative is tried first, and its absence isn't logged because the normal path stands
    // in for it. If that is missing too, the cell gets no points and therefore no levels.
    auto asset = FindPath(alternativeId);
    if (!asset && !(asset = FindPath(id))) {
        Log::e("The map has no path '" + id + "'");
        return {};
    }
    PathData path = asset->Points();
    if (levelImages.empty()) {
        if (CountLevels(path) > 0)
            Log::e("A row of the map with the path '" + id + "' has no level images");
        return path;
    }
    size_t image = 0;
    // When images run out, the last one repeats: three images over five levels are used as 0, 1,
    // 2, 2, 2.
    for (PathPointData& point : path)
        if (point.Type == PointType::Level)
            point.LevelBackground = levelImages[std::min(image++, levelImages.size() - 1)];
    return path;
}

void BindCampaignMap(Dependency::IBindingContainer& container) {
    BindConfigSection<MapConfig>(container);
    BindConfigSection<CampaignMap>(container);
    container.Bind<MapModel>().ToLookup<CampaignMap>();
}

// --- Releases --------------------------------------------------------------------------------------------------------

MapCells ContentReleaseManager::GetAllMapContent(int levelCount, const MapModel& mapModel, TypeContent type) {
    // Read once, so that all cells are judged by the same moment.
    const std::int64_t now = DateUtils::NowServerTimestamp();
    MapCells cells;
    std::ranges::copy_if(mapModel.Data, std::back_inserter(cells), [&](const auto& cell) {
        const bool isReleased = now >= cell->ReleaseDateTimestamp;
        // A cell counts by its first level alone: with a `levelCount` of 40, one that starts at 21
        // stays even if it runs past 40. For the two other types, the comparison keeps cells whose
        // release state is the one asked for.
        return cell->StartingLevel() < levelCount &&
               (type == TypeContent::ALL || isReleased == (type == TypeContent::RELEASED));
    });
    return cells;
}

std::shared_ptr<MapCellData> ContentReleaseManager::GetNextMapToRelease(int levelCount, const MapModel& mapModel) {
    const MapCells waiting = GetAllMapContent(levelCount, mapModel, TypeContent::NOT_RELEASED);
    // Of cells with the same date, the one earlier on the map is taken.
    const auto first = std::ranges::min_element(waiting, {}, &MapCellData::ReleaseDateTimestamp);
    return first == waiting.end() ? nullptr : *first;
}

} // namespace Lexmoor
