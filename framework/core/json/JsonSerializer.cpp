/*
 * Turns typed values into JSON tokens and back by letting a field type drive a reader or writer.
 * Read and Write look for a converter first, then hand a TokenReader or TokenWriter to the type.
 * Groups come back through ReadFields or WriteFields, whose visitors lead by way of ReadField or
 * WriteField to Read or Write again, so nested values take the same path. UpdateList writes the
 * old list just to reach its elements and reads the new one over copies of them. The helpers keep
 * references to tokens and serializer, so they must not outlive the call.
 */
#include "framework/core/json/JsonSerializer.h"

#include "framework/core/json/JsonExtensions.h"
#include "framework/core/json/JsonValues.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace Brindle::Json {
namespace {

// Reads each visited field from the member of the same name in one object. Operations hold nothing
// to read and are passed over.
class GroupReader : public FieldVisitor {
public:
    GroupReader(const JsonToken& group, const JsonSerializer& serializer) : _group(group), _serializer(serializer) {}

protected:
    void VisitField(std::string_view name, void* value, const FieldType& type, FieldUse) override {
        _serializer.ReadField(_group, name, value, type);
    }
    void VisitOperation(std::string_view, EngineObject*, const OperationType&) override {}

private:
    const JsonToken& _group;
    const JsonSerializer& _serializer;
};

// The counterpart of GroupReader: each visited field becomes a member of the object, unless a
// listener has it ignored.
class GroupWriter : public FieldVisitor {
public:
    GroupWriter(JsonToken& group, const JsonSerializer& serializer) : _group(group), _serializer(serializer) {}

protected:
    void VisitField(std::string_view name, void* value, const FieldType& type, FieldUse) override {
        _serializer.WriteField(_group, name, value, type);
    }
    void VisitOperation(std::string_view, EngineObject*, const OperationType&) override {}

private:
    JsonToken& _group;
    const JsonSerializer& _serializer;
};

/// References mean something in this process only: they read as none and are written as null.
class TokenReader : public FieldReader {
public:
    TokenReader(const JsonToken& token, const JsonSerializer& serializer) : _token(token), _serializer(serializer) {}

    bool ReadBool() override { return Json::ReadBool(_token); }
    std::int64_t ReadInteger() override { return Json::ReadInteger(_token); }
    std::uint64_t ReadUnsigned() override { return Json::ReadUnsigned(_token); }
    double ReadNumber() override { return Json::ReadNumber(_token); }
    std::string ReadText() override {
        // Plain values other than strings are taken in their JSON form, so the number 5 reads as
        // "5"; null reads as an empty text.
        if (_token.is_structured())
            Fail("A text was expected, not an " + std::string(_token.type_name()));
        return _token.is_null() ? "" : _token.is_string() ? _token.get<std::string>() : WriteToken(_token);
    }
    /// Some servers write what is empty as a group or list without members.
    std::string ReadName() override {
        // True for null, [] and {}, but not for an empty string, which is returned as it is below.
        // A list that gets past this has a first item, which the error message relies on.
        if (_token.empty())
            return "";
        if (!_token.is_string())
            Fail("Unexpected TokenType " + KindName(_token.is_array() ? _token.front() : _token) + "!");
        return _token.get<std::string>();
    }
    std::int64_t ReadEnum(std::span<const EnumEntry<std::int64_t>> members) override {
        return Json::ReadEnum(_token, members, _serializer.UnknownValueFallback);
    }
    void ReadNumbers(float* numbers, size_t count) override {
        ExpectList();
        // The shorter side decides: [1, 2] read into three numbers leaves the third as it was, and
        // surplus items are ignored. Null has size 0 and changes nothing.
        for (size_t i = 0; i < std::min(count, _token.size()); ++i)
            numbers[i] = static_cast<float>(Json::ReadNumber(_token[i]));
    }
    Color ReadColor() override {
        // The same starting values as in ReadNew, so that no channel of an earlier colour can show
        // through.
        Color color = _token.is_null() ? kWhite : kClear;
        Json::ReadColor(_token, color);
        return color;
    }
    EngineObject* ReadReference(const std::type_info&, bool (*)(EngineObject*)) override { return nullptr; }
    std::shared_ptr<Asset> ReadAsset(const std::type_info& type) override {
        // An object describes an asset that a converter should have taken before this reader was
        // asked. Other tokens simply give no asset.
        if (_token.is_object())
            Fail("no converter makes a " + ShortTypeName(type));
        return nullptr;
    }
    Binding ReadBinding() override { return {}; }
    bool IsNull() override { return _token.is_null(); }
    bool HasMember(const std::type_info& type, std::span<const EnumEntry<std::int64_t>> members) override {
        // A type with a read converter counts as known without a look at the token, since the
        // converter may accept forms that the list of members doesn't have.
        return _serializer.GetReadConverter(type) || Json::FindEnum(_token, members);
    }
    // For a fresh value: a colour is reset before it is filled. UpdateValue below leaves out that
    // reset and so keeps what the token doesn't give.
    void ReadValue(void* value, const FieldType& type) override { _serializer.ReadNew(_token, value, type); }
    void UpdateValue(void* value, const FieldType& type) override { _serializer.Read(_token, value, type); }
    void ReadList(const std::function<void(FieldReader&)>& item) override {
        ExpectList();
        // Null passes the check above and has no items, so it reads like an empty list. The reader
        // for an item lives for one call and must not be kept.
        for (const JsonToken& token : _token) {
            TokenReader reader(token, _serializer);
            item(reader);
        }
    }
    void ReadGroup(const std::function<void(FieldVisitor&)>& visitFields) override {
        // Null is let through: looking up a member in it finds nothing, so the fields keep their
        // values.
        if (!_token.is_object() && !_token.is_null())
            Fail("An object was expected, not " + std::string(_token.type_name()));
        _serializer.ReadFields(_token, visitFields);
    }
    [[noreturn]] void Fail(const std::string& message) override { throw JsonException(message); }
    [[noreturn]] void FailToFit() override { throw OverflowException(WriteToken(_token) + " does not fit"); }

private:
    void ExpectList() {
        if (!_token.is_array() && !_token.is_null())
            Fail("A list was expected, not " + std::string(_token.type_name()));
    }

