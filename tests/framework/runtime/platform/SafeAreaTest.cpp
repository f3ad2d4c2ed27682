/*
 * Checks how a view turns the screen's safe area into anchors, as fractions of the screen size.
 * The view looks at the screen when it starts and then again at intervals, or at once when the
 * static Apply is called. The fixture sets the screen and safe area first, then creates the view,
 * and Frame moves the clock before the world runs. The last test covers the custom area that
 * developers can store, which does not alter what views follow.
 */
#include "tests/framework/core/storage/MemoryStorage.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/support/Warnings.h"

#include "framework/core/storage/StorageTags.h"
#include "framework/runtime/platform/UISafeAreaView.h"

#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/Screen.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Brindle;
using Brindle::SafeArea::UISafeAreaView;

namespace {

class SafeAreaTest : public testing::Test {
protected:
    // With a 1000 by 2000 screen the area {100, 50, 840, 1900} gives anchors from 100/1000 = 0.1
    // and 50/2000 = 0.025 to 940/1000 = 0.94 and 1950/2000 = 0.975. The parent has the size of the
    // screen, so the width comes out as 840.
    SafeAreaTest() {
        Screen::Current().Resize({1000, 2000});
        Screen::Current().SetSafeArea({100, 50, 840, 1900});
        SceneObject& parent = SceneObject::Create("Screen");
        parent.GetTransform().SetSizeDelta({1000, 2000});
        view = &SceneObject::Create("Panel", &parent).Add<UISafeAreaView>();
        view->Updated().Add([this] { ++updates; });
    }
    // The screen outlives the fixture, so the size used here must not stay behind.
    ~SafeAreaTest() override { Screen::Current().Resize({1080, 1920}); }

    void Frame(double seconds) {
        clock.Advance(seconds);
        world.RunStarts();
        world.RunUpdates();
    }

    ManualClock clock;
    World world;
    UISafeAreaView* view;
    int updates = 0;
};

} // namespace

TEST_F(SafeAreaTest, KeepsAsMuchClearAsItsTemplateSays) {
    // The template names the component by this string, so it has to be registered before
    // Instantiate.
    ComponentRegistry::Current().Add<UISafeAreaView>("UISafeAreaView");
    Template text("panel", "object panel {\n    UISafeAreaView {\n        horizontalPercentage: 0.5\n"
                           "        bottomPercentage: 0\n    }\n}\n");
    const Transform& partly = text.Instantiate(view->Object().Parent()).GetTransform();
    Frame(0.1);
    const Transform& fully = view->GetTransform();
    EXPECT_EQ(fully.AnchorMin(), (Vector2{0.1f, 0.025f}));
    EXPECT_EQ(fully.AnchorMax(), (Vector2{0.94f, 0.975f}));
    EXPECT_EQ(fully.Width(), 840);
    // Half of each side inset is kept: 0.1 becomes 0.05 on the left, and 0.06 becomes 0.03 on the
    // right, hence 0.97. At 0 percent the bottom inset is gone.
    EXPECT_EQ(partly.AnchorMin(), (Vector2{0.05f, 0}));
    EXPECT_EQ(partly.AnchorMax(), (Vector2{0.97f, 1}));
    Frame(1);
    EXPECT_EQ(updates, 1) << "nothing has changed";
}

TEST_F(SafeAreaTest, FitsAgainWhenTheDeviceIsTurned) {
    Frame(0.1);
    Screen::Current().Resize({2000, 1000});
    Screen::Current().SetSafeArea({0, 0, 1000, 1000});
    Frame(1);
    // The area now ends at 1000 of 2000, hence 0.5.
    EXPECT_EQ(view->GetTransform().AnchorMax(), (Vector2{0.5f, 1}));
    // With the time scale at 0 the view must measure its interval in unscaled time, or it would
    // never look again.
    clock.SetTimeScale(0);                                // also while the game is paused
    Screen::Current().SetSafeArea({1000, 0, 1000, 1000}); // upside down
    Frame(1);
    EXPECT_EQ(view->GetTransform().AnchorMin(), (Vector2{0.5f, 0}));
    view->SetHorizontalPercentage(0.5f);
    Frame(0.5);
    // Half a second after the last look is too soon, so the new percentage does not show yet. The
    // next half second completes the interval, and 0.5 times 0.5 gives 0.25.
    EXPECT_EQ(view->GetTransform().AnchorMin().x, 0.5f);
    Frame(0.5);
    EXPECT_EQ(view->GetTransform().AnchorMin().x, 0.25f);
}

TEST_F(SafeAreaTest, TriesAgainAfterAnUnsoundArea) {
    // A width that is not a number must not reach the anchors. The view logs it, stays marked as
    // not updated and tries again later.
    Screen::Current().SetSafeArea({0, 0, NAN, 2000});
    {
        const Tests::ExpectedLog log("Invalid screen data");
        Frame(0.1);
    }
    EXPECT_FALSE(view->IsSafeAreaUpdated());
    Screen::Current().SetSafeArea({0, 0, 500, 2000});
    Frame(1);
    EXPECT_TRUE(view->IsSafeAreaUpdated());
    EXPECT_EQ(view->GetTransform().AnchorMax().x, 0.5f);

    Screen::Current().SetSafeArea({0, 0, 250, 2000});
    // Takes effect without a frame: 250/1000 = 0.25.
    UISafeAreaView::Apply();
    EXPECT_EQ(view->GetTransform().AnchorMax().x, 0.25f);
    Screen::Current().SetSafeArea({0, 0, 500, 2000});
    UISafeAreaView::Apply(Screen::Current().SafeArea());

    // An empty area does not collapse the view; the anchor stays at 0.5.
    UISafeAreaView::Apply({});
    EXPECT_EQ(view->GetTransform().AnchorMax().x, 0.5f);
    UISafeAreaView::Apply({0, 0, 1000, 2000});
    EXPECT_EQ(view->GetTransform().AnchorMax().x, 1);
}

TEST_F(SafeAreaTest, DevelopersMayKeepAnotherOne) {
    Tests::MemoryStorage storage;
    const Tests::TestServices services(
        [&](auto& container) { container.template Bind<IJsonStorage>(Storage::VolatileTag).ToInstance(&storage); });
    SafeArea::CustomSafeAreaHandler handler;
    SafeArea::CustomSafeArea& area = handler.CustomSafeArea();
    const Rect device{100, 50, 840, 1900};
    EXPECT_EQ(area.Custom(), device);
    // The smallest custom area is half the screen in each direction.
    EXPECT_EQ(area.MinSafeAreaSize(), (Rect{0, 0, 500, 1000}));
    // The negative y falls back to the device's 50 and the width of 100 is raised to the minimum
    // of 500, while 10.5 and 1500 are kept as they are.
    area.Save(10.5f, -1, 100, 1500);
    area.SetEnabled(true);
    // A new handler reads the values back, which shows that they come from the storage and not
    // from the first object.
    EXPECT_EQ(SafeArea::CustomSafeAreaHandler().CustomSafeArea().Custom(), (Rect{10.5f, 50, 500, 1500}));
    EXPECT_TRUE(area.Enabled());
    EXPECT_EQ(handler.Current(), device) << "views follow the device";
    area.Clear();
    EXPECT_EQ(area.Custom(), device);
    EXPECT_FALSE(area.Enabled());

    // Built with a null pointer it keeps nothing, so Save has no effect and the device's area is
    // still reported.
    SafeArea::CustomSafeArea none(nullptr);
    none.Save(1, 2, 900, 1500);
    EXPECT_EQ(none.Custom(), device);
}
