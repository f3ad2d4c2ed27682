#include "framework/config/tabular/TableMappingOperation.h"

#include "framework/core/utils/Format.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace Brindle::TabularData {

TableMappingOperation::TableMappingOperation(const TableDescriptor& table, const ObjectView& config,
                                             const JsonSerializer& serializer, ITableMappingDelegate* delegate,
                                             const IComparerProvider* comparers)
    : _table(table), _config(config), _serializer(serializer), _delegate(delegate),
      _mapping(table.Row, serializer, ObjectView(table.List->Element), comparers),
      _idComparer(comparers ? comparers->GetRowIdComparer(table.Row) : nullptr),
      _knownIds(0, SameId{_idComparer}, SameId{_idComparer}) {}

bool TableMappingOperation::UpdateConfig(const JsonToken& rows, TableUpdateMode mode, bool forceSet) {
    Begin(rows, mode, forceSet);
    return Run();
}

bool TableMappingOperation::UpdateConfig(const JsonToken& rows, const UpdateOptions& options) {
    Begin(rows, options, false);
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
    Begin(rows, {.Remove = isRemoving, .Reorder = true, .ForceSet = forceSet || isByPlace}, isByPlace);
}

void TableMappingOperation::Begin(const JsonToken& rows, const UpdateOptions& options, bool isByPlace) {
    _options = options;
    _isByPlace = isByPlace;
    _hasChanged = false;
    _next = 0;
    Index(rows);

    const auto known = [](const Ids& ids) {
        Ids present;
        std::ranges::copy_if(ids, std::back_inserter(present), [](const std::string& id) { return !id.empty(); });
        return present;
    };
    const Ids elementIds = known(_elementIds), rowIds = known(_rowIds);
    _isRebuilt = isByPlace || (options.Reorder && !elementIds.empty() && !rowIds.empty() && elementIds != rowIds);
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
    if (!_isByPlace)
        CheckDuplicates(_elementIds, "config elements");
}

void TableMappingOperation::IndexRows() {
    _rowIds.clear();
    _parentIds.clear();
    _unread.clear();
    ParentIds parents(_table, _serializer);
    for (size_t i = 0; i < _rows->size(); ++i) {
        const JsonToken& row = (*_rows)[i];
        if (!row.is_object())
            OnError(Format("json tabular data row {0} is not an object", i));
        std::string id, parentId;
        try {
            id = Known(_mapping.IdOf(row));
            parentId = row.is_object() ? parents.Of(row) : "";
        } catch (...) {
            if (!_delegate || !_table.Row.Id())
                throw;
            _delegate->OnException(_table, row, "", *_table.Row.Id(), std::current_exception());
            _unread.insert(i);
        }
        _rowIds.push_back(id);
        _parentIds.push_back(parentId);
        if (_isByPlace || _unread.contains(i))
            continue;
        if (row.is_object() && _table.Row.Id() && _rowIds.back().empty() && i + 1 < _rows->size())
            OnError(Format("json tabular data row {0} with invalid id value '{1}' in field '{2}'", i, "",
                           _table.Row.Id()->Path.back()));
    }
    if (!_isByPlace)
        CheckDuplicates(_rowIds, "json tabular data");
}

std::string TableMappingOperation::Known(std::string id) {
    return _idComparer && !id.empty() ? *_knownIds.insert(std::move(id)).first : id;
}

