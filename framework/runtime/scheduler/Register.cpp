#include "framework/runtime/scheduler/Register.h"

#include "framework/runtime/scheduler/SchedulerInstaller.h"

#include "engine/assets/DataAssets.h"

namespace Brindle::Scheduler {

void Register(Engine::DataAssetRegistry& assets) { assets.Add<SchedulerInstaller>("SchedulerInstaller"); }

} // namespace Brindle::Scheduler
