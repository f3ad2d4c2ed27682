/*
 * Converts between trees and JSON values and leaves the keeping to another storage, which it
 * reaches through a pointer it doesn't own.
 */
#include "framework/core/storage/JsonAttrStorage.h"

#include "framework/core/attributes/AttrJsonConverter.h"
#include "framework/core/storage/IJsonStorage.h"

#include "engine/base/Exception.h"

#include <nlohmann/json.hpp>

namespace Brindle::Storage {

using Json::AttrJsonConverter;

std::optional<Attr> JsonAttrStorage::Load(const std::string& key) {
    const auto value = Target().Load(key);
    // A stored null is a value too and goes through the converter; only a missing one gives none.
    return value ? std::optional(AttrJsonConverter::ReadJson(*value)) : std::nullopt;
}

void JsonAttrStorage::Save(const std::string& key, const Attr& attr) {
    Target().Save(key, AttrJsonConverter::WriteJson(attr));
}

void JsonAttrStorage::Remove(const std::string& key) { Target().Remove(key); }

bool JsonAttrStorage::Has(const std::string& key) { return Target().ContainsKey(key); }

// The pointer is public and set after construction, so it is checked on each use.
IJsonStorage& JsonAttrStorage::Target() const {
    if (!JsonStorage)
        throw InvalidOperationException("missing json storage");
    return *JsonStorage;
}

} // namespace Brindle::Storage