void TableMappingOperation::CheckDuplicates(const Ids& ids, const char* what) {
    if (_table.Row.Id())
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
    if (!row.is_object() || _unread.contains(place))
        return;
    const std::string& id = _rowIds[place];
    const std::string& parentId = _parentIds[place];
    const auto known = _isByPlace || id.empty() ? _elementPlaces.end() : _elementPlaces.find(id);
    const bool isNew = !_isByPlace && known == _elementPlaces.end();
    if (!IsEmptyRow(row) && (!isNew || _options.Add) && !_elements->Provide(parentId)) {
        OnError(Format("json tabular data row {0} with unknown parent '{1}'", place, Plain(parentId)));
        return;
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

bool TableMappingOperation::UpdateRow(const std::shared_ptr<void>& element, const JsonToken& row,
                                      const std::string& id) {
    if (IsEmptyRow(row))
        return false;
    ColumnError onError;
    if (_delegate)
        onError = [&](const ColumnDescriptor& column, const std::exception_ptr& error) {
            _delegate->OnException(_table, row, id, column, error);
        };
    if (!_mapping.UpdateConfig(row, View(element), _options.ForceSet, onError))
        return false;
    _hasChanged = true;
    for (const auto updated : _table.Updated)
        updated(element.get());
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
    if (!_isByPlace) {
        const std::unordered_set<std::string> inTable(_rowIds.begin(), _rowIds.end());
        const auto isGone = [&](size_t place) {
            return _elementIds[place].empty() || !inTable.contains(_elementIds[place]);
        };
        for (size_t i = _elementIds.size(); _options.Remove && i-- > 0;) {
            if (!isGone(i))
                continue;
            const TableElement element = (_isRebuilt ? _former : _elements->Items)[i];
            if (!_isRebuilt)
                _elements->Items.erase(_elements->Items.begin() + static_cast<std::ptrdiff_t>(i));
            _hasChanged = true;
            if (_delegate)
                _delegate->OnElementRemoved(_table, element.Value.get());
        }
        for (size_t i = 0; _isRebuilt && !_options.Remove && i < _former.size(); ++i)
            if (isGone(i))
                _elements->Items.push_back(_former[i]);
    }
    _former.clear();
    GiveBack();
}

void TableMappingOperation::OnError(const std::string& message) {
    if (!_delegate)
        throw TableMappingException(message);
    _delegate->OnError(_table, message);
}

bool TableMappingOperation::UpdateJson(JsonToken& rows, bool replace, IUuidUpdater* uuidUpdater) {
    Index(rows);
    const auto elements = std::move(_elements);
    RowsWriter writer(rows, _rowIds, replace);
    for (size_t i = 0; i < elements->Items.size(); ++i) {
        const TableElement& element = elements->Items[i];
        if (!element.Value)
            continue;
        JsonToken& row = writer.Add(_elementIds[i]);
        if (_table.Parent)
            row[ParentIds::Column] = JsonToken::parse(element.ParentId);
        ColumnError onError;
        if (_delegate)
            onError = [&](const ColumnDescriptor& column, const std::exception_ptr& error) {
                _delegate->OnException(_table, row, _elementIds[i], column, error);
            };
        _mapping.UpdateJson(row, View(element.Value), replace, onError);
    }
    std::vector<std::string> columns;
    for (const ColumnDescriptor& column : _table.Row.Columns())
        columns.push_back(column.Name);
    return writer.Finish(columns, uuidUpdater);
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

RowsWriter::RowsWriter(JsonToken& rows, const std::vector<std::string>& ids, bool replace)
    : _rows(rows), _before(std::make_unique<JsonToken>(std::exchange(rows, JsonToken::array()))), _isReplaced(replace),
      _isUsed(_before->size()) {
    for (size_t i = ids.size(); i-- > 0;)
        if (!ids[i].empty())
            _places[ids[i]].push_back(i);
}

RowsWriter::~RowsWriter() {
    if (!_isFinished)
        _rows = std::move(*_before);
}

JsonToken& RowsWriter::Add(const std::string& id) {
    JsonToken& row = _rows.emplace_back(JsonToken::object());
    _from.push_back(std::string::npos);
    const auto places = _places.find(id);
    if (places == _places.end() || places->second.empty())
        return row;
    const size_t place = places->second.back();
    places->second.pop_back();
    _isUsed[place] = true;
    _from.back() = place;
    return row = (*_before)[place];
}

bool RowsWriter::Finish(const std::vector<std::string>& columns, IUuidUpdater* uuidUpdater) {
    _isFinished = true;
    const bool isInOrder =
        _places.empty() || (std::ranges::is_sorted(_from) && std::ranges::count(_from, std::string::npos) == 0);
    if (!_isReplaced && isInOrder) {
        const JsonToken written = std::exchange(_rows, *_before);
        for (size_t i = 0; i < written.size(); ++i)
            if (_from[i] == std::string::npos)
                _rows.push_back(written[i]);
            else
                _rows[_from[i]] = written[i];
    }
    for (size_t i = 0; !_isReplaced && !isInOrder && i < _before->size(); ++i)
        if (!_isUsed[i])
            _rows.push_back((*_before)[i]);
    if (_rows.empty()) {
        JsonToken& row = _rows.emplace_back(JsonToken::object());
        for (const std::string& column : columns)
            row[column] = nullptr;
    }
    if (uuidUpdater)
        uuidUpdater->Update(JsonObjectWithUuid::RowsOf(_rows), {});
    return _rows != *_before;
}

} // namespace Brindle::TabularData
