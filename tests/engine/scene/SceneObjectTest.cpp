/*
 * Checks the life of scene objects and components: the order of hooks, destruction, copying,
 * routines, moves between parents and scenes. Probes write a letter and their label into one
 * shared trace whenever a hook runs. The fixture's Frame plays a whole frame by hand and returns
 * what was traced up to then, so each expectation covers the hooks since the trace was last taken.
 */
#include "tests/support/Warnings.h"

#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <string>

using namespace Engine;

namespace {

// Shared by all probes, copies included. The fixture empties it before each test, and Frame and
// std::exchange empty it as they read it.
std::string trace;

class Probe : public Component {
public:
    Ref<Probe> friendProbe;
    std::string label;

    // Listing the fields is what lets a copy carry the label and the friend over, and listing the
    // operation is what lets Send find Shout by its name.
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("friend", friendProbe);
        fields.Field("label", label);
        fields.Operation<&Probe::Shout>("Shout", this);
    }
    void Shout() { Note("!"); }
    void OnCreate() override { Note("c"); }
    void OnEnable() override { Note("e"); }
    void OnStart() override { Note("s"); }
    void OnUpdate() override { Note("u"); }
    void OnDisable() override { Note("d"); }
    void OnDestroy() override { Note("x"); }

private:
    void Note(const char* what) { trace += what + label + " "; }
};

class SceneObjectTest : public testing::Test {
protected:
    SceneObjectTest() { trace.clear(); }

    // Runs the steps of a frame in the order the expected traces rely on: starts come before
    // updates, and EndFrame comes last because destroyed objects get their final hook there. The
    // returned text also holds what was traced before the call.
    std::string Frame() {
        clock.Advance(0.1);
        world.RunStarts();
        world.RunUpdates();
        world.RunRoutines();
        world.RunLateUpdates();
        world.EndFrame();
        return std::exchange(trace, {});
    }

    static Probe& Make(const std::string& name, SceneObject* parent = nullptr) {
        SceneObject& object = SceneObject::Create(name, parent);
        // Switched off before the probe is added, so that no hook runs while the label is still
        // empty. Tests switch the object on themselves.
        object.SetActive(false);
        Probe& probe = object.Add<Probe>();
        probe.label = name;
        return probe;
    }

    // Declared before the world, so it is built first and outlives it.
    ManualClock clock;
    World world;
};

/// Hands every hook on, as derived components do that don't know what their base has.
class Chained : public Component {
public:
    int updates = 0;
    void OnUpdate() override {
        Component::OnUpdate();
        ++updates;
    }
};

/// Takes leave of its partner when it goes.
class Partner : public Component {
public:
    Ref<Partner> partner;
    int farewells = 0;
    // Uses the partner without asking whether it is still there, so a partner deleted too early
    // would show up as a failure.
    void OnDestroy() override { ++partner->farewells; }
};

// Never ends by itself. It counts once before its first wait and then once each time it is
// resumed, and the counter must live as long as the routine does.
Routine Count(int* steps) {
    for (;;) {
        ++*steps;
        co_await NextFrame();
    }
}

} // namespace

TEST_F(SceneObjectTest, RunsItsHooksInOrder) {
    Probe& a = Make("a");
    // The child is active in itself but its parent is not, so nothing is traced yet.
    Make("b", &a.Object()).Object().SetActive(true);
    EXPECT_EQ(trace, "");
    a.Object().SetActive(true);
    // Parents come before children, and both are created before either is enabled.
    EXPECT_EQ(std::exchange(trace, {}), "ca cb ea eb ");
    EXPECT_EQ(Frame(), "sa sb ua ub ");
    a.SetEnabled(false);
    EXPECT_EQ(Frame(), "da ub ");
    // The component of a is already disabled, so only b has something to report.
    a.Object().SetActive(false);
    EXPECT_EQ(Frame(), "db ");
    // Coming back brings no second create or start for b, and a stays disabled by its own switch.
    a.Object().SetActive(true);
    EXPECT_EQ(Frame(), "eb ub ");
    a.Object().Destroy();
    EXPECT_EQ(Frame(), "db xa xb ");
}

TEST_F(SceneObjectTest, ADestroyedObjectLeavesItsParentAtOnceAndReadsAsNoneLater) {
    SceneObject& parent = SceneObject::Create("parent");
    const Ref<SceneObject> child = &SceneObject::Create("child", &parent);
    child->Destroy();
    EXPECT_EQ(parent.ChildCount(), 0u);
    // Until the frame ends the reference still leads to the object, although the parent has
    // already let it go. Afterwards it reads as destroyed, and using it throws.
    EXPECT_TRUE(child);
    Frame();
    EXPECT_TRUE(child.IsDestroyed());
    EXPECT_THROW(child->Destroy(), InvalidOperationException);
}

TEST_F(SceneObjectTest, WhatIsDestroyedTogetherMayTakeLeave) {
    auto& above = SceneObject::Create("above").Add<Partner>();
    auto& below = SceneObject::Create("below", &above.Object()).Add<Partner>();
    auto& beside = SceneObject::Create("beside").Add<Partner>();
    // The three point at one another in a ring, across two separate calls of Destroy. No order of
    // deletion would suit them all, so every hook has to run before the first object is freed.
    above.partner = &below;
    below.partner = &beside;
    beside.partner = &above;
    above.Object().Destroy();
    beside.Object().Destroy();
    Frame(); // every hook finds its partner
}

