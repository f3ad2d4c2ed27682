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

/// Maps rows of one table to objects and back. What a cell makes of a value:
///
///     missing                nothing: the value stays
///     null                   none; where something must be, a new value of the type: 0, "", an empty list
///     a plain value          that value
///     an object              changes the one that is there in what it names; one with a list inside makes a new one
///     a list                 each item does the same with the element in its place; other elements go
///     what can't be read     nothing, and the error is told
class RowMapping {
public:
    RowMapping(const RowDescriptor& row, const JsonSerializer& serializer, const IComparerProvider* comparers = nullptr)
        : _row(row), _serializer(serializer), _comparers(comparers) {}

    // May be none.
    ColumnTrace OnJsonToValue;
    ColumnTrace OnValueToJson;

    /// True when anything changed. With `forceSet` every cell that is there counts, without it only a different value.
    bool UpdateConfig(const JsonToken& row, const ObjectView& object, bool forceSet, const ColumnError& onError) const;
    /// A value that can't be written leaves its cell as it was.
    void UpdateJson(JsonToken& row, const ObjectView& object, const ColumnError& onError) const;
    /// Writes one column into the cell of that name. One that the game's comparer holds equal stays.
    void UpdateCell(JsonToken& row, const std::string& cell, const ColumnDescriptor& column, const ObjectView& object,
                    const ColumnError& onError) const;

    /// In the form of `ReadId`. Where the row has no cell for the id, it is that of a new object made from the row.
    std::string IdOf(const JsonToken& row, const ClassType& type) const;

private:
    bool Write(const ColumnDescriptor& column, const JsonToken& cell, const ObjectView& object, bool forceSet) const;
    /// None where the usual comparison holds.
    const IColumnJsonComparer* ComparerOf(const ColumnDescriptor& column) const;

    const RowDescriptor& _row;
    const JsonSerializer& _serializer;
    const IComparerProvider* _comparers;
};

} // namespace Brindle::TabularData
