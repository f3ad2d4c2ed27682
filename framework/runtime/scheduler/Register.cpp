/*
 * Enters the scheduler's installer in the engine's registry under a fixed name.
 */
#include "framework/runtime/scheduler/Register.h"

#include "framework/runtime/scheduler/SchedulerInstaller.h"

#include "engine/assets/Registry.h"

namespace Brindle::Scheduler {

void RegisterScheduler(Registry& registry) { registry.Add<SchedulerInstaller>("SchedulerInstaller"); }

} // namespace Brindle::Scheduler
