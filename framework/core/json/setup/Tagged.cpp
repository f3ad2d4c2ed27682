#include "framework/core/json/setup/Tagged.h"

#include <nlohmann/json.hpp>

namespace Brindle::Json {

void TypeJsonConverter::ReadJson(const JsonToken& token, void* value, const JsonSerializer& serializer) const {
    if (token.is_null())
        return _clear(value);
    if (!token.is_object())
        throw JsonException("type json data is not an object");
    if (!token.contains("type") || !token.contains("value"))
        return;
    JsonToken whole = token;
    if (whole["value"] == JsonToken::array())
        whole["value"] = JsonToken::object();
    serializer.ReadFields(whole, [&](FieldVisitor& fields) { _visit(value, fields); });
}

JsonToken TypeJsonConverter::WriteJson(const void* value, const JsonSerializer& serializer) const {
    if (!_hasValue(value))
        return nullptr;
    return serializer.WriteFields([&](FieldVisitor& fields) { _visit(const_cast<void*>(value), fields); });
}

} // namespace Brindle::Json
