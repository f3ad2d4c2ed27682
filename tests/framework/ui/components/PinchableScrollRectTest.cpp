#include "tests/engine/ui/UiTest.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/support/Warnings.h"

#include "framework/ui/components/PinchableScrollRect.h"
#include "framework/ui/gestures/EngineGestureDetector.h"

using namespace Engine;
using namespace Brindle::UIComponents;
using Brindle::GestureDetector::EngineGestureDetector;
using Brindle::GestureDetector::IGestureDetector;

namespace {

/// A view of 400 x 400 at the screen's lower left, over a content of 1000 x 1000.
class PinchableScrollRectTest : public Tests::UiTest {
protected:
    PinchableScrollRectTest() {
        content.GetTransform().SetSizeDelta({1000, 1000});
        view.SetContent(&content);
        view.SetAxes(true, true);
        view.SetMovement(ScrollMovement::Unrestricted);
        Frame();
    }

    /// A frame with two fingers on the screen, or one, or none.
    void Touch(const std::vector<Vector2>& positions, Touch::Phase phase = Touch::Phase::Moved) {
        InputFrame input;
        for (size_t i = 0; i < positions.size(); ++i)
            input.touches.push_back({.id = static_cast<int>(i), .position = positions[i], .phase = phase});
        Frame(input);
    }
    void Settle() {
        for (int i = 0; i < 30; ++i)
            Frame();
    }
    /// The content's own point that is seen at a pixel.
    Vector2 PointAt(Vector2 pixel) const {
        const Transform& transform = content.GetTransform();
        return Screen::Current().ToLocal(transform, pixel) - transform.GetRect().Min();
    }

    EngineGestureDetector& detector = SceneObject::Create("Gestures").Add<EngineGestureDetector>();
    const Tests::TestServices services{
        [this](auto& container) { container.template Bind<IGestureDetector>().ToInstance(&detector); }};
    PinchableScrollRect& view = Box("View", root, {0, 0, 400, 400}).Object().Add<PinchableScrollRect>();
    SceneObject& content = SceneObject::Create("Content", &view.Object());
};

} // namespace

TEST_F(PinchableScrollRectTest, ZoomsAsTheFingersSpreadAroundThePointBetweenThem) {
    SceneObject& pin = SceneObject::Create("Pin", &content);
    pin.SetTag("NotScalable");
    const Vector2 middle{150, 100}, held = PointAt(middle);
    Touch({{100, 100}, {200, 100}});
    Tests::ExpectNear(PointAt(middle), held);
    Touch({{50, 100}, {250, 100}});
    EXPECT_NEAR(view.CurrentZoom, 2, 0.001f);
    Touch({{0, 100}, {300, 100}});
    EXPECT_EQ(view.CurrentZoom, 2) << "the limit";
    Touch({{149, 100}, {151, 100}});
    EXPECT_EQ(view.CurrentZoom, 0.8f);
    Touch({{50, 100}, {250, 100}});
    Settle();
    EXPECT_NEAR(content.GetTransform().LocalScale().x, 2, 0.001f);
    EXPECT_NEAR(pin.GetTransform().LocalScale().x, 0.5f, 0.001f);
    Tests::ExpectNear(PointAt(middle), held, 0.1f);
}

TEST_F(PinchableScrollRectTest, ZoomsWithinItsOwnLimitsAroundTheFirstFingerWhenAskedTo) {
    view.PinchPivot = PinchPivotMode::ORIGIN;
    view.SetZoomLimits(1, 3);
    const Vector2 first{100, 100}, held = PointAt(first);
    Touch({first, {150, 100}});
    Touch({first, {300, 100}});
    EXPECT_EQ(view.CurrentZoom, 3);
    Settle();
    Tests::ExpectNear(PointAt(first), held, 0.1f);
}

TEST_F(PinchableScrollRectTest, TheScaleFollowsTheZoomStepByStep) {
    view.CurrentZoom = 2;
    clock.SetTimeScale(0.1f); // frames of 0.01 seconds
    Frame();
    EXPECT_NEAR(content.GetTransform().LocalScale().x, 1.1f, 0.001f);
    Frame();
    EXPECT_NEAR(content.GetTransform().LocalScale().x, 1.19f, 0.001f);
}

TEST_F(PinchableScrollRectTest, IgnoresPinchesThatCannotBeMeant) {
    Touch({{100, 100}, {100, 100}}); // one point: every distance would be infinitely larger
    Touch({{50, 100}, {250, 100}});
    EXPECT_EQ(view.CurrentZoom, 1);
    Touch({});
    Screen::Current().SetSafeArea({0, 150, 1080, 1700});
    Touch({{100, 100}, {200, 100}});
    Touch({{50, 100}, {250, 100}});
    EXPECT_EQ(view.CurrentZoom, 1);
    Touch({});
    Screen::Current().SetSafeArea({0, 0, 1080, 1920});
    view.SetEnabled(false);
    Touch({{100, 100}, {200, 100}});
    Touch({{50, 100}, {250, 100}});
    EXPECT_EQ(view.CurrentZoom, 1);
}

TEST_F(PinchableScrollRectTest, APinchOnWhatLiesOverTheViewIsNotItsOwn) {
    SceneObject& popup = Box("Popup", root, {0, 0, 400, 400}).Object();
    Frame();
    Touch({{100, 100}, {200, 100}});
    Touch({{50, 100}, {250, 100}});
    EXPECT_EQ(view.CurrentZoom, 1);
    Touch({});
    popup.SetActive(false);
    Touch({{100, 100}, {200, 100}});
    Touch({{50, 100}, {250, 100}});
    EXPECT_NEAR(view.CurrentZoom, 2, 0.001f);
}

TEST_F(PinchableScrollRectTest, AFingerThatStaysScrollsOnWithoutAJump) {
    Touch({{100, 100}});
    Touch({{150, 150}}); // drags
    Touch({{150, 150}, {250, 150}});
    Touch({{150, 150}, {350, 150}});
    for (int i = 0; i < 30; ++i)
        Touch({{150, 150}, {350, 150}});
    const Vector2 held = PointAt({150, 150});
    Touch({{150, 150}});
    Touch({{151, 150}});
    Touch({{160, 150}});
    Tests::ExpectNear(PointAt({160, 150}), held, 1);
}

TEST_F(PinchableScrollRectTest, AQuickPinchThrowsNothing) {
    Touch({{100, 100}});
    Touch({{150, 150}}); // drags
    Touch({{150, 150}, {250, 150}});
    Touch({{150, 150}, {250, 150}}, Touch::Phase::Ended);
    Touch({});
    const Vector2 position = content.GetTransform().AnchoredPosition();
    Settle();
    Tests::ExpectNear(content.GetTransform().AnchoredPosition(), position);
}

TEST_F(PinchableScrollRectTest, SaysWhenNobodyDetectsGestures) {
    const Tests::TestServices empty([](auto&) {});
    const Tests::ExpectedLog expected("GestureDetector service not installed");
    SceneObject::Create("other").Add<PinchableScrollRect>();
    Frame();
}
