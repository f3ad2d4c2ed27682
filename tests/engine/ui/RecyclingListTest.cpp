/*
 * Checks a list that keeps rows only for the items in view and uses them again for others as it
 * moves. The tests set a position by a jump, a timed scroll, a finger or the wheel, then read
 * which rows are active, in which order, and where they lie on the screen. Each row carries its
 * index as its tag, written by a handler that also counts the fillings. Timed scrolls need the
 * tween runner to be advanced together with the frames.
 */
#include "tests/engine/ui/UiTest.h"
#include "tests/support/Warnings.h"

#include "engine/animation/TweenRunner.h"
#include "engine/base/Exception.h"
#include "engine/ui/controls/RecyclingList.h"

using namespace Engine;

namespace {

/// Every tenth item is a heading, which is half as long.
class ListWithHeadings : public RecyclingList {
public:
    SceneObject* heading = nullptr;

protected:
    // Called for whichever index needs a row, so `heading` must be set before the first Reset.
    SceneObject& OriginalOf(int index) override { return index % 10 == 0 ? *heading : *Item(); }
};

class RecyclingListTest : public Tests::UiTest {
protected:
    /// A view of 300 x 300 for items of 100 x 100, whose rows are tagged with their index.
    template <class List = RecyclingList>
    List& MakeList() {
        SceneObject& view = Box("View", root, {0, 0, 300, 300}).Object();
        auto& list = view.Add<List>();
        list.SetContent(&SceneObject::Create("Content", &view));
        list.SetItem(&Box("Item", view, {0, 0, 100, 100}).Object());
        // Must be added before Reset, which fills the first rows. Two lists made in one test count
        // into the same `fills`.
        list.filling.Add([this](SceneObject& row, int index) {
            row.SetTag(std::to_string(index));
            ++fills;
        });
        return list;
    }
    /// In the order of drawing.
    static std::string Shown(const RecyclingList& list) {
        // Rows that are kept but not in use are inactive and left out; a space follows each tag,
        // also the last.
        std::string shown;
        for (const auto& row : list.Content()->Children())
            if (row->IsActive())
                shown += row->Tag() + " ";
        return shown;
    }
    static Rect InView(const RecyclingList& list, int index) {
        // The item must have a row at this moment, as RowOf's answer is used unchecked.
        const Rect world = list.RowOf(index)->GetTransform().WorldBounds();
        return Rect::FromCorners(Screen::Current().ToPixel(world.Min()), Screen::Current().ToPixel(world.Max()));
    }
    void Pass(int frames) {
        for (int i = 0; i < frames; ++i) {
            // The tween moves first, so the frame after it already lays out and draws the new
            // position. Ten passes make one second.
            tweens.Update(0.1f, 0.1f);
            Frame();
        }
    }

    TweenRunner tweens;
    int fills = 0;
};

} // namespace

TEST_F(RecyclingListTest, OnlyWhatIsInViewHasARow) {
    auto& list = MakeList();
    list.Reset(5000);
    EXPECT_EQ(Shown(list), "0 1 2 ");
    EXPECT_EQ(fills, 3);
    EXPECT_FALSE(list.Item()->IsActive());

    // The item's beginning goes half a view down, 150 from the top, so it covers y from 50 to 150
    // and half of 1998 still shows above.
    list.JumpTo(2000, 0.5f, 0);
    EXPECT_EQ(Shown(list), "1998 1999 2000 2001 ");
    Tests::ExpectNear(InView(list, 2000), {0, 50, 300, 100}, 0.1f);
    fills = 0;
    list.JumpTo(1999, 0.5f, 0);
    EXPECT_EQ(Shown(list), "1997 1998 1999 2000 ");
    // Only 1997 is new. It takes over the row that 2001 has given up, and that row moves to the
    // front of the drawing order.
    EXPECT_EQ(fills, 1);
    EXPECT_EQ(list.Content()->ChildCount(), 4u);

    // Beyond the last item the jump ends at the end. A Reset to fewer items does so too, while
    // Keep::End holds on to the end as the list grows.
    list.JumpTo(9999);
    EXPECT_EQ(Shown(list), "4997 4998 4999 ");
    list.Reset(10);
    EXPECT_EQ(Shown(list), "7 8 9 ");
    list.Reset(20, RecyclingList::Keep::End);
    EXPECT_EQ(Shown(list), "17 18 19 ");
    list.Reset(0);
    list.JumpTo(3);
    EXPECT_EQ(Shown(list), "");
}

TEST_F(RecyclingListTest, RowsServeOnlyItemsOfTheirKind) {
    auto& list = MakeList<ListWithHeadings>();
    list.heading = &Box("Heading", list.Object(), {0, 0, 100, 50}).Object();
    list.Reset(100);
    for (int first = 0; first < 40; ++first) {
        list.JumpTo(first);
        for (const auto& row : list.Rows()) {
            ASSERT_EQ(row.object->Name(), row.index % 10 == 0 ? "Heading" : "Item");
            ASSERT_EQ(row.object->GetTransform().Height(), row.index % 10 == 0 ? 50 : 100);
        }
    }
    // At most four show at once, such as heading 10, items 11 and 12 and half of 13, so rows must
    // be used again within their kind.
    EXPECT_LE(list.Content()->ChildCount(), 5u);
}

