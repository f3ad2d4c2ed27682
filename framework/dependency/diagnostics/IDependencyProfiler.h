#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Brindle::Dependency {

/// What took how long.
struct TimedEntry {
    std::string Name;
    std::int64_t Milliseconds;
};
using TimedEntries = std::vector<TimedEntry>;

class IDependencyProfiler {
public:
    virtual ~IDependencyProfiler() = default;

    /// In the order they ran; all others by falling time, without what took less than a millisecond.
    virtual const TimedEntries& Phases() const = 0;
    virtual const TimedEntries& Installations() const = 0;
    virtual const TimedEntries& Initializations() const = 0;
    virtual const TimedEntries& Creations() const = 0;
    virtual const TimedEntries& Setups() const = 0;
    virtual const TimedEntries& Injections() const = 0;
};

} // namespace Brindle::Dependency
