/*
 * Binds one EngineUpdateRunner as both the routine runner and the update scheduler, and has
 * updateable objects from the container added to that scheduler.
 */
#include "framework/runtime/scheduler/SchedulerInstaller.h"

#include "framework/dependency/scene/EngineComponentBinding.h"
#include "framework/runtime/scheduler/EngineUpdateRunner.h"

namespace Brindle::Scheduler {
namespace {

template <class T>
void UpdateAll(Dependency::IBindingContainer& container) {
    // Add is called with its defaults, so these objects are updated every frame on unscaled game
    // time.
    container.Listen<T>().Then([](Dependency::IResolutionContainer& services, T* updateable) {
        services.Resolve<IUpdateScheduler>()->Add(updateable);
    });
}

} // namespace

void SchedulerInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // The installer binds itself as an IInitializable, which is the role its Initialize method
    // serves.
    container.Bind<IInitializable>().ToInstance(this);
    Dependency::BindEngineComponent<EngineUpdateRunner>(container);
    container.Bind<IRoutineRunner>().ToLookup<EngineUpdateRunner>();
    container.Bind<IUpdateScheduler>().ToLookup<EngineUpdateRunner>();
    UpdateAll<IUpdateable>(container);
    UpdateAll<IDeltaUpdateable<>>(container);
    UpdateAll<IDeltaUpdateable<int>>(container);
}

void SchedulerInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // The result is dropped: the call only makes the container resolve the scheduler.
    container.Resolve<IUpdateScheduler>();
}

} // namespace Brindle::Scheduler
