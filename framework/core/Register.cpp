/*
 * Adds the core installers to the given registry, each under a text equal to its class name.
 */
#include "framework/core/Register.h"

#include "framework/core/io/IOInstaller.h"
#include "framework/core/reporting/LogInstaller.h"
#include "framework/core/storage/StorageInstaller.h"
#include "framework/core/time/BaseInstaller.h"
#include "framework/core/time/TimeInstaller.h"

#include "engine/assets/Registry.h"

namespace Brindle {

void RegisterCore(Registry& registry) {
    // The text is separate from the type: renaming the class leaves the registered name as it was.
    registry.Add<IO::IOInstaller>("IOInstaller");
    registry.Add<Logging::LogInstaller>("LogInstaller");
    registry.Add<Storage::StorageInstaller>("StorageInstaller");
    registry.Add<Time::BaseInstaller>("BaseInstaller");
    registry.Add<Time::TimeInstaller>("TimeInstaller");
}

} // namespace Brindle
