#include "framework/objects/ObjectMover.h"

#include "engine/animation/TweenRunner.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

using namespace Brindle;
using Utils::ObjectMover;

namespace {

class ObjectMoverTest : public testing::Test {
protected:
    ObjectMoverTest() {
        _mover.Finished.Add([this] { ++_finished; });
    }

    void Pass(float seconds) {
        _tweens.Update(seconds, seconds);
        _world.EndFrame();
    }
    Vector3 Position() const { return _object->GetTransform().Position(); }

    ManualClock _clock;
    World _world;
    TweenRunner _tweens;
    Ref<SceneObject> _object = &SceneObject::Create("Coin");
    ObjectMover& _mover = _object->Add<ObjectMover>();
    int _finished = 0;
};

} // namespace

TEST_F(ObjectMoverTest, FliesToAnObjectAndGoes) {
    SceneObject& target = SceneObject::Create("Target");
    target.GetTransform().SetPosition({10, 0});
    _mover.Init(Vector3(0, 0), target, 5);
    EXPECT_EQ(_mover.StartMovement().Duration(), 2);
    Pass(1);
    EXPECT_NEAR(Position().x, 5, 0.01f);
    Pass(1.1f);
    EXPECT_EQ(_finished, 1);
    EXPECT_FALSE(_object);
}

TEST_F(ObjectMoverTest, PassesItsIntermediatePoints) {
    _mover.Init(Vector3(0, 0, 0), Vector3(0, 0, 10), 5);
    _mover.IntermediatePoints = {{.PathPosition = 0.5f, .Offset = {2, 0, 0}}};
    _mover.StartMovement();
    float farthest = 0;
    for (int i = 0; i < 20; ++i) {
        Pass(0.1f);
        if (_object)
            farthest = std::max(farthest, Position().x);
    }
    EXPECT_NEAR(farthest, 2, 0.1f);
}

TEST_F(ObjectMoverTest, StartsAnewWhenItRepeats) {
    _mover.Init(Vector3(0, 0), Vector3(10, 0), 10);
    _mover.Repeat = ObjectMover::RepeatType::Restart;
    _mover.StartMovement();
    Pass(0.5f);
    _mover.StartMovement();
    EXPECT_EQ(_finished, 0);
    Pass(1.01f);
    EXPECT_EQ(_finished, 1);
    ASSERT_TRUE(_object);
    EXPECT_LT(Position().x, 1);
}

TEST_F(ObjectMoverTest, RepeatsItsWayWhenTheTargetIsGone) {
    SceneObject& target = SceneObject::Create("Target");
    target.GetTransform().SetPosition({10, 0});
    _mover.Init(Vector3(0, 0), target, 10);
    _mover.Repeat = ObjectMover::RepeatType::Restart;
    _mover.StartMovement();
    target.Destroy();
    Pass(1.01f);
    Pass(0.5f);
    EXPECT_EQ(_finished, 1);
    EXPECT_NEAR(Position().x, 5, 0.2f);
}
