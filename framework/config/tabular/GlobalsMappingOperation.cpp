/*
 * Reads key/value rows into the members of one object per owner and writes such rows back. Begin
 * works out which member of which parent a row names, MapRow sets the members row by row, and
 * Finish resets members without a row where the mode isn't Apply, then tells the objects and the
 * delegate. They share the index, the owners and the lists of changes, so Begin must come first.
 * Finish ends by dropping the owners, which puts the parents' lists back into the config.
 * UpdateJson works apart from this, with owners of its own.
 */
#include "framework/config/tabular/GlobalsMappingOperation.h"

#include "framework/core/json/JsonExtensions.h"
#include "framework/core/utils/Format.h"

#include <nlohmann/json.hpp>

namespace Brindle::TabularData {
namespace {

constexpr const char* kKey = "key";
constexpr const char* kValue = "value";

// A key that isn't a string is taken as its JSON text, so 7 gives "7". A missing or empty one
// gives "", from which Id makes no id.
std::string KeyOf(const JsonToken& row) {
    const auto key = row.find(kKey);
    if (key == row.end() || Json::IsNullOrEmpty(&*key, Json::EmptyContainers::AreValues))
        return "";
    return key->is_string() ? key->get<std::string>() : key->dump();
}

} // namespace

// The key max_lives gives "max_lives" with its quotes, and under the parent id 7 it gives
// [7,"max_lives"]. ParentId must be JSON text, or parse throws.
std::string GlobalsMappingOperation::Row::Id() const {
    if (Key.empty())
        return "";
    return ParentId.empty() ? JsonToken(Key).dump() : JsonToken{JsonToken::parse(ParentId), Key}.dump();
}

std::vector<GlobalsMappingOperation::Row> GlobalsMappingOperation::Index(const JsonToken& rows,
                                                                         const TableOwners& owners) const {
    std::vector<Row> index;
    std::vector<std::string> ids;
    ParentIds parents(_table, _serializer, _comparers, owners);
    for (size_t i = 0; i < rows.size(); ++i) {
        const JsonToken& row = rows[i];
        ids.emplace_back();
        index.emplace_back();
        // Reading the parent cell may throw. The entry added above then stays empty, so the index
        // still has one entry per row and MapRow can use the row's place.
        try {
            if (row.is_object())
                index.back() = {KeyOf(row), parents.Of(row)};
        } catch (...) {
            ReportTo(row, KeyOf(row))(ParentIds::Descriptor(), std::current_exception());
            continue;
        }
        ids.back() = index.back().Id();
        // A row without a key gets a message unless it is the last: of two such rows at the end,
        // the first is told.
        if (!row.is_object())
            OnError(Format("json tabular data row {0} is not an object", i));
        else if (ids.back().empty() && i + 1 < rows.size())
            OnError(Format("json tabular data row {0} with invalid id value '{1}' in field '{2}'", i, "", "Key"));
    }
    CheckDuplicateIds(ids, "json tabular data", "Key");
    return index;
}

// With an empty path the owner itself is the object. Otherwise make puts a new object where one is
// missing; without it a missing one gives none.
std::optional<ObjectView> GlobalsMappingOperation::Find(const ObjectView& owner, bool make) const {
    if (_table.Path.empty())
        return owner;
    const Member member = FindMember(owner, _table.Path, make);
    if (!member.Address)
        return std::nullopt;
    if (make && !_table.Object->Get(member.Address))
        _table.Object->Set(member.Address, MakeObject(*_table.Object->Class));
    void* const object = _table.Object->Get(member.Address);
    return object ? std::optional<ObjectView>(std::in_place, object, *_table.Object->Class) : std::nullopt;
}

void GlobalsMappingOperation::Begin(const JsonToken& rows, TableUpdateMode mode, bool forceSet) {
    Restart(rows);
    _mode = mode;
    _forceSet = forceSet;
    _given.clear();
    _changed.clear();
    _changedObjects.clear();
    _changes.clear();
    auto owners = std::make_unique<TableOwners>(_table, _config, _serializer);
    _index = Index(rows, *owners);
    _owners = std::move(owners);
}

void GlobalsMappingOperation::MapRow(size_t place) {
    const JsonToken& row = (*_rows)[place];
    const Row& what = _index[place];
    const ColumnDescriptor* const column = _table.Row.GetColumn(what.Key);
    if (!column)
        return;
    // Provide may make a new parent, so a key that names no column has to leave before this.
    const auto owner = _owners->Provide(what.ParentId);
    if (!owner)
        return OnError(Format("json tabular data row {0} with unknown parent '{1}'", place, Plain(what.ParentId)));
    // Noted before the value is looked at, so that a row without a value still keeps its member
    // from being reset in Finish.
    _given.insert(what.Id());
    const auto value = row.find(kValue);
    // Asked before Find makes the object, as it can't be told afterwards. Making it is a change in
    // itself: if a new object already holds 0, the value 0 changes no member, yet the object is
    // noted and hears of its update.
    const bool isMissing = !Find(*owner, false);
    if (value == row.end() || (isMissing && value->is_null()))
        return;
    const ColumnError report = ReportTo(row, what.Id());
    try {
        const auto object = Find(*owner, true);
        if (!object)
            return; // inside another one that is missing
        if (_mapping.UpdateConfig(JsonToken{{what.Key, *value}}, *object, _forceSet, report)) {
            Note(*object);
            _changes.push_back({{what.Key, object->Address}, false});
        } else if (isMissing) {
            Note(*object);
        }
    } catch (const MissingMemberException&) {
        report(*column, std::current_exception());
    }
}

void GlobalsMappingOperation::Finish() {
    // With the columns max_lives and speed and a row for max_lives alone, speed is reset. Owners
    // that MapRow made are in All too; a missing object stays missing.
    if (_mode != TableUpdateMode::Apply)
        for (const auto& [id, owner] : _owners->All)
            if (const auto object = Find(owner, false))
                for (const ColumnDescriptor& column : _table.Row.Columns())
                    if (!_given.contains(Row{column.Name, id}.Id()))
                        Reset(*object, column.Name);
    for (const ObjectView& object : _changed)
        object.CallUpdated();
    for (Change& change : _changes)
        if (_delegate && change.IsReset)
            _delegate->OnElementRemoved(_table, &change.Entry);
        else if (_delegate)
            _delegate->OnElementUpdated(_table, &change.Entry);
    GiveBack();
}

void GlobalsMappingOperation::Note(const ObjectView& object) {
    _hasChanged = true;
    if (_changedObjects.insert(object.Address).second)
        _changed.push_back(object);
}

/// Gives the member the default of its type.
void GlobalsMappingOperation::Reset(const ObjectView& object, const std::string& key) {
    const JsonToken nothing{{key, nullptr}};
    // Without forceSet, a member that already has its default gives false, and nothing is noted.
    if (!_mapping.UpdateConfig(nothing, object, _forceSet, ReportTo(nothing, JsonToken(key).dump())))
        return;
    Note(object);
    _changes.push_back({{key, object.Address}, true});
}

bool GlobalsMappingOperation::UpdateJson(JsonToken& rows, const WriteOptions& options) {
    std::vector<std::string> rowIds, memberIds;
    const TableOwners owners(_table, _config, _serializer);
    for (const Row& row : Index(rows, owners))
        rowIds.push_back(row.Id());
    // The ids are listed in the order in which Next is called below, so the two loops must change
    // together.
    for (const auto& [id, owner] : owners.All)
        for (const ColumnDescriptor& column : _table.Row.Columns())
            memberIds.push_back(Row{column.Name, id}.Id());
    RowsWriter writer(rows, rowIds, memberIds, _table, {kKey, kValue}, options);
    for (const auto& [id, owner] : owners.All) {
        const auto object = Find(owner, false);
        for (const ColumnDescriptor& column : _table.Row.Columns()) {
            const std::string rowId = Row{column.Name, id}.Id();
            JsonToken* const row = writer.Next(rowId, id);
            if (!row)
                continue;
            (*row)[kKey] = column.Name;
            // A missing object is written as null, which MapRow reads as still missing instead of
            // making one.
            if (object)
                _mapping.UpdateCell(*row, kValue, column, *object, ReportTo(*row, rowId));
            else
                (*row)[kValue] = nullptr;
        }
    }
    return writer.Finish();
}

} // namespace Brindle::TabularData
