/*
 * Plays the wheel on a real screen and compares what it shows with what the player gets. OpenWheel
 * writes config and player, loads the game, puts up a screen with the wheel and binds it to the
 * active theme. SpinTo chooses the slot and skips the animation, whose completion calls
 * GiveReward; the prize must then be collected before the next spin. Pictures, angles and amounts
 * are read back from the scene objects by path.
 */
#include "game/rewards/wheel/SpinningWheelController.h"
#include "game/rewards/wheel/SpinningWheelManager.h"
#include "tests/game/rewards/RewardsTest.h"

#include "engine/ui/canvas/Image.h"
#include "engine/ui/effects/ParticleEmitter.h"

#include <array>
#include <cmath>

namespace Tests {
namespace {

class WheelViewTest : public RewardsTest {
protected:
    /// `tickets` free ones, and a wheel of eight slots that pay 1, 2, 3 ... coins.
    void OpenWheel(int tickets, const std::string& firstReward = R"({"gold": 1})") {
        // `firstReward` is pasted in before the closing brace of the slot, so it can bring further
        // fields with it, such as "special".
        std::string slots = R"({"weight": 0.125, "appear_weight": 1, "reward": )" + firstReward + "}";
        for (int coins = 2; coins <= 8; ++coins)
            slots += R"(, {"weight": 0.125, "appear_weight": 1, "reward": {"gold": )" + std::to_string(coins) + "}}";
        // Holds no themes, so those that a test gave beforehand stay in force. Config and player
        // must both be given before Load.
        GiveConfig(R"({"spinning_wheel": {"free": [)" + slots + "]}}");
        GivePlayer(R"({"resources": {"ticket": )" + std::to_string(tickets) + "}}");
        Load();
        ReplaceScreens(std::make_shared<Template>("tests/wheel", "object screen {\nanchor: stretch\nUIScreen\n"
                                                                 "use wheel \"wheel/spinning-wheel\"\n}"));
        _view = UI::Screens().TopScreen()->Object().GetInChildren<SpinningWheelController>();
        // Added before the first spin, since the view leaves the paying to whoever listens.
        _view->OnWheelAnimationCompleted.Add([this](const ResourcePool&) { _view->GiveReward(); });
        _view->Init(Wheel().ActiveTheme());
    }
    static SpinningWheelManager& Wheel() { return Service<SpinningWheelManager>(); }

    bool Spin() { return _view->Spin(WheelSection::Free); }
    void SpinTo(int slot) {
        // Noted as if it had been drawn already, so Spin lands there and does not pick at random.
        Service<SpinningWheelPlayerModel>().DrawnSlot(WheelSection::Free) = slot;
        // A failed assertion here leaves only this helper; the calling test goes on.
        ASSERT_TRUE(Spin());
        _view->OnTapToSkipWheelAnimation();
    }
    /// How far the middle of a pie is from the pointer.
    static float AngleOf(int slot) {
        // The local angle tells which slot a pie belongs to, in steps of 45 degrees, while the
        // full angle includes the turn of the wheel. The remainder brings it into -180 to 180, so
        // 350 becomes -10. A slot that is not found gives 180, the farthest there is.
        for (const SceneObject* pie : FindByPath("tilt/pies/pie(Clone)"))
            if (std::lround(pie->GetTransform().LocalAngle()) == 45 * slot)
                return std::remainder(pie->GetTransform().Angle(), 360.f);
        return 180;
    }

    Ref<SpinningWheelController> _view;
};

TEST_F(WheelViewTest, ThePointerShowsWhatIsPaid) {
    OpenWheel(16);
    // Two rounds over the eight slots, so each is also reached from a wheel that has already
    // turned. Slot 7, for example, pays 8 coins.
    for (int spin = 0; spin < 16; ++spin) {
        const std::int64_t gold = Owned("gold");
        SpinTo(spin % 8);
        // A pie reaches 22.5 degrees to either side of its middle, so below 20 the pointer is
        // clearly inside it.
        EXPECT_LT(std::abs(AngleOf(spin % 8)), 20) << spin;
        EXPECT_EQ(Owned("gold"), gold + spin % 8 + 1);
        // An uncollected prize would make the next Spin return false.
        Play("tap collect\nframes 2");
    }
    EXPECT_EQ(Owned("ticket"), 0);
    EXPECT_FALSE(Spin());
}

TEST_F(WheelViewTest, ASeasonsThemeWaitsForItsTimeWhereverItStands) {
    // The first theme starts long after the test's date in 2030, so the second, which has no
    // times, runs although it is listed later.
    GiveConfig(R"({"spinning_wheel": {"themes": [
        {"id": 1, "cost": "ticket", "rewards": "free", "start_timestamp": 3000000000, "end_timestamp": 4000000000},
        {"id": 2, "cost": "ticket", "rewards": "free"}]}})");
    OpenWheel(1);
    EXPECT_EQ(Wheel().ActiveTheme()->Id, 2);
}

