/*
 * Brings JSON rows into the elements of one table, and in UpdateJson writes the elements back into
 * rows. Index takes the elements out of the configuration and notes ids and places; MapRow then
 * fills, moves or adds what one row means, and Finish deals with elements that have no row and
 * gives the list back. In a rebuild the old list waits in _former while MapRow appends to a new
 * one in row order. The noted places are positions in the list as Index found it, so nothing may
 * be taken out before Finish.
 */
#include "framework/config/tabular/TableMappingOperation.h"

#include "framework/core/utils/Format.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace Brindle::TabularData {

TableMappingOperation::TableMappingOperation(const TableDescriptor& table, const ObjectView& config,
                                             const JsonSerializer& serializer, ITableMappingDelegate* delegate,
                                             const IComparerProvider* comparers, ITableTraceDelegate* trace)
    : TableOperation(table, config, serializer, delegate, comparers, trace),
      _knownIds(comparers ? comparers->GetRowIdComparer(table.Row) : nullptr) {}

bool TableMappingOperation::UpdateConfig(const JsonToken& rows, const UpdateOptions& options) {
    Prepare(rows, options, false);
    return Run();
}

// Only prepares; the rows are still to be run. Replace goes by place, so row 0 fills element 0
// whatever their ids, and turns ForceSet on.
void TableMappingOperation::Begin(const JsonToken& rows, TableUpdateMode mode, bool forceSet) {
    const bool isByPlace = mode == TableUpdateMode::Replace;
    // Without ids nothing tells which element a row means.
    const bool isRemoving = mode == TableUpdateMode::ApplyRemove || !_table.Row.Id();
    Prepare(rows, {.Remove = isRemoving, .Reorder = true, .ForceSet = forceSet || isByPlace}, isByPlace);
}

void TableMappingOperation::Prepare(const JsonToken& rows, const UpdateOptions& options, bool isByPlace) {
    _options = options;
    _isByPlace = isByPlace;
    Index(rows);

    _isRebuilt = isByPlace || (options.Reorder && IsOrderDifferent(_elementIds, _rowIds));
    if (!_isRebuilt)
        return;
    _hasChanged = !isByPlace || _elementIds.size() < rows.size();
    // Items is empty from here on. If the mapping is cut short, GiveBack returns what is still
    // only in _former.
    _former = std::exchange(_elements->Items, {});
}

void TableMappingOperation::Index(const JsonToken& rows) {
    Restart(rows);
    _elements = std::make_unique<TableElements>(_table, _config, _serializer);
    try {
        IndexElements();
        IndexRows();
    } catch (...) {
        // The elements are out of the configuration by now, so a failure while indexing must put
        // them back before it reaches the caller.
        GiveBack();
        throw;
    }
}

/// What a mapping that ends early hasn't come to follows behind the rest.
void TableMappingOperation::GiveBack() {
    if (!_elements)
        return;
    // Compared by address, since MapRow appends copies of the entries and _former still has the
    // same elements. If _former is A, B, C and only C was reached, the list becomes C, A, B.
    std::unordered_set<const void*> present;
    for (const TableElement& element : _elements->Items)
        present.insert(element.Value.get());
    for (TableElement& element : std::exchange(_former, {}))
        if (!present.contains(element.Value.get()))
            _elements->Items.push_back(std::move(element));
    _elements.reset();
}

void TableMappingOperation::IndexElements() {
    _elementIds.clear();
    _elementPlaces.clear();
    // Elements are indexed before rows, so their spelling wins: with a comparer that ignores case,
    // an element Sword makes a row's sword read as Sword. Plain string comparison is enough
    // afterwards.
    _knownIds.Clear();
    Ids parentIds;
    for (const TableElement& element : _elements->Items) {
        // A null element gets an empty id, which keeps positions in _elementIds equal to those in
        // the list. Empty ids aren't entered in _elementPlaces, so no row finds it by id.
        _elementIds.push_back(element.Value ? _knownIds.Of(ReadId(_table.Row, View(element.Value), _serializer)) : "");
        parentIds.push_back(element.ParentId);
    }
    _isMeant.assign(_elementIds.size(), false);
    for (size_t i = 0; i < _elementIds.size(); ++i)
        if (!_elementIds[i].empty())
            _elementPlaces[_elementIds[i]].push_back(i);
    CheckDuplicates(_elementIds, parentIds, "config elements");
}

