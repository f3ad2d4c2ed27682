#pragma once

// Maps one table to the list or object that it fills. Rows and elements with the same id belong together.

#include "framework/config/tabular/RowMapping.h"
#include "framework/config/tabular/RowUuids.h"

#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

namespace Brindle::TabularData {

enum class TableUpdateMode {
    /// Changes and adds elements.
    Apply,
    /// Those without a row go.
    ApplyRemove,
    /// Row by row, whatever the ids.
    Replace,
    Skip
};

/// Follows a mapping. Without one the first error is a `TableMappingException`.
class ITableMappingDelegate {
public:
    virtual ~ITableMappingDelegate() = default;

    virtual TableUpdateMode GetTableUpdateMode(const TableDescriptor&) { return TableUpdateMode::Apply; }
    virtual void OnError(const TableDescriptor&, const std::string&) {}
    virtual void OnException(const TableDescriptor&, const ColumnDescriptor&, const std::exception_ptr&) {}
    /// An object for a row that has no element yet; none for a new one. The id is JSON.
    virtual std::shared_ptr<void> LoadElement(const TableDescriptor&, const std::string&) { return nullptr; }
    virtual void OnElementUpdated(const TableDescriptor&, void*) {}
    virtual void OnElementAdded(const TableDescriptor&, void*) {}
    virtual void OnElementRemoved(const TableDescriptor&, void*) {}
    virtual void OnTableUpdated(const TableDescriptor&) {}
};

struct TableElement {
    std::shared_ptr<void> Value;
    /// As JSON; empty in a table without a parent.
    std::string ParentId;
};

/// The elements of a table, taken out of the configuration for as long as this lives.
class TableElements {
public:
    TableElements(const TableDescriptor& table, const ObjectView& config, const JsonSerializer& serializer);
    ~TableElements();
    TableElements(const TableElements&) = delete;

    std::vector<TableElement> Items;
    bool HasOwner(const std::string& parentId) const { return _owners.contains(parentId); }
    /// Adds a parent with that id. False where it would need a parent of its own.
    bool MakeOwner(const std::string& parentId, const JsonSerializer& serializer);
    /// Adds an element that has only its id. None where it would need a parent.
    std::optional<ObjectView> AddNew(const std::string& id, const JsonSerializer& serializer);

private:
    void TakeFrom(const ObjectView& owner, const std::string& id);

    const TableDescriptor& _table;
    std::unique_ptr<TableElements> _parents;
    std::unordered_map<std::string, void*> _owners;
};

class TableMappingOperation {
public:
    /// Rows that are mapped between two frames, unless it is said otherwise.
    static constexpr int DefaultAsyncBatch = 500;

    TableMappingOperation(const TableDescriptor& table, const ObjectView& config, const JsonSerializer& serializer,
                          ITableMappingDelegate* delegate = nullptr);

    /// Maps all rows at once. True when anything changed.
    bool UpdateConfig(const JsonToken& rows, TableUpdateMode mode, bool forceSet = false);

    // The same in steps. The list is empty meanwhile.
    void Begin(const JsonToken& rows, TableUpdateMode mode, bool forceSet);
    /// False once all is done, which is a step of its own after a last full batch. A batch below 1 has no end.
    bool Step(int batch);
    bool HasChanged() const { return _hasChanged; }

    /// The list as rows, in its order. With `replace` nothing else stays in them.
    bool UpdateJson(JsonToken& rows, bool replace, IUuidUpdater* uuidUpdater = nullptr);

private:
    using Ids = std::vector<std::string>;

    void IndexElements();
    void IndexRows();
    void CheckDuplicates(const Ids& ids, const char* what);
    void MapRow(size_t place);
    bool UpdateRow(const std::shared_ptr<void>& element, const JsonToken& row);
    struct RowIds {
        std::string Own;
        std::string Parent;
    };
    void AddFrom(const JsonToken& row, const RowIds& ids);
    void Append(TableElement element, const std::string& id);
    void Finish();
    void OnError(const std::string& message);
    ObjectView View(const std::shared_ptr<void>& element) const { return {element.get(), _table.List->Element}; }

    const TableDescriptor& _table;
    ObjectView _config;
    const JsonSerializer& _serializer;
    ITableMappingDelegate* _delegate;
    RowMapping _mapping;

    const JsonToken* _rows = nullptr;
    TableUpdateMode _mode = TableUpdateMode::Apply;
    bool _forceSet = false;
    bool _hasChanged = false;
    size_t _next = 0;

    std::unique_ptr<TableElements> _elements;
    /// The list as it was, when it is built anew.
    std::vector<TableElement> _former;
    bool _isRebuilt = false;
    Ids _elementIds;
    Ids _rowIds;
    Ids _parentIds;
    std::unordered_map<std::string, std::vector<size_t>> _elementPlaces;
};

/// The same for a table of an object's members.
class GlobalsMappingOperation {
public:
    GlobalsMappingOperation(const TableDescriptor& table, const ObjectView& config, const JsonSerializer& serializer,
                            ITableMappingDelegate* delegate = nullptr)
        : _table(table), _config(config), _serializer(serializer), _delegate(delegate) {}

    bool UpdateConfig(const JsonToken& rows, TableUpdateMode mode, bool forceSet = false);
    bool UpdateJson(JsonToken& rows);

private:
    void OnError(const std::string& message);

    const TableDescriptor& _table;
    ObjectView _config;
    const JsonSerializer& _serializer;
    ITableMappingDelegate* _delegate;
};

} // namespace Brindle::TabularData
