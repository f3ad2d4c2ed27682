#include "framework/config/tabular/TableMappingOperation.h"

#include "framework/core/json/JsonExtensions.h"
#include "framework/core/utils/Format.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace Brindle::TabularData {
namespace {

constexpr const char* kParentId = "parent_id";
constexpr const char* kKey = "key";
constexpr const char* kValue = "value";

/// An id as people write it.
std::string Plain(const std::string& id) {
    if (id.empty())
        return id;
    const JsonToken token = JsonToken::parse(id);
    return token.is_string() ? token.get<std::string>() : id;
}

std::string UnknownParent(size_t row, const std::string& id) {
    return Format("json tabular data row {0} with unknown parent '{1}'", row, Plain(id));
}

/// Gives an element that is an asset its name.
void Identify(const TableDescriptor& table, const std::shared_ptr<void>& element, const std::string& id) {
    if (const std::string name = Plain(id); table.List->Identify && !name.empty())
        table.List->Identify(element.get(), name, table.AssetsFolder + "/" + name);
}

/// The id of a row's parent in the form that ids of elements have; empty for a table without a parent.
class ParentIds {
public:
    ParentIds(const TableDescriptor& table, const JsonSerializer& serializer) {
        if (table.Parent) {
            _column = table.Parent->Row.Id()->Name;
            _mapping.emplace(table.Parent->Row, serializer, ObjectView(table.Parent->List->Element));
        }
    }
    std::string Of(const JsonToken& row) {
        const auto cell = row.find(kParentId);
        return !_mapping || cell == row.end() ? "" : _mapping->IdOf(JsonToken{{_column, *cell}});
    }

private:
    std::string _column;
    std::optional<RowMapping> _mapping;
};

} // namespace

TableElements::TableElements(const TableDescriptor& table, const ObjectView& config, const JsonSerializer& serializer)
    : _table(table) {
    if (!table.Parent) {
        TakeFrom(config, "");
        return;
    }
    _parents = std::make_unique<TableElements>(*table.Parent, config, serializer);
    for (const TableElement& parent : _parents->Items) {
        const ObjectView view(parent.Value.get(), table.Parent->List->Element);
        TakeFrom(view, ReadId(table.Parent->Row, view, serializer));
    }
}

void TableElements::TakeFrom(const ObjectView& owner, const std::string& id) {
    const Member member = FindMember(owner.Members(), _table.Path, true);
    if (member.Address && _owners.try_emplace(id, member.Address).second)
        for (auto& object : _table.List->Take(member.Address))
            Items.push_back({std::move(object), id});
}

std::optional<ObjectView> TableElements::AddNew(const std::string& id, const JsonSerializer& serializer) {
    if (_parents || id.empty())
        return std::nullopt;
    const std::shared_ptr<void>& made = Items.emplace_back(_table.List->Element.Make(), "").Value;
    const ObjectView view(made.get(), _table.List->Element);
    const JsonToken row{{_table.Row.Id()->Name, JsonToken::parse(id)}};
    RowMapping(_table.Row, serializer, view).UpdateConfig(row, view, true, {});
    Identify(_table, made, id);
    return view;
}

bool TableElements::MakeOwner(const std::string& parentId, const JsonSerializer& serializer) {
    const auto parent = _parents ? _parents->AddNew(parentId, serializer) : std::nullopt;
    if (parent)
        TakeFrom(*parent, parentId);
    return parent.has_value();
}

TableElements::~TableElements() {
    std::unordered_map<std::string, Objects> lists;
    for (TableElement& item : Items)
        lists[item.ParentId].push_back(std::move(item.Value));
    for (const auto& [id, list] : _owners)
        _table.List->Put(list, std::move(lists[id]));
}

TableMappingOperation::TableMappingOperation(const TableDescriptor& table, const ObjectView& config,
                                             const JsonSerializer& serializer, ITableMappingDelegate* delegate)
    : _table(table), _config(config), _serializer(serializer), _delegate(delegate),
      _mapping(table.Row, serializer, ObjectView(table.List->Element)) {}

bool TableMappingOperation::UpdateConfig(const JsonToken& rows, TableUpdateMode mode, bool forceSet) {
    Begin(rows, mode, forceSet);
    while (Step(0)) {
    }
    return _hasChanged;
}

