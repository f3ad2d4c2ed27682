#pragma once

#include "framework/Forward.h"

#include "engine/base/Object.h"
#include "engine/base/Task.h"

namespace Brindle::Crash {

/// Remembers how each run of the program ended.
class ICrashReporter {
public:
    virtual ~ICrashReporter() = default;

    /// Reports the runs that crashed. Over when all are sent.
    virtual Task<> SendCrashes() = 0;
};

/// Writes what crash reports say about their circumstances.
class ICrashReporterKeysHandler {
public:
    virtual ~ICrashReporterKeysHandler() = default;

    virtual void SetUserId(const std::string& userId) = 0;
    virtual void SetKey(const std::string& key, const std::string& value) = 0;
};

/// Whatever is bound as one is given the handler, once, when the crash-reporting service is there.
class ICrashReporterKeysConfigurer {
public:
    virtual ~ICrashReporterKeysConfigurer() = default;
    virtual void Configure(ICrashReporterKeysHandler& handler) = 0;
};

class EmptyCrashReporter : public Object, public ICrashReporter {
public:
    Task<> SendCrashes() override { return {}; }
};

} // namespace Brindle::Crash
