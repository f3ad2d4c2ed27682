/*
 * Frees memory on a warning, provided that the configuration allows it and the last clean is long
 * enough ago. Loading the game reads both settings, and a restart switches cleaning off until the
 * next load. Each clean is tracked and logged.
 */
#include "game/ui/loading/MemoryWatcher.h"

#include "game/model/config/ConfigModel.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/utils/LXUtils.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/logging/Log.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/device/IMemoryInfo.h"

#include "engine/assets/Resources.h"

#include <nlohmann/json.hpp>

namespace Lexmoor {

void MemoryWatcher::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_bundles);
    injector.Required(_config);
    injector.Required(_memoryInfo);
    injector.Required(_tracker);
}

void MemoryWatcher::OnGameWasLoaded() {
    _cleanEnabledOnMemoryWarning = _config->GetGlobal<bool>("memory_clean_enabled_on_memory_warning");
    // At least one second, so a configured 0 or negative value still stops a second clean within
    // the same second.
    _cleanMinInterval =
        std::max<std::int64_t>(_config->GetGlobal<std::int64_t>("memory_clean_min_interval_seconds"), 1);
}

void MemoryWatcher::OnGameWillRestart() {
    _cleanEnabledOnMemoryWarning = false;
    _lastCleanTimestamp = 0;
}

void MemoryWatcher::OnReceivedMemoryWarning() {
    if (_cleanEnabledOnMemoryWarning)
        Clean("memory_warning");
}

void MemoryWatcher::Clean(const std::string& reason) {
    const std::int64_t now = DateUtils::NowLocalTimestamp();
    // With an interval of 60 and a last clean at 1000, a warning at 1059 is dropped and one at
    // 1060 cleans.
    if (now - _lastCleanTimestamp < _cleanMinInterval)
        return;
    _lastCleanTimestamp = now;
    _bundles->ClearLoadedBundles();
    Resources::FreeUnused();

    // Read after the freeing, so the figures show what is still in use then.
    const nlohmann::ordered_json data{
        {"clean_info", {{"clean_reason", reason}}},
        {"device_info", {{"used_memory", _memoryInfo->UsedMemory()}, {"total_memory", _memoryInfo->TotalMemory()}}}};
    _tracker->Track("memory_clean", data).Forget();
    Log::b("Memory Clean Triggered. Reason: " + reason + "  - free memory " +
           LXUtils::GetBytesReadable(static_cast<std::int64_t>(_memoryInfo->FreeMemory())));
}

} // namespace Lexmoor
