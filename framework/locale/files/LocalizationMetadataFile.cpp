#include "framework/locale/files/LocalizationMetadataFile.h"

#include "framework/core/io/FileUtils.h"
#include "framework/core/io/PathsManager.h"

#include "engine/base/Exception.h"

#include "BR/Rpc/Locale/LocalizationMetadata.pb.h"

namespace Brindle::Locale {

using br::protobuf::locale::Metadata;

LocalizationMetadataFile LocalizationMetadataFile::Load(const std::string& folderPath) {
    LocalizationMetadataFile file(PathsManager::Combine(folderPath, MetadataFileName));
    if (!FileUtils::ExistsFile(file._filePath))
        throw FileNotFoundException("Localization metadata file not found at '" + file._filePath + "'");
    Metadata metadata;
    try {
        metadata.ParseFromString(FileUtils::ReadAllBytes(file._filePath)); // without its tag a file is fetched again
    } catch (const FileNotFoundException&) {
        throw;
    } catch (const IoException&) {
        FileUtils::DeleteFile(file._filePath);
    }
    for (const auto& [name, etag] : metadata.entries())
        file._entries[name] = {etag.id(), static_cast<EtagType>(etag.type())};
    return file;
}

LocalizationMetadataFile LocalizationMetadataFile::LoadOrCreate(const std::string& folderPath) {
    const std::string path = PathsManager::Combine(folderPath, MetadataFileName);
    if (!FileUtils::ExistsFile(path))
        FileUtils::CreateFile(path);
    return Load(folderPath);
}

std::optional<Etag> LocalizationMetadataFile::GetEtag(const std::string& fileName) const {
    const auto entry = _entries.find(fileName);
    return entry == _entries.end() ? std::nullopt : std::optional(entry->second);
}

void LocalizationMetadataFile::SetEtag(const std::string& fileName, const std::optional<Etag>& etag) {
    if (etag)
        _entries.insert_or_assign(fileName, *etag);
    else
        Remove(fileName);
}

std::vector<std::string> LocalizationMetadataFile::GetFiles() const {
    std::vector<std::string> names;
    for (const auto& [name, etag] : _entries)
        names.push_back(name);
    return names;
}

void LocalizationMetadataFile::Save() const {
    Metadata metadata;
    for (const auto& [name, etag] : _entries) {
        auto& entry = (*metadata.mutable_entries())[name];
        entry.set_id(etag.Id);
        entry.set_type(static_cast<br::protobuf::locale::Etag_Type>(etag.Type));
    }
    FileUtils::WriteAllBytes(_filePath, metadata.SerializeAsString());
}

} // namespace Brindle::Locale
