#pragma once

// What all tables have in common when they are mapped: those that fill a list, and those that fill an object's members.

#include "framework/config/tabular/RowMapping.h"
#include "framework/config/tabular/RowUuids.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace Brindle::TabularData {

enum class TableUpdateMode {
    /// Changes and adds elements.
    Apply,
    /// Elements without a row go.
    ApplyRemove,
    /// Row by row, whatever the ids.
    Replace,
    Skip
};

/// Follows a mapping. Without a delegate the first error is a `TableMappingException`. Ids are JSON.
class ITableMappingDelegate {
public:
    virtual ~ITableMappingDelegate() = default;

    virtual TableUpdateMode GetTableUpdateMode(const TableDescriptor&) { return TableUpdateMode::Apply; }
    virtual void OnError(const TableDescriptor&, const std::string&) {}
    virtual void OnException(const TableDescriptor&, const JsonToken& /*row*/, const std::string& /*id*/,
                             const ColumnDescriptor&, const std::exception_ptr&) {}
    /// An object for a row that has no element yet; none for a new one.
    virtual std::shared_ptr<void> LoadElement(const TableDescriptor&, const std::string& /*id*/) { return nullptr; }
    // The element of a table of members is a `GlobalEntry`.
    virtual void OnElementUpdated(const TableDescriptor&, void*) {}
    virtual void OnElementAdded(const TableDescriptor&, void*) {}
    virtual void OnElementRemoved(const TableDescriptor&, void*) {}
    virtual void OnTableUpdated(const TableDescriptor&) {}
};

/// Hears how long each cell took.
class ITableTraceDelegate {
public:
    virtual ~ITableTraceDelegate() = default;
    virtual void OnJsonToValue(const TableDescriptor&, const ColumnDescriptor&, const JsonToken& /*row*/,
                               double /*milliseconds*/) {}
    virtual void OnValueToJson(const TableDescriptor&, const ColumnDescriptor&, const JsonToken& /*row*/,
                               double /*milliseconds*/) {}
};

/// What writing may do to the rows.
struct WriteOptions {
    /// What is no column goes.
    bool RemoveColumns = true;
    /// Rows without an element go.
    bool RemoveRows = true;
    bool AddRows = true;
    /// Brings the rows into the order of the elements.
    bool Reorder = false;

    /// `replace` leaves nothing else in the table.
    static WriteOptions All(bool replace) { return {replace, replace, true, true}; }
};

class TableOperation {
public:
    /// Rows that are mapped between two frames, unless it is said otherwise.
    static constexpr int DefaultAsyncBatch = 500;

    virtual ~TableOperation() = default;
    TableOperation(const TableOperation&) = delete;

    /// Maps all rows at once. True when anything changed.
    bool UpdateConfig(const JsonToken& rows, TableUpdateMode mode, bool forceSet = false);

    // `UpdateConfig` in steps. The lists are empty meanwhile; whatever ends it early gives their elements back.
    virtual void Begin(const JsonToken& rows, TableUpdateMode mode, bool forceSet) = 0;
    /// False once all is done, which is a step of its own after a last full batch. A batch below 1 has no end.
    bool Step(int batch);
    bool HasChanged() const { return _hasChanged; }

    /// Writes the configuration into the rows. True when they changed.
    virtual bool UpdateJson(JsonToken& rows, const WriteOptions& options) = 0;

protected:
    TableOperation(const TableDescriptor& table, const ObjectView& config, const JsonSerializer& serializer,
                   ITableMappingDelegate* delegate, const IComparerProvider* comparers, ITableTraceDelegate* trace);

    /// Does all that is left at once.
    bool Run();
    /// Each mapping begins with it.
    void Restart(const JsonToken& rows);
    virtual void MapRow(size_t place) = 0;
    virtual void Finish() = 0;
    /// Puts what was taken out of the configuration back.
    virtual void GiveBack() = 0;

    void OnError(const std::string& message) const;
    /// Without a delegate the error is raised.
    ColumnError ReportTo(const JsonToken& row, const std::string& id) const;
    /// Reports each id that several rows of one parent have.
    void CheckDuplicateIds(const std::vector<std::string>& ids, const char* what, const std::string& field,
                           const std::vector<std::string>& parentIds = {}) const;

    const TableDescriptor& _table;
    const ObjectView _config;
    const JsonSerializer& _serializer;
    ITableMappingDelegate* const _delegate;
    const IComparerProvider* const _comparers;
    RowMapping _mapping;

    const JsonToken* _rows = nullptr;
    bool _hasChanged = false;

private:
    size_t _next = 0;
};

/// Writes rows anew. Each keeps its number. The table changes when all is written.
class RowsWriter {
public:
    using Ids = std::vector<std::string>;

    /// `columns` are those of the rows, without the parent's id.
    RowsWriter(JsonToken& rows, const Ids& rowIds, const Ids& elementIds, const TableDescriptor& table,
               std::vector<std::string> columns, const WriteOptions& options);

    /// The next row of that id as it was, or a new one; none where none may be added. Good until the next one.
    JsonToken* Next(const std::string& id, const std::string& parentId);
    /// A table without rows gets one with its columns. True when anything changed.
    bool Finish();

private:
    JsonToken* Find(const std::string& id, const JsonToken& parentId);

    JsonToken& _rows;
    const std::unique_ptr<JsonToken> _written;
    const bool _hasParent;
    std::vector<std::string> _columns;
    const WriteOptions _options;
    const bool _isReordered;
    /// Where rows of an id wait: in the old table when they are reordered.
    std::unordered_map<std::string, std::vector<size_t>> _places;
    /// Those of the old table that belong to no element.
    std::vector<bool> _isLeft;
};

/// Whether two lists have their ids in another order. One without any has none.
bool IsOrderDifferent(const std::vector<std::string>& a, const std::vector<std::string>& b);

/// An id as people write it.
std::string Plain(const std::string& id);

} // namespace Brindle::TabularData
