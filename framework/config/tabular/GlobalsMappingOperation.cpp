#include "framework/config/tabular/GlobalsMappingOperation.h"

#include "framework/core/json/JsonExtensions.h"
#include "framework/core/utils/Format.h"

#include <nlohmann/json.hpp>

#include <algorithm>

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
                                                 const IComparerProvider* comparers)
    : _table(table), _config(config), _serializer(serializer), _delegate(delegate),
      _mapping(table.Row, serializer, table.Object ? ObjectView(*table.Object->Class) : config, comparers) {}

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
        try {
            index.push_back(row.is_object() ? Row{KeyOf(row), parents.Of(row)} : Row());
        } catch (const std::exception& error) {
            OnError(Format("json tabular data row {0}: {1}", i, error.what()));
            index.emplace_back();
            ids.emplace_back();
            continue;
        }
        ids.push_back(index.back().Id());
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
    const Member member = FindMember(owner.Members(), _table.Path, make);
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
        if (const auto object = Find(*owner, true))
            note(*object, Write(*object, rows[i], index[i], forceSet));
        given.insert(index[i].Id());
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
    ColumnError onError;
    if (_delegate)
        onError = [&](const ColumnDescriptor& column, const std::exception_ptr& error) {
            _delegate->OnException(_table, row, what.Id(), column, error);
        };
    const JsonToken cell{{what.Key, row.value(kValue, JsonToken())}};
    if (!_mapping.UpdateConfig(cell, object, forceSet, onError))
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

bool GlobalsMappingOperation::UpdateJson(JsonToken& rows, bool replace, IUuidUpdater* uuidUpdater) {
    std::vector<std::string> ids;
    for (const Row& row : Index(rows))
        ids.push_back(row.Id());
    RowsWriter writer(rows, ids, replace);
    const TableOwners owners(_table, _config, _serializer);
    for (const auto& [id, owner] : owners.All) {
        const auto object = Find(owner, false);
        const std::vector<Member> members = object ? object->Members() : std::vector<Member>();
        for (const ColumnDescriptor& column : _table.Row.Columns()) {
            JsonToken& row = writer.Add(Row{column.Name, id}.Id());
            if (replace)
                for (auto cell = row.begin(); cell != row.end();)
                    cell = cell.key() == kRowUuid ? std::next(cell) : row.erase(cell);
            if (_table.Parent)
                row[ParentIds::Column] = JsonToken::parse(id);
            row[kKey] = column.Name;
            try {
                row[kValue] = object ? ReadColumn(column, members, _serializer) : JsonToken();
            } catch (...) {
                if (!_delegate)
                    throw;
                _delegate->OnException(_table, row, Row{column.Name, id}.Id(), column, std::current_exception());
            }
        }
    }
    return writer.Finish({kKey, kValue}, uuidUpdater);
}

} // namespace Brindle::TabularData
