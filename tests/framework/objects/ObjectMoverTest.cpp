/*
 * Checks the component that flies an object from an origin to a destination at a given speed, with
 * optional detours, repeats and an event at the end. The tests set up a mover, start it and move
 * time on through the tween runner, then look at the position, at how often the flight finished
 * and at whether the object still exists. Later ones cover a mover described by a template and
 * copies that a pool reuses from within the finished event.
 */
#include "framework/objects/EngineObjectPool.h"
#include "framework/objects/ObjectMover.h"
#include "framework/objects/Register.h"

#include "engine/animation/TweenRunner.h"
#include "engine/assets/Registry.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <cmath>
#include <set>

using namespace Brindle;
using Utils::ObjectMover;

namespace {

class ObjectMoverTest : public testing::Test {
protected:
    ObjectMoverTest() {
        _mover.Finished.Add([this] { ++_finished; });
    }

    // The frame ends after the tweens, so an object that is destroyed on arrival is gone when this
    // returns.
    void Pass(float seconds) {
        _tweens.Update(seconds, seconds);
        _world.EndFrame();
    }
    Vector3 Position() const { return _object->GetTransform().Position(); }

    ManualClock _clock;
    World _world;
    TweenRunner _tweens;
    // Becomes empty when the object is destroyed. The reference to the mover does not, so it must
    // not be used after that.
    Ref<SceneObject> _object = &SceneObject::Create("Coin");
    ObjectMover& _mover = _object->Add<ObjectMover>();
    int _finished = 0;
};

} // namespace

TEST_F(ObjectMoverTest, FliesToAnObjectAndGoes) {
    SceneObject& target = SceneObject::Create("Target");
    target.GetTransform().SetPosition({10, 0});
    _mover.Init(Vector3(0, 0), target, 5);
    // 10 units at a speed of 5 take 2 seconds: x is 5 after one, and the next 1.1 go past the end.
    EXPECT_EQ(_mover.StartMovement().Duration(), 2);
    Pass(1);
    EXPECT_NEAR(Position().x, 5, 0.01f);
    Pass(1.1f);
    EXPECT_EQ(_finished, 1);
    EXPECT_FALSE(_object);
}

