/*
 * Checks the endless run that follows the campaign: the order of its levels, its backgrounds, and
 * its chapters and rewards. The tests put small tables in place of the configuration, open the map
 * so that the services are loaded, and then ask the services directly without playing a level. The
 * player's count of completed endless levels decides which level and chapter come next.
 */
#include "game/map/campaign/NoEventModeHandlers.h"
#include "game/map/endless/InfiniteContent.h"
#include "game/rewards/granting/LevelRewardProvider.h"
#include "tests/game/map/MapTest.h"

#include <set>

namespace Lexmoor {

TEST_F(MapTest, TheEndlessOrderHoldsEachLevelOnceAndNeverChanges) {
    GiveConfig(
        R"({"infinite_content": {"infinite_content": [{"language": "en", "min_level": 100, "max_level": 199}]}})");
    OpenMapAt(2001);
    auto& endless = Service<InfiniteContentManager>();
    std::set<int> levels;
    int index = 0;
    // The walk goes on until the next index is 0 again, one full round. The row spans 199 - 100 +
    // 1 = 100 levels, so a set of that size means none is left out.
    do
        levels.insert(endless.GetLevelId("en", index));
    while ((index = endless.GetNextIndex("en", index)) != 0);
    EXPECT_EQ(levels.size(), 100u);
    EXPECT_EQ(*levels.begin(), 100);
    // The literal pins the order: a different shuffle would move players who are in the middle of
    // it.
    EXPECT_EQ(endless.GetLevelId("en", 0), 180) << "players' documents hold places in this order";

    // Index 250 lies beyond the row's 100 levels and still has to give a level.
    const int drawn = endless.GetLevelId("en", 250);
    EXPECT_EQ(drawn, Player().NextRandomLevel());
    EXPECT_LE(endless.GetLevelId("de", 0), 2000) << "a language without a row replays its campaign";
}

TEST_F(MapTest, EndlessBackgroundsChangeEveryFewLevelsButNotOnResuming) {
    GiveGlobals(R"({"infinite_content_random_background_levels": 2})");
    OpenMapAt(2001);
    const auto next = [](bool isNew) { return Service<InfiniteContentManager>().GetNextBackground(isNew).Background; };
    // With a change every 2 levels, the first two new ones share a picture. Resuming doesn't
    // count, so the next new level is the third and brings another.
    const std::string first = next(true);
    EXPECT_EQ(next(true), first);
    EXPECT_EQ(next(false), first);
    EXPECT_NE(next(true), first);
}

TEST_F(MapTest, EndlessChaptersAndRewardsRepeat) {
    OpenMapAt(2001);
    // After 43 completed levels the player is on 44, in the chapter of ten from 41 to 50.
    Player().SetCompletedRandomLevels(43);
    const NoEventModeHandlers mode(Player(), true);
    int level = 0, first = 0, last = 0;
    mode.LevelProvider->GetFirstAndLastLevelInChapter(level, first, last);
    EXPECT_EQ((std::vector{level, first, last}), (std::vector{44, 41, 50}));
    EXPECT_EQ(mode.LevelRewardProvider->GetLevelsWithRewardsPending(35, 80), (std::vector{50, 60, 70, 80}));
    // The table starts again after its last row, so 80 pays what 40 does.
    EXPECT_EQ(mode.LevelRewardProvider->GetReward(80), mode.LevelRewardProvider->GetReward(40));
}

TEST_F(MapTest, EndlessRewardsMayStandInAnyOrder) {
    GiveConfig(R"({"infinite_content": {"level_rewards": [
        {"level": 20, "reward": {"gold": 9}, "reward_visuals_id": "1"},
        {"level": 10, "reward": {"gold": 5}, "reward_visuals_id": "1"}]}})");
    OpenMapAt(2001);
    const NoEventModeHandlers mode(Player(), true);
    EXPECT_EQ(mode.LevelRewardProvider->GetReward(20), (ResourcePool{{"gold", 9}}));
    // Sorted, the table ends at 20, so level 30 begins the second round and pays as level 10.
    EXPECT_EQ(mode.LevelRewardProvider->GetReward(30), (ResourcePool{{"gold", 5}}));
}

/// The stars of all languages are one sum.
TEST_F(MapTest, StarsLeadToBoxesInEveryLanguagesCampaign) {
    OpenMapAt(7);
    const auto next = [](bool isEndless, int stars) {
        return NextStarReward(*NoEventModeHandlers(Player(), isEndless).LevelRewardProvider, stars);
    };
    // Below 6000 the two campaigns may differ; from there on both must name the same next box. The
    // last two checks keep the stars past the previous box and the step to the next at 60 or less.
    for (const int stars : {5990, 6000, 9000}) {
        const auto campaign = next(false, stars);
        ASSERT_TRUE(campaign) << stars;
        if (stars >= 6000)
            EXPECT_EQ(campaign->Stars, next(true, stars)->Stars);
        EXPECT_GE(stars, campaign->PassedStars);
        EXPECT_LE(campaign->Stars, campaign->PassedStars + 60);
    }
}

// With no rewards to repeat, the search must return an empty list instead of looking on through
// the rounds.
TEST_F(MapTest, WithoutEndlessRewardsTheSearchEnds) {
    GiveConfig(R"({"infinite_content": {"level_rewards": []}})");
    OpenMapAt(2001);
    EXPECT_TRUE(NoEventModeHandlers(Player(), true).LevelRewardProvider->GetLevelsWithRewardsPending(1, 10).empty());
}

} // namespace Lexmoor
