/*
 * Makes the two installers known to the registry by name. The names are plain strings, so renaming
 * a class doesn't change its registered name.
 */
#include "framework/runtime/device/Register.h"

#include "framework/runtime/device/HardwareInstaller.h"
#include "framework/runtime/device/monitoring/PerformanceMonitoringInstaller.h"

#include "engine/assets/Registry.h"

namespace Brindle::Hardware {

void RegisterDevice(Registry& registry) {
    registry.Add<HardwareInstaller>("HardwareInstaller");
    registry.Add<Monitoring::PerformanceMonitoringInstaller>("PerformanceMonitoringInstaller");
}

} // namespace Brindle::Hardware
