#pragma once

// Maps one table to the list that it fills. Rows and elements with the same id belong together.

#include "framework/config/tabular/TableElements.h"
#include "framework/config/tabular/TableOperation.h"

#include <memory>
#include <set>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

namespace Brindle::TabularData {

/// What a mapping may do to the list.
struct UpdateOptions {
    bool Remove = true;
    bool Add = true;
    /// Brings the elements into the order of the rows.
    bool Reorder = false;
    /// Every cell that is there counts as a change.
    bool ForceSet = false;
};

/// What a row makes of the elements that it means: those with its id, or the one in its place.
///
///     it is empty, or can't be read     they stay as they are
///     there is none                     a new one, unless the row is empty
///     it names no parent                they stay with theirs; a new one needs one
///     it names another parent           they move there, unless that has one of the id, or theirs has a row for it
///     its parent is unknown             that is made, where it needs no parent itself; else all stay as they are
class TableMappingOperation : public TableOperation {
public:
    TableMappingOperation(const TableDescriptor& table, const ObjectView& config, const JsonSerializer& serializer,
                          ITableMappingDelegate* delegate = nullptr, const IComparerProvider* comparers = nullptr,
                          ITableTraceDelegate* trace = nullptr);
    ~TableMappingOperation() override { GiveBack(); }

    using TableOperation::UpdateConfig;
    bool UpdateConfig(const JsonToken& rows, const UpdateOptions& options);

    void Begin(const JsonToken& rows, TableUpdateMode mode, bool forceSet) override;

    bool UpdateJson(JsonToken& rows, const WriteOptions& options) override;

private:
    using Ids = std::vector<std::string>;

    void Prepare(const JsonToken& rows, const UpdateOptions& options, bool isByPlace);
    /// Nothing has changed yet when it finds an error.
    void Index(const JsonToken& rows);
    void IndexElements();
    void IndexRows();
    void CheckDuplicates(const Ids& ids, const Ids& parentIds, const char* what) const;

    void MapRow(size_t place) override;
    /// Where the elements that a row means are among the present ones. Children of different parents may have the same
    /// id: one that another row names stays with its parent.
    std::vector<size_t> MeantBy(size_t place);
    TableElement& Present(size_t at) { return (_isRebuilt ? _former : _elements->Items)[at]; }
    void AddFrom(size_t place, const std::string& parentId);
    /// True when the row has changed the element.
    bool Fill(const std::shared_ptr<void>& element, size_t place);
    void TellUpdated(const std::shared_ptr<void>& element) const;
    void Append(TableElement element);
    void Finish() override;
    void GiveBack() override;
    ObjectView View(const std::shared_ptr<void>& element) const { return {element.get(), _table.List->Element}; }

    KnownIds _knownIds;

    UpdateOptions _options;
    bool _isByPlace = false;

    std::unique_ptr<TableElements> _elements;
    /// The list as it was, when it is built anew.
    std::vector<TableElement> _former;
    bool _isRebuilt = false;
    Ids _elementIds;
    Ids _rowIds;
    Ids _parentIds;
    /// Rows with an id that can't be read.
    std::unordered_set<size_t> _unread;
    std::unordered_map<std::string, std::vector<size_t>> _elementPlaces;
    /// Parents and ids of the rows.
    std::set<std::pair<std::string, std::string>> _named;
    /// Which elements have a row.
    std::vector<bool> _isMeant;
};

} // namespace Brindle::TabularData
