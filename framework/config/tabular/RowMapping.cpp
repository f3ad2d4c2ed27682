/*
 * Moves single cells between rows and the members of objects. UpdateConfig hands a column's cell
 * to Write, which finds the member, lets Value read the cell into it and compares the JSON from
 * before and after. ReadColumn and UpdateCell go the other way. Value hides whether a member is a
 * field, a property or a pointer to an object. What can't be read throws, and UpdateConfig reports
 * it and goes on if it has a handler. IdOf sends a row through the same steps into a temporary
 * object, so its ids compare as text with those of ReadId.
 */
#include "framework/config/tabular/RowMapping.h"

#include "framework/core/json/JsonExtensions.h"
#include "framework/core/json/JsonValues.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <chrono>

namespace Brindle::TabularData {
namespace {

/// The value of a member, as cells see it.
class Value {
public:
    // A property is worked on in a copy, which Read sets back at the end, and a field in its
    // place. The order of the members below matters: _address needs _copy, and _isPointer needs
    // _hasConverter.
    Value(const Member& member, const JsonSerializer& serializer)
        : _member(member), _serializer(serializer), _type(*member.Fields),
          _copy(member.Property ? member.Property->Get(member.Address) : nullptr),
          _address(member.Property ? _copy.get() : member.Address),
          _hasConverter(serializer.GetReadConverter(_type.type)),
          // The serializer takes a pointer for a reference, unless a converter knows better.
          _isPointer(member.Object && member.Object->IsPointer && !_hasConverter) {}

    JsonToken Write() const {
        if (!_isPointer)
            return _serializer.Write(_address, _type);
        const void* const object = Object();
        return object ? _serializer.Write(object, _member.Object->Fields) : JsonToken();
    }

    // For an object that is there, {"hp": 5} changes hp alone, while {"tags": [1]} builds a new
    // one because it holds a list. Null clears a pointer, is left to a converter where there is
    // one, and otherwise makes a new value. A failed read throws before the property is set, so
    // the property keeps its value.
    void Read(const JsonToken& cell) const {
        const bool isChange = cell.is_null() ? _hasConverter : cell.is_object() && !Json::HoldsArray(cell);
        if (_isPointer && isChange && Object())
            Change(cell, Object(), _member.Object->Fields, IsAsDeclared());
        else if (_isPointer)
            _member.Object->Set(_address, cell.is_null() ? nullptr : MakeFrom(cell));
        else if (cell.is_array())
            _serializer.UpdateList(cell, _address, _type);
        else if (isChange)
            Change(cell, _address, _type, !_hasConverter);
        else
            Replace(cell);
        if (_member.Property)
            _member.Property->Set(_member.Address, _copy.get());
    }

private:
    void* Object() const { return _member.Object->Get(_address); }
    /// Only then does it have the fields that its declaration shows.
    bool IsAsDeclared() const { return _member.Object->Class->TypeOf(Object()) == _member.Object->Class->Type; }

    /// A damaged cell must spoil nothing, so another value reads it first: a copy, where that is whole and shares
    /// nothing.
    void Change(const JsonToken& cell, void* value, const FieldType& type, bool canCopy) const {
        if (const auto other = type.make ? type.make() : nullptr) {
            if (canCopy)
                type.copy(other.get(), value, Json::SameReferences());
            // A cell that can't be read throws here, while the real value is untouched. Without
            // the copy the trial starts from a new value and tests the cell alone.
            _serializer.Read(cell, other.get(), type);
        }
        _serializer.Read(cell, value, type);
    }
    void Replace(const JsonToken& cell) const {
        // With make and move the cell is read into a new value first, so a failed read leaves the
        // old one whole.
        const auto made = _type.make && _type.move ? _type.make() : nullptr;
        _serializer.ReadNew(cell, made ? made.get() : _address, _type);
        if (made)
            _type.move(_address, made.get());
    }
    std::shared_ptr<void> MakeFrom(const JsonToken& cell) const {
        auto made = MakeObject(*_member.Object->Class);
        _serializer.ReadNew(cell, made.get(), _member.Object->Fields);
        return made;
    }

