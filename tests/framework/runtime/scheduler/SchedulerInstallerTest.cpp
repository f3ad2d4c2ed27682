/*
 * Checks that services bound as updateable are updated by the world once the installer has set up
 * the container. The order is to install, bind, initialize and resolve, and then to let the world
 * run its starts and updates. It also checks that the routine runner and the update scheduler are
 * one object.
 */
#include "framework/dependency/DependencyContainer.h"
#include "framework/runtime/scheduler/IRoutineRunner.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"
#include "framework/runtime/scheduler/SchedulerInstaller.h"

#include "engine/base/Clock.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::Scheduler;

TEST(SchedulerInstaller, UpdatesEveryServiceBoundAsUpdateable) {
    struct Service : Object, IUpdateable, IDeltaUpdateable<int> {
        int updates = 0;
        int milliseconds = 0;
        void Update() override { ++updates; }
        void Update(int delta) override { milliseconds += delta; }
    } plain, timed;
    ManualClock clock;
    World world;
    Dependency::DependencyContainer container;
    const auto installer = std::make_shared<SchedulerInstaller>();
    container.Install(installer);
    container.Bind<IUpdateable>().ToInstance(&plain);
    container.Bind<IDeltaUpdateable<int>>().ToInstance(&timed);
    installer->Initialize(container);
    container.Resolve<IUpdateable>();
    container.Resolve<IDeltaUpdateable<int>>();

    struct Bird : Component, IUpdateable {
        void Update() override { ++*Calls; }
        // Points to a counter outside the component, which can still be read after the bird is
        // destroyed.
        int* Calls = nullptr;
    };
    int songs = 0;
    Bird& bird = SceneObject::Create("bird").Add<Bird>();
    bird.Calls = &songs;
    container.Bind<IUpdateable>("bird").ToInstance(&bird);
    // A second way to the same bird; it is still updated once per frame, not twice.
    container.Bind<IUpdateable>().ToLookup<IUpdateable>("bird");
    container.Resolve<IUpdateable>("bird");

    clock.Advance(0.25);
    world.RunStarts();
    world.RunUpdates();
    EXPECT_EQ(plain.updates, 1);
    // The int form counts milliseconds: 0.25 seconds arrive as 250.
    EXPECT_EQ(timed.milliseconds, 250);
    EXPECT_EQ(songs, 1);
    bird.Object().Destroy();
    world.EndFrame();
    world.RunUpdates();
    EXPECT_EQ(songs, 1) << "its scene is gone";
    EXPECT_EQ(Identity(container.Resolve<IRoutineRunner>()), Identity(container.Resolve<IUpdateScheduler>()));
}
