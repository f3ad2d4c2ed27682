// Adverts where a player meets them.

#include "tests/game/Fakes.h"
#include "tests/game/map/MapTest.h"

#include "framework/ui/screens/IUIScreenManager.h"

namespace Lexmoor {
namespace {

/// It outlives the game.
struct Online {
    Tests::FakeSession Session;
};

class AdvertsInPlayTest : protected Online, public MapTest {
protected:
    ~AdvertsInPlayTest() override { End(); }

    void PlayLevel(int level) {
        GiveService<Connectivity::ISessionWatcher>(Session);
        OpenMapAt(level);
        // Whatever else comes up online.
        for (Play("frames 60"); UI::Screens().TopScreen() != Menu().Get<UI::UIScreen>(); Play("frames 60"))
            Play("key Escape");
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
} // namespace Lexmoor
