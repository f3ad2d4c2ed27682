#include "framework/config/tabular/RowMapping.h"

#include "framework/core/json/JsonExtensions.h"
#include "framework/core/json/JsonValues.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <chrono>

namespace Brindle::TabularData {
namespace {

/// What a cell holds: the member itself, or what is in it. No address where nothing is.
struct Value {
    void* Address;
    const FieldType* Fields;
    /// None for what isn't held by a pointer.
    const ClassType* Class = nullptr;

    Value(const Member& member, const JsonSerializer& serializer, bool make = false)
        : Address(member.Address), Fields(member.Fields) {
        // What a converter makes of a pointer is its own affair.
        if (!Address || !member.Object || !member.CanBeNull || serializer.GetReadConverter(Fields->type))
            return;
        Fields = &member.Object->Fields;
        Class = member.Object->Class;
        Address = member.Object->Get(member.Address);
        if (!Address && make) {
            member.Object->SetNull(member.Address, false);
            Address = member.Object->Get(member.Address);
            if (!Address)
                throw MissingMemberException("could not find a way to construct " + ShortTypeName(Fields->type));
        }
    }

    /// Only then does it have the fields that its declaration shows.
    bool IsAsDeclared() const { return !Address || !Class || Class->TypeOf(Address) == Class->Type; }
    void CopyFrom(const Value& other) const { Fields->copy(Address, other.Address, Json::SameReferences()); }
    void Read(const JsonToken& cell, const JsonSerializer& serializer) const {
        if (cell.is_array())
            serializer.UpdateList(cell, Address, *Fields);
        else
            serializer.Read(cell, Address, *Fields);
    }
};

/// Tells the time that an action takes, where somebody listens.
template <class Action>
void Timed(const ColumnTrace& trace, const ColumnDescriptor& column, const JsonToken& row, const Action& action) {
    if (!trace)
        return action();
    const auto start = std::chrono::steady_clock::now();
    action();
    trace(column, row, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
}

} // namespace

bool RowMapping::UpdateConfig(const JsonToken& row, const ObjectView& object, bool forceSet,
                              const ColumnError& onError) const {
    bool hasChanged = false;
    for (const ColumnDescriptor& column : _row.Columns()) {
        const auto cell = row.find(column.Name);
        if (cell == row.end())
            continue;
        try {
            Timed(OnJsonToValue, column, row, [&] { hasChanged |= Write(column, *cell, object, forceSet); });
        } catch (...) {
            if (!onError)
                throw;
            onError(column, std::current_exception());
        }
    }
    return hasChanged;
}

bool RowMapping::Write(const ColumnDescriptor& column, const JsonToken& cell, const ObjectView& object,
                       bool forceSet) const {
    const Member member = FindMember(object, column.Path);
    if (!member.Address)
        return false; // inside an object that isn't there
    const JsonToken before = forceSet ? JsonToken() : ReadColumn(column, object, _serializer);
    if (!column.IsNullMarker)
        WriteValue(column, cell, member);
    else if (const bool isNull = Json::ReadBool(cell); !isNull && !member.Object->Class->Make) {
        if (!member.Object->Get(member.Address))
            throw MissingMemberException("could not find a way to construct " + ShortTypeName(member.Fields->type));
    } else if (forceSet || before != JsonToken(isNull))
        member.Object->SetNull(member.Address, isNull);
    if (forceSet)
        return true;
    const JsonToken after = ReadColumn(column, object, _serializer);
    const IColumnJsonComparer* comparer = ComparerOf(column);
    if (comparer && comparer->Equals(before, after)) {
        if (before != after)
            WriteValue(column, before, member);
        return false;
    }
    return comparer || !Json::DeepEquivalent(&before, &after);
}

void RowMapping::WriteValue(const ColumnDescriptor& column, const JsonToken& cell, const Member& member) const {
    if (cell.is_null() && member.Object && member.CanBeNull)
        return member.Object->SetNull(member.Address, true);
    if (member.IsProperty && cell.is_object() && !Json::HoldsArray(cell)) {
        JsonToken whole = _serializer.Write(member.Address, *member.Fields);
        if (whole.is_object()) {
            whole.update(cell, true);
            return _serializer.Read(whole, member.Address, *member.Fields);
        }
    }
    const Value value(member, _serializer);
    // An object is read beside the row first, so that a damaged one spoils nothing; all else is set at once.
    if (!member.IsProperty && value.IsAsDeclared() && (!value.Address || cell.is_object() || cell.is_null())) {
        const ObjectView beside = _sample.New();
        if (const Member same = FindMember(beside, column.Path, true);
            same.Fields && same.Fields->type == member.Fields->type) {
            const Value read(same, _serializer, true);
            const bool isKept = value.Address && !cell.is_null() && !Json::HoldsArray(cell);
            if (isKept)
                read.CopyFrom(value); // it keeps what the cell doesn't name
            read.Read(cell, _serializer);
            if (!isKept && read.Fields->move)
                return read.Fields->move(Value(member, _serializer, true).Address, read.Address);
            return Value(member, _serializer, true).CopyFrom(read);
        }
    }
    Value(member, _serializer, true).Read(cell, _serializer);
}

const IColumnJsonComparer* RowMapping::ComparerOf(const ColumnDescriptor& column) const {
    return _comparers ? _comparers->GetColumnJsonComparer(column) : nullptr;
}

JsonToken ReadColumn(const ColumnDescriptor& column, const ObjectView& object, const JsonSerializer& serializer) {
    const Member member = FindMember(object, column.Path);
    if (column.IsNullMarker)
        return member.Address && !member.Object->Get(member.Address);
    const Value value(member, serializer);
    return value.Address ? serializer.Write(value.Address, *value.Fields) : JsonToken();
}

void RowMapping::UpdateJson(JsonToken& row, const ObjectView& object, bool removeColumns,
                            const ColumnError& onError) const {
    for (const ColumnDescriptor& column : _row.Columns())
        UpdateCell(row, column.Name, column, object, onError);
    for (auto cell = row.begin(); removeColumns && cell != row.end();)
        cell = cell.key() == kRowUuid || cell.key() == "parent_id" || _row.GetColumn(cell.key()) ? std::next(cell)
                                                                                                 : row.erase(cell);
}

void RowMapping::UpdateCell(JsonToken& row, const std::string& cell, const ColumnDescriptor& column,
                            const ObjectView& object, const ColumnError& onError) const {
    JsonToken& old = row[cell];
    try {
        Timed(OnValueToJson, column, row, [&] {
            JsonToken written = ReadColumn(column, object, _serializer);
            if (const auto* comparer = ComparerOf(column); !comparer || !comparer->Equals(old, written))
                old = std::move(written);
        });
    } catch (...) {
        if (!onError)
            throw;
        onError(column, std::current_exception());
    }
}

std::string ReadId(const RowDescriptor& row, const ObjectView& object, const JsonSerializer& serializer) {
    const JsonToken id = row.Id() ? ReadColumn(*row.Id(), object, serializer) : JsonToken();
    return id.is_null() ? "" : id.dump();
}

bool IsEmptyRow(const JsonToken& row) {
    return std::ranges::all_of(row.items(), [](const auto& cell) {
        return cell.key() == kRowUuid || Json::IsNullOrEmpty(&cell.value(), Json::EmptyContainers::AreValues);
    });
}

std::string RowMapping::IdOf(const JsonToken& row) const {
    if (!_row.Id() || !row.is_object() || IsEmptyRow(row))
        return "";
    const ObjectView object = _sample.New();
    if (const auto cell = row.find(_row.Id()->Name); cell == row.end())
        UpdateConfig(row, object, true, [](const auto&, const auto&) {}); // a bad cell is told when the row is mapped
    else if (Json::IsNullOrEmpty(&*cell, Json::EmptyContainers::AreValues))
        return "";
    else
        Write(*_row.Id(), *cell, object, true);
    const JsonToken id = ReadColumn(*_row.Id(), object, _serializer);
    return Json::IsNullOrEmpty(&id) ? "" : id.dump();
}

} // namespace Brindle::TabularData
