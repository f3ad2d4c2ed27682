#include "framework/config/tabular/TableOperation.h"

#include "framework/core/utils/Format.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <map>
#include <ranges>

namespace Brindle::TabularData {

TableOperation::TableOperation(const TableDescriptor& table, const ObjectView& config, const JsonSerializer& serializer,
                               ITableMappingDelegate* delegate, const IComparerProvider* comparers,
                               ITableTraceDelegate* trace)
    : _table(table), _config(config), _serializer(serializer), _delegate(delegate), _comparers(comparers),
      _mapping(table.Row, serializer, comparers) {
    if (!trace)
        return;
    _mapping.OnJsonToValue = [=, &table](const ColumnDescriptor& column, const JsonToken& row, double milliseconds) {
        trace->OnJsonToValue(table, column, row, milliseconds);
    };
    _mapping.OnValueToJson = [=, &table](const ColumnDescriptor& column, const JsonToken& row, double milliseconds) {
        trace->OnValueToJson(table, column, row, milliseconds);
    };
}

bool TableOperation::UpdateConfig(const JsonToken& rows, TableUpdateMode mode, bool forceSet) {
    Begin(rows, mode, forceSet);
    return Run();
}

bool TableOperation::Run() {
    Step(0);
    return _hasChanged;
}

void TableOperation::Restart(const JsonToken& rows) {
    GiveBack();
    _rows = &rows;
    _hasChanged = false;
    _next = 0;
}

bool TableOperation::Step(int batch) {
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

void TableOperation::OnError(const std::string& message) const {
    if (!_delegate)
        throw TableMappingException(message);
    _delegate->OnError(_table, message);
}

ColumnError TableOperation::ReportTo(const JsonToken& row, const std::string& id) const {
    return [this, &row, id](const ColumnDescriptor& column, const std::exception_ptr& error) {
        if (!_delegate)
            std::rethrow_exception(error);
        _delegate->OnException(_table, row, id, column, error);
    };
}

void TableOperation::CheckDuplicateIds(const std::vector<std::string>& ids, const char* what, const std::string& field,
                                       const std::vector<std::string>& parentIds) const {
    const auto keyOf = [&](size_t i) { return std::pair(parentIds.empty() ? "" : parentIds[i], ids[i]); };
    std::map<std::pair<std::string, std::string>, std::vector<size_t>> places;
    for (size_t i = 0; i < ids.size(); ++i)
        if (!ids[i].empty())
            places[keyOf(i)].push_back(i);
    for (size_t i = 0; i < ids.size(); ++i) {
        const auto found = places.find(keyOf(i));
        if (found == places.end() || found->second.size() < 2 || found->second.front() != i)
            continue;
        std::string rows;
        for (const size_t place : found->second)
            rows += (rows.empty() ? "" : ", ") + std::to_string(place);
        OnError(
            Format("{0} with duplicate id value '{1}' in field '{2}' for rows {3}", what, Plain(ids[i]), field, rows));
    }
}

bool IsOrderDifferent(const std::vector<std::string>& a, const std::vector<std::string>& b) {
    const auto known = std::views::filter([](const std::string& id) { return !id.empty(); });
    auto idsOfA = a | known, idsOfB = b | known;
    return !idsOfA.empty() && !idsOfB.empty() && !std::ranges::equal(idsOfA, idsOfB);
}

std::string Plain(const std::string& id) {
    if (id.empty())
        return id;
    const JsonToken token = JsonToken::parse(id);
    return token.is_string() ? token.get<std::string>() : id;
}

RowsWriter::RowsWriter(JsonToken& rows, const Ids& rowIds, const Ids& elementIds, const TableDescriptor& table,
                       std::vector<std::string> columns, const WriteOptions& options)
    : _rows(rows), _written(std::make_unique<JsonToken>(JsonToken::array())), _hasParent(table.Parent),
      _columns(std::move(columns)), _options(options),
      _isReordered(options.Reorder && IsOrderDifferent(rowIds, elementIds)), _isLeft(rows.size()) {
    if (_hasParent)
        _columns.insert(_columns.begin(), kParentId);
    std::unordered_map<std::string, size_t> elements;
    for (const std::string& id : elementIds)
        ++elements[id];
    for (size_t i = 0; i < rows.size(); ++i) {
        _isLeft[i] = rowIds[i].empty() || !elements.contains(rowIds[i]);
        if (!_isLeft[i]) {
            std::vector<size_t>& places = _places[rowIds[i]];
            if (places.size() == elements[rowIds[i]])
                continue; // a second row would bring the element's old values back
            places.push_back(_isReordered ? i : _written->size());
        }
        if (!_isReordered && (!_isLeft[i] || !options.RemoveRows))
            _written->push_back(rows[i]);
    }
}

JsonToken* RowsWriter::Find(const std::string& id, const JsonToken& parentId) {
    const auto places = _places.find(id);
    if (places == _places.end() || places->second.empty())
        return _options.AddRows ? &_written->emplace_back(JsonToken::object()) : nullptr;
    std::vector<size_t>& waiting = places->second;
    const auto isOfParent = [&](size_t place) {
        const JsonToken& row = _isReordered ? _rows[place] : (*_written)[place];
        return row.contains(kParentId) && row[kParentId] == parentId;
    };
    const auto own = std::ranges::find_if(waiting, isOfParent);
    const auto next = own == waiting.end() ? waiting.begin() : own;
    const size_t place = *next;
    waiting.erase(next);
    return _isReordered ? &_written->emplace_back(_rows[place]) : &(*_written)[place];
}

JsonToken* RowsWriter::Next(const std::string& id, const std::string& parentId) {
    const JsonToken parent = _hasParent ? JsonToken::parse(parentId) : JsonToken();
    JsonToken* const row = Find(id, parent);
    if (!row)
        return nullptr;
    const auto isColumn = [this](const std::string& name) { return std::ranges::count(_columns, name) > 0; };
    for (auto cell = row->begin(); _options.RemoveColumns && cell != row->end();)
        cell = cell.key() == kRowUuid || isColumn(cell.key()) ? std::next(cell) : row->erase(cell);
    if (_hasParent)
        (*row)[kParentId] = parent;
    return row;
}

bool RowsWriter::Finish() {
    for (size_t i = 0; _isReordered && !_options.RemoveRows && i < _rows.size(); ++i)
        if (_isLeft[i])
            _written->push_back(_rows[i]);
    if (_written->empty()) {
        JsonToken& row = _written->emplace_back(JsonToken::object());
        for (const std::string& column : _columns)
            row[column] = nullptr;
    }
    std::swap(_rows, *_written);
    return _rows != *_written;
}

} // namespace Brindle::TabularData
