/*
 * Reads and writes single values on top of any JSON storage. Both ways of reading go through the
 * local `Load`, which turns text that can't be parsed into a warning and a missing value, so
 * callers fall back to their defaults.
 */
#include "framework/core/storage/JsonStorageExtensions.h"

#include "framework/core/attributes/AttrJsonConverter.h"
#include "framework/core/json/JsonSerializer.h"
#include "framework/core/storage/IJsonStorage.h"

#include "engine/base/Console.h"
#include "engine/base/Exception.h"

#include <nlohmann/json.hpp>

namespace Brindle::Storage {
namespace {

void WarnOfDamage(const std::string& key) {
    Console::Warning("The stored value '" + key + "' is damaged and counts as missing.");
}

// Only parse errors are caught here. Others, such as a file that can't be read, still reach the
// caller.
std::optional<JsonToken> Load(IJsonStorage& storage, const std::string& key) {
    try {
        return storage.Load(key);
    } catch (const JsonException&) {
        WarnOfDamage(key);
        return std::nullopt;
    }
}

} // namespace

std::optional<AttrValue> LoadValue(IJsonStorage& storage, const std::string& key) {
    const auto value = Load(storage, key);
    // Taking the double directly keeps its digits: 16777217.5 would become 16777218 in single
    // precision.
    if (value && value->is_number_float()) // trees read them in single precision
        return AttrValue(value->get<double>());
    return value ? std::optional(Json::AttrJsonConverter::ReadJson(*value).AsValue()) : std::nullopt;
}

bool ReadValue(IJsonStorage& storage, const std::string& key, void* value, const FieldType& type) {
    const auto stored = Load(storage, key);
    if (!stored)
        return false;
    // Valid JSON of the wrong kind counts as missing as well. The template `LoadValue` reads into
    // a `T` of its own, so whatever a failed read leaves there is dropped for the default.
    try {
        Json::JsonSerializer().Read(*stored, value, type);
        return true;
    } catch (const Exception&) {
        WarnOfDamage(key);
        return false;
    }
}

void SaveValue(IJsonStorage& storage, const std::string& key, const AttrValue& value) {
    storage.Save(key, Json::AttrJsonConverter::WriteJson(value));
}

} // namespace Brindle::Storage
