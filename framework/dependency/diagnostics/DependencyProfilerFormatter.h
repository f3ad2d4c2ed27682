#pragma once

#include "framework/dependency/diagnostics/IDependencyProfiler.h"

#include <iosfwd>

namespace Brindle::Dependency {

/// Writes what a profiler has measured as Markdown tables.
class DependencyProfilerFormatter {
public:
    explicit DependencyProfilerFormatter(const IDependencyProfiler& profiler) : _profiler(profiler) {}

    void WriteTo(std::ostream& writer) const;

private:
    const IDependencyProfiler& _profiler;
};

} // namespace Brindle::Dependency
