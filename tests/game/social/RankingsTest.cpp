/*
 * Fills the rankings list with a thousand friends and checks that cells are made for the visible
 * part alone, and that a bar at the top or bottom stands in for the player's row once it is partly
 * out of view.
 */
#include "game/social/rankings/RankingsPopupController.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/LoadedGameTest.h"

#include "engine/scene/World.h"

namespace Tests {
namespace {

using namespace Lexmoor;

class RankingsTest : public LoadedGameTest {};

TEST_F(RankingsTest, OfManyOnlyTheRowsInViewAreMadeAndThePlayersStaysInSight) {
    Load();
    PushPopup(RankingsPopupController::kTemplate);
    PlayFor(1); // it has asked for the friends
    std::vector<SocialData> friends(1000);
    // Points run from 0 to 999. With 500 points the player has 499 friends above and one level
    // with them, who goes first: 499 + 1 + 1 = 501.
    for (int i = 0; i < 1000; ++i)
        friends[static_cast<size_t>(i)].Points = i;
    SocialData self;
    self.Points = 500;
    const RankingData data = RankingData::OfFriends(friends, self);
    EXPECT_EQ(data.PlayerPosition, 501);
    auto& world = Engine::World::Current();
    RankingListController& list = *world.FindComponents<RankingListController>()[0];
    list.SetData(data);
    Play("frames 5");
    EXPECT_LT(world.FindComponents<RankingListCell>().size(), 30u);

    PlayFor(1); // it leads to the player
    const struct {
        // JumpTo lays the point inItem of the row on the point inView of the list, both from 0 to
        // 1. With 0 and 0.1 a tenth of the row is above the upper edge, so the top bar shows.
        float inView, inItem;
        bool top, bottom;
    } cases[] = {{0, 0, false, false}, {0, 0.1f, true, false}, {1, 1, false, false}, {1, 0.9f, false, true}};
    for (const auto& [inView, inItem, top, bottom] : cases) {
        // Index 500 counts from zero and is the player's position 501.
        list.JumpTo(500, inView, inItem);
        Play("frames 2");
        EXPECT_EQ(IsShown("RankingsPopup/list/top"), top) << inView << ", " << inItem;
        EXPECT_EQ(IsShown("RankingsPopup/list/bottom"), bottom) << inView << ", " << inItem;
    }
}

} // namespace
} // namespace Tests
