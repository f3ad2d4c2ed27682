/*
 * Checks a quad tree that holds plain pointers to objects and sorts them by their bounds. The tree
 * makes its root on the first insertion, grows it for objects outside, splits it when a node holds
 * too many, and merges again after removals. Objects report moves through an event, so the tree
 * can place them anew without a call from the owner. A comparison with a plain search over random
 * boxes covers the paths that the small examples miss.
 */
#include "framework/core/collections/QuadTree.h"
#include "framework/core/utils/SeededRandom.h"

#include "engine/base/Exception.h"

#include <gmock/gmock.h>

#include <limits>

using namespace Brindle;
using namespace Brindle::Collections;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Box : public IQuadObject {
public:
    explicit Box(QuadTreeRect bounds) : _bounds(bounds) {}
    QuadTreeRect Bounds() const override { return _bounds; }
    Event<>& BoundsChanged() override { return _boundsChanged; }
    void MoveTo(QuadTreeRect bounds) {
        // The bounds must change before the event is raised, because a listener that asks for them
        // needs the new ones.
        _bounds = bounds;
        _boundsChanged.Raise();
    }

private:
    QuadTreeRect _bounds;
    Event<> _boundsChanged;
};

} // namespace

TEST(QuadTree, SplitsGrowsAndMerges) {
    QuadTree tree({1, 1}, 1);
    Box wide({0, 0, 3, 2}), small({0, 0, 1, 1}), far({-5, -5, 1, 1});
    EXPECT_EQ(tree.GetNodeCount(), 0u);
    tree.Insert(&wide);
    EXPECT_EQ(tree.GetNodeCount(), 1u);
    // The root is a square: the 3 by 2 box needs a side of 3.
    EXPECT_EQ(tree.GetAllNodes()[0]->Bounds, QuadTreeRect(0, 0, 3, 3));
    EXPECT_EQ(tree.GetSortOrder(&wide), -1);
    std::vector<Vector3> ends;
    tree.Draw([&](Vector3, Vector3 to, const Color&) { ends.push_back(to); });
    // The outline lies in the plane of x and z, with y at 0.
    EXPECT_THAT(ends, ElementsAre(Vector3{3, 0, 0}, Vector3{0, 0, 3}, Vector3{3, 0, 3}, Vector3{3, 0, 0}));
    tree.Insert(&small);
    // A second object exceeds the limit of one per node, so the root splits into four quarters of
    // side 1.5.
    EXPECT_EQ(tree.GetNodeCount(), 5u);
    EXPECT_EQ(tree.GetAllNodes().size(), 5u);
    const QuadTree::Node& quarter = *tree.GetAllNodes()[1];
    EXPECT_EQ(quarter.Bounds, QuadTreeRect(0, 0, 1.5, 1.5));
    EXPECT_THAT(quarter.Objects, ElementsAre(&small));
    EXPECT_THAT(quarter.Parent->Objects, ElementsAre(&wide)) << "it fits into no quarter";
    tree.Insert(&far);
    // The root doubles towards the object until it fits. The side goes from 3 to 6 with its corner
    // at -3, which does not reach -5, then to 12 with its corner at -9.
    EXPECT_EQ(tree.GetAllNodes()[0]->Bounds, QuadTreeRect(-9, -9, 12, 12));
    EXPECT_EQ(tree.GetNodeCount(), 5u) << "only the root and its quarters count";
    tree.Remove(&far);
    tree.Remove(&small);
    ASSERT_EQ(tree.GetAllNodes().size(), 1u);
    // Merging removes the quarters, but the root keeps the size it has grown to.
    EXPECT_EQ(tree.GetAllNodes()[0]->Bounds, QuadTreeRect(-9, -9, 12, 12));
    EXPECT_THAT(tree.Query({0, 0, 1, 1}), ElementsAre(&wide));
}

