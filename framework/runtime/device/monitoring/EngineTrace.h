/*
 * Provides traces that run a local stopwatch and drop everything else. The service makes them, and
 * code written against ITrace works with them unchanged.
 */
#pragma once

#include "framework/runtime/device/monitoring/ITrace.h"
#include "framework/runtime/device/monitoring/Stopwatch.h"

#include "engine/base/Object.h"

namespace Brindle::Monitoring {

/// Only takes the time: there is nobody here to send figures to.
class EngineTrace : public ITrace {
public:
    explicit EngineTrace(std::string name) : _name(std::move(name)) {}

    const std::string& Name() const { return _name; }

    void Start() override { _timer.Start(); }
    void Stop() override { _timer.Stop(); }
    void PutMetric(const std::string&, int) override {}
    void IncrementMetric(const std::string&, int) override {}
    void SetAttribute(const std::string&, const std::string&) override {}
    // Empty even after SetAttribute, which stores nothing, so no logic may rely on reading an
    // attribute back.
    std::string GetAttribute(const std::string&) const override { return {}; }
    void RemoveAttribute(const std::string&) override {}

private:
    std::string _name;
    Stopwatch _timer;
};

class EngineTraceService : public Object, public ITraceService {
public:
    std::unique_ptr<ITrace> Create(const std::string& traceName) override {
        // The caller owns the trace and has to start it, as CreateAndStart does.
        return std::make_unique<EngineTrace>(traceName);
    }
};

} // namespace Brindle::Monitoring
