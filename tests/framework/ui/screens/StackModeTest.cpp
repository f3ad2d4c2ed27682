/*
 * Runs the manager in stack mode, where a screen may leave only from the top. The tests check that
 * calls against this rule throw at once, and that a screen covered by PushAndShowHideAll() returns
 * by itself, with its input, when the one above is removed. They queue calls, step frames through
 * the shared fixture, and often stop in the middle of a transition, because the moment of the next
 * call is what matters.
 */
#include "tests/framework/ui/screens/ScreensTest.h"

#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"

using namespace Tests;

namespace {

class StackModeTest : public ScreensTest {
protected:
    StackModeTest() : ScreensTest(UIScreenManagerMode::Stack) {}
};

} // namespace

// The exceptions come from the calls themselves, before a frame has run. UpdatingStack() being
// false afterwards shows that a refused call leaves nothing in the queue.
TEST_F(StackModeTest, RefusesWhatBreaksTheStackAndQueuesNothing) {
    EXPECT_THROW(_manager->Show(nullptr), NotSupportedException);
    EXPECT_THROW(_manager->Hide(nullptr), NotSupportedException);
    EXPECT_THROW(_manager->HideAll(), NotSupportedException);
    EXPECT_THROW(_manager->HideAllExceptTop(), NotSupportedException);
    EXPECT_THROW(_manager->ShowTopHideAll(), NotSupportedException);
    EXPECT_FALSE(_manager->UpdatingStack());
    EXPECT_THROW(UIScreenManagerStackValidation().ValidateAction(static_cast<UIAction>(13)),
                 ArgumentOutOfRangeException);
}

TEST_F(StackModeTest, ScreensUnderARemovedOneAreAsTheyWereWhenItCame) {
    const ExpectedLog refusal("only removing top screen is allowed"); // a removed screen reports its end, too
    UIScreen& map = ShowNow(Screen("map"));
    UIScreen& menu = ShowNow(AnimatedScreen("menu"));
    // Both screens below are visible now and get hidden, the menu with its fade. That is the state
    // the later Pop() has to undo.
    _manager->PushAndShowHideAll(Screen("game"));
    Frames(20);
    EXPECT_EQ(Stack(), "game (menu) (map)");
    TakeEvents();
    _manager->Pop();
    Frames(4);
    EXPECT_EQ(Stack(), "menu map");
    // The menu and the map are back without show events: they are put back as they were and don't
    // go through a new transition.
    EXPECT_EQ(TakeEvents(), "removed game");
    // The menu had faded out, so being active again is not enough; its alpha has to be restored as
    // well.
    EXPECT_EQ(menu.Get<CanvasGroup>()->Alpha(), 1);
    EXPECT_EQ(_manager->CurrentScreen(), &menu);
    EXPECT_TRUE(menu.InteractionsEnabled());
    // Visible is not the same as usable: the map is back too, but the menu lies over it.
    EXPECT_FALSE(map.InteractionsEnabled());

    _manager->HideTop(false, true);
    Frames(12);
    EXPECT_EQ(_manager->CurrentScreen(), &map);
    EXPECT_TRUE(map.InteractionsEnabled());
}

TEST_F(StackModeTest, AScreenThatComesBackTakesNoInputWhileTheNextIsOnItsWay) {
    const ExpectedLog refusal("only removing top screen is allowed");
    UIScreen& map = ShowNow(Screen("map"));
    _manager->PushAndShowHideAll(Screen("game"));
    Frames(12);
    _manager->Pop();
    // Stops in the very frame in which the game leaves the stack, so that the shop is queued
    // before the map has had time to settle.
    while (_manager->StackSize() > 1)
        Frames(1);
    _manager->PushAndShow(Screen("shop"));
    while (_manager->UpdatingStack()) {
        Frames(1);
        EXPECT_FALSE(map.InteractionsEnabled());
    }
    EXPECT_EQ(Stack(), "shop map");
}

TEST_F(StackModeTest, AScreenComesBackAlsoWhileItStillFadesOut) {
    const ExpectedLog refusal("only removing top screen is allowed");
    const UIScreen& map = ShowNow(AnimatedScreen("map"));
    _manager->PushAndShowHideAll(Screen("game"));
    // Stops while the map is still fading, so Pop() is called before the hiding that it must undo
    // has finished.
    while (!map.IsTransitioningOut())
        Frames(1);
    _manager->Pop();
    Frames(30);
    EXPECT_EQ(Stack(), "map");
    EXPECT_EQ(map.Get<CanvasGroup>()->Alpha(), 1);
    EXPECT_TRUE(map.InteractionsEnabled());
}

TEST_F(StackModeTest, TheTopScreenMayCloseItselfAndAllAboveOneMayGo) {
    const ExpectedLog refusal("only removing top screen is allowed");
    UIScreen& map = ShowNow(Screen("map"));
    // Serves as the mark that HideTopUntil<Canvas>() looks for at the end of this test.
    map.Object().Add<Canvas>();
    const auto open = [this](const std::string& name) {
        _manager->PushAndShow(Screen(name));
        Frames(10);
    };
    open("shop");
    // The shop lies over the map, so the map may not close; the shop on the next line may.
    EXPECT_THROW(map.Close(), NotSupportedException);
    _manager->TopScreen()->Close();
    Frames(10);
    EXPECT_EQ(Stack(), "map");

    open("shop");
    PressBack();
    Frames(10);
    EXPECT_EQ(Stack(), "map");

    open("shop");
    open("offer");
    // The result is the component of the screen that stays. The offer goes before the shop, so
    // each removal is one from the top.
    EXPECT_EQ(UIScreenManagerExtension::HideTopUntil<Canvas>(*_manager), map.Get<Canvas>());
    Frames(20);
    EXPECT_EQ(Stack(), "map");
}

TEST_F(StackModeTest, AScreenThatOpensAnotherAndClosesInOneTapComesBackAndTakesTaps) {
    const ExpectedLog refusal("only removing top screen is allowed");
    ShowNow(Screen("map"));
    UIScreen& menu = ShowNow(Screen("menu"));
    _manager->PushAndShow(Screen("game"));
    // The game is merely queued at this point and the menu is still on top, so the call does not
    // throw as `map.Close()` does in the test above. The menu nevertheless outlives the game.
    menu.Close();
    Frames(15);
    _manager->TopScreen()->Close();
    Frames(15);
    EXPECT_EQ(Stack(), "menu map");
    EXPECT_TRUE(menu.InteractionsEnabled());
}