TEST(QuadTree, FindsWhatOverlapsInTheOrderOfInsertion) {
    QuadTree tree({1, 1}, 1, QuadTree::Order::Inserted);
    Box c({8, 8, 1, 1}), a({0, 0, 1, 1}), b({4, 4, 1, 1});
    for (Box* box : {&c, &a, &b})
        tree.Insert(box);
    EXPECT_THAT(tree.Query({0, 0, 10, 10}), ElementsAre(&c, &a, &b));
    // The area spans x from 1 to 4 and so shares just an edge with a and b. Touching is no
    // overlap.
    EXPECT_THAT(tree.Query({1, 0, 3, 10}), IsEmpty());
    tree.Remove(&a);
    EXPECT_EQ(tree.GetSortOrder(&a), -1);
    tree.Insert(&a);
    EXPECT_EQ(tree.GetSortOrder(&c), 0);
    // Sort numbers are not reused: a had 1, b has 2, and after coming back a gets 3.
    EXPECT_EQ(tree.GetSortOrder(&a), 3);
    EXPECT_THAT(tree.Query({0, 0, 10, 10}), ElementsAre(&c, &b, &a));
}

TEST(QuadTree, FindsTheSameAsALookAtEachObject) {
    SeededRandom random(5);
    const auto draw = [&](int size) {
        // Braces evaluate their elements from left to right, so the seed gives the same boxes with
        // every compiler.
        return QuadTreeRect{double(random.Next(-100, 100)), double(random.Next(-100, 100)),
                            double(random.Next(0, size)), double(random.Next(0, size))};
    };
    QuadTree tree({2, 2}, 3, QuadTree::Order::Inserted);
    std::vector<std::unique_ptr<Box>> boxes;
    for (int i = 0; i < 300; ++i)
        tree.Insert(boxes.emplace_back(std::make_unique<Box>(draw(20))).get());
    // The tree hears of these moves through BoundsChanged alone, and a move must not change an
    // object's place in the insertion order.
    for (int i = 0; i < 300; ++i)
        boxes[static_cast<size_t>(random.Next(0, 300))]->MoveTo(draw(20));
    for (int i = 0; i < 100; ++i) {
        // The tree holds a plain pointer, so the box has to be removed before it is destroyed.
        tree.Remove(boxes.back().get());
        boxes.pop_back();
        const QuadTreeRect area = draw(100);
        std::vector<IQuadObject*> expected;
        // The boxes stand in the order of insertion, which lets the results be compared element by
        // element.
        for (const auto& box : boxes)
            if (area.IntersectsWith(box->Bounds()))
                expected.push_back(box.get());
        ASSERT_EQ(tree.Query(area), expected);
    }
}

TEST(QuadTree, RefusesWhatWouldNeverFit) {
    constexpr double kInfinity = std::numeric_limits<double>::infinity();
    EXPECT_THROW(QuadTreeRect(0, 0, -1, 1), ArgumentException);
    EXPECT_THROW(QuadTree({0, 1}, 1), ArgumentException);
    EXPECT_THROW(QuadTree({1, kInfinity}, 1), ArgumentException);
    QuadTree tree({1, 1}, 1);
    // A box without size is valid, and so is one very far away, which the root must reach by
    // doubling some 330 times. NaN needs a check of its own, since ordered comparisons with it are
    // false.
    Box endless({0, 0, kInfinity, 1}), nowhere({std::nan(""), 0, 1, 1}), point({3, 3, 0, 0}), far({1e99, 0, 1, 1});
    EXPECT_THROW(tree.Insert(&endless), ArgumentException);
    EXPECT_THROW(tree.Insert(&nowhere), ArgumentException);
    tree.Insert(&point);
    tree.Insert(&far);
    EXPECT_THROW(tree.Insert(&point), ArgumentException);
    // Neither the refused boxes nor the second insertion of the same point may leave a trace in
    // the count.
    EXPECT_EQ(tree.GetObjectCount(), 2u);
    EXPECT_THROW(tree.Remove(&nowhere), KeyNotFoundException);
}
