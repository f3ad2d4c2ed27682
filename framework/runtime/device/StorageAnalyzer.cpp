/*
 * Compares free storage with the configured limit, on demand or at each scheduler update, and
 * raises an event when it is too low. Injection must come before Start or AnalyzeNow.
 */
#include "framework/runtime/device/StorageAnalyzer.h"

#include "framework/dependency/Injector.h"
#include "framework/runtime/device/IStorageInfo.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

#include "engine/base/Fields.h"

namespace Brindle::Hardware {

void StorageAnalyzerConfig::VisitFields(FieldVisitor& fields) {
    fields.Field("analysisInterval", AnalysisInterval);
    fields.Field("freeStorageWarning", FreeStorageWarning);
    fields.Field("stopOnFirstWarning", StopOnFirstWarning);
}

StorageAnalyzer::~StorageAnalyzer() { Stop(); }

void StorageAnalyzer::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_storageInfo);
    injector.Required(_scheduler);
}

void StorageAnalyzer::SetConfig(const StorageAnalyzerConfig& config) {
    _config = config;
    // The interval is handed over in Start, so a running analyzer must register again.
    if (_running)
        Start();
}

void StorageAnalyzer::Start() {
    Stop();
    _scheduler->Add(this, _config.AnalysisInterval);
    _running = true;
}

void StorageAnalyzer::Stop() {
    // Does nothing unless running, so the destructor is fine without a scheduler.
    if (std::exchange(_running, false))
        _scheduler->Remove(this);
}

void StorageAnalyzer::AnalyzeNow() {
    const std::uint64_t free = _storageInfo->FreeStorage();
    const std::uint64_t required = _config.FreeStorageWarning.Bytes();
    // A total of 0 means the reading failed, and free storage of 0 would then be a false alarm.
    const bool isKnown = _storageInfo->TotalStorage() > 0;
    if (free >= required || !isKnown || _lowStorage.IsEmpty())
        return;
    // Stopping comes first, so a handler that calls Start again isn't undone afterwards.
    if (_config.StopOnFirstWarning)
        Stop();
    _lowStorage.Raise(free, required);
}

} // namespace Brindle::Hardware
