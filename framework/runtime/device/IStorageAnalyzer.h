#pragma once

#include "framework/runtime/device/StorageAmount.h"

#include "engine/base/Event.h"

namespace Brindle::Hardware {

struct StorageAnalyzerConfig {
    /// Seconds between two checks of a running analyzer.
    float AnalysisInterval = 0;
    /// Less free storage than this is too little.
    StorageAmount FreeStorageWarning;
    bool StopOnFirstWarning = false;

    void VisitFields(FieldVisitor& fields);
};

/// Warns when the device runs out of storage.
class IStorageAnalyzer {
public:
    virtual ~IStorageAnalyzer() = default;

    /// Free and required bytes.
    virtual Event<std::uint64_t, std::uint64_t>& LowStorage() = 0;

    virtual const StorageAnalyzerConfig& Config() const = 0;
    virtual void SetConfig(const StorageAnalyzerConfig& config) = 0;

    virtual bool Running() const = 0;
    virtual void Start() = 0;
    virtual void Stop() = 0;
    virtual void AnalyzeNow() = 0;
};

} // namespace Brindle::Hardware