void TableMappingOperation::IndexRows() {
    // Filled up front, so a row that is skipped or fails still has an entry at its own index.
    _rowIds.assign(_rows->size(), "");
    _parentIds.assign(_rows->size(), "");
    _unread.clear();
    _named.clear();
    ParentIds parents(_table, _serializer, _comparers, _elements->Owners());
    for (size_t i = 0; i < _rows->size(); ++i) {
        const JsonToken& row = (*_rows)[i];
        if (!row.is_object()) {
            OnError(Format("json tabular data row {0} is not an object", i));
            continue;
        }
        // Must be called inside a catch block, as it takes the exception in flight. The mark makes
        // MapRow leave the row's element unfilled.
        const auto report = [&](const ColumnDescriptor& column) {
            _unread.insert(i);
            ReportTo(row, _rowIds[i])(column, std::current_exception());
        };
        try {
            _rowIds[i] = _knownIds.Of(_mapping.IdOf(row, _table.List->Element));
        } catch (...) {
            if (!_isByPlace) // there it is a cell like the others
                report(*_table.Row.Id());
        }
        try {
            _parentIds[i] = parents.Of(row);
        } catch (...) {
            report(ParentIds::Descriptor());
        }
        _named.emplace(_parentIds[i], _rowIds[i]);
        // The last row may lack an id without a message: of 4 rows, only 0 to 2 are reported. An
        // id that failed to read was reported already.
        if (!_isByPlace && !_unread.contains(i) && _table.Row.Id() && _rowIds[i].empty() && i + 1 < _rows->size())
            OnError(Format("json tabular data row {0} with invalid id value '{1}' in field '{2}'", i, "",
                           _table.Row.Id()->Path.back()));
    }
    CheckDuplicates(_rowIds, _parentIds, "json tabular data");
}

void TableMappingOperation::CheckDuplicates(const Ids& ids, const Ids& parentIds, const char* what) const {
    if (_table.Row.Id() && !_isByPlace)
        CheckDuplicateIds(ids, what, _table.Row.Id()->Path.back(), parentIds);
}

// Gives positions of elements, none for a new row. Those with the row's id and parent come first,
// then those of the same id that no row names under their present parent. With sword under A and B
// and rows for A and C, the row for C takes the element from B.
std::vector<size_t> TableMappingOperation::MeantBy(size_t place) {
    if (_isByPlace)
        return place < _former.size() ? std::vector{place} : std::vector<size_t>();
    const auto known = _elementPlaces.find(_rowIds[place]);
    if (known == _elementPlaces.end())
        return {};
    std::vector<size_t> own, free;
    for (const size_t at : known->second) {
        const std::string& parentId = Present(at).ParentId;
        if (parentId == _parentIds[place])
            own.push_back(at);
        else if (!_named.contains({parentId, _rowIds[place]}))
            free.push_back(at);
    }
    if (!own.empty())
        return own;
    return free.empty() && _parentIds[place].empty() ? known->second : free;
}

void TableMappingOperation::MapRow(size_t place) {
    const JsonToken& row = (*_rows)[place];
    bool isLeft = !row.is_object() || _unread.contains(place);
    const std::vector<size_t> meant = MeantBy(place);
    const bool isNew = meant.empty() || !Present(meant.front()).Value;
    if (isNew && (isLeft || !_options.Add || IsEmptyRow(row)))
        return;
    const std::string parentId =
        _parentIds[place].empty() && !meant.empty() ? Present(meant.front()).ParentId : _parentIds[place];
    // Provide may make the parent, so it isn't called for a row that is left out anyway. Where it
    // fails, a known element is still marked below, just not filled.
    if (!isLeft && !_elements->Provide(parentId)) {
        OnError(Format("json tabular data row {0} with unknown parent '{1}'", place, Plain(parentId)));
        isLeft = true;
    }
    if (isNew) {
        if (!isLeft)
            AddFrom(place, parentId);
        return;
    }
    // Rows that are left out mark their elements too, because Finish takes an unmarked element for
    // one without a row.
    for (const size_t at : meant)
        _isMeant[at] = true;
    for (const size_t at : meant) {
        TableElement& element = Present(at);
        const bool isFilled = !isLeft && Fill(element.Value, place);
        // The exchange sets the new parent and gives the old one, so a move from B to A counts as
        // a change even if no cell differs. It must come before Append, which takes a copy.
        if (!isLeft && !_parentIds[place].empty() && std::exchange(element.ParentId, parentId) != parentId)
            _hasChanged = true;
        if (_isRebuilt)
            Append(element);
        if (isFilled)
            return TellUpdated(element.Value);
    }
}