TEST_F(RecyclingListTest, GridsAndListsFromTheLeft) {
    auto& grid = MakeList();
    grid.SetColumns(2);
    grid.SetSpacing(20);
    grid.Reset(9);
    EXPECT_EQ(Shown(grid), "0 1 2 3 4 5 ");
    // Two columns share 300 - 20, which makes 140 each. Item 3 lies in the second row, whose top
    // is 120 down: 300 - 120 - 100 = 80.
    Tests::ExpectNear(InView(grid, 3), {160, 80, 140, 100});
    grid.JumpTo(8);
    EXPECT_EQ(Shown(grid), "4 5 6 7 8 ");

    auto& strip = MakeList();
    strip.SetAxes(true, false);
    strip.Reset(9);
    // A negative share puts item 2 at -150, out of view, so item 4 begins at 50.
    strip.JumpTo(2, -0.5f, 0);
    EXPECT_EQ(Shown(strip), "3 4 5 6 ");
    Tests::ExpectNear(InView(strip, 4), {50, 0, 100, 300});
    strip.GetTransform().SetWidth(500);
    Frame();
    EXPECT_EQ(Shown(strip), "3 4 5 6 7 8 ");
}

TEST_F(RecyclingListTest, AMirroredListBeginsOnTheRightAndStaysWhereItWas) {
    auto& grid = MakeList();
    grid.SetColumns(3);
    grid.SetSpacing(30);
    grid.Reset(4);
    const Rect first = InView(grid, 0);
    grid.SetMirrored(true);
    Tests::ExpectNear(InView(grid, 2), first);
    Tests::ExpectNear(InView(grid, 0), {300 - first.MaxX(), first.y, first.width, first.height});

    auto& strip = MakeList();
    strip.SetAxes(true, false);
    strip.Reset(9);
    strip.JumpTo(2, -0.5f, 0);
    strip.SetMirrored(true);
    EXPECT_EQ(Shown(strip), "3 4 5 6 ");
    // The 50 that lay to the left of item 4 now lie to its right: 300 - 50 - 100 = 150.
    Tests::ExpectNear(InView(strip, 4), {150, 0, 100, 300});
    Press({50, 100});
    MoveTo({100, 100});
    MoveTo({200, 100});
    // The drag counts from 100, where it began, so the list goes on by 100. Mirrored, a finger
    // moving right leads to later items.
    EXPECT_EQ(Shown(strip), "4 5 6 7 ");
    Release({200, 100});
    const float before = InView(strip, 5).x;
    InputFrame wheel;
    wheel.mouse = {100, 100};
    wheel.scroll = {0, -0.2f};
    Frame(wheel);
    EXPECT_GT(InView(strip, 5).x, before);
    strip.Reset(2);
    Tests::ExpectNear(InView(strip, 0), {200, 0, 100, 300});
}

TEST_F(RecyclingListTest, ATimedScrollCompletesOnceEvenWhenAFingerTakesOver) {
    auto& list = MakeList();
    list.Reset(100);
    int arrivals = 0;
    list.ScrollTo(50, 1).OnComplete([&] { ++arrivals; });
    Pass(5);
    EXPECT_TRUE(list.IsMoving());
    // Half of the second has passed, so the list is about half way, near item 25.
    EXPECT_TRUE(list.RowOf(26));
    Pass(6);
    EXPECT_EQ(Shown(list), "50 51 52 ");
    EXPECT_EQ(arrivals, 1);

    list.ScrollTo(0, 10).OnComplete([&] { ++arrivals; });
    Press({100, 100});
    MoveTo({100, 150});
    // The finger ends the scroll, and that counts as its completion. Afterwards the list must stay
    // near 50 instead of going on to 0.
    EXPECT_EQ(arrivals, 2);
    Pass(20);
    EXPECT_TRUE(list.RowOf(51));
}

TEST_F(RecyclingListTest, ATimedScrollFromBeyondTheEndsRestsWhereItLeads) {
    auto& list = MakeList();
    list.Reset(100);
    const Rect first = InView(list, 0);
    Press({100, 280});
    MoveTo({100, 200});
    MoveTo({100, 20});
    Release({100, 20});
    EXPECT_LT(InView(list, 0).y, first.y - 20);
    list.ScrollTo(0, 0.5f);
    Pass(20);
    Tests::ExpectNear(InView(list, 0), first);
}

TEST_F(RecyclingListTest, APausedListStandsStill) {
    auto& list = MakeList();
    list.Reset(100);
    const auto fling = [&] {
        Press({100, 20});
        MoveTo({100, 120});
        MoveTo({100, 280});
        Release({100, 280});
        Pass(5);
    };
    list.SetPaused(true);
    fling();
    EXPECT_EQ(Shown(list), "0 1 2 ");
    list.SetPaused(false);
    fling();
    // The finger leads the list by only 160, and item 3 ends at 400, so it leaves the view only if
    // the list glides on.
    EXPECT_FALSE(list.RowOf(3));
}

TEST_F(RecyclingListTest, AnItemThatCannotBeShownCostsOnlyItsRow) {
    auto& list = MakeList();
    // Runs after the handler from MakeList, so a failing row already has its tag, yet must stay
    // hidden.
    list.filling.Add([](const SceneObject&, int index) {
        if (index == 1 || index == 3)
            throw InvalidOperationException("a damaged friend");
    });
    const Tests::ExpectedLog log("a damaged friend");
    list.Reset(100);
    EXPECT_EQ(Shown(list), "0 2 ");
    list.JumpTo(3);
    EXPECT_EQ(Shown(list), "4 5 ");
    list.JumpTo(10);
    EXPECT_EQ(Shown(list), "10 11 12 ") << "the next item may have its row";
}