TEST_F(ObjectMoverTest, PassesItsIntermediatePoints) {
    _mover.Init(Vector3(0, 0, 0), Vector3(0, 0, 10), 5);
    // The way runs along z only, so x shows nothing but the detour, which peaks at 2 halfway.
    _mover.IntermediatePoints = {{.PathPosition = 0.5f, .Offset = {2, 0, 0}}};
    _mover.StartMovement();
    float farthest = 0;
    for (int i = 0; i < 20; ++i) {
        Pass(0.1f);
        // The last step may end the flight and destroy the object.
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
    // Replaces the flight that is half done, without counting it as finished. The new one takes a
    // full second, so 1.01 seconds finish it once and leave the object just after its next start.
    _mover.StartMovement();
    EXPECT_EQ(_finished, 0);
    Pass(1.01f);
    EXPECT_EQ(_finished, 1);
    ASSERT_TRUE(_object);
    EXPECT_LT(Position().x, 1);
}

TEST_F(ObjectMoverTest, RestsAtItsStartWithoutASpeed) {
    // Without a speed there is no duration to work out; the object is placed at its origin and
    // neither finishes nor goes.
    _mover.Init(Vector3(3, 0), Vector3(10, 0), 0);
    _mover.StartMovement();
    Pass(60);
    ASSERT_TRUE(_object);
    EXPECT_EQ(Position(), Vector3(3, 0));
}

TEST_F(ObjectMoverTest, ATemplateMayDescribeIt) {
    RegisterObjects(Registry::Current());
    Template flight("flight", R"(
        object flight {
            ObjectMover {
                origin: { position: 1 0 }
                destination: { object: target }
                speed: 5
                playOnAwake: true
                destroyOnFinish: false
                intermediatePoints: [
                    { pathPosition: 0.5, offset: 2 0 0, randomSign: true, dispersionRate: 0.25 }
                ]
            }
            object target
        }
    )");
    std::set<bool> sides;
    for (int i = 0; i < 20; ++i) {
        SceneObject& copy = flight.Instantiate();
        SceneObject& target = *copy.Children().front();
        // As a child the target would move along with the flying object. It is released and placed
        // before RunStarts sets the flight going, 10 units away along z: 2 seconds, or 40 frames
        // of 0.05.
        target.SetParent(nullptr);
        target.GetTransform().SetPosition({1, 0, 10});
        _world.RunStarts();
        float farthest = 0;
        for (int frame = 0; frame < 40; ++frame) {
            Pass(0.05f);
            const float x = copy.GetTransform().Position().x - 1;
            farthest = std::abs(x) > std::abs(farthest) ? x : farthest;
        }
        // The detour of 2 may shrink by up to a quarter, to 1.5; both bounds leave 0.1 to spare.
        EXPECT_GT(std::abs(farthest), 1.4f);
        EXPECT_LT(std::abs(farthest), 2.1f);
        sides.insert(farthest > 0);
    }
    // With even chances, 20 flights all pass on one side about once in 500,000 runs.
    EXPECT_EQ(sides.size(), 2u) << "it may pass on either side";
}

TEST_F(ObjectMoverTest, AMovementEndsWhenItsObjectIsGivenBack) {
    _mover.Init(Vector3(0, 0), Vector3(10, 0), 5);
    _mover.StartMovement();
    // Called directly, as the pool would: the flight stops without the event and without
    // destroying the object.
    _mover.OnRecycle();
    Pass(3);
    EXPECT_EQ(_finished, 0);
    EXPECT_TRUE(_object);
}

TEST_F(ObjectMoverTest, RepeatsItsWayWhenTheTargetIsGone) {
    SceneObject& target = SceneObject::Create("Target");
    target.GetTransform().SetPosition({10, 0});
    _mover.Init(Vector3(0, 0), target, 10);
    _mover.Repeat = ObjectMover::RepeatType::Restart;
    _mover.StartMovement();
    // The flight goes on to where the target last was, and so does the repeat, which is halfway at
    // x = 5 after another half second.
    target.Destroy();
    Pass(1.01f);
    Pass(0.5f);
    EXPECT_EQ(_finished, 1);
    EXPECT_NEAR(Position().x, 5, 0.2f);
}

TEST_F(ObjectMoverTest, WhatFliesAgainOrWasGivenBackInTheMeantimeIsLeftAlone) {
    using Pooling::EngineObjectPool;
    using enum ObjectMover::RepeatType;
    for (const auto repeat : {None, Restart}) {
        // Drops the copies of the first round, or the counts below would include them.
        EngineObjectPool::ResetBaseStatics();
        int flights = 0;
        const std::function<void()> fly = [&] {
            SceneObject& coin = EngineObjectPool::Spawn(*_object);
            auto& mover = *coin.Get<ObjectMover>();
            mover.Repeat = repeat;
            // A reused copy still has the handler of its last flight, which would count the next
            // one twice.
            mover.Finished.Clear();
            mover.Finished.Add([&] {
                // The copy is given back and sent off again while its mover is still finishing.
                // Afterwards the mover must neither destroy it nor repeat the old flight.
                EngineObjectPool::Recycle(coin);
                if (++flights < 3)
                    fly(); // the same copy
            });
            mover.Init(Vector3(0, 0), Vector3(10, 0), 10);
            mover.StartMovement();
        };
        fly();
        // Three flights of one second each fit in; the remaining time would reveal a fourth.
        for (int i = 0; i < 5; ++i)
            Pass(1.01f);
        EXPECT_EQ(flights, 3);
        EXPECT_EQ(EngineObjectPool::CountSpawned(*_object), 0u);
        EXPECT_EQ(EngineObjectPool::CountAllInactive(), 1u);
    }
}
