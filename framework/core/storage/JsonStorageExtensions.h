#pragma once

#include "framework/core/attributes/AttrValue.h"

#include "engine/base/Fields.h"

#include <optional>

namespace Brindle::Storage {

class IJsonStorage;

/// The stored value; none when nothing is stored, or only damaged text.
std::optional<AttrValue> LoadValue(IJsonStorage& storage, const std::string& key);

/// False when nothing is stored, or nothing that says such a value.
bool ReadValue(IJsonStorage& storage, const std::string& key, void* value, const FieldType& type);

/// The stored value as a `T`: `LoadValue(*_storage, "is_registered", false)`.
template <class T>
T LoadValue(IJsonStorage& storage, const std::string& key, T defaultValue) {
    T value{};
    return ReadValue(storage, key, &value, FieldTypeOf<T>()) ? value : defaultValue;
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