    const Member _member;
    const JsonSerializer& _serializer;
    const FieldType& _type;
    const std::shared_ptr<void> _copy;
    void* const _address;
    const bool _hasConverter;
    const bool _isPointer;
};

/// Says whether the object at the end of a column's path is missing.
void SetMissing(const Member& member, bool isMissing) {
    const ClassType& type = *member.Object->Class;
    // With forceSet, a cell that says "not missing" may meet an object that is there. It is
    // replaced by a new one if the class has Make, and stays otherwise.
    if (isMissing || type.Make || !member.Object->Get(member.Address))
        member.Object->Set(member.Address, isMissing ? nullptr : MakeObject(type));
}

/// Tells the time that an action takes, where somebody listens.
template <class Action>
void Timed(const ColumnTrace& trace, const ColumnDescriptor& column, const JsonToken& row, const Action& action) {
    if (!trace)
        return action();
    const auto start = std::chrono::steady_clock::now();
    // An action that throws leaves here, so a bad cell is not traced.
    action();
    trace(column, row, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
}

} // namespace

bool RowMapping::UpdateConfig(const JsonToken& row, const ObjectView& object, bool forceSet,
                              const ColumnError& onError) const {
    bool hasChanged = false;
    // The columns go in their own order, not the row's. A null marker that makes an object must
    // therefore come before the columns inside that object, which Write skips while it is missing.
    // Cells without a column are ignored.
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
    if (column.IsNullMarker) {
        const bool isMissing = Json::ReadBool(cell);
        if (!forceSet && before == JsonToken(isMissing))
            return false;
        SetMissing(member, isMissing);
        return true;
    }
    Value(member, _serializer).Read(cell);
    if (forceSet)
        return true;
    // The member is read again instead of being compared with the cell: for a number 7 the cell
    // "7" gives 7 before and after, which is no change.
    const JsonToken after = ReadColumn(column, object, _serializer);
    const IColumnJsonComparer* comparer = ComparerOf(column);
    if (!comparer)
        return !Json::DeepEquivalent(&before, &after);
    // If the comparer holds 1.0 and 1.001 equal, the cell has already put 1.001 in, so 1.0 is read
    // back and the result is false. That takes a new Value, as the first one worked on its own
    // copy of a property.
    const bool isSame = comparer->Equals(before, after);
    if (isSame && before != after)
        Value(FindMember(object, column.Path), _serializer).Read(before); // the game says that nothing has changed
    return !isSame;
}

const IColumnJsonComparer* RowMapping::ComparerOf(const ColumnDescriptor& column) const {
    return _comparers ? _comparers->GetColumnJsonComparer(column) : nullptr;
}

// Inside a missing object a member reads as null and a null marker as true.
JsonToken ReadColumn(const ColumnDescriptor& column, const ObjectView& object, const JsonSerializer& serializer) {
    const Member member = FindMember(object, column.Path);
    if (column.IsNullMarker)
        return !member.Address || !member.Object->Get(member.Address);
    return member.Address ? Value(member, serializer).Write() : JsonToken();
}

void RowMapping::UpdateJson(JsonToken& row, const ObjectView& object, const ColumnError& onError) const {
    for (const ColumnDescriptor& column : _row.Columns())
        UpdateCell(row, column.Name, column, object, onError);
}

void RowMapping::UpdateCell(JsonToken& row, const std::string& cell, const ColumnDescriptor& column,
                            const ObjectView& object, const ColumnError& onError) const {
    // Adds a null cell where there is none. The comparer may then get null as the old value, and
    // after a failed write the null remains.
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
    // The dump keeps the quotes of text, so the text 7 and the number 7 are different ids.
    const JsonToken id = row.Id() ? ReadColumn(*row.Id(), object, serializer) : JsonToken();
    return id.is_null() ? "" : id.dump();
}

bool IsEmptyRow(const JsonToken& row) {
    // The row's number is no content, so a numbered row can still be empty. An empty list does
    // count as content.
    return std::ranges::all_of(row.items(), [](const auto& cell) {
        return cell.key() == kRowUuid || Json::IsNullOrEmpty(&cell.value(), Json::EmptyContainers::AreValues);
    });
}

std::string RowMapping::IdOf(const JsonToken& row, const ClassType& type) const {
    if (!_row.Id() || !row.is_object() || IsEmptyRow(row))
        return "";
    const ObjectView object(type);
    // Without an id cell the whole row is mapped, as the id may come from a default or from
    // another column. Otherwise the id alone is written and read back in its own type, so that "7"
    // becomes 7 for a number. A bad id cell throws to the caller.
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