    const JsonToken& _token;
    const JsonSerializer& _serializer;
};

class TokenWriter : public FieldWriter {
public:
    TokenWriter(JsonToken& token, const JsonSerializer& serializer) : _token(token), _serializer(serializer) {}

    void WriteBool(bool value) override { _token = value; }
    void WriteInteger(std::int64_t value) override { _token = value; }
    /// As a text where readers of JSON would see a fraction.
    void WriteUnsigned(std::uint64_t value) override {
        // The limit is the largest signed 64-bit number: 9223372036854775807 is still written as a
        // number, 9223372036854775808 as a text.
        std::in_range<std::int64_t>(value) ? _token = value : _token = std::to_string(value);
    }
    void WriteNumber(double value) override { _token = value; }
    void WriteText(std::string_view value) override { _token = value; }
    void WriteEnum(std::int64_t, std::string_view name) override { _token = name; }
    void WriteNumbers(const float* numbers, size_t count) override {
        _token = JsonToken::array();
        for (size_t i = 0; i < count; ++i)
            _token.push_back(Engine::Detail::ShortestDouble(numbers[i]));
    }
    void WriteColor(const Color& value) override { _token = Json::WriteColor(value); }
    void WriteReference(EngineObject*) override { _token = nullptr; }
    void WriteAsset(const std::shared_ptr<Asset>&) override { _token = nullptr; }
    void WriteBinding(const Binding&) override { _token = nullptr; }
    void WriteNull() override { _token = nullptr; }
    void WriteValue(const void* value, const FieldType& type) override { _token = _serializer.Write(value, type); }
    void WriteList(size_t count, const std::function<void(size_t, FieldWriter&)>& item) override {
        _token = JsonToken::array();
        for (size_t i = 0; i < count; ++i) {
            // The writer fills the new item in place. Its reference holds until the next item is
            // added, which may move the array's storage, so the writer is made anew for each item.
            TokenWriter writer(_token.emplace_back(), _serializer);
            item(i, writer);
        }
    }
    void WriteGroup(const std::function<void(FieldVisitor&)>& visitFields) override {
        _token = _serializer.WriteFields(visitFields);
    }

private:
    JsonToken& _token;
    const JsonSerializer& _serializer;
};

/// Shows the element at a place to a writer.
using ShowElement = std::function<void(size_t place, FieldWriter& writer)>;

/// Copies the element that it is shown.
class ElementCopy : public TokenWriter {
public:
    // The base class needs a token to refer to, though nothing here reads it. It stores just the
    // reference, so the member may be constructed after it.
    ElementCopy(void* to, const JsonSerializer& serializer) : TokenWriter(_unused, serializer), _to(to) {}
    // Called by the old list when it shows an element: instead of becoming JSON the element is
    // copied to the target, with references to engine objects kept as they are.
    void WriteValue(const void* value, const FieldType& type) override { type.copy(_to, value, SameReferences()); }

private:
    void* _to;
    JsonToken _unused;
};

/// Reads an item into a copy of the element that was at its place.
class ItemReader : public TokenReader {
public:
    ItemReader(const JsonToken& item, const JsonSerializer& serializer, const std::function<void(void* to)>& copyOld)
        : TokenReader(item, serializer), _item(item), _serializer(serializer), _copyOld(copyOld) {}
    void ReadValue(void* value, const FieldType& type) override {
        const bool isList = _item.is_array();
        // Objects without arrays and items that are lists themselves build on the old element.
        // Others are read anew: {"a": 5} keeps the remaining fields, while {"a": [1]} and a plain
        // 5 start from a fresh value.
        if (!isList && (!_item.is_object() || HoldsArray(_item)))
            return TokenReader::ReadValue(value, type);
        // Must come before the read, which then overwrites what the item names. Behind the end of
        // the old list this does nothing and the value stays as it was made.
        _copyOld(value);
        // A list within a list is updated by the same rules, place by place, against the inner
        // list just copied.
        isList ? _serializer.UpdateList(_item, value, type) : _serializer.Read(_item, value, type);
    }

private:
    const JsonToken& _item;
    const JsonSerializer& _serializer;
    const std::function<void(void* to)>& _copyOld;
};

// Takes the place of a plain reader while a list is read, and gives each item access to the old
// element with the same index. Matching goes by place alone: removing the first item from the JSON
// shifts the others onto different old elements.
class ItemsReader : public TokenReader {
public:
    ItemsReader(const JsonToken& items, const JsonSerializer& serializer, size_t count, const ShowElement& showOld)
        : TokenReader(items, serializer), _items(items), _serializer(serializer), _count(count), _showOld(showOld) {}
    void ReadList(const std::function<void(FieldReader&)>& item) override {
        for (size_t i = 0; i < _items.size(); ++i) {
            const std::function<void(void*)> copyOld = [&](void* to) {
                ElementCopy copy(to, _serializer);
                // New items may outnumber the old ones. With old [{a: 1, b: 2}] and items [{"a":
                // 5}, {"b": 7}] the first becomes {a: 5, b: 2}, while the second has no old
                // element and starts fresh.
                if (i < _count)
                    _showOld(i, copy);
            };
            ItemReader reader(_items[i], _serializer, copyOld);
            item(reader);
        }
    }
    // A type that passes on to an inner value must keep this reader. The base method would start
    // an ordinary Read, which knows nothing of the old elements.
    void UpdateValue(void* value, const FieldType& type) override { type.read(value, *this); }

private:
    const JsonToken& _items;
    const JsonSerializer& _serializer;
    size_t _count;
    const ShowElement& _showOld;
};

/// The list stays whole until all of its new elements are there.
class ListUpdate : public TokenWriter {
public:
    ListUpdate(const JsonToken& items, void* list, const FieldType& type, const JsonSerializer& serializer)
        : TokenWriter(_unused, serializer), _items(items), _list(list), _type(type), _serializer(serializer) {}
    // Reached from the type's own write, which supplies the number of old elements and a way to
    // show them. The read runs inside that call, as element is valid just for its duration.
    void WriteList(size_t count, const ShowElement& element) override {
        ItemsReader reader(_items, _serializer, count, element);
        _type.read(_list, reader);
        // Tells UpdateList that the work is done. It stays false for a type whose write never asks
        // for a list.
        IsList = true;
    }
    // Keeps this writer for an inner value, like UpdateValue in ItemsReader: the base method would
    // write the inner list to the unused token, and WriteList here would not be reached.
    void WriteValue(const void* value, const FieldType& type) override { type.write(value, *this); }

