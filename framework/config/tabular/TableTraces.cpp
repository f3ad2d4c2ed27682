#include "framework/config/tabular/TableTraces.h"

#include "framework/core/utils/Format.h"

namespace Brindle::TabularData {

std::string TraceInfo::ToString() const { return Format("{0}: {1} {2}s", Name, Amount, TotalMilliseconds / 1000); }

TraceInfo TableTraces::GetTableTrace(const std::string& label) const {
    const auto found = _traces.find(label);
    return found == _traces.end() ? TraceInfo{label} : found->second;
}

void TableTraces::Add(const TableDescriptor& table, double milliseconds) {
    TraceInfo& trace = _traces.try_emplace(table.Label(), TraceInfo{table.Label()}).first->second;
    trace.TotalMilliseconds += milliseconds;
    ++trace.Amount;
}

} // namespace Brindle::TabularData
