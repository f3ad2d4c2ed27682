#include "framework/dependency/DependencyContainer.h"
#include "framework/ui/gestures/GestureDetectorInstaller.h"
#include "framework/ui/gestures/IGestureDetector.h"

#include "engine/scene/World.h"
#include "engine/ui/input/Input.h"

#include <gtest/gtest.h>

using namespace Engine;
using namespace Brindle::GestureDetector;

namespace {

class GestureDetectorTest : public testing::Test {
protected:
    GestureDetectorTest() {
        Input::SetMultiTouch(false);
        _container.Install<GestureDetectorInstaller>();
        detector = _container.Resolve<IGestureDetector>();
        _start = detector->OnPinchStart().Subscribe([this](Vector2, Vector2) { _trace += "start "; });
        _end = detector->OnPinchEnd().Subscribe([this] { _trace += "end "; });
    }

    /// A frame with that many fingers on the screen.
    std::string Touch(int count) {
        InputFrame input;
        for (int i = 0; i < count; ++i)
            input.touches.push_back({.id = i, .position = {100.0f * static_cast<float>(i), 7}});
        Input::Begin(input);
        _world.RunStarts();
        _world.RunUpdates();
        return std::exchange(_trace, {});
    }

    IGestureDetector* detector = nullptr;

private:
    World _world;
    Brindle::Dependency::DependencyContainer _container;
    std::string _trace;
    Subscription _start;
    Subscription _end;
};

} // namespace

TEST_F(GestureDetectorTest, APinchLastsWhileExactlyTwoFingersAreDown) {
    EXPECT_EQ(Touch(2), "") << "nobody listens to the pinch itself";
    int count = 0;
    Vector2 second;
    const Subscription pinch = detector->OnPinch().Subscribe([&](Vector2, Vector2 position) {
        ++count;
        second = position;
    });
    EXPECT_EQ(Touch(1), "");
    EXPECT_EQ(Touch(2), "start ");
    EXPECT_EQ(Touch(2), "");
    EXPECT_EQ(count, 2);
    EXPECT_EQ(second, (Vector2{100, 7}));
    EXPECT_EQ(Touch(3), "end ");
    EXPECT_EQ(Touch(2), "start ");
    EXPECT_EQ(Touch(0), "end ");
    EXPECT_EQ(Touch(0), "");
}
