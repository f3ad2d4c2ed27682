/*
 * Maps file names to entity tags in a protobuf message that belongs to one file in a folder.
 * `Load` or `LoadOrCreate` makes the object, lookups and changes then work on the message in
 * memory, and `Save` writes it out whole. Copies of an object share the message through
 * `_content`, so a change made through one shows in the others.
 */
#include "framework/locale/files/LocalizationMetadataFile.h"

#include "framework/core/io/FileUtils.h"
#include "framework/core/io/PathsManager.h"

#include "engine/base/Exception.h"

#include "BR/Rpc/Locale/LocalizationMetadata.pb.h"

namespace Brindle::Locale {

// Starts with an empty message, so that the object is usable even when reading the file fails in
// `Load`.
LocalizationMetadataFile::LocalizationMetadataFile(std::string filePath)
    : _filePath(std::move(filePath)), _content(std::make_shared<Data>()) {}

LocalizationMetadataFile LocalizationMetadataFile::Load(const std::string& folderPath) {
    LocalizationMetadataFile file(PathsManager::Combine(folderPath, MetadataFileName));
    if (!FileUtils::ExistsFile(file._filePath))
        throw FileNotFoundException("Localization metadata file not found at '" + file._filePath + "'");
    try {
        // The result isn't checked: entries parsed before the damage stay. Zero bytes parse as an
        // empty message, which is what `LoadOrCreate` counts on after creating the file.
        file._content->ParseFromString(FileUtils::ReadAllBytes(file._filePath));
    } catch (const IoException&) { // without its tag a file is fetched again
    }
    return file;
}

LocalizationMetadataFile LocalizationMetadataFile::LoadOrCreate(const std::string& folderPath) {
    const std::string path = PathsManager::Combine(folderPath, MetadataFileName);
    if (!FileUtils::ExistsFile(path))
        FileUtils::CreateFile(path);
    return Load(folderPath);
}

std::optional<Etag> LocalizationMetadataFile::GetEtag(const std::string& fileName) const {
    const auto entry = _content->entries().find(fileName);
    if (entry == _content->entries().end())
        return std::nullopt;
    return Etag{entry->second.id(), static_cast<EtagType>(entry->second.type())};
}

void LocalizationMetadataFile::SetEtag(const std::string& fileName, const std::optional<Etag>& etag) {
    if (!etag) {
        Remove(fileName);
        return;
    }
    // The map adds an entry for an unknown name, so a new tag and a changed one take the same
    // path.
    auto& entry = (*_content->mutable_entries())[fileName];
    entry.set_id(etag->Id);
    entry.set_type(static_cast<br::protobuf::locale::Etag_Type>(etag->Type));
}

std::vector<std::string> LocalizationMetadataFile::GetFiles() const {
    std::vector<std::string> names;
    // A protobuf map has no fixed order, so callers can't rely on the order of the names.
    for (const auto& [name, etag] : _content->entries())
        names.push_back(name);
    return names;
}

bool LocalizationMetadataFile::Remove(const std::string& fileName) {
    return _content->mutable_entries()->erase(fileName) > 0;
}

void LocalizationMetadataFile::Save() const { FileUtils::WriteAllBytes(_filePath, _content->SerializeAsString()); }

} // namespace Brindle::Locale
