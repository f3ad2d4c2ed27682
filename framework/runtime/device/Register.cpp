#include "framework/runtime/device/Register.h"

#include "framework/runtime/device/HardwareInstaller.h"
#include "framework/runtime/device/monitoring/PerformanceMonitoringInstaller.h"

#include "engine/assets/DataAssets.h"

namespace Brindle::Hardware {

void Register(Engine::DataAssetRegistry& assets) {
    assets.Add<HardwareInstaller>("HardwareInstaller");
    assets.Add<Monitoring::PerformanceMonitoringInstaller>("PerformanceMonitoringInstaller");
}

} // namespace Brindle::Hardware
