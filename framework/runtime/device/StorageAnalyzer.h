/*
 * Declares the storage watcher, which joins the scheduler while it runs and reports through an
 * event. Control comes from Start, Stop and SetConfig; Update and AnalyzeNow lead to the same
 * check.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/device/IStorageAnalyzer.h"
#include "framework/runtime/scheduler/IUpdateable.h"

namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Brindle::Hardware {

class IStorageInfo;

class StorageAnalyzer : public Object,
                        public IStorageAnalyzer,
                        public Scheduler::IUpdateable,
                        public Dependency::IInjectable {
public:
    explicit StorageAnalyzer(const StorageAnalyzerConfig& config) : _config(config) {}
    ~StorageAnalyzer() override;

    void InjectMembers(Dependency::Injector& injector) override;

    Event<std::uint64_t, std::uint64_t>& LowStorage() override { return _lowStorage; }
    const StorageAnalyzerConfig& Config() const override { return _config; }
    void SetConfig(const StorageAnalyzerConfig& config) override;

    bool Running() const override { return _running; }
    void Start() override;
    void Stop() override;
    void AnalyzeNow() override;
    // A manual check and a scheduled one act alike, so AnalyzeNow also works while the analyzer is
    // stopped.
    void Update() override { AnalyzeNow(); }

private:
    Event<std::uint64_t, std::uint64_t> _lowStorage;
    // True exactly while this object is registered with the scheduler; Start and Stop keep the two
    // in step.
    bool _running = false;
    StorageAnalyzerConfig _config;
    // Both services are borrowed and null until InjectMembers has run.
    IStorageInfo* _storageInfo = nullptr;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;
};

} // namespace Brindle::Hardware
