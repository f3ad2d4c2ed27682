#pragma once

// Which tables take long to map:
//
//     TableTraces traces;
//     operation.Trace = &traces;
//     operation.UpdateConfig(documents);
//     traces.GetTableTrace("map_v3.map").ToString();     // "map_v3.map: 120 0.05s"

#include "framework/config/tabular/TableOperation.h"

#include <map>
#include <string>

namespace Brindle::TabularData {

struct TraceInfo {
    /// "document.table".
    std::string Name;
    double TotalMilliseconds = 0;
    /// Of cells.
    int Amount = 0;

    /// 0 without any.
    double Average() const { return Amount == 0 ? 0 : TotalMilliseconds / Amount; }
    std::string ToString() const;
};

/// Adds up the time that cells take, whether they are read or written.
class TableTraces : public ITableTraceDelegate {
public:
    TraceInfo GetTableTrace(const std::string& label) const;

    void OnJsonToValue(const TableDescriptor& table, const ColumnDescriptor&, const JsonToken&,
                       double milliseconds) override {
        Add(table, milliseconds);
    }
    void OnValueToJson(const TableDescriptor& table, const ColumnDescriptor&, const JsonToken&,
                       double milliseconds) override {
        Add(table, milliseconds);
    }

private:
    void Add(const TableDescriptor& table, double milliseconds);

    std::map<std::string, TraceInfo> _traces;
};

} // namespace Brindle::TabularData
