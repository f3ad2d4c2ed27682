#include "framework/config/tabular/TableMappingOperation.h"

#include "framework/core/utils/Format.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <ranges>

namespace Brindle::TabularData {
namespace {

/// Whether two lists have their ids in another order. One without any has none.
bool IsOrderDifferent(const std::vector<std::string>& a, const std::vector<std::string>& b) {
    const auto known = std::views::filter([](const std::string& id) { return !id.empty(); });
    auto idsOfA = a | known, idsOfB = b | known;
    return !idsOfA.empty() && !idsOfB.empty() && !std::ranges::equal(idsOfA, idsOfB);
}

} // namespace

TableMappingOperation::TableMappingOperation(const TableDescriptor& table, const ObjectView& config,
                                             const JsonSerializer& serializer, ITableMappingDelegate* delegate,
                                             const IComparerProvider* comparers, ITableTraceDelegate* trace)
    : _table(table), _config(config), _serializer(serializer), _delegate(delegate),
      _mapping(table.Row, serializer, ObjectView(table.List->Element), comparers),
      _idComparer(comparers ? comparers->GetRowIdComparer(table.Row) : nullptr),
      _knownIds(0, SameId{_idComparer}, SameId{_idComparer}) {
    TraceWith(trace, table, _mapping);
}

bool TableMappingOperation::UpdateConfig(const JsonToken& rows, TableUpdateMode mode, bool forceSet) {
    Begin(rows, mode, forceSet);
    return Run();
}

bool TableMappingOperation::UpdateConfig(const JsonToken& rows, const UpdateOptions& options) {
    Begin(rows, options);
    return Run();
}

bool TableMappingOperation::Run() {
    while (Step(0)) {
    }
    return _hasChanged;
}

void TableMappingOperation::Begin(const JsonToken& rows, TableUpdateMode mode, bool forceSet) {
    const bool isByPlace = mode == TableUpdateMode::Replace;
    // Without ids nothing tells which element a row means.
    const bool isRemoving = mode == TableUpdateMode::ApplyRemove || !_table.Row.Id();
    Prepare(rows, {.Remove = isRemoving, .Reorder = true, .ForceSet = forceSet || isByPlace}, isByPlace);
}

void TableMappingOperation::Prepare(const JsonToken& rows, const UpdateOptions& options, bool isByPlace) {
    _options = options;
    _isByPlace = isByPlace;
    _hasChanged = false;
    _next = 0;
    Index(rows);

    _isRebuilt = isByPlace || (options.Reorder && IsOrderDifferent(_elementIds, _rowIds));
    if (!_isRebuilt)
        return;
    _hasChanged = !isByPlace || _elementIds.size() < rows.size();
    _former = std::exchange(_elements->Items, {});
}

/// Nothing has changed yet when it finds an error.
void TableMappingOperation::Index(const JsonToken& rows) {
    GiveBack();
    _rows = &rows;
    _elements = std::make_unique<TableElements>(_table, _config, _serializer);
    try {
        IndexElements();
        IndexRows();
    } catch (...) {
        GiveBack();
        throw;
    }
}

/// What a mapping that ends early hasn't come to follows behind the rest.
void TableMappingOperation::GiveBack() {
    if (!_elements)
        return;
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
    _knownIds.clear();
    for (const TableElement& element : _elements->Items)
        _elementIds.push_back(element.Value ? Known(ReadId(_table.Row, View(element.Value), _serializer)) : "");
    for (size_t i = 0; i < _elementIds.size(); ++i)
        if (!_elementIds[i].empty())
            _elementPlaces[_elementIds[i]].push_back(i);
    CheckDuplicates(_elementIds, "config elements");
}

void TableMappingOperation::IndexRows() {
    _rowIds.assign(_rows->size(), "");
    _parentIds.assign(_rows->size(), "");
    _unread.clear();
    ParentIds parents(_table, _serializer);
    for (size_t i = 0; i < _rows->size(); ++i) {
        const JsonToken& row = (*_rows)[i];
        if (!row.is_object()) {
            OnError(Format("json tabular data row {0} is not an object", i));
            continue;
        }
        const auto report = [&](const ColumnDescriptor& column) {
            _unread.insert(i);
            ReportTo(_delegate, _table, row, _rowIds[i])(column, std::current_exception());
        };
        try {
            _rowIds[i] = Known(_mapping.IdOf(row));
        } catch (...) {
            if (!_isByPlace) // there it is a cell like the others
                report(*_table.Row.Id());
        }
        try {
            _parentIds[i] = parents.Of(row);
        } catch (...) {
            report(ParentIds::Descriptor());
        }
        if (!_isByPlace && !_unread.contains(i) && _table.Row.Id() && _rowIds[i].empty() && i + 1 < _rows->size())
            OnError(Format("json tabular data row {0} with invalid id value '{1}' in field '{2}'", i, "",
                           _table.Row.Id()->Path.back()));
    }
    CheckDuplicates(_rowIds, "json tabular data");
}

std::string TableMappingOperation::Known(std::string id) {
    return _idComparer && !id.empty() ? *_knownIds.insert(std::move(id)).first : id;
}

void TableMappingOperation::CheckDuplicates(const Ids& ids, const char* what) {
    if (_table.Row.Id() && !_isByPlace)
        CheckDuplicateIds(ids, what, _table.Row.Id()->Path.back(),
                          [this](const std::string& message) { OnError(message); });
}

bool TableMappingOperation::Step(int batch) {
    try {
        while (_next < _rows->size()) {
            MapRow(_next++);
            if (batch > 0 && _next % static_cast<size_t>(batch) == 0)
                return true;
        }
        Finish();
        return false;
    } catch (...) {
        GiveBack();
        throw;
    }
}

void TableMappingOperation::MapRow(size_t place) {
    const JsonToken& row = (*_rows)[place];
    if (!row.is_object())
        return;
    if (_unread.contains(place))
        return KeepElementsOf(place);
    const std::string& id = _rowIds[place];
    std::string parentId = _parentIds[place];
    const auto known = _isByPlace || id.empty() ? _elementPlaces.end() : _elementPlaces.find(id);
    const bool isNew = !_isByPlace && known == _elementPlaces.end();
    if (_table.Parent && !row.contains(ParentIds::Column)) {
        if (_isByPlace && place < _former.size())
            parentId = _former[place].ParentId;
        else if (!_isByPlace && !isNew)
            parentId = (_isRebuilt ? _former : _elements->Items)[known->second.front()].ParentId;
    }
    if (!IsEmptyRow(row) && (!isNew || _options.Add) && !_elements->Provide(parentId)) {
        OnError(Format("json tabular data row {0} with unknown parent '{1}'", place, Plain(parentId)));
        return KeepElementsOf(place);
    }
    if (_isByPlace) {
        if (place < _former.size() && _former[place].Value) {
            UpdateRow(_former[place].Value, row, id);
            Append({_former[place].Value, parentId});
        } else {
            AddFrom(place);
        }
        return;
    }
    if (isNew) {
        if (_options.Add)
            AddFrom(place);
        return;
    }
    for (const size_t at : known->second) {
        const std::shared_ptr<void> element = (_isRebuilt ? _former : _elements->Items)[at].Value;
        const bool isUpdated = UpdateRow(element, row, id);
        if (_isRebuilt) {
            Append({element, parentId});
        } else if (std::string& owner = _elements->Items[at].ParentId; !IsEmptyRow(row) && owner != parentId) {
            owner = parentId;
            _hasChanged = true;
        }
        if (isUpdated)
            break;
    }
}

void TableMappingOperation::KeepElementsOf(size_t place) {
    if (_isByPlace && place < _former.size())
        _elements->Items.push_back(_former[place]);
    else if (const auto known = _elementPlaces.find(_rowIds[place]); _isRebuilt && known != _elementPlaces.end())
        for (const size_t at : known->second)
            _elements->Items.push_back(_former[at]);
}

bool TableMappingOperation::UpdateRow(const std::shared_ptr<void>& element, const JsonToken& row,
                                      const std::string& id) {
    if (IsEmptyRow(row))
        return false;
    if (!_mapping.UpdateConfig(row, View(element), _options.ForceSet, ReportTo(_delegate, _table, row, id)))
        return false;
    _hasChanged = true;
    View(element).CallUpdated();
    if (_delegate)
        _delegate->OnElementUpdated(_table, element.get());
    return true;
}

void TableMappingOperation::AddFrom(size_t place) {
    const JsonToken& row = (*_rows)[place];
    const std::string& id = _rowIds[place];
    if (IsEmptyRow(row))
        return;
    std::shared_ptr<void> made = _delegate ? _delegate->LoadElement(_table, id) : nullptr;
    if (!made)
        made = _table.List->Element.Make();
    UpdateRow(made, row, id);
    Append({made, _parentIds[place]});
    _hasChanged = true;
    if (_delegate)
        _delegate->OnElementAdded(_table, made.get());
}

void TableMappingOperation::Append(TableElement element) {
    if (_table.List->Identify)
        Identify(_table, element.Value, ReadId(_table.Row, View(element.Value), _serializer));
    _elements->Items.push_back(std::move(element));
}

void TableMappingOperation::Finish() {
    if (!_isByPlace && (_options.Remove || _isRebuilt)) {
        const std::unordered_set<std::string> inTable(_rowIds.begin(), _rowIds.end());
        std::vector<TableElement> kept, gone;
        auto& list = _isRebuilt ? _former : _elements->Items;
        for (size_t i = 0; i < list.size(); ++i) {
            const bool isNew = i >= _elementIds.size();
            const bool isGone = !isNew && (_elementIds[i].empty() || !inTable.contains(_elementIds[i]));
            (isGone ? gone : kept).push_back(list[i]);
        }
        if (!_isRebuilt)
            list = std::move(kept);
        if (!_options.Remove) {
            std::ranges::move(gone, std::back_inserter(_elements->Items));
            gone.clear();
        }
        _hasChanged |= !gone.empty();
        for (const TableElement& element : gone)
            if (_delegate && element.Value)
                _delegate->OnElementRemoved(_table, element.Value.get());
    }
    _former.clear();
    GiveBack();
}

void TableMappingOperation::OnError(const std::string& message) {
    if (!_delegate)
        throw TableMappingException(message);
    _delegate->OnError(_table, message);
}

bool TableMappingOperation::UpdateJson(JsonToken& rows, const WriteOptions& options, IUuidUpdater* uuidUpdater) {
    _isByPlace = false;
    Index(rows);
    const auto elements = std::move(_elements);
    RowsWriter writer(rows, _rowIds, _elementIds, options);
    for (size_t i = 0; i < elements->Items.size(); ++i) {
        const TableElement& element = elements->Items[i];
        JsonToken* const row = element.Value ? writer.Next(_elementIds[i]) : nullptr;
        if (!row)
            continue;
        if (_table.Parent)
            (*row)[ParentIds::Column] = JsonToken::parse(element.ParentId);
        _mapping.UpdateJson(*row, View(element.Value), options.RemoveColumns,
                            ReportTo(_delegate, _table, *row, _elementIds[i]));
    }
    std::vector<std::string> columns;
    for (const ColumnDescriptor& column : _table.Row.Columns())
        columns.push_back(column.Name);
    return writer.Finish(_table, columns, uuidUpdater);
}

ColumnError ReportTo(ITableMappingDelegate* delegate, const TableDescriptor& table, const JsonToken& row,
                     const std::string& id) {
    return [=, &table, &row](const ColumnDescriptor& column, const std::exception_ptr& error) {
        if (!delegate)
            std::rethrow_exception(error);
        delegate->OnException(table, row, id, column, error);
    };
}

void TraceWith(ITableTraceDelegate* trace, const TableDescriptor& table, RowMapping& mapping) {
    if (!trace)
        return;
    mapping.OnJsonToValue = [=, &table](const ColumnDescriptor& column, const JsonToken& row, double milliseconds) {
        trace->OnJsonToValue(table, column, row, milliseconds);
    };
    mapping.OnValueToJson = [=, &table](const ColumnDescriptor& column, const JsonToken& row, double milliseconds) {
        trace->OnValueToJson(table, column, row, milliseconds);
    };
}

void CheckDuplicateIds(const std::vector<std::string>& ids, const char* what, const std::string& field,
                       const std::function<void(const std::string& message)>& report) {
    std::unordered_map<std::string, std::vector<size_t>> places;
    for (size_t i = 0; i < ids.size(); ++i)
        if (!ids[i].empty())
            places[ids[i]].push_back(i);
    for (size_t i = 0; i < ids.size(); ++i) {
        const auto found = places.find(ids[i]);
        if (found == places.end() || found->second.size() < 2 || found->second.front() != i)
            continue;
        std::string rows;
        for (const size_t place : found->second)
            rows += (rows.empty() ? "" : ", ") + std::to_string(place);
        report(
            Format("{0} with duplicate id value '{1}' in field '{2}' for rows {3}", what, Plain(ids[i]), field, rows));
    }
}

RowsWriter::RowsWriter(JsonToken& rows, const Ids& rowIds, const Ids& elementIds, const WriteOptions& options)
    : _rows(rows), _written(std::make_unique<JsonToken>(JsonToken::array())), _options(options),
      _isReordered(options.Reorder && IsOrderDifferent(rowIds, elementIds)), _isLeft(rows.size(), true) {
    const std::unordered_set<std::string> known(elementIds.begin(), elementIds.end());
    for (size_t i = 0; i < rows.size(); ++i) {
        const bool hasElement = !rowIds[i].empty() && known.contains(rowIds[i]);
        if (hasElement)
            _places[rowIds[i]].push_back(_isReordered ? i : _written->size());
        if (!_isReordered && (hasElement || !options.RemoveRows))
            _written->push_back(rows[i]);
    }
    for (auto& [id, places] : _places)
        std::ranges::reverse(places);
}

JsonToken* RowsWriter::Next(const std::string& id) {
    const auto places = _places.find(id);
    if (places == _places.end() || places->second.empty())
        return _options.AddRows ? &_written->emplace_back(JsonToken::object()) : nullptr;
    const size_t place = places->second.back();
    places->second.pop_back();
    if (!_isReordered)
        return &(*_written)[place];
    _isLeft[place] = false;
    return &_written->emplace_back(_rows[place]);
}

bool RowsWriter::Finish(const TableDescriptor& table, const std::vector<std::string>& columns,
                        IUuidUpdater* uuidUpdater) {
    for (size_t i = 0; _isReordered && !_options.RemoveRows && i < _rows.size(); ++i)
        if (_isLeft[i])
            _written->push_back(_rows[i]);
    if (_written->empty()) {
        JsonToken& row = _written->emplace_back(JsonToken::object());
        if (table.Parent)
            row[ParentIds::Column] = nullptr;
        for (const std::string& column : columns)
            row[column] = nullptr;
    }
    if (uuidUpdater)
        uuidUpdater->Update(JsonObjectWithUuid::RowsOf(*_written), {});
    std::swap(_rows, *_written);
    return _rows != *_written;
}

} // namespace Brindle::TabularData
