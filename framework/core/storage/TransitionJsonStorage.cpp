/*
 * Keeps two storages in step, with `_from` leading and `_to` optional. A read takes the first
 * readable value and copies it to the other side; a write or removal changes `_from` first and
 * takes that back if `_to` fails. So a failed copy is only logged when reading, but raised when
 * writing.
 */
#include "framework/core/storage/TransitionJsonStorage.h"

#include "framework/core/logging/Log.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/dependency/Injector.h"

#include "engine/base/Exception.h"

#include <nlohmann/json.hpp>

namespace Brindle::Storage {
namespace {

/// What is stored, where damaged text counts as nothing: it must not keep a new value out.
std::optional<JsonToken> LoadReadable(IJsonStorage& storage, const std::string& key) {
    // Only parse errors count as nothing; a failing device or disk is still raised.
    try {
        return storage.Load(key);
    } catch (const JsonException&) {
        return std::nullopt;
    }
}

/// Reading works also when the copy can't be written.
void Mirror(IJsonStorage& storage, const std::string& key, const JsonToken& value) {
    try {
        // Comparing first spares a write on each read. A damaged copy reads as none, differs from
        // the value and is replaced.
        if (LoadReadable(storage, key) != value)
            storage.Save(key, value);
    } catch (const std::exception&) {
        Log::x(std::current_exception());
    }
}

} // namespace

std::optional<JsonToken> TransitionJsonStorage::Load(const std::string& key) {
    if (!_to)
        return _from->Load(key);
    // When the two differ, the first wins: with 2 here and 1 in the second, the second becomes 2.
    if (auto value = LoadReadable(*_from, key)) {
        Mirror(*_to, key, *value);
        return value;
    }
    auto value = _to->Load(key);
    // This time the plain `Load` is used, so damaged text in the first storage is raised instead
    // of passing for a missing value.
    if (!value)
        return _from->Load(key); // nothing, or the error that no copy makes up for
    Mirror(*_from, key, *value);
    return value;
}

void TransitionJsonStorage::Save(const std::string& key, const JsonToken& value) {
    if (!_to)
        return _from->Save(key, value);
    // Must be read before the new value replaces it, as the undo below depends on it.
    const auto old = LoadReadable(*_from, key);
    _from->Save(key, value);
    try {
        _to->Save(key, value);
    } catch (...) {
        // If there was no old value, the empty optional makes this a removal.
        _from->Save(key, old);
        throw;
    }
}

bool TransitionJsonStorage::Remove(const std::string& key) {
    if (!_to)
        return _from->Remove(key);
    const auto old = LoadReadable(*_from, key);
    _from->Remove(key);
    try {
        return _to->Remove(key);
    } catch (...) {
        _from->Save(key, old);
        throw;
    }
}

bool TransitionJsonStorage::ContainsKey(const std::string& key) {
    return _from->ContainsKey(key) || (_to && _to->ContainsKey(key));
}

void TransitionJsonStorage::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_from, VolatileTag);
    injector.Optional(_to, PlatformPersistentTag);
}

} // namespace Brindle::Storage
