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

class EmptyCrashReporter : public Object, public ICrashReporter {
public:
    Task<> SendCrashes() override { return {}; }
};

} // namespace Brindle::Crash
