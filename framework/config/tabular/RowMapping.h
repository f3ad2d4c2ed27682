#pragma once

#include "framework/config/tabular/Comparers.h"
#include "framework/config/tabular/RowUuids.h"
#include "framework/core/json/JsonSerializer.h"

#include <functional>
#include <string>

namespace Brindle::TabularData {

using Json::JsonSerializer;

/// Hears of a cell that doesn't fit; the row goes on without it.
using ColumnError = std::function<void(const ColumnDescriptor& column, const std::exception_ptr& error)>;
/// Hears how long a cell took.
using ColumnTrace = std::function<void(const ColumnDescriptor& column, const JsonToken& row, double milliseconds)>;

/// Null where nothing is.
JsonToken ReadColumn(const ColumnDescriptor& column, const ObjectView& object, const JsonSerializer& serializer);
/// As JSON, so that "7" and 7 are the same for a number; empty for none.
std::string ReadId(const RowDescriptor& row, const ObjectView& object, const JsonSerializer& serializer);

/// Nothing stands in it but its number.
bool IsEmptyRow(const JsonToken& row);

/// Maps rows of one table to objects and back.
class RowMapping {
public:
    /// New objects like `sample` give the values of empty cells.
    RowMapping(const RowDescriptor& row, const JsonSerializer& serializer, ObjectView sample,
               const IComparerProvider* comparers = nullptr)
        : _row(row), _serializer(serializer), _comparers(comparers), _sample(std::move(sample)) {}

    // May be none.
    ColumnTrace OnJsonToValue;
    ColumnTrace OnValueToJson;

    /// Cells that are missing leave their member alone; one that can't be read, too. With `forceSet` every cell that is
    /// there counts as a change, without it only a different value.
    bool UpdateConfig(const JsonToken& row, const ObjectView& object, bool forceSet, const ColumnError& onError) const;
    /// Writes all columns, and drops what is no column with `removeColumns`. A value that can't be written leaves its
    /// cell as it was.
    void UpdateJson(JsonToken& row, const ObjectView& object, bool removeColumns, const ColumnError& onError) const;
    /// Writes one column into the cell of that name. One that the game's comparer holds equal stays.
    void UpdateCell(JsonToken& row, const std::string& cell, const ColumnDescriptor& column, const ObjectView& object,
                    const ColumnError& onError) const;

    /// In the form of `ReadId`. Where the row has no cell for the id, it is that of a new object made from the row.
    std::string IdOf(const JsonToken& row) const;

private:
    bool Write(const ColumnDescriptor& column, const JsonToken& cell, const ObjectView& object, bool forceSet) const;
    void WriteValue(const ColumnDescriptor& column, const JsonToken& cell, const Member& member) const;
    /// None where the usual comparison holds.
    const IColumnJsonComparer* ComparerOf(const ColumnDescriptor& column) const;

    const RowDescriptor& _row;
    const JsonSerializer& _serializer;
    const IComparerProvider* _comparers;
    ObjectView _sample;
};

} // namespace Brindle::TabularData