/// Also where its slot has two rewards, of which it shows one.
TEST_F(WheelViewTest, ThePiesWearThePicturesOfTheThemeThatRuns) {
    // Theme 1 is long over, and theme 3 is within its time and goes before theme 2, which has no
    // limits.
    GiveConfig(R"({"spinning_wheel": {"themes": [
        {"id": 1, "cost": "ticket", "rewards": "free", "start_timestamp": 1, "end_timestamp": 2},
        {"id": 2, "cost": "ticket", "rewards": "free"},
        {"id": 3, "cost": "ticket", "rewards": "free", "start_timestamp": 3, "end_timestamp": 4000000000,
         "selector": "wheels/selector_rose", "wheel_center": "wheels/center_heather",
         "pie_normal_multiple": ["tiles/toast", "tiles/honey"], "pie_special": "tiles/denim"}]}})");
    const ExpectedLog twoRewards("Expected 1 reward on the spinning wheel pie, found 2");
    OpenWheel(1, R"({"gold": 71, "hint_power_up": 1}, "special": true)");
    EXPECT_EQ(Wheel().ActiveTheme()->Id, 3);
    Play("frames 10");
    std::array<std::string, 8> pictures;
    for (const SceneObject* pie : FindByPath("tilt/pies/pie(Clone)"))
        pictures.at(std::lround(pie->GetTransform().LocalAngle()) / 45) =
            pie->Get<Image>()->GetSprite()->GetTexture()->Name();
    Play("expect tilt/pies 71");
    // The special slot 0 has its own picture; the others take the two normal ones in turn,
    // starting with toast at slot 1.
    EXPECT_THAT(pictures, testing::ElementsAre("tiles/denim", "tiles/toast", "tiles/honey", "tiles/toast",
                                               "tiles/honey", "tiles/toast", "tiles/honey", "tiles/toast"));
}

TEST_F(WheelViewTest, AnotherThemeKeepsNothingOfTheLastOne) {
    OpenWheel(1);
    const auto theme = [](const std::string& row) { return std::make_shared<SpinningWheelTheme>(Json(row)); };
    const std::string rewards = R"("id": 7, "cost": "ticket", "rewards": "free")";
    // The second theme below has the same id and lacks these fields, so the view has to clear them
    // and cannot rely on the id to notice a change.
    _view->Init(theme("{" + rewards + R"(, "wheel_center": "wheels/center_heather", "decoration_basic": "wheels/sprigs",
                       "outer_circle_gradient": ["#FF0000", "#00FF00"]})"));
    Play("frames 10");
    const auto image = [](const char* part) { return FindByPath(part).at(0)->Get<Image>(); };
    EXPECT_TRUE(image("wheel/center")->GetSprite());
    EXPECT_TRUE(image("wheel/above")->GetSprite());
    EXPECT_FALSE(image("wheel/outer")->Gradient().empty());
    _view->Init(theme("{" + rewards + "}"));
    Play("frames 10");
    EXPECT_FALSE(image("wheel/center")->GetSprite());
    EXPECT_FALSE(image("wheel/above")->GetSprite());
    EXPECT_TRUE(image("wheel/outer")->Gradient().empty());
}

TEST_F(WheelViewTest, APieceOfATileThrowsGifts) {
    SwitchOn("vanity");
    OpenWheel(2, R"({"tile_moss_piece": 1})");
    // Coins come first, so the tile piece is shown by a prize that has already been used once.
    SpinTo(1);
    Play("tap collect\nframes 2");
    SpinTo(0);
    int emitters = 0;
    // Inactive emitters are included, so both are checked even if only one is playing.
    for (auto* icons : FindByPath("wheel/prize").at(0)->GetAllInChildren<ParticleEmitter>(Search::WithInactive))
        if (icons->Object().Name() == "icons") {
            ++emitters;
            const auto& sprite = icons->Settings().sprite;
            EXPECT_EQ(sprite ? sprite->Name() : "", "gift");
        }
    EXPECT_EQ(emitters, 2);
}

TEST_F(WheelViewTest, OneSpinAtATime) {
    OpenWheel(3);
    int claims = 0;
    _view->OnRewardsClaimed.Add([&] { ++claims; });
    ASSERT_TRUE(Spin());
    EXPECT_FALSE(Spin());
    Service<FreeSpinningWheelTicketsManager>().GiveTicket(); // new slots must wait
    Play("frames 400");                                      // 6.4 seconds
    // Three less the one spent. Unlike a player with a single ticket, this one still holds two
    // during the spin, so GiveTicket adds none.
    EXPECT_EQ(Owned("ticket"), 2);
    EXPECT_FALSE(Spin()) << "the prize is still to be collected";
    Play("tap collect\nframes 2");
    EXPECT_EQ(claims, 1);
    EXPECT_TRUE(Spin());
}

TEST_F(WheelViewTest, AVideoDoublesThePrize) {
    // Before OpenWheel, which loads the game.
    GiveVideos();
    OpenWheel(1);
    const std::int64_t gold = Owned("gold");
    // Slot 7 pays 8 coins, so 16 is the whole sum after doubling and not an addition to the first
    // 8.
    SpinTo(7);
    Ads.Become(PlacementState::Ready);
    Play("tap double");
    Ads.Approve();
    Play("hidden double\nframes 40\nexpect prize/amount 16\ntap collect\ngone collect");
    EXPECT_EQ(Owned("gold"), gold + 16);
}

TEST_F(WheelViewTest, DrawsAreOpenedAndOwnedAtOnce) {
    SwitchOn("feature_gacha");
    GivePlayerAtLevel(90);
    OpenWheel(1, R"({"gacha_tiles": 3})");
    const ResourcePool before = Player().Resources();
    SpinTo(0);
    // Checked before any popup is waited for: the ticket is gone and the prize owned as soon as
    // the wheel stops.
    EXPECT_EQ(Owned("ticket"), 0);
    EXPECT_FALSE(before.ContainsSameResources(Player().Resources()));
    // The popup only displays what was paid, so these resources must not change while it opens.
    // The view stays busy until it is collected.
    const ResourcePool after = Player().Resources();
    Play("wait RewardsAnimationPopupView\nwait RewardsAnimationPopupView/collect");
    EXPECT_EQ(Player().Resources(), after) << "it was paid twice";
    EXPECT_TRUE(_view->IsBusy());
    Play("tap RewardsAnimationPopupView/collect\ngone RewardsAnimationPopupView");
    EXPECT_FALSE(_view->IsBusy());
}

} // namespace
} // namespace Tests
