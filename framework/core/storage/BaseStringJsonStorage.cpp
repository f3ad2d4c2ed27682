/*
 * Turns a store of texts into a store of JSON values: the derived class moves the text, this one
 * parses and writes it.
 */
#include "framework/core/storage/BaseStringJsonStorage.h"

#include <nlohmann/json.hpp>

namespace Brindle::Storage {
namespace {

/// Old versions stored truth values with a capital.
std::string_view FixLegacyValue(std::string_view text) {
    // Only the bare words are replaced, as JSON knows them in small letters only. A stored string
    // keeps its quotes and so passes unchanged.
    return text == "True" ? "true" : text == "False" ? "false" : text;
}

} // namespace

std::optional<JsonToken> BaseStringJsonStorage::Load(const std::string& key) {
    const auto text = LoadString(key);
    // An empty text is no JSON and would fail in the parser.
    if (!text || text->empty())
        return std::nullopt;
    return Json::ParseToken(FixLegacyValue(*text));
}

void BaseStringJsonStorage::Save(const std::string& key, const JsonToken& value) {
    SaveString(key, Json::WriteToken(value));
}

} // namespace Brindle::Storage
