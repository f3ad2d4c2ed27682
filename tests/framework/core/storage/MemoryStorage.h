/*
 * Keeps the JSON texts of a storage in a map that lives as long as the object, and can be told to
 * fail on writing as a full disk would.
 */
#pragma once

#include "framework/core/storage/BaseStringJsonStorage.h"

#include "engine/base/Exception.h"

#include <map>

namespace Tests {

/// Keeps values for one test.
class MemoryStorage : public Engine::Object, public Brindle::Storage::BaseStringJsonStorage {
public:
    bool isFull = false;

    bool Remove(const std::string& key) override { return _texts.erase(key) > 0; }
    bool ContainsKey(const std::string& key) override { return _texts.contains(key); }

protected:
    std::optional<std::string> LoadString(const std::string& key) override {
        // The check comes first because operator[] would add an empty entry for a missing key.
        return ContainsKey(key) ? std::optional(_texts[key]) : std::nullopt;
    }
    void SaveString(const std::string& key, const std::string& text) override {
        // Thrown before the assignment, so a refused write leaves the earlier text in place.
        if (isFull)
            throw Engine::IoException("No space left");
        _texts[key] = text;
    }

private:
    std::map<std::string, std::string> _texts;
};

} // namespace Tests
