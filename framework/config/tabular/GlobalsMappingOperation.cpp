#include "framework/config/tabular/GlobalsMappingOperation.h"

#include "framework/core/json/JsonExtensions.h"
#include "framework/core/utils/Format.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>

namespace Brindle::TabularData {
namespace {

constexpr const char* kKey = "key";
constexpr const char* kValue = "value";

std::string KeyOf(const JsonToken& row) {
    const auto key = row.find(kKey);
    if (key == row.end() || Json::IsNullOrEmpty(&*key, Json::EmptyContainers::AreValues))
        return "";
    return key->is_string() ? key->get<std::string>() : key->dump();
}

} // namespace

GlobalsMappingOperation::GlobalsMappingOperation(const TableDescriptor& table, const ObjectView& config,
                                                 const JsonSerializer& serializer, ITableMappingDelegate* delegate,
                                                 const IComparerProvider* comparers, ITableTraceDelegate* trace)
    : _table(table), _config(config), _serializer(serializer), _delegate(delegate),
      _mapping(table.Row, serializer, table.Object ? ObjectView(*table.Object->Class) : config, comparers) {
    TraceWith(trace, table, _mapping);
}

std::string GlobalsMappingOperation::Row::Id() const {
    if (Key.empty())
        return "";
    return ParentId.empty() ? JsonToken(Key).dump() : JsonToken{JsonToken::parse(ParentId), Key}.dump();
}

std::vector<GlobalsMappingOperation::Row> GlobalsMappingOperation::Index(const JsonToken& rows) {
    std::vector<Row> index;
    std::vector<std::string> ids;
    ParentIds parents(_table, _serializer);
    for (size_t i = 0; i < rows.size(); ++i) {
        const JsonToken& row = rows[i];
        ids.emplace_back();
        index.emplace_back();
        try {
            if (row.is_object())
                index.back() = {KeyOf(row), parents.Of(row)};
        } catch (...) {
            ReportTo(_delegate, _table, row, KeyOf(row))(ParentIds::Descriptor(), std::current_exception());
            continue;
        }
        ids.back() = index.back().Id();
        if (!row.is_object())
            OnError(Format("json tabular data row {0} is not an object", i));
        else if (ids.back().empty() && i + 1 < rows.size())
            OnError(Format("json tabular data row {0} with invalid id value '{1}' in field '{2}'", i, "", "Key"));
    }
    CheckDuplicateIds(ids, "json tabular data", "Key", [this](const std::string& message) { OnError(message); });
    return index;
}

std::optional<ObjectView> GlobalsMappingOperation::Find(const ObjectView& owner, bool make) const {
    if (_table.Path.empty())
        return owner;
    const Member member = FindMember(owner, _table.Path, make);
    if (!member.Address)
        return std::nullopt;
    if (make && !_table.Object->Get(member.Address))
        _table.Object->SetNull(member.Address, false);
    void* const object = _table.Object->Get(member.Address);
    return object ? std::optional<ObjectView>(std::in_place, object, *_table.Object->Class) : std::nullopt;
}

bool GlobalsMappingOperation::UpdateConfig(const JsonToken& rows, TableUpdateMode mode, bool forceSet) {
    const std::vector<Row> index = Index(rows);
    TableOwners owners(_table, _config, _serializer);
    std::vector<ObjectView> changed;
    const auto note = [&](const ObjectView& object, bool hasChanged) {
        if (hasChanged && std::ranges::find(changed, object.Address, &ObjectView::Address) == changed.end())
            changed.push_back(object);
    };
    std::unordered_set<std::string> given;
    for (size_t i = 0; i < index.size(); ++i) {
        if (!_table.Row.GetColumn(index[i].Key))
            continue;
        const auto owner = owners.Provide(index[i].ParentId);
        if (!owner) {
            OnError(Format("json tabular data row {0} with unknown parent '{1}'", i, Plain(index[i].ParentId)));
            continue;
        }
        given.insert(index[i].Id());
        const bool isMissing = !Find(*owner, false);
        if (isMissing && rows[i].value(kValue, JsonToken()).is_null())
            continue;
        if (const auto object = Find(*owner, true))
            note(*object, Write(*object, rows[i], index[i], forceSet) || isMissing);
    }
    if (mode != TableUpdateMode::Apply)
        for (const auto& [id, owner] : owners.All)
            if (const auto object = Find(owner, false))
                for (const ColumnDescriptor& column : _table.Row.Columns())
                    if (!given.contains(Row{column.Name, id}.Id()))
                        note(*object, Reset(*object, column.Name, forceSet));
    for (const ObjectView& object : changed)
        object.CallUpdated();
    return !changed.empty();
}

bool GlobalsMappingOperation::Write(const ObjectView& object, const JsonToken& row, const Row& what, bool forceSet) {
    const JsonToken cell{{what.Key, row.value(kValue, JsonToken())}};
    if (!_mapping.UpdateConfig(cell, object, forceSet, ReportTo(_delegate, _table, row, what.Id())))
        return false;
    GlobalEntry entry{what.Key, object.Address};
    if (_delegate)
        _delegate->OnElementUpdated(_table, &entry);
    return true;
}

bool GlobalsMappingOperation::Reset(const ObjectView& object, const std::string& key, bool forceSet) {
    if (!_mapping.UpdateConfig(JsonToken{{key, nullptr}}, object, forceSet, {}))
        return false;
    GlobalEntry entry{key, object.Address};
    if (_delegate)
        _delegate->OnElementRemoved(_table, &entry);
    return true;
}

void GlobalsMappingOperation::OnError(const std::string& message) {
    if (!_delegate)
        throw TableMappingException(message);
    _delegate->OnError(_table, message);
}

bool GlobalsMappingOperation::UpdateJson(JsonToken& rows, const WriteOptions& options, IUuidUpdater* uuidUpdater) {
    std::vector<std::string> rowIds, memberIds;
    for (const Row& row : Index(rows))
        rowIds.push_back(row.Id());
    const TableOwners owners(_table, _config, _serializer);
    for (const auto& [id, owner] : owners.All)
        for (const ColumnDescriptor& column : _table.Row.Columns())
            memberIds.push_back(Row{column.Name, id}.Id());
    RowsWriter writer(rows, rowIds, memberIds, options);
    for (const auto& [id, owner] : owners.All) {
        const auto object = Find(owner, false);
        for (const ColumnDescriptor& column : _table.Row.Columns()) {
            const std::string rowId = Row{column.Name, id}.Id();
            JsonToken* const row = writer.Next(rowId);
            if (!row)
                continue;
            if (_table.Parent)
                (*row)[ParentIds::Column] = JsonToken::parse(id);
            (*row)[kKey] = column.Name;
            if (object)
                _mapping.UpdateCell(*row, kValue, column, *object, ReportTo(_delegate, _table, *row, rowId));
            else
                (*row)[kValue] = nullptr;
            for (auto cell = row->begin(); options.RemoveColumns && cell != row->end();) {
                const bool isColumn =
                    std::ranges::count(std::array{kRowUuid, ParentIds::Column, kKey, kValue}, cell.key());
                cell = isColumn ? std::next(cell) : row->erase(cell);
            }
        }
    }
    return writer.Finish(_table, {kKey, kValue}, uuidUpdater);
}

} // namespace Brindle::TabularData
