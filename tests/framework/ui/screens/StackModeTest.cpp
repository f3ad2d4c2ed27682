#include "tests/framework/ui/screens/ScreensTest.h"

using namespace Tests;

namespace {

class StackModeTest : public ScreensTest {
protected:
    StackModeTest() : ScreensTest(UIScreenManagerMode::Stack) {}
};

} // namespace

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
    ShowNow(Screen("map"));
    ShowNow(Screen("menu"));
    _manager->PushAndShowHideAll(Screen("game"));
    Frames(16);
    EXPECT_EQ(Stack(), "game (menu) (map)");
    TakeEvents();
    _manager->Pop();
    Frames(4);
    EXPECT_EQ(Stack(), "menu map");
    EXPECT_EQ(TakeEvents(), "removed game");
}
