/*
 * Converts tagged objects between their JSON form and the fields their visit function presents.
 * Reading turns "type" into text and lets a `TaggedVisitor` supply the fields from a copy of the
 * token; writing runs the same visit to fill a new object and then restores the JSON kind of
 * "type". `ToText` and `FromText` undo each other, which lets a plain string carry a token of any
 * kind.
 */
#include "framework/core/json/setup/Tagged.h"

#include "framework/core/json/JsonExtensions.h"

#include <nlohmann/json.hpp>

namespace Brindle::Json {
namespace {

/// A name stands for itself; any other JSON, and a name that would be taken for it, as it is written.
std::string ToText(const JsonToken& type) {
    // The name Circle stays Circle and the number 1 becomes 1, but the string "1" keeps its
    // quotes, or `FromText` would turn it into a number.
    const bool isName = type.is_string() && !JsonToken::accept(type.get<std::string>());
    return isName ? type.get<std::string>() : WriteToken(type);
}

/// Reads or writes "type" as it is; what the object holds goes through the serializer.
class TaggedVisitor : public FieldVisitor {
public:
    TaggedVisitor(JsonToken& whole, const JsonSerializer& serializer, bool isReading)
        : _whole(whole), _serializer(serializer), _isReading(isReading) {}

protected:
    void VisitField(std::string_view name, void* value, const FieldType& type, FieldUse) override {
        // When writing, this access creates the member.
        JsonToken& member = _whole[std::string(name)];
        if (name != "type")
            _isReading ? _serializer.Read(member, value, type) : void(member = _serializer.Write(value, type));
        else if (_isReading)
            *static_cast<std::string*>(value) = member.get<std::string>();
        else
            member = *static_cast<std::string*>(value);
    }
    void VisitOperation(std::string_view, EngineObject*, const OperationType&) override {}

private:
    JsonToken& _whole;
    const JsonSerializer& _serializer;
    bool _isReading;
};

JsonToken FromText(const std::string& text) { return JsonToken::accept(text) ? ParseToken(text) : JsonToken(text); }

} // namespace

TypeToken::TypeToken(const std::type_info& type, const std::string& name) : TypeToken(type, JsonToken(name)) {}

TypeToken::TypeToken(const std::type_info& type, const JsonToken& token) {
    // An empty name arrives here as an empty JSON string and so also falls back to the class's
    // name.
    const bool hasNone = IsNullOrEmpty(&token);
    _text = ToText(hasNone ? JsonToken(ShortTypeName(type)) : token);
    _fullName = hasNone ? TypeName(type) : "";
}

bool TypeToken::Matches(const std::string& text) const {
    // Without an order of members, but with kinds: 1 is not 1.0.
    const nlohmann::json own = FromText(_text), given = FromText(text);
    // The library's `==` finds 1 equal to 1.0, while their dumps differ. `nlohmann::json` sorts
    // its keys, which takes the order of members out of the comparison.
    return own.dump() == given.dump() || (!_fullName.empty() && given == _fullName);
}

void TypeJsonConverter::ReadJson(const JsonToken& token, void* value, const JsonSerializer& serializer) const {
    if (token.is_null())
        return _clear(value);
    if (!token.is_object())
        throw JsonException("type json data is not an object");
    if (!token.contains("type") || !token.contains("value"))
        return;
    if (IsNullOrEmpty(&token["type"]))
        throw SerializationException("could not find " + ShortTypeName(_type) + " subtype " +
                                     WriteToken(token["type"]));
    // A copy, since "type" and perhaps "value" are replaced below.
    JsonToken whole = token;
    whole["type"] = ToText(whole["type"]);
    const auto read = [&] {
        TaggedVisitor fields(whole, serializer, true);
        _visit(value, fields);
        // Checked after the visit, so an unknown type is reported even when its value is null.
        if (whole["value"].is_null())
            _clear(value);
    };
    // An empty list may be the real value or stand for an object without members. It is tried as a
    // list first, and as {} only if that fails.
    if (whole["value"] != JsonToken::array())
        return read();
    try {
        read();
    } catch (const SerializationException&) { // an object without members
        whole["value"] = JsonToken::object();
        read();
    }
}

JsonToken TypeJsonConverter::WriteJson(const void* value, const JsonSerializer& serializer) const {
    if (!_hasValue(value))
        return nullptr;
    JsonToken whole = JsonToken::object();
    TaggedVisitor fields(whole, serializer, false);
    // One visit serves both directions and so takes a mutable object; even when writing, it stores
    // the token's text in it.
    _visit(const_cast<void*>(value), fields);
    // The text 1 goes out as a number again, Circle as a string.
    whole["type"] = FromText(whole["type"].get<std::string>());
    return whole;
}

} // namespace Brindle::Json
