/*
 * Checks how a scroll view moves its content by position, finger and wheel. The content hangs from
 * the upper left corner of its view, so scrolling right shows as a negative x and scrolling down
 * as a positive y of its anchored position. Touches go through whole frames of input, layout and
 * drawing, so a drag, a glide and a spring advance as they do in a game. Some tests put buttons, a
 * slider or a second view inside, to see which of them gets the touch.
 */
#include "tests/engine/ui/UiTest.h"

#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/layout/ContentSizeFitter.h"
#include "engine/ui/layout/GridLayout.h"

using namespace Engine;

namespace {

class ScrollViewTest : public Tests::UiTest {
protected:
    /// A view with the given content size, both with their pivot at the upper left.
    static ScrollView& MakeView(SceneObject& parent, Rect area, Vector2 content) {
        SceneObject& object = Box("View", parent, area).Object();
        auto& view = object.Add<ScrollView>();
        SceneObject& inner = SceneObject::Create("Content", &object);
        Transform& transform = inner.GetTransform();
        transform.SetAnchors({0, 1}, {0, 1});
        transform.SetPivot({0, 1});
        transform.SetSizeDelta(content);
        view.SetContent(&inner);
        // An axis can be dragged only where the content is longer than the view, which lets nested
        // views differ in the way they follow.
        view.SetAxes(content.x > area.width, content.y > area.height);
        return view;
    }
    static Vector2 Scrolled(const ScrollView& view) { return view.Content()->GetTransform().AnchoredPosition(); }
};

} // namespace

TEST_F(ScrollViewTest, PositionsRunFromLeftAndBottom) {
    ScrollView& view = MakeView(root, {0, 0, 200, 200}, {600, 1000});
    EXPECT_EQ(view.Position(), (Vector2{0, 1}));
    view.SetPosition({0.5f, 0.25f});
    // Of the content, 400 x 800 is out of view. Half of 400 gives x = -200, and 0.25 from the
    // bottom is 0.75 from the top: 600.
    Tests::ExpectNear(Scrolled(view), {-200, 600});
    Tests::ExpectNear(view.Position(), {0.5f, 0.25f});
    view.SetPosition(Axis::Vertical, 0);
    Tests::ExpectNear(Scrolled(view), {-200, 800});
}

TEST_F(ScrollViewTest, ScrollsToTheEndOfWhatWasJustAdded) {
    ScrollView& view = MakeView(root, {0, 0, 200, 200}, {200, 100});
    EXPECT_EQ(view.Position(Axis::Vertical), 1);
    auto& grid = view.Content()->Add<GridLayout>();
    grid.SetColumns(1);
    view.Content()->Add<ContentSizeFitter>().SetHeight(Fit::Preferred);
    for (int i = 0; i < 10; ++i)
        Box("Row", *view.Content(), {});
    // No frame has run since the rows were added, so the view has to lay out its content first:
    // ten rows of 100 less the view's 200 make 800. It works although the content was too short at
    // first for the axis to be turned on.
    view.SetPosition(Axis::Vertical, 0);
    Tests::ExpectNear(Scrolled(view), {0, 800});
}

TEST_F(ScrollViewTest, FollowsTheFingerAndGlidesOn) {
    ScrollView& view = MakeView(root, {0, 0, 200, 200}, {200, 5000});
    Press({100, 20});
    MoveTo({100, 40});
    MoveTo({100, 60});
    Tests::ExpectNear(Scrolled(view), {0, 20}); // from where the drag began
    MoveTo({100, 90});
    Release({100, 90});
    const float released = Scrolled(view).y;
    Frame();
    EXPECT_GT(Scrolled(view).y, released);
    // Ten seconds, enough for the glide to die out. After that a frame must not write to any
    // transform, or the layout would never rest.
    for (int i = 0; i < 100; ++i)
        Frame();
    const auto revision = Transform::Revision();
    Frame();
    EXPECT_EQ(Transform::Revision(), revision); // at rest
}

TEST_F(ScrollViewTest, OneFingerLeadsAndTheNextOneGoesOnFromThere) {
    ScrollView& view = MakeView(root, {0, 0, 200, 200}, {200, 5000});
    auto& button = Box("row", *view.Content(), {0, 0, 200, 5000}).Object().Add<Button>();
    int clicks = 0;
    const auto counting = button.clicked.Subscribe([&] { ++clicks; });
    const auto touch = [&](std::vector<Engine::Touch> fingers) {
        InputFrame input;
        input.touches = std::move(fingers);
        Frame(input);
        return Scrolled(view).y;
    };
    // The first finger leads from 60, where the drag began, so 90 gives 30. The second one's way
    // from 180 to 150 adds nothing.
    touch({{.id = 0, .position = {100, 20}}});
    touch({{.id = 0, .position = {100, 60}}});
    EXPECT_NEAR(touch({{.id = 0, .position = {100, 90}}, {.id = 1, .position = {100, 180}}}), 30, 0.01f);
    EXPECT_NEAR(touch({{.id = 0, .position = {100, 90}}, {.id = 1, .position = {100, 150}}}), 30, 0.01f);
    EXPECT_NEAR(touch({{.id = 0, .position = {100, 100}}, {.id = 1, .position = {100, 150}}}), 40, 0.01f);
    // The first finger lifts in the same frame in which the second is still down, and the second
    // leads from where it is now, without a jump by the distance between the two.
    const float left =
        touch({{.id = 0, .position = {100, 100}, .phase = Touch::Phase::Ended}, {.id = 1, .position = {100, 150}}});
    touch({{.id = 1, .position = {100, 151}}});
    // The tolerance leaves room for what the hand-over adds, but not for a jump of 50 or more.
    EXPECT_NEAR(touch({{.id = 1, .position = {100, 161}}}), left + 10, 8);
    touch({{.id = 1, .position = {100, 161}, .phase = Touch::Phase::Ended}});
    EXPECT_EQ(clicks, 0) << "neither has tapped";
}