void TableMappingOperation::Begin(const JsonToken& rows, TableUpdateMode mode, bool forceSet) {
    _rows = &rows;
    // Without ids nothing tells which element a row means.
    _mode = mode == TableUpdateMode::Apply && !_table.Row.Id() ? TableUpdateMode::ApplyRemove : mode;
    _forceSet = forceSet || mode == TableUpdateMode::Replace;
    _hasChanged = false;
    _next = 0;
    _elements = std::make_unique<TableElements>(_table, _config, _serializer);
    IndexElements();
    IndexRows();

    const auto known = [](const Ids& ids) {
        Ids present;
        std::ranges::copy_if(ids, std::back_inserter(present), [](const std::string& id) { return !id.empty(); });
        return present;
    };
    const Ids elementIds = known(_elementIds), rowIds = known(_rowIds);
    _isRebuilt = mode == TableUpdateMode::Replace || (!elementIds.empty() && !rowIds.empty() && elementIds != rowIds);
    if (!_isRebuilt)
        return;
    _hasChanged = mode != TableUpdateMode::Replace || _elementIds.size() < rows.size();
    _former = std::exchange(_elements->Items, {});
}

void TableMappingOperation::IndexElements() {
    _elementIds.clear();
    _elementPlaces.clear();
    for (const TableElement& element : _elements->Items)
        _elementIds.push_back(element.Value ? ReadId(_table.Row, View(element.Value), _serializer) : "");
    for (size_t i = 0; i < _elementIds.size(); ++i)
        if (!_elementIds[i].empty())
            _elementPlaces[_elementIds[i]].push_back(i);
    CheckDuplicates(_elementIds, "config elements");
}

void TableMappingOperation::IndexRows() {
    _rowIds.clear();
    _parentIds.clear();
    ParentIds parents(_table, _serializer);
    for (size_t i = 0; i < _rows->size(); ++i) {
        const JsonToken& row = (*_rows)[i];
        if (!row.is_object())
            OnError(Format("json tabular data row {0} is not an object", i));
        _rowIds.push_back(_mapping.IdOf(row));
        _parentIds.push_back(row.is_object() ? parents.Of(row) : "");
        if (row.is_object() && _table.Row.Id() && _rowIds.back().empty() && i + 1 < _rows->size())
            OnError(Format("json tabular data row {0} with invalid id value '{1}' in field '{2}'", i, "",
                           _table.Row.Id()->Path.back()));
    }
    CheckDuplicates(_rowIds, "json tabular data");
}

void TableMappingOperation::CheckDuplicates(const Ids& ids, const char* what) {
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
        OnError(Format("{0} with duplicate id value '{1}' in field '{2}' for rows {3}", what, Plain(ids[i]),
                       _table.Row.Id()->Path.back(), rows));
    }
}

bool TableMappingOperation::Step(int batch) {
    while (_next < _rows->size()) {
        MapRow(_next++);
        if (batch > 0 && _next % static_cast<size_t>(batch) == 0)
            return true;
    }
    Finish();
    return false;
}

void TableMappingOperation::MapRow(size_t place) {
    const JsonToken& row = (*_rows)[place];
    if (!row.is_object())
        return;
    const std::string& id = _rowIds[place];
    const std::string& parentId = _parentIds[place];
    if (!IsEmptyRow(row) && !_elements->HasOwner(parentId) && !_elements->MakeOwner(parentId, _serializer)) {
        OnError(UnknownParent(place, parentId));
        return;
    }
    if (_mode == TableUpdateMode::Replace) {
        if (place < _former.size() && _former[place].Value) {
            UpdateRow(_former[place].Value, row);
            Append({_former[place].Value, parentId}, id);
        } else {
            AddFrom(row, {id, parentId});
        }
        return;
    }
    const auto known = _elementPlaces.find(id);
    if (id.empty() || known == _elementPlaces.end()) {
        AddFrom(row, {id, parentId});
        return;
    }
    for (const size_t at : known->second) {
        const std::shared_ptr<void> element = (_isRebuilt ? _former : _elements->Items)[at].Value;
        if (_isRebuilt)
            Append({element, parentId}, id);
        else if (std::string& owner = _elements->Items[at].ParentId; !IsEmptyRow(row) && owner != parentId) {
            owner = parentId;
            _hasChanged = true;
        }
        if (UpdateRow(element, row))
            break;
    }
}

