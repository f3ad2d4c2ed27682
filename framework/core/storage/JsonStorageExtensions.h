#pragma once

#include "framework/core/attributes/AttrValue.h"

#include <optional>

namespace Brindle::Storage {

class IJsonStorage;

/// The stored value; none when nothing is stored.
std::optional<AttrValue> LoadValue(IJsonStorage& storage, const std::string& key);

/// The stored value as a `T`: `LoadValue(*_storage, "is_registered", false)`.
template <class T>
T LoadValue(IJsonStorage& storage, const std::string& key, T defaultValue) {
    const auto value = LoadValue(storage, key);
    return value ? value->ToValue<T>() : defaultValue;
}

} // namespace Brindle::Storage

namespace Brindle {
using Storage::LoadValue;
}
