/*
 * Tracks the start of levels 9 and 10 and expects the server's conversions to hold a single type,
 * that of level 10, once the player's statistics say the threshold is reached.
 */
#include "game/tracking/TrackingManager.h"
#include "tests/game/OnlineTest.h"

namespace Lexmoor {
namespace {

using ConversionTest = Tests::OnlineTest;

TEST_F(ConversionTest, TheServerHearsOfTheTrackedLevel) {
    Launch();
    const auto startLevel = [](int number) {
        Service<TrackingManager>().LevelStart({.LevelType = "map", .FirstTime = true, .Level = number}, true);
    };
    startLevel(9);
    startLevel(10);
    PlayUntil([] { return Player().PlayerStatistics.PlayerReachedLevelPlayedThreshold; });
    EXPECT_EQ(server.Value("SELECT group_concat(type) FROM conversions"), "start_level_10");
}

} // namespace
} // namespace Lexmoor
