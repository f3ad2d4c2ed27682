/*
 * Takes asset keys apart and puts them together, in code and from JSON. An AssetIdentifier stores
 * just the joined text and splits it anew whenever a part is asked for; SetName brings new texts
 * into that form.
 */
#include "framework/content/ContentKeys.h"

#include <nlohmann/json.hpp>

#include <optional>

namespace Brindle::ContentAssets {
namespace {

struct KeyParts {
    std::string_view Name;
    std::optional<std::string_view> SubObject;
};

/// At the last pair of brackets; what follows it is dropped.
KeyParts Split(std::string_view text) {
    // For "icons[coin]", open is 5 and close is 10, which gives "icons" and "coin". "snow" has no
    // sub-object at all, while "icons[]" has an empty one; SetName tells the two apart.
    const size_t close = text.rfind(']');
    const size_t open = close == text.npos ? text.npos : text.rfind('[', close);
    if (open == text.npos)
        return {text, std::nullopt};
    return {text.substr(0, open), text.substr(open + 1, close - open - 1)};
}

// ReadJson has dealt with texts and null before, so what is left at the end is taken for an
// object.
std::string KindOf(const Json::JsonToken& token) {
    if (token.is_number())
        return token.is_number_float() ? "Float" : "Integer";
    return token.is_boolean() ? "Boolean" : token.is_array() ? "StartArray" : "StartObject";
}

// Runs at static initialization. The converter is never deleted, so the reference given away stays
// valid.
[[maybe_unused]] const bool isConverterAdded = [] {
    Json::JsonSerializer::AddDefaultConverter(*new AssetIdentifierJsonConverter);
    return true;
}();

} // namespace

std::string_view AssetIdentifier::AssetName() const { return Split(_key).Name; }

std::string_view AssetIdentifier::SubObjectName() const { return Split(_key).SubObject.value_or(""); }

void AssetIdentifier::SetName(std::string_view text) {
    const KeyParts parts = Split(text);
    // Copied before _key changes, since SubObjectName looks into it. When "icons[coin]" is held,
    // "gems" makes it "gems[coin]", but "gems[]" makes it "gems".
    const std::string subObject(parts.SubObject.value_or(SubObjectName()));
    _key = std::string(parts.Name) + (subObject.empty() ? "" : "[" + subObject + "]");
}

void AssetIdentifierJsonConverter::ReadJson(const Json::JsonToken& token, void* value,
                                            const Json::JsonSerializer&) const {
    auto& identifier = *static_cast<AssetIdentifier*>(value);
    if (token.is_string())
        identifier.SetName(token.get<std::string>());
    else if (token.is_null())
        identifier.ClearData();
    else
        throw JsonException("Unexpected TokenType " + KindOf(token) + "!");
}

Json::JsonToken AssetIdentifierJsonConverter::WriteJson(const void* value, const Json::JsonSerializer&) const {
    return static_cast<const AssetIdentifier*>(value)->Name();
}

} // namespace Brindle::ContentAssets
