/*
 * Checks the pool that hands out copies of a scene object and takes them back for reuse. The
 * fixture's prototype carries a Listener that notes each spawn and recycle, and Pass moves the
 * clock and the world forward so that delayed work and destruction take place.
 */
#include "framework/core/scene/EngineObjectPool.h"

#include "engine/base/Clock.h"
#include "engine/scene/World.h"

#include <gmock/gmock.h>

using namespace Brindle;
using Pooling::EngineObjectPool;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

class Listener : public Component, public Pooling::IEngineRecyclable {
public:
    void OnSpawn() override { calls += "spawn "; }
    void OnRecycle() override { calls += "recycle "; }

    std::string calls;
};

class EngineObjectPoolTest : public testing::Test {
protected:
    EngineObjectPoolTest() { _spark.Add<Listener>(); }

    // The clock moves first so that routines see the new time; objects marked for destruction are
    // gone once the frame has ended. Pass(0) thus just finishes the frame.
    void Pass(double seconds) {
        _clock.Advance(seconds);
        _world.RunRoutines();
        _world.EndFrame();
    }

    ManualClock _clock;
    World _world;
    // Created after the world, since members are initialized in the order of their declaration.
    SceneObject& _spark = SceneObject::Create("Spark");
};

} // namespace

TEST_F(EngineObjectPoolTest, HandsOutTheSameCopyAgain) {
    SceneObject& board = SceneObject::Create("Board");
    SceneObject& copy = EngineObjectPool::Spawn(_spark, &board, {3, 4});
    EXPECT_EQ(copy.Name(), "Spark (1)");
    EXPECT_EQ(copy.Parent(), &board);
    EXPECT_EQ(copy.GetTransform().LocalPosition(), Vector3(3, 4));
    EXPECT_THAT(EngineObjectPool::GetSpawned(_spark), ElementsAre(&copy));
    EngineObjectPool::Recycle(copy);
    // The copy is idle already, so this does nothing; the calls below show a single "recycle".
    EngineObjectPool::Recycle(copy);
    EXPECT_FALSE(copy.IsActive());
    EXPECT_EQ(&EngineObjectPool::Spawn(_spark), &copy);
    EXPECT_EQ(copy.Get<Listener>()->calls, "spawn recycle spawn ");
    EXPECT_NE(&EngineObjectPool::Spawn(_spark), &copy);
}

TEST_F(EngineObjectPoolTest, ADelayedRecycleLeavesTheNextUserAlone) {
    SceneObject& copy = EngineObjectPool::Spawn(_spark);
    // Still pending when the copy is recycled by hand and handed out again. It belongs to the
    // earlier use, so 3 seconds later the new one must still be spawned.
    EngineObjectPool::RecycleAfter(copy, 2);
    EngineObjectPool::Recycle(copy);
    ASSERT_EQ(&EngineObjectPool::Spawn(_spark), &copy);
    Pass(3);
    EXPECT_TRUE(EngineObjectPool::IsSpawned(copy));
    EngineObjectPool::RecycleAfter(copy, 2);
    Pass(3);
    EXPECT_FALSE(EngineObjectPool::IsSpawned(copy));
}

TEST_F(EngineObjectPoolTest, SurvivesCopiesThatOthersDestroyed) {
    EngineObjectPool::CreatePool(_spark, 2);
    // Destroys both idle copies behind the pool's back. The frame hasn't ended, so Spawn has to
    // pass over objects that are about to go, or `used` would vanish in the next Pass.
    for (SceneObject* idle : EngineObjectPool::GetInactive(_spark))
        idle->Destroy();
    const Ref<SceneObject> used = &EngineObjectPool::Spawn(_spark);
    Pass(0);
    EXPECT_TRUE(used);
    // Takes the copies in use along, not just the idle ones.
    EngineObjectPool::DestroyPool(_spark);
    Pass(0);
    EXPECT_FALSE(used);
    EXPECT_THAT(EngineObjectPool::GetSpawned(_spark), IsEmpty());
}

TEST_F(EngineObjectPoolTest, DestroysWhatNoPoolMade) {
    const Ref<SceneObject> stranger = &SceneObject::Create("Stranger");
    // Nothing can be kept for reuse without a pool, so the object is destroyed at the end of the
    // frame.
    EngineObjectPool::Recycle(*stranger);
    Pass(0);
    EXPECT_FALSE(stranger);
}
