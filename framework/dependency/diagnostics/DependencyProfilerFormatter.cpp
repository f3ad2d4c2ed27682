/*
 * Prints the six lists of a profiler as Markdown tables, one after another, reading them afresh at
 * each call.
 */
#include "framework/dependency/diagnostics/DependencyProfilerFormatter.h"

#include <ostream>

namespace Brindle::Dependency {
namespace {

void WriteTable(std::ostream& writer, const char* title, const TimedEntries& entries) {
    writer << "# " << title << "\n\n| Time | Object |\n|-----|--------|\n";
    // Rows keep the order of the list, so any sorting has to be done by the profiler. An empty
    // list still gets its title and header row.
    for (const TimedEntry& entry : entries)
        writer << "| " << entry.Milliseconds << "ms | " << entry.Name << " |\n";
    writer << "\n\n";
}

} // namespace

void DependencyProfilerFormatter::WriteTo(std::ostream& writer) const {
    WriteTable(writer, "Dependency Phases times", _profiler.Phases());
    WriteTable(writer, "Installation times", _profiler.Installations());
    WriteTable(writer, "Initialization times", _profiler.Initializations());
    WriteTable(writer, "Creation times", _profiler.Creations());
    WriteTable(writer, "Setup times", _profiler.Setups());
    WriteTable(writer, "Injection times", _profiler.Injections());
}

} // namespace Brindle::Dependency
