/*
 * Maps keys to paths below a root folder and keeps one JSON text in each file. All access by key
 * goes through `PathOf`, which refuses keys that don't name a file below the root.
 */
#include "framework/core/storage/FileJsonStorage.h"

#include "engine/base/Application.h"
#include "engine/base/Exception.h"
#include "engine/base/Files.h"

#include <nlohmann/json.hpp>

namespace Brindle::Storage {

FileJsonStorage::FileJsonStorage() : FileJsonStorage(Application::Current().persistentFolder) {}

FileJsonStorage::FileJsonStorage(std::filesystem::path root) : _root(std::move(root)) {
    // With an empty root, keys would be resolved against the working directory.
    if (_root.empty())
        throw ArgumentException("A file storage needs a folder.");
}

std::optional<JsonToken> FileJsonStorage::Load(const std::string& key) {
    const auto path = PathOf(key);
    const auto text = ReadWholeFile(path);
    std::error_code closed; // a folder that another user keeps to themselves holds nothing for this one
    // No text from an existing path is a failed read, not a missing value. Returning none would
    // let the caller take the data for lost and write over it.
    if (!text && std::filesystem::exists(path, closed))
        throw IoException("Could not read '" + path.string() + "'.");
    if (!text || text->empty())
        return std::nullopt;
    return Json::ParseToken(*text);
}

void FileJsonStorage::Save(const std::string& key, const JsonToken& value) {
    WriteWholeFile(PathOf(key), Json::WriteToken(value));
}

bool FileJsonStorage::Remove(const std::string& key) {
    // `remove` also deletes empty folders, so the check for a regular file comes first.
    return ContainsKey(key) && std::filesystem::remove(PathOf(key));
}

bool FileJsonStorage::ContainsKey(const std::string& key) {
    std::error_code closed;
    return std::filesystem::is_regular_file(PathOf(key), closed);
}

void FileJsonStorage::Clear() { std::filesystem::remove_all(_root); }

std::filesystem::path FileJsonStorage::PathOf(const std::string& key) const {
    // Normalizing first exposes hidden ways out: "a/../b" becomes "b" and is fine, "a/../../b"
    // becomes "../b" and is refused. "a/" is refused for having no file name, and an absolute path
    // because joining it would drop the root.
    const auto relative = std::filesystem::path(key).lexically_normal();
    const bool isInside = !relative.empty() && relative.is_relative() && relative.has_filename() &&
                          *relative.begin() != ".." && relative != ".";
    if (!isInside)
        throw ArgumentException("The key '" + key + "' names no file of the storage.");
    return _root / relative;
}

} // namespace Brindle::Storage
