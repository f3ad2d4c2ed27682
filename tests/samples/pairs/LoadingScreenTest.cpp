/*
 * Checks that a popup pushed while the game finishes loading ends up above the menu that replaces
 * the loading screen.
 */
#include "samples/pairs/Register.h"
#include "tests/framework/runtime/platform/FakeAppEvents.h"
#include "tests/framework/ui/screens/ScreensTest.h"

#include "framework/dependency/Service.h"

using namespace Brindle;

namespace {

class LoadingScreenTest : public Tests::ScreensTest {
protected:
    LoadingScreenTest() : ScreensTest(UI::UIScreenManagerMode::Normal, BindEvents) {
        Pairs::RegisterPairs();
        Resources::Override("screens/menu", Screen("menu"));
    }

    static void BindEvents(Tests::TestServices::Container& container) {
        // Both interfaces lead to one object, so what the test triggers reaches those who listen
        // through IAppEvents.
        container.Bind<AppEvents::IAppEventsInternal>().ToSingle<Tests::FakeAppEvents>();
        container.Bind<AppEvents::IAppEvents>().ToLookup<AppEvents::IAppEventsInternal>();
    }
};

} // namespace

TEST_F(LoadingScreenTest, APopupThatComesWithTheGameLiesOverTheMenu) {
    auto& events = Service<AppEvents::IAppEventsInternal>();
    events.GameWasLoaded().Add([this] { _manager->PushAndShow(Screen("reward")); });
    ShowNow(Screen("loading", "", "LoadingScreen"));
    events.TriggerGameWasLoaded();
    // The change of screens takes several frames. Stack names the top screen first.
    Frames(20);
    EXPECT_EQ(Stack(), "reward menu");
}
