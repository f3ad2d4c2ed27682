#pragma once

// Measures how long something named takes, with figures and notes:
//
//     _trace = TraceExtensions::CreateAndStart(*_traceService, "loading");
//     _trace->SetAttribute("result", "offline");
//     _trace->Stop();                                // or when it goes

#include "framework/Forward.h"

#include <memory>
#include <string>

namespace Brindle::Monitoring {

class ITrace {
public:
    virtual ~ITrace() = default;

    virtual void Start() = 0;
    virtual void Stop() = 0;

    virtual void PutMetric(const std::string& metricName, int value) = 0;
    virtual void IncrementMetric(const std::string& metricName, int value) = 0;

    virtual void SetAttribute(const std::string& attributeName, const std::string& value) = 0;
    /// Empty when it was not set.
    virtual std::string GetAttribute(const std::string& attributeName) const = 0;
    virtual void RemoveAttribute(const std::string& attributeName) = 0;
};

class ITraceService {
public:
    virtual ~ITraceService() = default;
    virtual std::unique_ptr<ITrace> Create(const std::string& traceName) = 0;
};

class TraceExtensions {
public:
    static std::unique_ptr<ITrace> CreateAndStart(ITraceService& traceService, const std::string& traceName) {
        auto trace = traceService.Create(traceName);
        trace->Start();
        return trace;
    }
};

} // namespace Brindle::Monitoring
