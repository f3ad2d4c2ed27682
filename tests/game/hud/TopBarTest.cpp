/*
 * Checks how the top bar keeps up with the player's resources. The fixture loads the game and lays
 * a screen over it that holds nothing but the bar. The tests then change resources or call the bar
 * directly and let frames pass, because its fades and fills take time. What they read afterwards
 * has to match the latest state, also when changes overlap or the bar has been hidden or removed.
 */
#include "game/hud/ButterflyPointsContanier.h"
#include "game/hud/TopBarView.h"
#include "game/ui/parts/SmallComponents.h"
#include "tests/game/LoadedGameTest.h"

#include "framework/ui/screens/Screens.h"

#include "engine/assets/Template.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

class TopBarTest : public Tests::LoadedGameTest {
protected:
    TopBarTest() {
        GivePlayerAtLevel(30);
        Load();
        Play("wait PlayerNode");
        // Hides the screens below, so the bar made here is the one on view until a test takes it
        // away.
        UI::Screens().PushAndShowHideAll(
            std::make_shared<Template>("bar", "object bar {\nanchor: stretch\nUIScreen\nuse top \"hud/top-bar\"\n}"));
        Play("wait bar/top_bar_view\nframes 3");
        view = FindByPath("bar/top_bar_view").at(0)->Get<TopBarView>();
    }

    void GivePoints(int points) { Player().Resources().Set("current_level_travel_points", points); }

    Ref<TopBarView> view;
};

} // namespace

TEST_F(TopBarTest, CountsAndTakesItsHandlersAndItsLockWithIt) {
    Player().Resources().Set("gold", 1200);
    Play("expect bar/gold 1200");
    view->SetInteractable(false);
    // Locked twice and never unlocked by hand: when the bar goes, the back button must be free
    // again however often it was locked.
    view->SetInteractable(false);
    EXPECT_FALSE(Service<BackButtonManager>().CanCloseScreen());
    UI::Screens().HideTop(true, true);
    Play("gone bar/top_bar_view\nframes 3");
    // The bar is gone by now, so this change must not reach a handler it left behind.
    Player().Resources().Set("gold", 5);
    UI::Screens().ShowTop(true);
    Play("expect gold 5\nframes 3");
    EXPECT_TRUE(Service<BackButtonManager>().CanCloseScreen());
}

TEST_F(TopBarTest, EventPointsShowUntilAllWhoShowedThemHaveHiddenThem) {
    const auto alpha = [this] {
        Play("frames 40");
        return view->GetResourceContainer(ResourceType::CURRENT_LEVEL_EVENT_POINTS)
            ->Container->Get<CanvasGroup>()
            ->Alpha();
    };
    // Three shows and one hide leave two still asking for the container, so it stays visible.
    for (int i = 0; i < 3; ++i)
        view->ShowEventContainer();
    view->HideEventContainer();
    EXPECT_EQ(alpha(), 1);
    view->ResetEventContainer();
    // The second reset meets a count that is already zero. Had it gone below, the single show that
    // follows would not be enough.
    view->ResetEventContainer();
    EXPECT_EQ(alpha(), 0);
    view->ShowEventContainer();
    EXPECT_EQ(alpha(), 1);
}

TEST_F(TopBarTest, TheStarsOfAShortLevelDoNotTouch) {
    ButterflyPointsContanier& bar = view->ButterflyPointsContainer();
    // The first two marks, 3 and 4 of 6, are only a sixth of the bar apart.
    bar.Init({3, 4, 6});
    EXPECT_LT(bar.Stars()[0]->GetTransform().WorldBounds().MaxX(), bar.Stars()[1]->GetTransform().WorldBounds().x);
}

TEST_F(TopBarTest, ThePointsBarFollowsOverlappingGainsAndLightsItsStars) {
    ButterflyPointsContanier& bar = view->ButterflyPointsContainer();
    bar.Init({2, 5, 8});
    GivePoints(3);
    Play("frames 10");
    // Comes while the bar is still filling towards 3, so the running fill has to turn to the new
    // goal, 5 / 8 = 0.625. The star at 5 lights on reaching it exactly.
    GivePoints(5);
    Play("frames 40");
    EXPECT_NEAR(bar.FillBarValue(), 5.0 / 8, 1e-4);
    EXPECT_TRUE(bar.Stars()[1]->IsStarActive() && !bar.Stars()[2]->IsStarActive());

    GivePoints(20);
    Play("frames 40");
    GivePoints(4);
    Play("frames 5");
    // Five frames are too few to come down from the overshoot at 20. Hiding has to finish the move
    // at once: 4 / 8 = 0.5, and the star at 5 goes out.
    bar.Object().SetActive(false);
    EXPECT_NEAR(bar.FillBarValue(), 4.0 / 8, 1e-4) << "hidden while it fills";
    EXPECT_FALSE(bar.Stars()[1]->IsStarActive());
}

} // namespace Lexmoor
