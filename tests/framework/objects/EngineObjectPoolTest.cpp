/*
 * Exercises the pool that hands out copies of an original object and takes them back for reuse.
 * Since the pool keeps static state, the fixture resets it before each test and then builds a
 * world of its own. Tests spawn copies of one original, give them back, and pass frames wherever a
 * delay has to run out or a destroyed object has to be really gone. A listener on the original is
 * copied along and records what each copy was told.
 */
#include "tests/support/Warnings.h"

#include "framework/objects/EngineObjectPool.h"
#include "framework/objects/IEngineRecyclable.h"

#include "engine/assets/FieldJson.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasScaler.h"
#include "engine/ui/effects/ParticleEmitter.h"

#include <gmock/gmock.h>

using namespace Brindle;
using Pooling::EngineObjectPool;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Collects the calls in one string, so a single comparison checks both their number and their
// order.
class Listener : public Component, public Pooling::IEngineRecyclable {
public:
    void OnSpawn() override { calls += "spawn "; }
    void OnRecycle() override { calls += "recycle "; }

    std::string calls;
};

class EngineObjectPoolTest : public testing::Test {
protected:
    EngineObjectPoolTest() {
        EngineObjectPool::ResetBaseStatics();
        _spark.Add<Listener>();
    }

    // The clock moves first so that waiting routines see the new time. The end of the frame comes
    // last, and that is when destroyed objects go: Pass(0) is enough to clear them.
    void Pass(double seconds) {
        _clock.Advance(seconds);
        _world.RunRoutines();
        _world.EndFrame();
    }

    ManualClock _clock;
    World _world;
    // Declared after the world, which has to exist before an object is created.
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
    // Giving back an idle copy does nothing: it is counted once below, and the listener hears
    // "recycle" once.
    EngineObjectPool::Recycle(copy);
    EXPECT_FALSE(copy.IsActive());
    EXPECT_EQ(EngineObjectPool::CountSpawned(_spark), 0u);
    EXPECT_EQ(EngineObjectPool::CountAllInactive(), 1u);
    EXPECT_EQ(&EngineObjectPool::Spawn(_spark), &copy);
    EXPECT_EQ(copy.Get<Listener>()->calls, "spawn recycle spawn ");
    // The only copy is in use again, so a second one has to be made.
    EXPECT_NE(&EngineObjectPool::Spawn(_spark), &copy);
}

TEST_F(EngineObjectPoolTest, TakesAllCopiesBackAtOnce) {
    SceneObject& ring = SceneObject::Create("Ring");
    SceneObject& spark = EngineObjectPool::Spawn(_spark);
    EngineObjectPool::Spawn(_spark);
    SceneObject& copy = EngineObjectPool::Spawn(ring);
    // Takes back the two sparks only; the copy of the ring stays in use until the call without an
    // original.
    EngineObjectPool::RecycleAll(_spark);
    EXPECT_TRUE(EngineObjectPool::IsInPoolAndInactive(spark));
    EXPECT_FALSE(EngineObjectPool::IsInPoolAndInactive(copy));
    EXPECT_FALSE(EngineObjectPool::IsInPoolAndInactive(ring)) << "no pool made it";
    EngineObjectPool::RecycleAll();
    EXPECT_EQ(EngineObjectPool::CountAllInactive(), 3u);
    // Idle copies hang under an object named after the original and the number of its copies: two
    // sparks here, none for the star.
    EXPECT_EQ(spark.Parent()->Name(), "Pool_Spark (2)");
    EngineObjectPool::CreatePool(*SceneObject::CreateDetached("Star"));
    EXPECT_EQ(EngineObjectPool::Instance()->Object().Children().back()->Name(), "Pool_Star (0)");
}

TEST_F(EngineObjectPoolTest, ADelayedRecycleLeavesTheNextUserAlone) {
    SceneObject& copy = EngineObjectPool::Spawn(_spark);
    EngineObjectPool::RecycleAfter(copy, 2);
    // Ends the first use while its delayed recycle is still pending. The copy then goes to a new
    // user, from whom the old delay must not take it after 3 seconds.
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
    for (SceneObject* idle : EngineObjectPool::GetInactive(_spark))
        idle->Destroy();
    const Ref<SceneObject> used = &EngineObjectPool::Spawn(_spark);
    // The two idle copies disappear only now. Had Spawn handed out one of them, the reference
    // would be empty.
    Pass(0);
    EXPECT_TRUE(used);
    // Any copy leads to its pool, and copies in use are destroyed with it.
    EXPECT_TRUE(EngineObjectPool::DestroyPoolFromInstance(*used));
    Pass(0);
    EXPECT_FALSE(used);
    EXPECT_THAT(EngineObjectPool::GetSpawned(_spark), IsEmpty());
    EXPECT_FALSE(EngineObjectPool::DestroyPool(_spark));

    SceneObject& copy = EngineObjectPool::Spawn(_spark);
    copy.Get<Listener>()->calls.clear();
    copy.Destroy();
    // The copy is marked as destroyed but can still be read until the frame ends, so the test can
    // see that it was told nothing.
    EngineObjectPool::Recycle(copy);
    EXPECT_EQ(copy.Get<Listener>()->calls, "") << "it is gone already";
}

