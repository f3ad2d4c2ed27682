/*
 * Checks when a scene singleton comes into being, which instance wins and when it goes. Fireworks
 * writes its three hooks into a static text, and the tests move the world on by hand, as hooks and
 * removals wait for RunStarts and EndFrame. The instance is static state too, so the fixture
 * resets both before each test.
 */
#include "framework/extensions/SceneSingleton.h"

#include "engine/base/Clock.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::EngineExtensions;

namespace {

class Fireworks : public SceneSingleton<Fireworks> {
public:
    static inline std::string calls;

protected:
    void SingletonAwakened() override { calls += "awakened "; }
    void SingletonStarted() override { calls += "started "; }
    void SingletonDestroyed() override { calls += "destroyed "; }
};

class SceneSingletonTest : public testing::Test {
protected:
    SceneSingletonTest() {
        // Without this, the instance or the destroyed state of an earlier test would decide what
        // Instance returns in the next one.
        Fireworks::ResetBaseStatics();
        Fireworks::calls.clear();
    }

    ManualClock _clock;
    World _world;
};

} // namespace

TEST_F(SceneSingletonTest, IsMadeWhenItIsFirstAskedForAndSurvivesScenes) {
    Scene& scene = _world.CreateScene("menu");
    _world.SetActiveScene(scene);
    Fireworks* made = Fireworks::Instance();
    ASSERT_TRUE(made);
    EXPECT_EQ(made->Name(), "__Fireworks (Singleton)");
    _world.UnloadScene(scene);
    // Done after the unloading: "started" in the log then comes from a singleton that has outlived
    // the scene it was made in.
    _world.RunStarts();
    _world.EndFrame();
    EXPECT_EQ(Fireworks::Instance(), made);
    EXPECT_EQ(Fireworks::calls, "awakened started ");
}

TEST_F(SceneSingletonTest, SurvivesScenesAlsoWhenANeighbourAskedForItFirst) {
    struct Neighbour : Component {
        void OnCreate() override { EXPECT_TRUE(Fireworks::Instance()); }
    };
    // Built detached so that both objects enter the scene in one step, the neighbour ahead of the
    // singleton. Its OnCreate asks for the instance early, and that must yield the existing
    // component, not an extra one.
    auto menu = SceneObject::CreateDetached("menu");
    SceneObject::Create("neighbour", menu.get()).Add<Neighbour>();
    const auto& own = SceneObject::Create("fireworks", menu.get()).Add<Fireworks>();
    Scene& scene = _world.CreateScene("menu");
    scene.AddChildrenOf(*menu);
    _world.UnloadScene(scene);
    _world.EndFrame();
    EXPECT_EQ(Fireworks::Instance(), &own);
}

TEST_F(SceneSingletonTest, ASecondOneGoesAndTheFirstStaysTheInstance) {
    auto& first = SceneObject::Create("first").Add<Fireworks>();
    SceneObject& other = SceneObject::Create("second");
    other.Add<Fireworks>();
    _world.RunStarts();
    _world.EndFrame();
    EXPECT_EQ(Fireworks::Instance(), &first);
    // The second component is removed while its object stays, and the log shows no hook called for
    // it.
    EXPECT_FALSE(other.Get<Fireworks>());
    EXPECT_EQ(Fireworks::calls, "awakened started ");
}

TEST_F(SceneSingletonTest, OnceDestroyedItIsNotMadeAgainUntilOneIsCreated) {
    SceneObject::Create("first").Add<Fireworks>().Object().Destroy();
    _world.EndFrame();
    // After a destruction Instance returns null instead of making a new object, so callers have to
    // expect null. Creating a component by hand ends this state.
    EXPECT_FALSE(Fireworks::Instance());
    auto& next = SceneObject::Create("next").Add<Fireworks>();
    EXPECT_EQ(Fireworks::Instance(), &next);
    EXPECT_EQ(Fireworks::calls, "awakened destroyed awakened ");
}