bool TableMappingOperation::UpdateRow(const std::shared_ptr<void>& element, const JsonToken& row) {
    if (IsEmptyRow(row))
        return false;
    ColumnError onError;
    if (_delegate)
        onError = [&](const ColumnDescriptor& column, const std::exception_ptr& error) {
            _delegate->OnException(_table, column, error);
        };
    if (!_mapping.UpdateConfig(row, View(element), _forceSet, onError))
        return false;
    _hasChanged = true;
    for (const auto updated : _table.Updated)
        updated(element.get());
    if (_delegate)
        _delegate->OnElementUpdated(_table, element.get());
    return true;
}

void TableMappingOperation::AddFrom(const JsonToken& row, const RowIds& ids) {
    if (IsEmptyRow(row))
        return;
    std::shared_ptr<void> made = _delegate ? _delegate->LoadElement(_table, ids.Own) : nullptr;
    if (!made)
        made = _table.List->Element.Make();
    UpdateRow(made, row);
    Append({made, ids.Parent}, ids.Own);
    _hasChanged = true;
    if (_delegate)
        _delegate->OnElementAdded(_table, made.get());
}

void TableMappingOperation::Append(TableElement element, const std::string& id) {
    Identify(_table, element.Value, id);
    _elements->Items.push_back(std::move(element));
}

void TableMappingOperation::Finish() {
    if (_mode != TableUpdateMode::Replace) {
        const std::unordered_set<std::string> inTable(_rowIds.begin(), _rowIds.end());
        const auto isGone = [&](size_t place) {
            return _elementIds[place].empty() || !inTable.contains(_elementIds[place]);
        };
        const bool isRemoved = _mode == TableUpdateMode::ApplyRemove;
        for (size_t i = _elementIds.size(); isRemoved && i-- > 0;) {
            if (!isGone(i))
                continue;
            const TableElement element = (_isRebuilt ? _former : _elements->Items)[i];
            if (!_isRebuilt)
                _elements->Items.erase(_elements->Items.begin() + static_cast<std::ptrdiff_t>(i));
            _hasChanged = true;
            if (_delegate)
                _delegate->OnElementRemoved(_table, element.Value.get());
        }
        for (size_t i = 0; _isRebuilt && !isRemoved && i < _former.size(); ++i)
            if (isGone(i))
                _elements->Items.push_back(_former[i]);
    }
    _former.clear();
    _elements.reset();
}

void TableMappingOperation::OnError(const std::string& message) {
    if (!_delegate)
        throw TableMappingException(message);
    _delegate->OnError(_table, message);
}

bool TableMappingOperation::UpdateJson(JsonToken& rows, bool replace, IUuidUpdater* uuidUpdater) {
    const JsonToken before = std::exchange(rows, JsonToken::array());
    std::unordered_map<std::string, size_t> places;
    for (size_t i = 0; i < before.size(); ++i)
        if (const std::string id = _mapping.IdOf(before[i]); !id.empty())
            places.try_emplace(id, i);
    std::unordered_set<size_t> used;

    const TableElements elements(_table, _config, _serializer);
    for (const TableElement& element : elements.Items) {
        if (!element.Value)
            continue;
        JsonToken row = JsonToken::object();
        if (const auto place = places.find(ReadId(_table.Row, View(element.Value), _serializer));
            place != places.end()) {
            row = before[place->second];
            used.insert(place->second);
        }
        if (_table.Parent)
            row[kParentId] = JsonToken::parse(element.ParentId);
        _mapping.UpdateJson(row, View(element.Value), replace);
        rows.push_back(std::move(row));
    }
    for (size_t i = 0; !replace && i < before.size(); ++i)
        if (!used.contains(i))
            rows.push_back(before[i]);
    if (rows.empty()) { // the table keeps its columns
        JsonToken& row = rows.emplace_back(JsonToken::object());
        for (const ColumnDescriptor& column : _table.Row.Columns())
            row[column.Name] = nullptr;
    }
    if (uuidUpdater)
        uuidUpdater->Update(JsonObjectWithUuid::RowsOf(rows), {});
    return rows != before;
}

namespace {

/// The objects that a table of members fills: one, or one for each parent.
class Owners {
public:
    Owners(const TableDescriptor& table, const ObjectView& config, const JsonSerializer& serializer) {
        if (!table.Parent) {
            Add(table, config, "");
            return;
        }
        _parents.emplace(*table.Parent, config, serializer);
        for (const TableElement& parent : _parents->Items) {
            const ObjectView view(parent.Value.get(), table.Parent->List->Element);
            Add(table, view, ReadId(table.Parent->Row, view, serializer));
        }
    }

