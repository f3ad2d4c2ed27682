// Adverts where a player meets them, against the real server.

#include "game/contracts/adverts/Adverts.h"
#include "tests/game/OnlineTest.h"

namespace {

using namespace Lexmoor;

class AdvertsInPlayTest : public Tests::OnlineTest {
protected:
    void PlayLevel(int level) {
        GivePlayerAtLevel(level);
        SaveGivenPlayer();
        Launch();
        if (level >= 44)
            Play("wait ConfirmationImagePopup_NotificationsVariant\nframes 40\nkey Escape\n"
                 "gone ConfirmationImagePopup_NotificationsVariant");
        Play("tap SagaMapPage/play\nwait wheel\nframes 120");
    }
    static std::int64_t Coins() { return Player().Resources().Get(ResourceType::GOLD); }
};

TEST_F(AdvertsInPlayTest, AVideoBesideTheWheelPaysOnce) {
    PlayLevel(30);
    const std::int64_t coins = Coins();
    Play("tap VideoButton\nwait DemoVideo/collect\ntap DemoVideo/collect\ngone DemoVideo\nframes 60");
    EXPECT_EQ(Coins(), coins + 25);
}

TEST_F(AdvertsInPlayTest, ABannerLeavesTheWheelItsRoom) {
    PlayLevel(80);
    Play("wait DemoBanner/safe_area/strip");
    const float top = FindByPath("DemoBanner/safe_area/strip").at(0)->GetTransform().WorldBounds().MaxY();
    EXPECT_GE(FindByPath("wheel").at(0)->GetTransform().WorldBounds().y, top);
    Play("tap top_bar_view/home\nframes 60");
    EXPECT_TRUE(FindByPath("DemoBanner").empty());
}

} // namespace
