#include "framework/core/json/setup/Tagged.h"

#include "framework/core/json/JsonExtensions.h"

#include <nlohmann/json.hpp>

namespace Brindle::Json {

TypeToken::TypeToken(const std::type_info& type, const std::string& name) : TypeToken(type, JsonToken(name)) {}

TypeToken::TypeToken(const std::type_info& type, const JsonToken& token) {
    const bool hasNone = IsNullOrEmpty(&token);
    _text = WriteToken(hasNone ? JsonToken(ShortTypeName(type)) : token);
    _fullName = hasNone ? WriteToken(TypeName(type)) : "";
}

bool TypeToken::Matches(const std::string& text) const {
    const JsonToken own = ParseToken(_text);
    const JsonToken given = ParseToken(text);
    return DeepEquivalent(&own, &given) || text == _fullName;
}

void TypeJsonConverter::ReadJson(const JsonToken& token, void* value, const JsonSerializer& serializer) const {
    if (token.is_null())
        return _clear(value);
    if (!token.is_object())
        throw JsonException("type json data is not an object");
    if (!token.contains("type") || !token.contains("value"))
        return;
    JsonToken whole = token;
    whole["type"] = WriteToken(whole["type"]);
    if (whole["value"] == JsonToken::array())
        whole["value"] = JsonToken::object();
    serializer.ReadFields(whole, [&](FieldVisitor& fields) { _visit(value, fields); });
}

JsonToken TypeJsonConverter::WriteJson(const void* value, const JsonSerializer& serializer) const {
    if (!_hasValue(value))
        return nullptr;
    JsonToken whole = serializer.WriteFields([&](FieldVisitor& fields) { _visit(const_cast<void*>(value), fields); });
    whole["type"] = ParseToken(whole["type"].get<std::string>());
    return whole;
}

} // namespace Brindle::Json