TEST_F(SceneObjectTest, ADestroyedComponentIsOutOfActionAtOnce) {
    Probe& a = Make("a");
    a.Object().SetActive(true);
    Frame();
    a.Destroy();
    // Disabling happens at once, while the last hook waits for the end of the frame. That is why a
    // may still be used on the next line.
    EXPECT_EQ(std::exchange(trace, {}), "da ");
    EXPECT_FALSE(a.Object().Get<Probe>());
    EXPECT_EQ(Frame(), "xa ");
}

TEST_F(SceneObjectTest, AChildCanBeTakenOutOfWhatIsDestroyed) {
    SceneObject& popup = SceneObject::Create("popup");
    Probe& borrowed = Make("b", &popup);
    borrowed.Object().SetActive(true);
    Frame();
    popup.Destroy();
    // Moved out before the frame ends, the probe escapes its parent's fate. The trace holds
    // neither "d" nor "e", so it doesn't even notice the change.
    borrowed.Object().SetParent(nullptr);
    EXPECT_EQ(Frame(), "ub ");
    EXPECT_EQ(Frame(), "ub ");
}

TEST_F(SceneObjectTest, HooksMayBeHandedOnToTheBase) {
    auto& chained = SceneObject::Create("chained").Add<Chained>();
    Frame();
    Frame();
    // One update for each frame: calling the base's hook must not stop the later ones.
    EXPECT_EQ(chained.updates, 2);
}

TEST_F(SceneObjectTest, ACopyHasThePresentStateAndItsOwnInnerReferences) {
    Probe& a = Make("a");
    Probe& b = Make("b", &a.Object());
    a.friendProbe = &b;
    b.friendProbe = &a;
    b.label = "changed";
    SceneObject& copy = a.Object().Clone();
    EXPECT_EQ(copy.Name(), "a(Clone)");
    // Only the copied root gets the suffix; the child keeps its name and can be found by it. The
    // friends must point within the copy, not back to the originals.
    Probe* inner = copy.Find("b")->Get<Probe>();
    EXPECT_EQ(copy.Get<Probe>()->friendProbe.Get(), inner);
    EXPECT_EQ(inner->friendProbe.Get(), copy.Get<Probe>());
    EXPECT_EQ(inner->label, "changed");
    EXPECT_FALSE(copy.IsActive());
}

TEST_F(SceneObjectTest, ComponentRoutinesEndWhenTheObjectIsDeactivated) {
    Probe& a = Make("a");
    int steps = 0;
    {
        // Starting a routine on an inactive object is refused with a message, which is expected
        // within this block.
        Tests::ExpectedLog log("inactive");
        EXPECT_FALSE(a.StartRoutine(Count(&steps)));
    }
    a.Object().SetActive(true);
    a.StartRoutine(Count(&steps));
    Frame();
    // One step is made by starting and one by the frame. Switching the object off and on again
    // doesn't bring the routine back, so the count stays at 2.
    EXPECT_EQ(steps, 2);
    a.Object().SetActive(false);
    a.Object().SetActive(true);
    Frame();
    EXPECT_EQ(steps, 2);
}

TEST_F(SceneObjectTest, MovesBetweenParentsWithAndWithoutItsWorldPlacement) {
    SceneObject& left = SceneObject::Create("left");
    SceneObject& right = SceneObject::Create("right");
    left.GetTransform().SetPosition({-3, 0});
    right.GetTransform().SetPosition({5, 1});
    right.GetTransform().SetLocalScale(2);
    SceneObject& child = SceneObject::Create("child", &left);
    child.GetTransform().SetLocalPosition({1, 1});
    // The child stands at (-3 + 1, 0 + 1) = (-2, 1) in the world. Below a parent at (5, 1) with
    // scale 2 that becomes a local position of ((-2 - 5) / 2, 0) = (-3.5, 0).
    child.SetParent(&right, Placement::KeepWorld);
    EXPECT_EQ(child.GetTransform().Position(), Vector3(-2, 1));
    EXPECT_EQ(child.GetTransform().Scale(), Vector3(1, 1, 1));
    EXPECT_EQ(child.Clone(nullptr, Placement::KeepWorld).GetTransform().Scale(), Vector3(1, 1, 1));
    // Without KeepWorld the local position is kept instead, and the child moves in the world.
    child.SetParent(&left);
    EXPECT_EQ(child.GetTransform().LocalPosition(), Vector3(-3.5f, 0));
    // An object can't be placed below its own child, as that would close a circle.
    EXPECT_ANY_THROW(left.SetParent(&child));
}

TEST_F(SceneObjectTest, KeptObjectsSurviveTheUnloadOfTheirScene) {
    Scene& scene = world.CreateScene("level");
    // New objects go to the active scene, so this has to come before they are created.
    world.SetActiveScene(scene);
    const Ref<SceneObject> kept = &SceneObject::Create("kept");
    const Ref<SceneObject> lost = &SceneObject::Create("lost");
    kept->KeepAcrossScenes();
    world.UnloadScene(scene);
    Frame();
    EXPECT_TRUE(kept && kept->IsActiveInHierarchy());
    EXPECT_FALSE(lost);
}

TEST_F(SceneObjectTest, SendReachesEveryComponentThatListsTheOperation) {
    Probe& a = Make("a");
    // The object is still inactive, and the operation reaches it all the same. A name that nobody
    // lists is passed over quietly.
    a.Object().Send("Shout");
    a.Object().Send("Unknown");
    EXPECT_EQ(trace, "!a ");
}
