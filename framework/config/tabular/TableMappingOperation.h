#pragma once

// Maps one table to the list that it fills. Rows and elements with the same id belong together.

#include "framework/config/tabular/RowUuids.h"
#include "framework/config/tabular/TableElements.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <unordered_set>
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

/// What a mapping may do to the list.
struct UpdateOptions {
    bool Remove = true;
    bool Add = true;
    /// Brings the elements into the order of the rows.
    bool Reorder = false;
    /// Every cell that is there counts as a change.
    bool ForceSet = false;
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

class TableMappingOperation {
public:
    /// Rows that are mapped between two frames, unless it is said otherwise.
    static constexpr int DefaultAsyncBatch = 500;

    TableMappingOperation(const TableDescriptor& table, const ObjectView& config, const JsonSerializer& serializer,
                          ITableMappingDelegate* delegate = nullptr, const IComparerProvider* comparers = nullptr,
                          ITableTraceDelegate* trace = nullptr);
    ~TableMappingOperation() { GiveBack(); }
    TableMappingOperation(const TableMappingOperation&) = delete;

    /// Maps all rows at once. True when anything changed.
    bool UpdateConfig(const JsonToken& rows, TableUpdateMode mode, bool forceSet = false);
    bool UpdateConfig(const JsonToken& rows, const UpdateOptions& options);

    // `UpdateConfig` in steps. The list is empty meanwhile; whatever ends it early gives the elements back.
    void Begin(const JsonToken& rows, TableUpdateMode mode, bool forceSet);
    void Begin(const JsonToken& rows, const UpdateOptions& options) { Prepare(rows, options, false); }
    /// False once all is done, which is a step of its own after a last full batch. A batch below 1 has no end.
    bool Step(int batch);
    bool HasChanged() const { return _hasChanged; }

    /// Writes the list into the rows. True when they changed.
    bool UpdateJson(JsonToken& rows, const WriteOptions& options, IUuidUpdater* uuidUpdater = nullptr);

private:
    using Ids = std::vector<std::string>;

    /// Compares ids as the table's comparer does.
    struct SameId {
        const IRowIdComparer* Comparer;
        size_t operator()(const std::string& id) const { return Comparer->GetHashCode(Plain(id)); }
        bool operator()(const std::string& a, const std::string& b) const {
            return Comparer->Equals(Plain(a), Plain(b));
        }
    };

    bool Run();
    void Prepare(const JsonToken& rows, const UpdateOptions& options, bool isByPlace);
    void GiveBack();
    void Index(const JsonToken& rows);
    void IndexElements();
    void IndexRows();
    /// The same text for all ids that are equal.
    std::string Known(std::string id);
    void CheckDuplicates(const Ids& ids, const char* what);
    void MapRow(size_t place);
    void KeepElementsOf(size_t place);
    bool UpdateRow(const std::shared_ptr<void>& element, const JsonToken& row, const std::string& id);
    void AddFrom(size_t place);
    void Append(TableElement element);
    void Finish();
    void OnError(const std::string& message);
    ObjectView View(const std::shared_ptr<void>& element) const { return {element.get(), _table.List->Element}; }

    const TableDescriptor& _table;
    ObjectView _config;
    const JsonSerializer& _serializer;
    ITableMappingDelegate* _delegate;
    RowMapping _mapping;
    const IRowIdComparer* _idComparer;
    std::unordered_set<std::string, SameId, SameId> _knownIds;

    const JsonToken* _rows = nullptr;
    UpdateOptions _options;
    bool _isByPlace = false;
    bool _hasChanged = false;
    size_t _next = 0;

    std::unique_ptr<TableElements> _elements;
    /// The list as it was, when it is built anew.
    std::vector<TableElement> _former;
    bool _isRebuilt = false;
    Ids _elementIds;
    Ids _rowIds;
    Ids _parentIds;
    /// Rows with an id that can't be read. Their elements stay as they are.
    std::unordered_set<size_t> _unread;
    std::unordered_map<std::string, std::vector<size_t>> _elementPlaces;
};

/// Reports each id that several rows have.
void CheckDuplicateIds(const std::vector<std::string>& ids, const char* what, const std::string& field,
                       const std::function<void(const std::string& message)>& report);

/// Without a delegate the error is raised.
ColumnError ReportTo(ITableMappingDelegate* delegate, const TableDescriptor& table, const JsonToken& row,
                     const std::string& id);
void TraceWith(ITableTraceDelegate* trace, const TableDescriptor& table, RowMapping& mapping);

/// Writes rows anew. Each keeps its number. The table changes when all is written.
class RowsWriter {
public:
    using Ids = std::vector<std::string>;

    RowsWriter(JsonToken& rows, const Ids& rowIds, const Ids& elementIds, const WriteOptions& options);

    /// The next row of that id as it was, or a new one; none where none may be added. Good until the next one.
    JsonToken* Next(const std::string& id);
    /// A table without rows gets one with its columns. True when anything changed.
    bool Finish(const TableDescriptor& table, const std::vector<std::string>& columns, IUuidUpdater* uuidUpdater);

private:
    JsonToken& _rows;
    const std::unique_ptr<JsonToken> _written;
    const WriteOptions _options;
    const bool _isReordered;
    /// Where rows of an id wait: in the old table when they are reordered. The next is the last.
    std::unordered_map<std::string, std::vector<size_t>> _places;
    /// Those of the old table that nobody has written yet.
    std::vector<bool> _isLeft;
};

} // namespace Brindle::TabularData
