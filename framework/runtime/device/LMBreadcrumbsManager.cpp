/*
 * Writes breadcrumbs to the log, either a given message or the free memory at that moment.
 * InjectMembers must run before TrackFreeMemory, which reads the injected service.
 */
#include "framework/runtime/device/LMBreadcrumbsManager.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/device/IMemoryInfo.h"
#include "framework/runtime/device/InfoToStringExtension.h"

namespace Brindle::AdminPanel {

void LMBreadcrumbsManager::InjectMembers(Dependency::Injector& injector) { injector.Required(_memoryInfo); }

void LMBreadcrumbsManager::TrackEvent(const std::string& msg) { Log::b(msg); }

void LMBreadcrumbsManager::TrackFreeMemory(const std::string& trackId) {
    // With the id "Load" and 1536 free bytes, the line is "[Load] Free Memory 1.5 KB".
    Log::b("[" + trackId + "] Free Memory " + Hardware::MemoryInfoHelper::GetBytesReadable(_memoryInfo->FreeMemory()));
}

} // namespace Brindle::AdminPanel