TEST_F(ScrollViewTest, ATapThatStopsItPressesNothing) {
    ScrollView& view = MakeView(root, {0, 0, 200, 200}, {200, 5000});
    auto& button = Box("row", *view.Content(), {0, 0, 200, 5000}).Object().Add<Button>();
    int clicks = 0;
    const auto counting = button.clicked.Subscribe([&] { ++clicks; });
    const auto tap = [&] {
        Press({100, 100});
        Release({100, 100});
        return clicks;
    };
    Press({100, 20});
    MoveTo({100, 60});
    MoveTo({100, 100});
    Release({100, 100});
    Frame();
    // The first tap comes while the content glides: it stops the view and the button hears
    // nothing. The second one finds it at rest and counts as a click.
    EXPECT_EQ(tap(), 0);
    const float stopped = Scrolled(view).y;
    Frame();
    EXPECT_EQ(Scrolled(view).y, stopped);
    EXPECT_EQ(tap(), 1);
}

TEST_F(ScrollViewTest, SpringsBackOrStopsAtTheEnds) {
    ScrollView& view = MakeView(root, {0, 0, 200, 200}, {200, 500});
    const auto pullDown = [&] {
        Press({100, 150});
        MoveTo({100, 130});
        MoveTo({100, 30});
        // Read before the release, from which on the view springs back.
        const float pulled = Scrolled(view).y;
        Release({100, 30});
        return pulled;
    };
    const float pulled = pullDown();
    EXPECT_LT(pulled, -10);
    EXPECT_GT(pulled, -60); // less than the finger went
    for (int i = 0; i < 30; ++i)
        Frame();
    Tests::ExpectNear(Scrolled(view), {0, 0});
    view.SetMovement(ScrollMovement::Clamped);
    EXPECT_NEAR(pullDown(), 0, 0.01f);
}

TEST_F(ScrollViewTest, ADragGoesToTheInnermostViewThatCanFollow) {
    ScrollView& pages = MakeView(root, {0, 0, 400, 400}, {2000, 400});
    ScrollView& list = MakeView(*pages.Content(), {0, 0, 400, 400}, {400, 2000});
    const auto drag = [&](Vector2 way) {
        Press({200, 200});
        MoveTo(Vector2{200, 200} + way * 0.5f);
        MoveTo(Vector2{200, 200} + way);
        // Read while the finger is down, as the release ends the drag.
        const bool isPages = pages.IsDragging(), isList = list.IsDragging();
        Release(Vector2{200, 200} + way);
        return isPages ? isList ? "both" : "pages" : isList ? "list" : "none";
    };
    EXPECT_STREQ(drag({0, 100}), "list");
    EXPECT_STREQ(drag({-100, 0}), "pages");
    EXPECT_LT(Scrolled(pages).x, 0);
    EXPECT_FALSE(pages.IsDragging());
}

TEST_F(ScrollViewTest, ADragMayBeginOnAProgressBar) {
    ScrollView& list = MakeView(root, {0, 0, 400, 400}, {400, 2000});
    // The bar's top is at 1600 + 400 = 2000, the top of the content, so it fills the unscrolled
    // view and the touch lands on it.
    auto& bar = Box("bar", *list.Content(), {0, 1600, 400, 400}).Object().Add<Slider>();
    for (const bool isSlider : {true, false}) {
        bar.SetInteractable(isSlider);
        Press({200, 200});
        MoveTo({200, 250});
        // A slider that can be moved keeps the drag for itself; one that only shows progress
        // leaves it to the list.
        EXPECT_EQ(list.IsDragging(), !isSlider);
        Release({200, 250});
    }
}

TEST_F(ScrollViewTest, TheWheelScrollsWithinTheContent) {
    ScrollView& view = MakeView(root, {0, 0, 200, 200}, {200, 250});
    InputFrame wheel;
    wheel.mouse = {100, 100};
    wheel.scroll = {0, -0.2f};
    Frame(wheel);
    Tests::ExpectNear(Scrolled(view), {0, 42});
    Frame(wheel);
    // A second step of 42 would lead to 84, but only 250 - 200 = 50 is out of view, and the wheel
    // never pulls beyond the end.
    Tests::ExpectNear(Scrolled(view), {0, 50});
}
