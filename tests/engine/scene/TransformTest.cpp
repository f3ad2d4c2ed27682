/*
 * Checks the arithmetic of anchors, offsets, pivots, turns and scales on one parent and one child,
 * whose values are read back right after each change without running a frame.
 */
#include "engine/scene/World.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

class TransformTest : public testing::Test {
protected:
    TransformTest() {
        parent.SetSizeDelta({200, 100});
        // With its pivot in the corner the parent covers 0 to 200 across and 0 to 100 up, so
        // expected positions can be read off directly.
        parent.SetPivot({0, 0});
    }

    World world;
    Transform& parent = SceneObject::Create("parent").GetTransform();
    Transform& child = SceneObject::Create("child", &parent.Object()).GetTransform();
};

} // namespace

TEST_F(TransformTest, SizesAreRightAtOnceAlsoOnInactiveObjects) {
    parent.Object().SetActive(false);
    child.SetAnchors({0, 0}, {1, 0.5f});
    child.SetSizeDelta({-20, 10});
    // The anchors span 200 by 50, and the size delta makes that 200 - 20 = 180 by 50 + 10 = 60,
    // centred on the pivot.
    EXPECT_EQ(child.GetRect(), Rect(-90, -30, 180, 60));
    parent.SetWidth(400);
    EXPECT_EQ(child.Width(), 380);
    EXPECT_EQ(child.Position(), Vector3(200, 25));
}

TEST_F(TransformTest, ChangingAnchorsKeepsPositionAndSizeDelta) {
    child.SetAnchoredPosition({10, 5});
    child.SetAnchors({1, 1}, {1, 1});
    EXPECT_EQ(child.AnchoredPosition(), Vector2(10, 5));
    // The anchored position now counts from the far corner: 200 + 10 and 100 + 5.
    EXPECT_EQ(child.Position(), Vector3(210, 105));
}

TEST_F(TransformTest, OffsetsMoveOneEdge) {
    child.SetAnchors({0, 0}, {1, 1});
    child.SetOffsetMin({10, 20});
    child.SetOffsetMax({-30, -40});
    EXPECT_EQ(child.OffsetMin(), Vector2(10, 20));
    EXPECT_EQ(child.OffsetMax(), Vector2(-30, -40));
    // 200 - 10 - 30 = 160 across and 100 - 20 - 40 = 40 up.
    EXPECT_EQ(child.WorldBounds(), Rect(10, 20, 160, 40));
}

TEST_F(TransformTest, InsetsPlaceItInsideAnEdge) {
    child.SetInset(Transform::Edge::Left, 15, 50);
    child.SetInset(Transform::Edge::Top, 5, 30);
    // Measured from the top: 100 - 5 - 30 = 65.
    EXPECT_EQ(child.WorldBounds(), Rect(15, 65, 50, 30));
}

TEST_F(TransformTest, AScaleOfZeroNeverGivesNoNumber) {
    parent.SetLocalScale(0);
    // Undoing a scale of 0 would divide by zero; the result is zero instead.
    child.SetPosition({3, 4});
    EXPECT_EQ(child.LocalPosition(), Vector3());
    EXPECT_EQ(parent.ToLocal({7, 7}), Vector3());
}

TEST_F(TransformTest, TurnsAndScalesItsChildren) {
    parent.SetLocalAngle(90);
    parent.SetLocalScale(2);
    child.SetAnchors({0, 0}, {0, 0});
    child.SetLocalPosition({10, 0});
    EXPECT_NEAR(child.Position().x, 0, 1e-4);
    // The 10 is doubled and turned from across to up.
    EXPECT_NEAR(child.Position().y, 20, 1e-4);
    EXPECT_FLOAT_EQ(child.Angle(), 90);
}
