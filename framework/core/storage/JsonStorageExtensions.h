#pragma once

#include "framework/core/attributes/AttrValue.h"

#include <optional>

namespace Brindle::Storage {

class IJsonStorage;

/// The stored value; none when nothing is stored, or only damaged text.
std::optional<AttrValue> LoadValue(IJsonStorage& storage, const std::string& key);

/// The stored value as a `T`: `LoadValue(*_storage, "is_registered", false)`.
template <class T>
T LoadValue(IJsonStorage& storage, const std::string& key, T defaultValue) {
    const auto value = LoadValue(storage, key);
    return value ? value->ToValue<T>() : defaultValue;
}

void SaveValue(IJsonStorage& storage, const std::string& key, const AttrValue& value);

/// Keeps a text, truth value or number: `SaveValue(*_storage, "is_registered", true)`.
template <class T>
void SaveValue(IJsonStorage& storage, const std::string& key, const T& value) {
    SaveValue(storage, key, AttrValue(value));
}

} // namespace Brindle::Storage

namespace Brindle {
using Storage::LoadValue;
using Storage::SaveValue;
} // namespace Brindle