    bool IsList = false;

private:
    const JsonToken& _items;
    void* _list;
    const FieldType& _type;
    const JsonSerializer& _serializer;
    JsonToken _unused;
};

using Converters = std::vector<const JsonConverter*>;

// Made on first use, so converters can be added from static initializers in whatever order these
// run, and never destroyed, so it can still be read at exit.
Converters& DefaultConverters() {
    static auto& converters = *new Converters;
    return converters;
}

// Own converters come before the default ones, and within each list the earliest added wins. One
// that can't work in the wanted direction is passed over, so a type may be read by one converter
// and written by another.
template <class Usable>
const JsonConverter* Find(const Converters& own, const std::type_info& type, Usable usable) {
    for (const Converters* converters : {&own, &std::as_const(DefaultConverters())})
        for (const JsonConverter* converter : *converters)
            if ((converter->*usable)() && converter->CanConvert(type))
                return converter;
    return nullptr;
}

} // namespace

void JsonSerializer::AddDefaultConverter(const JsonConverter& converter) { DefaultConverters().push_back(&converter); }

const JsonConverter* JsonSerializer::GetReadConverter(const std::type_info& type) const {
    return Find(_converters, type, &JsonConverter::CanRead);
}

const JsonConverter* JsonSerializer::GetWriteConverter(const std::type_info& type) const {
    return Find(_converters, type, &JsonConverter::CanWrite);
}

