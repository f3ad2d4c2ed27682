/*
 * Tests loading and unloading of scenes by name, by index and over several frames. Components and
 * handlers of the world append to one global text, so a single comparison shows both what happened
 * and in which order. Loads in the background advance with Frame, and Names shows which scenes the
 * world holds after it.
 */
#include "tests/engine/assets/Content.h"

#include "engine/assets/Resources.h"
#include "engine/assets/SceneLoader.h"
#include "engine/assets/TextAsset.h"

namespace Tests {
namespace {

// Shared by the Heralds and the fixture's handlers; the constructor empties it, so that a test
// sees only its own events.
std::string trace;

class Herald : public Component {
public:
    Ref<SceneObject> other;
    void VisitFields(FieldVisitor& fields) override { fields.Field("other", other); }
    // Looks the referenced object up in the world and adds "? " if it isn't there. In main the
    // object a refers to b, which stands behind it in the file, so OnCreate must wait until the
    // whole scene has its objects.
    void OnCreate() override { trace += "+" + Name() + (World::Current().FindObject(other->Name()) ? " " : "? "); }
    void OnDestroy() override { trace += "-" + Name() + " "; }
};

class SceneLoaderTest : public Content {
protected:
    SceneLoaderTest() {
        trace.clear();
        ComponentRegistry::Current().Add<Herald>("Herald");
        // The order in this list gives the indexes: 0 is start and 1 is main.
        Write("scenes.asset", "SceneList {\n    scenes: [\"scenes/start\", \"scenes/main\"]\n}\n");
        Write("scenes/start.scene", "object logo {\n    Herald {\n        other: logo\n    }\n}\n");
        Write("scenes/main.scene", "object a {\n    Herald {\n        other: b\n    }\n}\n\nobject b\n");
        world.sceneLoaded.Add([](Scene& scene, SceneMode) { trace += "loaded:" + scene.Name() + " "; });
        world.activeSceneChanged.Add([](Scene*, Scene* now) { trace += "active:" + now->Name() + " "; });
    }

    std::string Names() const {
        std::string names;
        for (const Scene* scene : world.Scenes())
            names += scene->Name() + " ";
        return names;
    }
};

TEST_F(SceneLoaderTest, ASingleLoadReplacesTheOthersAndLeavesKeptObjects) {
    ASSERT_TRUE(SceneLoader::Load(0));
    SceneObject& kept = SceneObject::Create("kept");
    // Moves the object out of the start scene's fate: it stays active after the load below has
    // replaced that scene.
    kept.KeepAcrossScenes();
    SceneLoader::Load("main");
    // The new scene is made active before the old one's objects are destroyed; then its own are
    // created, and sceneLoaded comes last.
    EXPECT_EQ(trace, "active:start +logo loaded:start active:main -logo +a loaded:main ");
    EXPECT_EQ(Names(), "Persistent main ");
    EXPECT_TRUE(kept.IsActiveInHierarchy());
    Write("picture.txt", "of the old scene");
    // Held only weakly, so that the test itself doesn't keep the text alive. The frame after the
    // load frees what the old scene left behind.
    const std::weak_ptr picture = Resources::Load<TextAsset>("picture");
    Frame();
    EXPECT_TRUE(picture.expired());
}

TEST_F(SceneLoaderTest, ALoadWaitsAtNineTenthsUntilItMayActivate) {
    SceneLoader::Load("start");
    const SceneOperation load = SceneLoader::LoadAsync(1, SceneMode::Additive);
    // Has to be said before the first frame, or the scene could be activated by then.
    load.AllowActivation(false);
    EXPECT_EQ(load.Progress(), 0);
    for (int i = 0; i < 5; ++i)
        Frame();
    // Further frames don't move it: everything up to the activation is done, and the scene isn't
    // in the world yet.
    EXPECT_EQ(load.Progress(), 0.9);
    EXPECT_EQ(Names(), "Persistent start ");
    load.AllowActivation(true);
    Frame();
    EXPECT_TRUE(load.IsOver());
    EXPECT_EQ(Names(), "Persistent start main ");

    const SceneOperation unload = SceneLoader::Unload("start");
    // Unloading is spread over frames as well, so the operation isn't over when it is handed out.
    EXPECT_FALSE(unload.IsOver());
    Frame();
    Frame();
    EXPECT_TRUE(unload.IsOver());
    EXPECT_EQ(Names(), "Persistent main ");
}

TEST_F(SceneLoaderTest, ALoadUnderWayDoesNotReplaceASceneThatCameSince) {
    // Both ways matter: a load that may activate must not push out the newer scene, and one that
    // is held back must not wait forever.
    for (const bool mayActivate : {true, false}) {
        const SceneOperation load = SceneLoader::LoadAsync("main");
        load.AllowActivation(mayActivate);
        // This scene is asked for later but is there at once, so the older load of main has to
        // give up.
        SceneLoader::Load("start"); // as a restart does
        Frame();
        Frame();
        EXPECT_TRUE(load.IsOver());
        EXPECT_EQ(Names(), "Persistent start ");
    }
}

TEST_F(SceneLoaderTest, WhatIsNotThereGivesNoOperation) {
    const ExpectedLog log("no scene");
    EXPECT_FALSE(SceneLoader::LoadAsync("nowhere"));
    // The list has only two scenes, so index 7 is past its end.
    EXPECT_FALSE(SceneLoader::LoadAsync(7));
    EXPECT_FALSE(SceneLoader::Load("nowhere"));
    // One message for each of the three failed loads above. The two unloads follow after the
    // count.
    EXPECT_EQ(log.Count(), 3);
    EXPECT_FALSE(SceneLoader::Unload("main"));
    // The scene of kept objects can't be unloaded.
    EXPECT_FALSE(SceneLoader::Unload("Persistent"));
}

} // namespace
} // namespace Tests
