/*
 * Builds maps from configuration rows and small path assets, then asks which cell, location and
 * picture a level has and when a cell is released. Load turns rows into a MapConfig and that into
 * a MapModel. Levels are numbered from 1 on through the cells in row order, so most expected
 * numbers follow from the two paths, with three and two levels. Time comes from a clock that the
 * tests move by hand.
 */
#include "game/model/dates/DateUtils.h"
#include "game/model/map/MapConfig.h"
#include "game/model/map/MapModel.h"
#include "game/model/utils/Documents.h"
#include "tests/support/Warnings.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Resources.h"
#include "engine/assets/language/DataAssetReader.h"
#include "engine/base/Clock.h"

#include <gmock/gmock.h>

using namespace Lexmoor;
using testing::ElementsAre;

namespace {

class MapModelTest : public testing::Test {
protected:
    MapModelTest() {
        // The type is registered first, because the assets below are parsed by this name.
        Registry::Current().Add<MapPathData>("MapPathData");
        // World3 has a world point and three levels; Plain2 has two levels and no world point, so
        // it continues the world before it.
        GivePath("World3", "[{ type: World }, { type: Control }, { type: Level, times: 3 }]");
        GivePath("Plain2", "{ type: Level, times: 2 }");
    }

    static void GivePath(const std::string& name, const std::string& points) {
        Resources::Override("MapCells/" + name, ParseDataAsset(name, "MapPathData { points: " + points + " }"));
    }
    // The path is written with a space in front, so each row also shows that the lookup ignores
    // it.
    static std::string Row(const std::string& name, const std::string& path, const std::string& more = "") {
        return R"({"map_name": ")" + name + R"(", "path": " )" + path + R"(", "level_image_paths": ["a", "b"])" + more +
               "}";
    }
    // Replaces both config and map. Rows keep their order, which decides the numbering of the
    // levels.
    void Load(const std::vector<std::string>& rows, const std::string& rewards = "") {
        std::string list;
        for (const std::string& row : rows)
            list += (list.empty() ? "" : ",") + row;
        config.Parse(
            Documents::FromJson(R"({"map_v3": {"map": [)" + list + R"(], "level_rewards": [)" + rewards + "]}}")
                .AsDic());
        // The level is read through the function at each question, so a test can change nextLevel
        // after loading.
        map = MapModelLoader::LoadMapData(config, [this] { return nextLevel; }, false);
    }

    ManualClock clock;
    MapConfig config;
    MapModel map;
    int nextLevel = 1;
};

} // namespace

TEST_F(MapModelTest, LevelsFindTheirCellsLocationsAndPictures) {
    Load({Row("A", "World3"), Row("A", "Plain2"), Row("B", "World3")});
    std::vector<int> cells, firsts;
    for (int level = 0; level <= 9; ++level) {
        cells.push_back(map.GetCellDataIndexForLevel(level));
        if (map.IsFirstLevelOfWorld(level))
            firsts.push_back(level);
    }
    // Levels 1 to 3 lie in cell 0, 4 and 5 in cell 1, and 6 to 8 in cell 2. Levels 0 and 9 are
    // outside. Level 4 begins a cell but not a world.
    EXPECT_THAT(cells, ElementsAre(-1, 0, 0, 0, 1, 1, 2, 2, 2, -1));
    EXPECT_THAT(firsts, ElementsAre(1, 6));
    EXPECT_EQ(map.GetPathPointDataForLevel(6)->LevelBackground, "a");
    // Level 8 is the third of its cell, which has two pictures; it gets the last one and does not
    // start again at the first.
    EXPECT_EQ(map.GetPathPointDataForLevel(8)->LevelBackground, "b");
    // The index of an unknown level is -1, but asking for its cell gives the first one.
    EXPECT_EQ(map.GetCellDataForLevel(99), map.GetCellData(0));

    int first = 0;
    // The two cells of A form one location, with 3 + 2 levels. Its first level comes back through
    // the second argument.
    EXPECT_EQ(map.TotalLevelsAndStartingLevelForLocation(1, first), 5);
    EXPECT_EQ(first, 1);
    nextLevel = 5;
    // Level 5 lies in cell 1, and cell 2 begins at 6.
    EXPECT_TRUE(map.IsLocationUnlocked(*map.Data[1]));
    EXPECT_FALSE(map.IsLocationUnlocked(*map.Data[2]));
}

TEST_F(MapModelTest, FaultyRowsAreLoggedAndTheRestWorks) {
    // These must exist before Load, which is where the messages are logged.
    const Tests::ExpectedLog path("no path ' Nowhere'"), images("has no level images"),
        invalid("Invalid reward for map level 1"), twice("Duplicated reward for map level 2");
    Load({Row("A", "Nowhere"), R"({"map_name": "B", "path": "Plain2"})"},
         R"({"level": 1, "reward": {}}, {"level": 2, "reward": {"gold": 5}}, {"level": 2, "reward": {"gold": 9}})");
    // The row without a path keeps its place as a cell without levels, so level 1 falls to index
    // 1. Missing pictures do not cost a row its levels.
    EXPECT_EQ(map.GetCellDataIndexForLevel(1), 1);
    EXPECT_FALSE(config.LevelHasReward(1));
    // Of two rewards for one level the first stays.
    EXPECT_EQ(config.GetLevelRewardModel(2)->Reward()["gold"], 5);

    const auto end = MapCellData::CreateComingSoonCell(2, *map.Data[1], config);
    EXPECT_TRUE(end->IsComingSoon()) << "also on a map of fewer than three cells";
    // The closing cell follows on from the one it is given, whose levels are 1 and 2.
    EXPECT_EQ(end->StartingLevel(), 3);
}

TEST_F(MapModelTest, ACellShowsFromItsDateOnIfItHasLevels) {
    using enum ContentReleaseManager::TypeContent;
    const auto in = [](int seconds) {
        return R"(, "release_date": )" + std::to_string(DateUtils::NowServerTimestamp() + seconds);
    };
    Load({Row("A", "World3"), Row("B", "World3", in(20)), Row("C", "World3", in(10)), Row("D", "World3")});
    // A is undated and shows at once. D is undated too, but its levels begin at 10, beyond the 9
    // passed here.
    EXPECT_THAT(ContentReleaseManager::GetAllMapContent(9, map, RELEASED), ElementsAre(map.Data[0]));
    // The nearest date decides, not the place on the map: C comes in 10 seconds, B in 20.
    EXPECT_EQ(ContentReleaseManager::GetNextMapToRelease(9, map), map.Data[2]);
    clock.PassOutsideFrames(20);
    // A cell counts as released in the very second of its date, as B does now.
    EXPECT_EQ(ContentReleaseManager::GetAllMapContent(9, map, RELEASED).size(), 3u);
    EXPECT_FALSE(ContentReleaseManager::GetNextMapToRelease(9, map));
}