void JsonSerializer::Read(const JsonToken& token, void* value, const FieldType& type) const {
    // Asked before the branch for colours, so a converter for Color replaces the built-in reading.
    if (const auto* converter = GetReadConverter(type.type)) {
        converter->ReadJson(token, value, *this);
    } else if (type.type == typeid(Color)) {
        // Unlike other plain values a colour is filled, not replaced.
        ReadColor(token, *static_cast<Color*>(value));
    } else {
        TokenReader reader(token, *this);
        type.read(value, reader);
    }
}

void JsonSerializer::UpdateList(const JsonToken& items, void* list, const FieldType& type) const {
    // A converter knows the form of its type in JSON, which need not be a list, so it gets the
    // whole token and decides what stays of the old value.
    if (GetReadConverter(type.type))
        return Read(items, list, type);
    ListUpdate update(items, list, type, *this);
    // Nothing is serialized for use here: writing is the way to learn whether the type is a list,
    // and if so the update happens within this call.
    type.write(list, update);
    if (!update.IsList) // a `Vector2` or the like is given as an array, too
        Read(items, list, type);
}

void JsonSerializer::ReadNew(const JsonToken& token, void* value, const FieldType& type) const {
    // Done before Read, which fills a colour and would otherwise keep the channels of whatever the
    // value held.
    if (type.type == typeid(Color))
        *static_cast<Color*>(value) = token.is_null() ? kWhite : kClear;
    Read(token, value, type);
}

void JsonSerializer::ReadNewText(std::string_view json, void* value, const FieldType& type) const {
    ReadNew(ParseToken(json), value, type);
}

JsonToken JsonSerializer::Write(const void* value, const FieldType& type) const {
    if (const auto* converter = GetWriteConverter(type.type))
        return converter->WriteJson(value, *this);
    // Starts as null and stays so when the type writes nothing.
    JsonToken token;
    TokenWriter writer(token, *this);
    type.write(value, writer);
    return token;
}

JsonProperty JsonSerializer::Describe(std::string_view name, const FieldType& type) const {
    JsonProperty property{name, type.type};
    // Each listener sees the changes of those before it, so the last one to set a converter or the
    // ignored flag wins. Nothing is cached: this runs for each access to a field, so listeners
    // should be quick.
    for (const IJsonContractListener* listener : _listeners)
        listener->OnProperty(property);
    return property;
}

void JsonSerializer::ReadField(const JsonToken& object, std::string_view name, void* value,
                               const FieldType& type) const {
    // Gives the end for a token that isn't an object, too, which is how a null group leaves its
    // fields alone.
    const auto member = object.find(std::string(name));
    const JsonProperty property = Describe(name, type);
    // An absent member keeps the field's value, whereas one that is present as null is still read.
    // The listeners have been asked by now in either case.
    if (member == object.end() || property.IsIgnored)
        return;
    // The member's own converter goes before those for its type. If it can only write, reading
    // falls back to the type.
    if (property.Converter && property.Converter->CanRead())
        property.Converter->ReadJson(*member, value, *this);
    else
        Read(*member, value, type);
}

void JsonSerializer::WriteField(JsonToken& object, std::string_view name, const void* value,
                                const FieldType& type) const {
    const JsonProperty property = Describe(name, type);
    if (property.IsIgnored)
        return;
    // A member that is already there under this name is replaced. An ignored one has returned
    // above and leaves no trace in the object, not even a null.
    object[std::string(name)] = property.Converter && property.Converter->CanWrite()
                                    ? property.Converter->WriteJson(value, *this)
                                    : Write(value, type);
}

void JsonSerializer::ReadFields(const JsonToken& object, const std::function<void(FieldVisitor&)>& visitFields) const {
    GroupReader group(object, *this);
    visitFields(group);
}

JsonToken JsonSerializer::WriteFields(const std::function<void(FieldVisitor&)>& visitFields) const {
    // Begins as an object, so that a type without fields is written as {} and not as null.
    JsonToken object = JsonToken::object();
    GroupWriter group(object, *this);
    visitFields(group);
    return object;
}

} // namespace Brindle::Json