    /// Makes a parent that is missing. False where it would need a parent of its own.
    bool Provide(const TableDescriptor& table, const std::string& id, const JsonSerializer& serializer) {
        if (std::ranges::count(Items, id, &std::pair<std::string, ObjectView>::first) > 0)
            return true;
        const auto parent = _parents ? _parents->AddNew(id, serializer) : std::nullopt;
        if (parent)
            Add(table, *parent, id);
        return parent.has_value();
    }

    std::vector<std::pair<std::string, ObjectView>> Items;

private:
    void Add(const TableDescriptor& table, const ObjectView& owner, const std::string& id) {
        if (table.Path.empty()) {
            Items.emplace_back(id, owner);
            return;
        }
        const Member member = FindMember(owner.Members(), table.Path, true);
        if (!member.Address)
            return;
        if (!member.Object->Get(member.Address))
            member.Object->SetNull(member.Address, false);
        Items.emplace_back(id, ObjectView(member.Object->Get(member.Address), *member.Object->Class));
    }

    std::optional<TableElements> _parents;
};

} // namespace

bool GlobalsMappingOperation::UpdateConfig(const JsonToken& rows, TableUpdateMode mode, bool forceSet) {
    // The rows of one object are the cells of a single one.
    std::unordered_map<std::string, JsonToken> cells;
    ParentIds parents(_table, _serializer);
    Owners owners(_table, _config, _serializer);
    for (size_t i = 0; i < rows.size(); ++i) {
        const JsonToken& row = rows[i];
        if (!row.is_object()) {
            OnError(Format("json tabular data row {0} is not an object", i));
            continue;
        }
        const auto key = row.find(kKey), value = row.find(kValue);
        if (key == row.end() || !key->is_string() || key->empty()) {
            if (i + 1 < rows.size())
                OnError(Format("json tabular data row {0} with invalid id value '{1}' in field '{2}'", i, "", "Key"));
            continue;
        }
        const std::string parentId = parents.Of(row);
        if (!owners.Provide(_table, parentId, _serializer)) {
            OnError(UnknownParent(i, parentId));
            continue;
        }
        JsonToken& object = cells[parentId];
        const std::string name = key->get<std::string>();
        if (object.contains(name))
            OnError(Format("json tabular data with duplicate id value '{0}' in field '{1}'", name, "Key"));
        object[name] = value == row.end() ? JsonToken() : *value;
    }

    bool hasChanged = false;
    for (const auto& [id, object] : owners.Items) {
        JsonToken row = std::move(cells[id]);
        if (mode != TableUpdateMode::Apply)
            for (const ColumnDescriptor& column : _table.Row.Columns())
                if (!row.contains(column.Name))
                    row[column.Name] = nullptr;
        if (row.is_null())
            continue;
        ColumnError onError;
        if (_delegate)
            onError = [&](const ColumnDescriptor& column, const std::exception_ptr& error) {
                _delegate->OnException(_table, column, error);
            };
        if (RowMapping(_table.Row, _serializer, object).UpdateConfig(row, object, forceSet, onError)) {
            hasChanged = true;
            object.CallUpdated();
        }
    }
    return hasChanged;
}

bool GlobalsMappingOperation::UpdateJson(JsonToken& rows) {
    const JsonToken before = std::exchange(rows, JsonToken::array());
    const Owners owners(_table, _config, _serializer);
    for (const auto& [id, object] : owners.Items) {
        const std::vector<Member> members = object.Members();
        for (const ColumnDescriptor& column : _table.Row.Columns()) {
            JsonToken row = JsonToken::object();
            if (_table.Parent)
                row[kParentId] = JsonToken::parse(id);
            row[kKey] = column.Name;
            const auto old = std::ranges::find_if(before, [&](const JsonToken& other) {
                return other.is_object() && other.value(kKey, JsonToken()) == row[kKey] &&
                       other.value(kParentId, JsonToken()) == row.value(kParentId, JsonToken());
            });
            if (old != before.end())
                row = *old;
            row[kValue] = ReadColumn(column, members, _serializer);
            rows.push_back(std::move(row));
        }
    }
    return rows != before;
}

void GlobalsMappingOperation::OnError(const std::string& message) {
    if (!_delegate)
        throw TableMappingException(message);
    _delegate->OnError(_table, message);
}

} // namespace Brindle::TabularData
