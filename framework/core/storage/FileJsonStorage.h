#pragma once

#include "framework/core/storage/IJsonStorage.h"

#include "engine/base/Object.h"

#include <filesystem>

namespace Brindle::Storage {

/// Keeps each value in a file of its own, named like the key; "a/b" is the file "b" in the folder "a".
/// A key that leads out of the root is an `ArgumentException`.
class FileJsonStorage : public Object, public IJsonStorage {
public:
    /// In the folder of the player's files.
    FileJsonStorage();
    explicit FileJsonStorage(std::filesystem::path root);

    std::optional<JsonToken> Load(const std::string& key) override;
    /// The file is written whole or not at all.
    void Save(const std::string& key, const JsonToken& value) override;
    bool Remove(const std::string& key) override;
    bool ContainsKey(const std::string& key) override;

    /// Deletes the root with everything in it, whoever made it.
    void Clear();

private:
    std::filesystem::path PathOf(const std::string& key) const;

    std::filesystem::path _root;
};

} // namespace Brindle::Storage
