/*
 * Wraps the blocking calls in coroutines. Cancellation is checked once, before the storage is
 * touched, and keys are taken by value so that the coroutine owns them.
 */
#include "framework/core/storage/IJsonStorage.h"

#include <nlohmann/json.hpp>

namespace Brindle::Storage {

Task<std::optional<JsonToken>> IJsonStorage::LoadAsync(std::string key, CancellationToken cancellation) {
    cancellation.ThrowIfCancelled();
    co_return Load(key);
}

Task<> IJsonStorage::SaveAsync(std::string key, std::optional<JsonToken> value, CancellationToken cancellation) {
    cancellation.ThrowIfCancelled();
    // The optional picks the template overload, so an empty one ends in `Remove`.
    Save(key, value);
    co_return;
}

Task<bool> IJsonStorage::RemoveAsync(std::string key, CancellationToken cancellation) {
    cancellation.ThrowIfCancelled();
    co_return Remove(key);
}

} // namespace Brindle::Storage
