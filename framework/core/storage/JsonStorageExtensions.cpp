#include "framework/core/storage/JsonStorageExtensions.h"

#include "framework/core/attributes/AttrJsonConverter.h"
#include "framework/core/storage/IJsonStorage.h"

#include "engine/base/Console.h"
#include "engine/base/Exception.h"

#include <nlohmann/json.hpp>

namespace Brindle::Storage {

std::optional<AttrValue> LoadValue(IJsonStorage& storage, const std::string& key) {
    try {
        const auto value = storage.Load(key);
        if (value && value->is_number_float()) // trees read them in single precision
            return AttrValue(value->get<double>());
        return value ? std::optional(Json::AttrJsonConverter::ReadJson(*value).AsValue()) : std::nullopt;
    } catch (const JsonException&) {
        Console::Warning("The stored value '" + key + "' is damaged and counts as missing.");
        return std::nullopt;
    }
}

void SaveValue(IJsonStorage& storage, const std::string& key, const AttrValue& value) {
    storage.Save(key, Json::AttrJsonConverter::WriteJson(value));
}

} // namespace Brindle::Storage
