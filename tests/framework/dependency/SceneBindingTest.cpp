/*
 * Checks bindings that make scene objects and components in a world when they are resolved. Each
 * test binds into the fixture's container, resolves, and then looks at the name, the parent or the
 * host object of the result. Objects come from nothing, from a template's copy or from another
 * binding, and clearing the container destroys what it made.
 */
#include "framework/dependency/DependencyContainer.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/scene/EngineComponentBinding.h"

#include "engine/base/Exception.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::Dependency;

namespace {

class Lamp : public Component, public IInjectable {
public:
    // Optional, so that a Lamp can also be resolved in the tests that bind no brightness; it then
    // keeps its value of 0.
    void InjectMembers(Injector& injector) override { injector.Optional(brightness, "brightness"); }
    int brightness = 0;
};

class Fan : public Component {};

class SceneBinding : public testing::Test {
protected:
    // Declared before the container and therefore destroyed after it, so the world still exists
    // while the container goes.
    World _world;
    DependencyContainer _container;
};

} // namespace

TEST_F(SceneBinding, AComponentGetsAnObjectOfItsOwnThatSurvivesSceneLoads) {
    _container.Bind<int>("brightness").ToInstance(5);
    // Starts at a value that brightness does not take here, so the 0 expected below proves that
    // the setup ran.
    int atSetup = -1;
    BindEngineComponent<Lamp>(_container, "hall").WithSetup([&](auto&, Lamp& lamp) { atSetup = lamp.brightness; });

    Lamp* lamp = _container.Resolve<Lamp>("hall");
    ASSERT_TRUE(lamp);
    EXPECT_EQ(lamp->Name(), "Lamp (hall)");
    EXPECT_EQ(lamp->Object().GetScene(), _world.Scenes().front());
    EXPECT_EQ(atSetup, 0) << "set up before its members are filled";
    EXPECT_EQ(lamp->brightness, 5);
}

TEST_F(SceneBinding, ComponentsShareABoundObject) {
    BindEngineSceneObject(_container, "house").WithName("House");
    BindEngineComponent<Lamp>(_container).ToSceneObject("house");
    BindEngineComponent<Fan>(_container).ToSceneObject("house");
    EXPECT_EQ(&_container.Resolve<Lamp>()->Object(), _container.Resolve<SceneObject>("house"));
    EXPECT_EQ(&_container.Resolve<Fan>()->Object(), _container.Resolve<SceneObject>("house"));
}

TEST_F(SceneBinding, FindsTheComponentBelowATemplatesCopyOrAddsOne) {
    SceneObject& original = SceneObject::Create("Original");
    SceneObject& hidden = SceneObject::Create("Hidden", &original);
    hidden.Add<Lamp>().brightness = 1;
    hidden.SetActive(false);
    // The original has no Lamp itself, just its inactive child has one. With true the copy is
    // searched downwards, inactive objects included, and the child's Lamp is found. Without it a
    // new Lamp is added to the copy, which is named after type and tag.
    BindEngineComponent<Lamp>(_container, "found").WithTemplate(&original, true);
    BindEngineComponent<Lamp>(_container, "added").WithTemplate(&original);

    EXPECT_EQ(_container.Resolve<Lamp>("found")->Name(), "Hidden");
    // The Lamp must belong to the copy's child; the template's own child is not handed out.
    EXPECT_NE(&_container.Resolve<Lamp>("found")->Object(), &hidden);
    EXPECT_EQ(_container.Resolve<Lamp>("added")->Name(), "Lamp (added)");
    // The cast picks the overload for components. A null template is refused while binding,
    // without waiting for a Resolve.
    EXPECT_THROW(BindEngineComponent<Lamp>(_container).WithTemplate(static_cast<Lamp*>(nullptr)), Exception);
}

TEST_F(SceneBinding, ARootObjectNeedsNoParentAndGivesWayAsADefault) {
    BindEngineComponentDefault<Lamp>(_container).ToRootSceneObject("Default");
    EXPECT_EQ(_container.Resolve<Lamp>()->Name(), "Default");
    SceneObject& original = SceneObject::Create("Original");
    original.Add<Lamp>();
    // Replaces the default even though that was resolved already: the next Resolve gives a Lamp on
    // a copy of the original.
    BindEngineComponent<Lamp>(_container).WithRootTemplate(&original);
    Lamp* lamp = _container.Resolve<Lamp>();
    EXPECT_NE(&lamp->Object(), &original);
    EXPECT_EQ(lamp->Object().Parent(), nullptr);

    Ref<Lamp> member;
    // An Injector can also be used by hand, outside InjectMembers; here it fills a Ref instead of
    // a plain pointer.
    Injector(_container, *lamp).Optional(member);
    EXPECT_EQ(member, lamp);
}

TEST_F(SceneBinding, PutsAnObjectUnderABoundParentButNotUnderItself) {
    // Names its own tag as the parent. Looking that up would lead back to the same binding, so the
    // object is expected to stay without a parent.
    BindEngineSceneObject(_container, "parent").WithParent("parent");
    BindEngineSceneObject(_container, "child").WithParent("parent");
    SceneObject* parent = _container.Resolve<SceneObject>("parent");
    EXPECT_EQ(parent->Parent(), nullptr);
    EXPECT_EQ(_container.Resolve<SceneObject>("child")->Parent(), parent);
}

TEST_F(SceneBinding, ClearingTheContainerDestroysWhatItMade) {
    BindEngineSceneObject(_container, "house");
    BindEngineComponent<Lamp>(_container);
    const Ref<SceneObject> house = _container.Resolve<SceneObject>("house");
    // Holds the object and not the Lamp, to show that the object made for a component is destroyed
    // along with it.
    const Ref<SceneObject> host = &_container.Resolve<Lamp>()->Object();
    _container.Clear();
    // No frame has ended since the clear, so the objects can still be asked and are marked as
    // dying.
    EXPECT_TRUE(house->IsDying());
    EXPECT_TRUE(host->IsDying());
}
