/*
 * Checks helpers for user interfaces: overlays, sliders, links, the clipboard, object trees and
 * rectangles. The fixture builds on a UI test with a root canvas and registers the extension
 * components before a test body runs. Tests make objects in code or from a scene text, let frames
 * pass or send input, and read the result back. The rectangle tests use a canvas of 1080 by 1920
 * with its origin in the middle, while screen rectangles count from the bottom left corner.
 */
#include "tests/engine/ui/UiTest.h"
#include "tests/support/Warnings.h"

#include "framework/extensions/CopyToClipboard.h"
#include "framework/extensions/RectTransformExtensions.h"
#include "framework/extensions/Register.h"
#include "framework/extensions/SceneObjectExtension.h"
#include "framework/extensions/ScreenSpaceOverlayViewController.h"
#include "framework/extensions/SliderExtension.h"
#include "framework/extensions/TextLabelLinkHandler.h"
#include "framework/extensions/TransformExtension.h"

#include "engine/assets/Registry.h"
#include "engine/base/Fields.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/input/Clipboard.h"

using namespace Brindle;
using namespace Brindle::EngineExtensions;
using Tests::ExpectNear;

namespace {

class UiExtensions : public Tests::UiTest {
protected:
    // Must come before the scene texts below, which name components such as CopyToClipboard.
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
    // Each overlay shown on top of others gets the next number after the highest, starting at 100.
    EXPECT_EQ(OrderOf(second), 101);
    EXPECT_EQ(first.Get<Canvas>()->Mode(), CanvasMode::Overlay);
    second.Remove();
    first.Hide();
    EXPECT_FALSE(first.Object().IsActive());
    first.Show();
    // With second removed and first hidden, no overlay was showing, so the numbers begin at 100
    // again.
    EXPECT_EQ(OrderOf(first), 100);
    first.Remove();
}

TEST_F(UiExtensions, AnOverlayTakesTheKeysFromTheButtonThatOpenedIt) {
    int clicks = 0;
    auto& button = SceneObject::Create("button", &root).Add<Button>();
    button.clicked.Add([&] { ++clicks; });
    InputFrame enter;
    enter.keys = {{Key::Enter}};
    button.Select();
    Frame(enter);
    // The button was selected and has just reacted to Enter. Showing the dialog must take the
    // selection away, or the same key would click the button a second time.
    SceneObject::Create("dialog").Add<ScreenSpaceOverlayViewController>().Show();
    Frame(enter);
    EXPECT_EQ(clicks, 1);
}

TEST_F(UiExtensions, ASliderFillsInTimeForItsWay) {
    auto& slider = SceneObject::Create("slider", &root).Add<Slider>();
    int finished = 0;
    slider.StartRoutine(SliderExtension::FillUntilValue(&slider, 0.5f, 1, 1, [&] { ++finished; }));
    Frame();
    Frame();
    // The value grows by 0.1 a frame from 0.5: two frames give 0.7, and the three that follow
    // reach 1 and call back once.
    EXPECT_NEAR(slider.Value(), 0.7f, 0.01f);
    for (int i = 0; i < 3; ++i)
        Frame();
    EXPECT_EQ(slider.Value(), 1);
    EXPECT_EQ(finished, 1);

    // With 0 as the last number there is nothing left to fill. The routine ends inside
    // StartRoutine, without a frame: the slider is at 0.2 and the callback has run.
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
    // Any letter of the link will do; the middle of the second one is turned into a pixel so that
    // the tap hits it.
    const Vector2 letter = label.Get<Text>()->CharacterBox(1).Center();
    // Set up before the tap, because the log message is what this test checks. The link has the
    // scheme "file", which the handler does not open.
    const Tests::ExpectedLog refused("Refused to open the address 'file:///etc/passwd'");
    Tap(Screen::Current().ToPixel(label.GetTransform().ToWorld(letter)));
}

TEST_F(UiExtensions, CopiesATextToTheClipboard) {
    SceneObject& label = Make(R"(
        object label {
            Text { text: "4711" }
            CopyToClipboard { textToCopy: root }
        })");
    // The operation is called by its name, so renaming it would show up here and not at compile
    // time.
    EXPECT_TRUE(CallOperation(*label.Get<CopyToClipboard>(), "Copy"));
    EXPECT_EQ(Clipboard::Current().read(), "4711");
}

TEST_F(UiExtensions, FindsAndChangesWholeTrees) {
    // Two objects are called "play". One lies under an inactive object and carries a tag, which
    // shows that the searches go into inactive branches.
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
    // The first match is the one below top, since the search goes down into a child before it
    // moves on to the next.
    EXPECT_EQ(SceneObjectExtension::GetFullPath(*named[0]), "/Root/menu/top/play");
    // Finds "play" at any depth and so returns the nested one; "quit" exists nowhere and is made
    // directly under menu.
    EXPECT_EQ(&SceneObjectExtension::FindOrCreateChildSceneObject(menu, "play"), named[0]);
    EXPECT_EQ(SceneObjectExtension::FindOrCreateChildSceneObject(menu, "quit").Parent(), &menu);
    EXPECT_FALSE(SceneObjectExtension::GetChildRecursive(menu, "save"));
    {
        const Tests::ExpectedLog missing("Expected to find component of type Engine.Slider but found none. menu");
        EXPECT_FALSE(SceneObjectExtension::GetSafeComponent<Slider>(menu));
    }
    SceneObjectExtension::SetRecursiveActive(menu, true);
    EXPECT_TRUE(named[0]->IsActiveInHierarchy());
    // Switched off again for the next step: RemoveChildren with false leaves inactive children
    // alone, so top remains while play and quit go.
    menu.Find("top")->SetActive(false);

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
    // In pixels from the bottom left, the right top corner is (1080, 1920), so the box starts at
    // 1080 - 100 = 980 and 1920 - 50 = 1870.
    ExpectNear(Rects::GetScreenRect(box), {980, 1870, 100, 50});
    Rects::SetLeftBottomPosition(box, {-600, -960});
    // The left edge is 540 - 600 = -60, which puts 60 pixels of the box off the screen.
    ExpectNear(Rects::GetScreenRect(box), {-60, 0, 100, 50});
    Rects::SetLeftTopPosition(box, {-540, 960});
    ExpectNear(Rects::GetScreenRect(box), {0, 1870, 100, 50});
    const float unit = root.GetTransform().LocalScale().x; // of the canvas, in the world
    // The box spans -540 to -440 and 910 to 960 on the canvas, so its centre is (-490, 935),
    // scaled into the world.
    ExpectNear(Rects::GetWorldCenterPoint(box).XY(), Vector2{-490, 935} * unit);
    Rects::SetRightBottomPosition(box, {540, -960});
    ExpectNear(Rects::GetScreenRect(box), {980, 0, 100, 50});
    // The given scale of (2, 1) applies to the size, 100 * 2 by 50 * 1, while the corner is the
    // world position.
    ExpectNear(Rects::GetWorldRect(box, {2, 1}), {440 * unit, -960 * unit, 200, 50});
    Rects::SetLeftBottomPosition(box, {-600, -960});

    // The offset is the movement that brings the box back inside, here 60 canvas units to the
    // right, so it is added to the position.
    box.SetPosition(box.Position() + Rects::OutOfBoundsOffset(box, root.GetTransform()));
    ExpectNear(Rects::GetScreenRect(box), {0, 0, 100, 50});
    Rects::SetSizeAsParent(box);
    ExpectNear(Area(box.Object()), {0, 0, 1080, 1920});
}

TEST_F(UiExtensions, CoversWhatHasAnotherParent) {
    auto& holder = SceneObject::Create("holder", &root);
    holder.GetTransform().SetAnchoredPosition({70, -40});
    // The holder's offset and scale make equal local numbers mean different places: 30 by 20 under
    // it covers 60 by 40 under the root. The cover also starts stretched and with another pivot,
    // so it has to be worked out from the corners in the world.
    holder.GetTransform().SetLocalScale(2);
    Transform& original = SceneObject::Create("original", &holder).GetTransform();
    original.SetPivot({0, 1});
    original.SetSize({30, 20});
    Transform& cover = SceneObject::Create("cover", &root).GetTransform();
    cover.Stretch();
    RectTransformExtensions::Cover(cover, original);
    const auto corners = cover.WorldCorners(), wanted = original.WorldCorners();
    for (size_t i = 0; i < corners.size(); ++i)
        ExpectNear(corners[i].XY(), wanted[i].XY());
}

TEST_F(UiExtensions, CountsTheCornersThatLieOutside) {
    using Rects = RectTransformExtensions;
    Transform& box = Box("box", root, {0, 0, 100, 50}).GetTransform(); // its own corners, as points of the screen
    // Corners on the edge count as inside, hence 0 for the first area. The second starts at x = 50
    // and loses the two left corners; the third starts beyond the box and loses four.
    for (const auto& [area, count] :
         {std::pair{Rect{0, 0, 200, 200}, 0}, {{50, 0, 200, 200}, 2}, {{200, 0, 9, 9}, 4}}) {
        const Transform& bounds = Box("bounds", root, area).GetTransform();
        EXPECT_EQ(Rects::CountCornersOutOfBounds(box, bounds), count);
        // One corner outside is enough for the first question; the second needs all four.
        EXPECT_EQ(Rects::IsOutOfBounds(box, bounds), count > 0);
        EXPECT_EQ(Rects::IsTotallyOutOfBounds(box, bounds), count == 4);
    }
}

TEST_F(UiExtensions, ChangesOnePartOfAPlacement) {
    using Place = TransformExtension;
    SceneObject& parent = SceneObject::Create("parent");
    // Moves the parent away from the origin, so that mixing up local and world positions would
    // give wrong numbers.
    parent.GetTransform().SetPosition({100, 100, 100});
    Transform& box = SceneObject::Create("box", &parent).GetTransform();
    Place::SetLocalPositionX(box, 1);
    Place::SetLocalPositionY(box, 2);
    Place::SetLocalPositionZ(box, 3);
    EXPECT_EQ(box.LocalPosition(), Vector3(1, 2, 3));
    // The result is in world space: 100 + 1, 100 + 2 and 100 + 3. A name without a child gives an
    // empty result.
    EXPECT_EQ(Place::FindPosition(parent.GetTransform(), "box"), Vector3(101, 102, 103));
    EXPECT_FALSE(Place::FindPosition(parent.GetTransform(), "chest"));
    Place::SetPositionX(box, 4);
    Place::SetPositionY(box, 5);
    Place::SetPositionZ(box, 6);
    // Reading the three axes together shows that setting one leaves the other two as they were.
    EXPECT_EQ(box.Position(), Vector3(4, 5, 6));
    Place::SetLocalScaleX(box, 7);
    Place::SetLocalScaleY(box, 8);
    Place::SetLocalScaleZ(box, 9);
    EXPECT_EQ(box.LocalScale(), Vector3(7, 8, 9));
}