TEST_F(EngineObjectPoolTest, TellsOfEveryCopyThatGoesWithItsPool) {
    std::vector<std::string> destroyed;
    EngineObjectPool::CreatePool(_spark, 3, [&](SceneObject& copy) { destroyed.push_back(copy.Name()); });
    EngineObjectPool::CreatePool(_spark, 2, [](SceneObject&) { FAIL() << "the pool is there already"; });
    // This copy is destroyed by its user, not by the pool, so it is not reported. The names below
    // show it was "Spark (3)". Of the other two, one is in use and one idle when the pools go, and
    // both are reported.
    EngineObjectPool::Spawn(_spark).Destroy();
    EngineObjectPool::Spawn(_spark);
    EngineObjectPool::DestroyAll();
    EXPECT_THAT(destroyed, ElementsAre("Spark (1)", "Spark (2)"));
    EXPECT_FALSE(EngineObjectPool::IsPoolCreated(_spark));
}

TEST_F(EngineObjectPoolTest, ACopyIsNotHandedOutWhileItIsGivenBack) {
    struct Relay : Listener {
        // Asks for a copy while its own is still being given back. If that one already counted as
        // idle, it would be handed out and then switched off under its new user.
        void OnRecycle() override { next = &EngineObjectPool::Spawn(*original); }
        SceneObject* original = nullptr;
        SceneObject* next = nullptr;
    };
    SceneObject& copy = EngineObjectPool::Spawn(_spark);
    auto& relay = copy.Add<Relay>();
    relay.original = &_spark;
    EngineObjectPool::Recycle(copy);
    EXPECT_NE(relay.next, &copy);
    EXPECT_TRUE(relay.next->IsActive());
}

TEST_F(EngineObjectPoolTest, ACopyComesAndGoesWhateverItsComponentsSay) {
    struct Broken : Listener {
        void OnSpawn() override { throw InvalidOperationException("no sound to play"); }
        void OnRecycle() override { throw InvalidOperationException("no sound to stop"); }
    };
    SceneObject& copy = EngineObjectPool::Spawn(_spark);
    // Added after the first spawn, so Recycle throws first and the next Spawn second. Both errors
    // are logged, and the copy still changes its state.
    copy.Add<Broken>();
    const Tests::ExpectedLog stop("no sound to stop"), play("no sound to play");
    EngineObjectPool::Recycle(copy);
    EXPECT_FALSE(copy.IsActive());
    EXPECT_EQ(&EngineObjectPool::Spawn(_spark), &copy);
}

TEST_F(EngineObjectPoolTest, ASceneMayListPoolsToBeMadeAtOnceOrInItsFirstFrame) {
    for (const auto mode :
         {EngineObjectPool::StartupPoolModeEnum::AWAKE, EngineObjectPool::StartupPoolModeEnum::START}) {
        // Built outside the world, so that the list and the mode are set before the component
        // wakes up. AWAKE makes the pools when the object is added, START not until RunStarts.
        auto object = SceneObject::CreateDetached("Pools");
        auto& pools = object->Add<EngineObjectPool>();
        SceneObject& ring = SceneObject::Create("Ring");
        const Tests::ExpectedLog slip("initialPoolSize");
        // The negative size is logged and makes no pool, the second entry makes two idle copies,
        // and the entry without an object is passed over.
        pools.StartupPools = {{-1, &ring}, {2, &_spark}, {3, nullptr}};
        pools.StartupPoolMode = mode;
        SceneObject& home = _world.ActiveScene().Add(std::move(object));
        EXPECT_EQ(EngineObjectPool::IsPoolCreated(_spark), mode == EngineObjectPool::StartupPoolModeEnum::AWAKE);
        _world.RunStarts();
        EXPECT_THAT(EngineObjectPool::GetInactive(_spark), SizeIs(2));
        EXPECT_FALSE(EngineObjectPool::IsPoolCreated(ring));
        // The pools go with this object, so the second mode starts without any.
        home.Destroy();
        Pass(0);
        EXPECT_FALSE(EngineObjectPool::IsPoolCreated(_spark));
    }
}

TEST_F(EngineObjectPoolTest, ACopyHasItsOwnSizeOnACanvas) {
    SceneObject& board = SceneObject::Create("Board");
    board.Add<Canvas>();
    board.Add<CanvasScaler>().SetMode(ScaleMode::Expand);
    _spark.GetTransform().SetLocalScale({2, 2, 1});
    // The first round makes a new copy, the second reuses it; the scaled canvas must change the
    // local scale of neither.
    for (int i = 0; i < 2; ++i) {
        SceneObject& copy = EngineObjectPool::Spawn(_spark, &board);
        EXPECT_NEAR(copy.GetTransform().LocalScale().x, 2, 1e-4);
        EngineObjectPool::Recycle(copy);
    }
    EXPECT_TRUE(Canvas::Of(EngineObjectPool::Spawn(_spark))) << "else nobody would see it";
}

TEST_F(EngineObjectPoolTest, AnEffectPlaysWheneverItIsHandedOut) {
    auto& emitter = _spark.Add<ParticleEmitter>();
    // The original neither plays nor starts when enabled, so only the pool can have started the
    // copies.
    emitter.Stop();
    ReadFieldJson(emitter, R"({"playsOnEnable":false})");
    for (int i = 0; i < 2; ++i) {
        SceneObject& copy = EngineObjectPool::Spawn(_spark);
        EXPECT_TRUE(copy.Get<ParticleEmitter>()->IsPlaying());
        EngineObjectPool::Recycle(copy);
    }
    EXPECT_FALSE(emitter.IsPlaying());
}

TEST_F(EngineObjectPoolTest, DestroysWhatNoPoolMade) {
    const Ref<SceneObject> stranger = &SceneObject::Create("Stranger");
    EngineObjectPool::Recycle(*stranger);
    Pass(0);
    EXPECT_FALSE(stranger);
}
