/*
 * Builds a tree of JSON values from text and turns such a tree back into text. `ParseToken` drives
 * a `JsonStreamReader`, and `ReadToken` converts the token the reader stands on; for containers,
 * `ReadObject` and `ReadArray` advance the reader and call `ReadToken` again. Between them the
 * reader stands on a value's first token on entry and on its last on return. `Write` walks the
 * tree in the same recursive way and hands each value to a `JsonWriter`.
 */
#include "framework/core/json/JsonToken.h"

#include "framework/core/json/JsonStreamReader.h"

#include "engine/base/Exception.h"

#include <nlohmann/json.hpp>

namespace Brindle::Json {
namespace {

JsonToken ReadToken(JsonStreamReader& reader);

JsonToken ReadObject(JsonStreamReader& reader) {
    JsonToken object = JsonToken::object();
    while (reader.Read() && reader.Token() == StreamToken::PropertyName) {
        // Copied, because the view may point into the reader's buffer, which the member's value
        // can overwrite.
        const std::string name(std::get<std::string_view>(reader.Value()));
        reader.Read();
        // A repeated name replaces the value but keeps the first place: `{"a":1,"b":2,"a":3}`
        // becomes `{"a":3,"b":2}`.
        object[name] = ReadToken(reader);
    }
    return object;
}

JsonToken ReadArray(JsonStreamReader& reader) {
    JsonToken array = JsonToken::array();
    while (reader.Read() && reader.Token() != StreamToken::ArrayEnd)
        array.push_back(ReadToken(reader));
    return array;
}

JsonToken ReadToken(JsonStreamReader& reader) {
    switch (reader.Token()) {
    case StreamToken::ObjectStart:
        return ReadObject(reader);
    case StreamToken::ArrayStart:
        return ReadArray(reader);
    case StreamToken::Null:
        return nullptr;
    default:
        // The value's own type picks the kind of token. `std::monostate` gets here only when the
        // reader found no value, as in an empty text, since null is handled above.
        return std::visit(
            []<class T>(const T& value) -> JsonToken {
                if constexpr (std::is_same_v<T, std::monostate>)
                    throw JsonException("There is no JSON value.");
                else
                    return value;
            },
            reader.Value());
    }
}

void Write(JsonWriter& writer, const JsonToken& token) {
    switch (token.type()) {
    case JsonToken::value_t::object:
        writer.BeginObject();
        for (const auto& [name, value] : token.items()) {
            writer.Name(name);
            Write(writer, value);
        }
        writer.EndObject();
        break;
    case JsonToken::value_t::array:
        writer.BeginArray();
        for (const auto& item : token)
            Write(writer, item);
        writer.EndArray();
        break;
    case JsonToken::value_t::string:
        writer.Text(token.get_ref<const std::string&>());
        break;
    case JsonToken::value_t::boolean:
        writer.Boolean(token.get<bool>());
        break;
    case JsonToken::value_t::number_integer:
        writer.Integer(token.get<std::int64_t>());
        break;
    // 9223372036854775808 is the first number to take the second branch; it becomes
    // 9223372036854775808.0.
    case JsonToken::value_t::number_unsigned:
        // Beyond the signed numbers the reader takes only fractions.
        if (const auto number = token.get<std::uint64_t>(); std::in_range<std::int64_t>(number))
            writer.Integer(static_cast<std::int64_t>(number));
        else
            writer.Decimal(std::to_string(number));
        break;
    case JsonToken::value_t::number_float:
        writer.Double(token.get<double>());
        break;
    default:
        writer.Null();
    }
}

} // namespace

JsonToken ParseToken(std::string_view text) {
    JsonStreamReader reader(text);
    reader.Read();
    JsonToken token = ReadToken(reader);
    // Nothing may follow the value: for `1 2` this call throws.
    reader.Read();
    return token;
}

std::string KindName(const JsonToken& token) {
    // Integers are asked for first because `is_number` holds for them too, and `type_name` calls
    // both kinds "number".
    std::string name = token.is_number_integer() ? "integer" : token.is_number() ? "float" : token.type_name();
    name.front() = static_cast<char>(std::toupper(name.front()));
    return name;
}

std::string WriteToken(const JsonToken& token, JsonLayout layout) {
    std::string text;
    JsonWriter writer(text, layout);
    Write(writer, token);
    return text;
}

} // namespace Brindle::Json
