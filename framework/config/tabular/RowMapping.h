#pragma once

#include "framework/config/tabular/Comparers.h"
#include "framework/config/tabular/RowUuids.h"
#include "framework/core/json/JsonSerializer.h"

#include <functional>
#include <memory>
#include <string>

namespace Brindle::TabularData {

using Json::JsonSerializer;

/// Hears of a cell that doesn't fit; the row goes on without it.
using ColumnError = std::function<void(const ColumnDescriptor& column, const std::exception_ptr& error)>;

/// Null where nothing is.
JsonToken ReadColumn(const ColumnDescriptor& column, const std::vector<Member>& members,
                     const JsonSerializer& serializer);
/// As JSON, so that "7" and 7 are the same for a number; empty for none.
std::string ReadId(const RowDescriptor& row, const ObjectView& object, const JsonSerializer& serializer);

/// Nothing stands in it but its number.
bool IsEmptyRow(const JsonToken& row);

/// Maps rows of one table to objects and back.
class RowMapping {
public:
    /// New objects like `sample` give the values of empty cells.
    RowMapping(const RowDescriptor& row, const JsonSerializer& serializer, const ObjectView& sample,
               const IComparerProvider* comparers = nullptr)
        : _row(row), _serializer(serializer), _comparers(comparers), _scratch(sample.New()), _defaults(sample.New()),
          _scratchMembers(_scratch.Members()), _defaultMembers(_defaults.Members()) {}

    /// Cells that are missing leave their member alone; one that can't be read, too. With `forceSet` every cell that is
    /// there counts as a change, without it only a different value.
    bool UpdateConfig(const JsonToken& row, const ObjectView& object, bool forceSet, const ColumnError& onError);
    /// Writes all columns, and drops what is no column with `removeColumns`.
    bool UpdateJson(JsonToken& row, const ObjectView& object, bool removeColumns,
                    const ColumnError& onError = {}) const;

    /// In the form of `ReadId`. Where the row has no cell for the id, it is that of a new object made from the row.
    std::string IdOf(const JsonToken& row);

private:
    bool Write(const ColumnDescriptor& column, const JsonToken& cell, const std::vector<Member>& members,
               bool forceSet);
    bool AreEqual(const ColumnDescriptor& column, const JsonToken& a, const JsonToken& b) const;

    const RowDescriptor& _row;
    const JsonSerializer& _serializer;
    const IComparerProvider* _comparers;
    /// Each cell is read here first, so that a damaged one spoils nothing.
    ObjectView _scratch;
    ObjectView _defaults;
    std::vector<Member> _scratchMembers;
    std::vector<Member> _defaultMembers;
};

} // namespace Brindle::TabularData
