#include "framework/config/tabular/RowMapping.h"

#include "framework/core/json/JsonExtensions.h"
#include "framework/core/json/JsonValues.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace Brindle::TabularData {
namespace {

/// What a cell holds: the member itself, or what is in it. No address where nothing is.
struct Value {
    void* Address = nullptr;
    const FieldType* Fields = nullptr;

    explicit Value(const Member& member, bool make = false) : Address(member.Address), Fields(member.Fields) {
        if (!Address || !member.Object || !member.Object->SetNull)
            return;
        Fields = &member.Object->Fields;
        Address = member.Object->Get(member.Address);
        if (!Address && make) {
            member.Object->SetNull(member.Address, false);
            Address = member.Object->Get(member.Address);
            if (!Address)
                throw MissingMemberException("could not find a way to construct " + ShortTypeName(Fields->type));
        }
    }

    void CopyFrom(const Value& other) const {
        if (other.Address)
            Fields->copy(Address, other.Address, Json::SameReferences());
    }
};

} // namespace

bool RowMapping::UpdateConfig(const JsonToken& row, const ObjectView& object, bool forceSet,
                              const ColumnError& onError) {
    const std::vector<Member> members = object.Members();
    bool hasChanged = false;
    for (const ColumnDescriptor& column : _row.Columns()) {
        const auto cell = row.find(column.Name);
        if (cell == row.end())
            continue;
        try {
            hasChanged |= Write(column, *cell, members, forceSet);
        } catch (...) {
            if (!onError)
                throw;
            onError(column, std::current_exception());
        }
    }
    return hasChanged;
}

bool RowMapping::Write(const ColumnDescriptor& column, const JsonToken& cell, const std::vector<Member>& members,
                       bool forceSet) {
    const Member member = FindMember(members, column.Path);
    if (!member.Address)
        return false; // inside an object that isn't there
    const JsonToken before = forceSet ? JsonToken() : ReadColumn(column, members, _serializer);
    if (column.IsNullMarker) {
        const bool isNull = Json::ReadBool(cell);
        if (forceSet || before != JsonToken(isNull))
            member.Object->SetNull(member.Address, isNull);
    } else if (cell.is_null() && member.Object && member.Object->SetNull) {
        member.Object->SetNull(member.Address, true);
    } else if (const Value there(member);
               member.Object && member.Object->SetNull && there.Address && cell.is_object()) {
        _serializer.Read(cell, there.Address, *there.Fields); // it may be of a derived class
    } else if (member.IsProperty || _serializer.GetReadConverter(member.Fields->type)) {
        _serializer.Read(cell, member.Address, *member.Fields); // sets only what it could read
    } else {
        const Value read(FindMember(_scratchMembers, column.Path, true), true);
        read.CopyFrom(Value(FindMember(_defaultMembers, column.Path, true), true));
        if (cell.is_array() || !(cell.is_null() || Json::HoldsArray(cell)))
            read.CopyFrom(Value(member));
        if (cell.is_array())
            _serializer.UpdateList(cell, read.Address, *read.Fields);
        else
            _serializer.Read(cell, read.Address, *read.Fields);
        Value(member, true).CopyFrom(read);
    }
    if (forceSet)
        return true;
    const JsonToken after = ReadColumn(column, members, _serializer);
    return !AreEqual(column, before, after);
}

bool RowMapping::AreEqual(const ColumnDescriptor& column, const JsonToken& a, const JsonToken& b) const {
    const IColumnJsonComparer* comparer = _comparers ? _comparers->GetColumnJsonComparer(column) : nullptr;
    return comparer ? comparer->Equals(a, b) : Json::DeepEquivalent(&a, &b);
}

JsonToken ReadColumn(const ColumnDescriptor& column, const std::vector<Member>& members,
                     const JsonSerializer& serializer) {
    const Member member = FindMember(members, column.Path);
    const Value value(member);
    if (column.IsNullMarker)
        return member.Address && !value.Address;
    return value.Address ? serializer.Write(value.Address, *value.Fields) : JsonToken();
}

bool RowMapping::UpdateJson(JsonToken& row, const ObjectView& object, bool removeColumns,
                            const ColumnError& onError) const {
    const std::vector<Member> members = object.Members();
    const JsonToken before = row;
    for (const ColumnDescriptor& column : _row.Columns())
        try {
            row[column.Name] = ReadColumn(column, members, _serializer);
        } catch (...) {
            if (!onError)
                throw;
            onError(column, std::current_exception());
        }
    if (removeColumns)
        for (auto cell = row.begin(); cell != row.end();)
            cell = cell.key() == kRowUuid || cell.key() == "parent_id" || _row.GetColumn(cell.key()) ? std::next(cell)
                                                                                                     : row.erase(cell);
    return before != row;
}

std::string ReadId(const RowDescriptor& row, const ObjectView& object, const JsonSerializer& serializer) {
    const JsonToken id = row.Id() ? ReadColumn(*row.Id(), object.Members(), serializer) : JsonToken();
    return id.is_null() ? "" : id.dump();
}

bool IsEmptyRow(const JsonToken& row) {
    return std::ranges::all_of(
        row.items(), [](const auto& cell) { return cell.key() == kRowUuid || Json::IsNullOrEmpty(&cell.value()); });
}

std::string RowMapping::IdOf(const JsonToken& row) {
    if (!_row.Id() || !row.is_object() || IsEmptyRow(row))
        return "";
    const auto cell = row.find(_row.Id()->Name);
    if (cell == row.end()) {
        const ObjectView object = _scratch.New();
        UpdateConfig(row, object, true, [](const auto&, const auto&) {}); // a bad cell is told when the row is mapped
        const JsonToken id = ReadColumn(*_row.Id(), object.Members(), _serializer);
        return Json::IsNullOrEmpty(&id) ? "" : id.dump();
    }
    if (Json::IsNullOrEmpty(&*cell, Json::EmptyContainers::AreValues))
        return "";
    const std::vector<Member>& members = _scratchMembers;
    Write(*_row.Id(), *cell, members, true);
    return ReadColumn(*_row.Id(), members, _serializer).dump();
}

} // namespace Brindle::TabularData
