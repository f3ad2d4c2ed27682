#pragma once

// Values kept from one run to the next, each under a key:
//
//     std::optional<JsonToken> history = _storage->Load("rate_history");      // none when nothing is stored
//     _storage->Save("rate_history", history);
//
// For a single text, truth value or number, JsonStorageExtensions.h has `LoadValue` and `SaveValue`.
//
// Ask the container for "volatile" (the device's preferences), "platform_persistent" (a file for each key) or
// "persistent" (both, so that either can be lost).

#include "framework/core/json/JsonToken.h"

#include "engine/base/Task.h"

#include <concepts>
#include <optional>

namespace Brindle::Storage {

using Json::JsonToken;

class IJsonStorage {
public:
    virtual ~IJsonStorage() = default;

    /// The stored value, a stored null included; none when there is none. Stored text that is no JSON is an error.
    virtual std::optional<JsonToken> Load(const std::string& key) = 0;
    virtual void Save(const std::string& key, const JsonToken& value) = 0;
    /// No value removes what is stored.
    template <std::same_as<std::optional<JsonToken>> Value>
    void Save(const std::string& key, const Value& value) {
        value ? Save(key, *value) : static_cast<void>(Remove(key));
    }
    /// Whether there was something to remove.
    virtual bool Remove(const std::string& key) = 0;
    virtual bool ContainsKey(const std::string& key) = 0;

    // The same as tasks. What they do is done when they return, in the order of the calls.
    Task<std::optional<JsonToken>> LoadAsync(std::string key, CancellationToken cancellation = {});
    Task<> SaveAsync(std::string key, std::optional<JsonToken> value, CancellationToken cancellation = {});
    Task<bool> RemoveAsync(std::string key, CancellationToken cancellation = {});
};

} // namespace Brindle::Storage

namespace Brindle {
using Storage::IJsonStorage;
}