void TableMappingOperation::AddFrom(size_t place, const std::string& parentId) {
    std::shared_ptr<void> made = _delegate ? _delegate->LoadElement(_table, _rowIds[place]) : nullptr;
    if (!made)
        made = _table.List->Element.Make();
    // Filled before Append, which may read the id from the element.
    const bool isFilled = Fill(made, place);
    Append({made, parentId});
    _hasChanged = true;
    if (isFilled)
        TellUpdated(made);
    if (_delegate)
        _delegate->OnElementAdded(_table, made.get());
}

// An empty row changes nothing, even with ForceSet. The flag is only ever raised here, so one
// changed row marks the whole run.
bool TableMappingOperation::Fill(const std::shared_ptr<void>& element, size_t place) {
    const JsonToken& row = (*_rows)[place];
    const bool isFilled =
        !IsEmptyRow(row) && _mapping.UpdateConfig(row, View(element), _options.ForceSet, ReportTo(row, _rowIds[place]));
    _hasChanged |= isFilled;
    return isFilled;
}

void TableMappingOperation::TellUpdated(const std::shared_ptr<void>& element) const {
    View(element).CallUpdated();
    if (_delegate)
        _delegate->OnElementUpdated(_table, element.get());
}

void TableMappingOperation::Append(TableElement element) {
    if (_table.List->Identify)
        Identify(_table, element.Value, ReadId(_table.Row, View(element.Value), _serializer));
    _elements->Items.push_back(std::move(element));
}

void TableMappingOperation::Finish() {
    if (!_isByPlace && (_options.Remove || _isRebuilt)) {
        std::vector<TableElement> kept, gone;
        auto& list = _isRebuilt ? _former : _elements->Items;
        for (size_t i = 0; i < list.size(); ++i) {
            // Without a rebuild, elements added in this run stand behind the indexed ones and have
            // no mark. With 3 indexed and 2 added, positions 3 and 4 are kept unchecked.
            const bool isGone = i < _isMeant.size() && !_isMeant[i];
            (isGone ? gone : kept).push_back(list[i]);
        }
        if (!_isRebuilt)
            list = std::move(kept);
        // Only a rebuilt list gets here without Remove. Elements without a row then follow the
        // rest: A, B, C with rows C, A becomes C, A, B.
        if (!_options.Remove) {
            std::ranges::move(gone, std::back_inserter(_elements->Items));
            gone.clear();
        }
        _hasChanged |= !gone.empty();
        for (const TableElement& element : gone)
            if (_delegate && element.Value)
                _delegate->OnElementRemoved(_table, element.Value.get());
    }
    // Must be empty before GiveBack, which would otherwise bring the removed elements back into
    // the list.
    _former.clear();
    GiveBack();
}

bool TableMappingOperation::UpdateJson(JsonToken& rows, const WriteOptions& options) {
    _isByPlace = false;
    Index(rows);
    // Held in a local, so the elements return to the configuration on every way out, also when
    // writing a row throws.
    const auto elements = std::move(_elements);
    std::vector<std::string> columns;
    for (const ColumnDescriptor& column : _table.Row.Columns())
        columns.push_back(column.Name);
    RowsWriter writer(rows, _rowIds, _elementIds, _table, std::move(columns), options);
    for (size_t i = 0; i < elements->Items.size(); ++i) {
        const TableElement& element = elements->Items[i];
        if (JsonToken* const row = element.Value ? writer.Next(_elementIds[i], element.ParentId) : nullptr)
            _mapping.UpdateJson(*row, View(element.Value), ReportTo(*row, _elementIds[i]));
    }
    return writer.Finish();
}

} // namespace Brindle::TabularData
