#include "tests/engine/ui/UiTest.h"
#include "tests/support/Warnings.h"

#include "framework/extensions/CopyToClipboard.h"
#include "framework/extensions/RectTransformExtensions.h"
#include "framework/extensions/Register.h"
#include "framework/extensions/SceneObjectExtension.h"
#include "framework/extensions/ScreenSpaceOverlayViewController.h"
#include "framework/extensions/SliderExtension.h"
#include "framework/extensions/TextLabelLinkHandler.h"

#include "engine/assets/Registry.h"
#include "engine/base/Fields.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/input/Clipboard.h"

using namespace Brindle;
using namespace Brindle::EngineExtensions;
using Tests::ExpectNear;

namespace {

class UiExtensions : public Tests::UiTest {
protected:
    UiExtensions() { EngineExtensions::RegisterExtensions(Registry::Current()); }

    static int OrderOf(const ScreenSpaceOverlayViewController& view) { return view.Get<Canvas>()->SortingOrder(); }
};

} // namespace

TEST_F(UiExtensions, OverlaysAreStackedInTheOrderInWhichTheyAreShown) {
    auto& first = SceneObject::Create("first").Add<ScreenSpaceOverlayViewController>();
    auto& second = SceneObject::Create("second").Add<ScreenSpaceOverlayViewController>();
    first.Show();
    second.Show();
    EXPECT_EQ(OrderOf(first), 100);
    EXPECT_EQ(OrderOf(second), 101);
    EXPECT_EQ(first.Get<Canvas>()->Mode(), CanvasMode::Overlay);
    second.Remove();
    first.Hide();
    EXPECT_FALSE(first.Object().IsActive());
    first.Show();
    EXPECT_EQ(OrderOf(first), 100);
    first.Remove();
}

TEST_F(UiExtensions, ASliderFillsInTimeForItsWay) {
    auto& slider = SceneObject::Create("slider", &root).Add<Slider>();
    int finished = 0;
    slider.StartRoutine(SliderExtension::FillUntilValue(&slider, 0.5f, 1, 1, [&] { ++finished; }));
    Frame();
    Frame();
    EXPECT_NEAR(slider.Value(), 0.7f, 0.01f);
    for (int i = 0; i < 3; ++i)
        Frame();
    EXPECT_EQ(slider.Value(), 1);
    EXPECT_EQ(finished, 1);

    slider.StartRoutine(SliderExtension::FillUntilValue(&slider, 0.2f, 1, 0, [&] { ++finished; }));
    EXPECT_NEAR(slider.Value(), 0.2f, 0.01f);
    EXPECT_EQ(finished, 2);
}

TEST_F(UiExtensions, TappedLinksOpenOnlyAddressesThatAreSafeToOpen) {
    SceneObject& label = Make(R"(
        object label {
            size: 1000 200
            Text {
                text: "<link=\"file:///etc/passwd\">Our terms</link>"
                size: 80
            }
            TextLabelLinkHandler { textWithLinks: root }
        })");
    Frame();
    const Vector2 letter = label.Get<Text>()->CharacterBox(1).Center();
    const Tests::ExpectedLog refused("Refused to open the address 'file:///etc/passwd'");
    Tap(Screen::Current().ToPixel(label.GetTransform().ToWorld(letter)));
}

TEST_F(UiExtensions, CopiesATextToTheClipboard) {
    SceneObject& label = Make(R"(
        object label {
            Text { text: "4711" }
            CopyToClipboard { textToCopy: root }
        })");
    EXPECT_TRUE(CallOperation(*label.Get<CopyToClipboard>(), "Copy"));
    EXPECT_EQ(Clipboard::Current().read(), "4711");
}

TEST_F(UiExtensions, FindsAndChangesWholeTrees) {
    SceneObject& menu = Make(R"(
        object menu {
            object top {
                active: false
                object play { tag: "button" }
            }
            object play
        })");
    SceneObjectExtension::SetLayerRecursively(menu, 5);
    std::vector<SceneObject*> named, tagged;
    SceneObjectExtension::GetChildrenRecursive(menu, "play", named);
    SceneObjectExtension::GetChildrenWithTagRecursive(menu, "button", tagged);
    ASSERT_EQ(named.size(), 2);
    EXPECT_EQ(tagged, std::vector{named[0]});
    EXPECT_EQ(named[0]->Layer(), 5);
    EXPECT_EQ(SceneObjectExtension::GetFullPath(*named[0]), "/Root/menu/top/play");

    SceneObjectExtension::RemoveChildren(menu, false);
    ASSERT_EQ(menu.ChildCount(), 1);
    EXPECT_EQ(menu.Child(0).Name(), "top");
}

TEST_F(UiExtensions, PlacesRectanglesByTheirCornersAndBringsThemInside) {
    using Rects = RectTransformExtensions;
    const Rect size{0, 0, 100, 50};
    Transform& box = Box("box", root, size).GetTransform();
    Rects::SetPivotAndAnchors(box, Rects::PivotMiddleCenter);
    Rects::SetRightTopPosition(box, {540, 960}); // the screen's corner
    ExpectNear(Rects::GetScreenRect(box), {980, 1870, 100, 50});
    Rects::SetLeftBottomPosition(box, {-600, -960});
    ExpectNear(Rects::GetScreenRect(box), {-60, 0, 100, 50});

    box.SetPosition(box.Position() + Rects::OutOfBoundsOffset(box, root.GetTransform()));
    ExpectNear(Rects::GetScreenRect(box), {0, 0, 100, 50});
    Rects::SetSizeAsParent(box);
    ExpectNear(Area(box.Object()), {0, 0, 1080, 1920});
}
