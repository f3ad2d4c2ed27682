#include "game/social/rankings/RankingsPopupController.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/LoadedGameTest.h"

#include "engine/scene/World.h"

namespace Tests {
namespace {

using namespace Lexmoor;

class RankingsTest : public LoadedGameTest {};

TEST_F(RankingsTest, OnlyTheRowsInViewAreMade) {
    GivePlayerAtLevel(2001);
    GivePlayer(R"({"language_progression": {"en": {"completed_random_levels": 736}}})");
    Load();
    PushPopup(RankingsPopupController::kTemplate);
    Settle();
    std::vector<SocialData> friends(1000);
    for (int i = 0; i < 1000; ++i)
        friends[static_cast<size_t>(i)].Points = i;
    SocialData self;
    self.Points = 500;
    const RankingData data = RankingData::OfFriends(friends, self);
    EXPECT_EQ(data.PlayerPosition, 501);
    auto& world = Engine::World::Current();
    world.FindComponents<RankingListController>()[0]->SetData(data);
    Play("frames 5");
    EXPECT_LT(world.FindComponents<RankingListCell>().size(), 30u);
    Play("expect 2737"); // the player's own, of the endless run
}

} // namespace
} // namespace Tests
