/*
 * Checks how layout components place and size the children of one panel of 400 x 200, with y
 * counted upwards from the panel's lower left corner. A test adds children and components, lets a
 * frame or a direct rebuild run the layout, and compares the rectangles with values worked out by
 * hand. Later steps within a test build on the settings of the earlier ones.
 */
#include "tests/engine/ui/UiTest.h"

#include "engine/ui/layout/AspectRatioFitter.h"
#include "engine/ui/layout/ContentSizeFitter.h"
#include "engine/ui/layout/GridLayout.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LinearLayout.h"

using namespace Engine;

namespace {

class LayoutTest : public Tests::UiTest {
protected:
    LayoutTest() : panel(Box("Panel", root, {0, 0, 400, 200}).Object()) {}

    // Starts at (7, 7), where no expected layout puts a child, so that one the layout has left
    // alone can be told from one it has placed.
    SceneObject& Child(Vector2 size) { return Box("Child", panel, {7, 7, size.x, size.y}).Object(); }
    void ExpectAreas(std::vector<Rect> expected) {
        Frame();
        // A wrong count ends the helper here, before a child is asked for that doesn't exist. The
        // expected areas follow the order of the children.
        ASSERT_EQ(panel.ChildCount(), expected.size());
        for (size_t i = 0; i < expected.size(); ++i) {
            SCOPED_TRACE(i);
            Tests::ExpectNear(Area(panel.Child(i)), expected[i]);
        }
    }

    SceneObject& panel;
};

} // namespace

TEST_F(LayoutTest, RowsKeepSizesAndAlign) {
    Child({100, 50});
    Child({40, 100});
    auto& row = panel.Add<HorizontalLayout>();
    row.SetSpacing(10);
    row.SetPadding({.left = 20, .right = 0, .top = 30, .bottom = 0});
    // The first lies at y = 200 - 30 - 50 = 120, and the second begins at x = 20 + 100 + 10 = 130.
    ExpectAreas({{20, 120, 100, 50}, {130, 70, 40, 100}});
    row.SetPadding({});
    row.SetAlign(Align::Center);
    ExpectAreas({{125, 75, 100, 50}, {235, 50, 40, 100}});
    row.SetAlign(Align::BottomRight);
    ExpectAreas({{250, 0, 100, 50}, {360, 0, 40, 100}});
}

TEST_F(LayoutTest, ChildrenThatAreOffOrGoneTakeNoRoom) {
    SceneObject& first = Child({100, 50});
    SceneObject& second = Child({100, 50});
    Child({100, 50});
    panel.Add<HorizontalLayout>();
    first.SetActive(false);
    second.Destroy();
    ExpectAreas({{7, 7, 100, 50}, {0, 150, 100, 50}});
    first.SetActive(true);
    first.Add<LayoutElement>().SetIgnored(true);
    ExpectAreas({{7, 7, 100, 50}, {0, 150, 100, 50}});
}

TEST_F(LayoutTest, ColumnsShareRoomOutByWish) {
    auto& column = panel.Add<VerticalLayout>();
    column.SetSizesWidth(true);
    column.SetSizesHeight(true);
    column.SetFillsWidth(true);
    auto& small = Child({1, 1}).Add<LayoutElement>();
    small.SetMinHeight(20);
    small.SetPreferredHeight(50);
    auto& large = Child({1, 1}).Add<LayoutElement>();
    large.SetPreferredHeight(50);
    large.SetFlexibleHeight(1);
    // The wishes take 50 + 50 of 200, and the other 100 go to the large one, as only it is
    // flexible.
    ExpectAreas({{0, 150, 400, 50}, {0, 0, 400, 150}});
    panel.GetTransform().SetHeight(60); // half way between what they need and what they want
    // The minimum takes 20 of 60. The other 40 are half of the 80 missing to the wishes, so the
    // small one gets 20 + 15 and the large one 0 + 25.
    ExpectAreas({{0, 25, 400, 35}, {0, 0, 400, 25}});
}

TEST_F(LayoutTest, GridsFillRowsWithCells) {
    for (int i = 0; i < 5; ++i)
        Child({1, 1});
    auto& grid = panel.Add<GridLayout>();
    grid.SetCellSize({90, 40});
    grid.SetSpacing({10, 5});
    // Four cells with their gaps take 390 of 400, so the fifth begins a new row at 160 - 5 - 40 =
    // 115.
    ExpectAreas({{0, 160, 90, 40}, {100, 160, 90, 40}, {200, 160, 90, 40}, {300, 160, 90, 40}, {0, 115, 90, 40}});
    grid.SetColumns(3);
    grid.SetAlign(Align::Bottom);
    ExpectAreas({{55, 45, 90, 40}, {155, 45, 90, 40}, {255, 45, 90, 40}, {55, 0, 90, 40}, {155, 0, 90, 40}});
}

TEST_F(LayoutTest, ParentsGrowWithTheirContentInOneFrame) {
    auto& column = panel.Add<VerticalLayout>();
    column.SetSpacing(10);
    panel.Add<ContentSizeFitter>().SetHeight(Fit::Preferred);
    SceneObject& inner = Child({100, 1});
    inner.Add<GridLayout>().SetColumns(1);
    inner.Add<ContentSizeFitter>().SetHeight(Fit::Preferred);
    Box("Cell", inner, {});
    Box("Cell", inner, {});
    Child({100, 30});
    Frame();
    // Two cells of 100, the gap of 10 and the child of 30: the inner height must be settled before
    // the outer one is added up.
    EXPECT_EQ(panel.GetTransform().Height(), 240);
    Tests::ExpectNear(Area(inner), {0, 40, 100, 200});
}

TEST_F(LayoutTest, RebuildsAtOnceWhenAsked) {
    Frame();
    SceneObject& child = Child({100, 50});
    panel.Add<HorizontalLayout>();
    Tests::ExpectNear(Area(child), {7, 7, 100, 50});
    Layout::Rebuild(root);
    Tests::ExpectNear(Area(child), {0, 150, 100, 50});
}

TEST_F(LayoutTest, KeepsProportions) {
    SceneObject& child = Child({100, 50});
    auto& fitter = child.Add<AspectRatioFitter>();
    fitter.SetRatio(4);
    fitter.SetMode(AspectMode::WidthControlsHeight);
    Frame();
    EXPECT_EQ(child.GetTransform().GetRect().Size(), (Vector2{100, 25}));
    child.GetTransform().SetPivot({0.5f, 0.5f});
    fitter.SetMode(AspectMode::FitInParent);
    // The full height of 200 would need a width of 800 at this ratio, so the width of 400 decides
    // and the height is 100.
    ExpectAreas({{0, 50, 400, 100}});
    fitter.SetMode(AspectMode::EnvelopeParent);
    ExpectAreas({{-200, 0, 800, 200}});
}

TEST_F(LayoutTest, SettledLayoutsChangeNothing) {
    panel.Add<HorizontalLayout>().SetFillsWidth(true);
    panel.Add<ContentSizeFitter>().SetWidth(Fit::Preferred);
    for (int i = 0; i < 3; ++i)
        Child({33.3f, 10.7f}).Add<AspectRatioFitter>().SetMode(AspectMode::WidthControlsHeight);
    Frame();
    const auto revision = Transform::Revision();
    Box("New", root, {});
    const auto changed = Transform::Revision();
    EXPECT_NE(changed, revision);
    // The new box has changed the revision, yet the panel, its fitter and its children must not
    // write their fractional sizes again.
    Frame();
    EXPECT_EQ(Transform::Revision(), changed);
}
