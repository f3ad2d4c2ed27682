/*
 * Stores the version file, the language files and a metadata file with their tags in one folder
 * per environment, or in a single folder in bundled mode. The version file is the index: which
 * language files are loaded, kept or deleted follows from it. Missing or damaged files read as an
 * empty result, so the caller can download them again. Updates and deletions do nothing in a cache
 * that isn't editable, and a failed write of a file is logged and reported as false.
 */
#include "framework/locale/files/LocalizationCache.h"

#include "framework/core/io/FileUtils.h"
#include "framework/core/io/PathsManager.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/locale/download/ILocalizationRepository.h"
#include "framework/locale/files/LanguageDataFile.h"
#include "framework/locale/files/LocalizationMetadataFile.h"
#include "framework/locale/files/LocalizationVersionFile.h"

#include "engine/base/Exception.h"

#include "BR/Rpc/Locale/LocalizationLanguageFile.pb.h"
#include "BR/Rpc/Locale/LocalizationVersion.pb.h"

#include <cstdlib>
#include <filesystem>
#include <functional>
#include <set>

namespace Brindle::Locale {
namespace {

constexpr const char* kVersion = LocalizationVersionFile::VersionFileName;
constexpr const char* kMetadata = LocalizationMetadataFile::MetadataFileName;

/// Names come from the server: nothing but a file of the texts' own may be read, written or deleted by them.
bool IsLanguageFileName(const std::string& name) {
    // The explicit length keeps the NUL in the set, as the view would otherwise end before it. A
    // name with a NUL inside would differ from kVersion as a string and yet name the same file
    // once a system call stops reading at it.
    constexpr std::string_view kForbidden("/\\\0", 3);
    return !name.empty() && name != "." && name != ".." && name != kVersion && name != kMetadata &&
           name.find_first_of(kForbidden) == std::string::npos;
}

/// A full disk costs another download, and nothing else.
bool Try(const std::function<void()>& write) {
    try {
        write();
        return true;
    } catch (const IoException&) {
        Log::x(std::current_exception());
        return false;
    }
}

/// The content comes before the tag: an old tag beside new content only costs another download.
bool Store(const std::string& folder, const std::string& fileName, const google::protobuf::Message& content,
           const std::optional<Etag>& etag) {
    return Try([&] {
        FileUtils::WriteAllBytes(PathsManager::Combine(folder, fileName), content.SerializeAsString());
        // Loaded afresh each time, so the tags of the other files in the folder are kept when it
        // is saved.
        auto metadata = LocalizationMetadataFile::LoadOrCreate(folder);
        metadata.SetEtag(fileName, etag);
        metadata.Save();
    });
}

std::string MakeTemporaryFolder() {
    std::string path = std::filesystem::temp_directory_path() / "localization-XXXXXX";
    // mkdtemp replaces the six X in place, so path holds the real name afterwards.
    if (!mkdtemp(path.data()))
        throw IoException("Could not create '" + path + "'");
    return path;
}

} // namespace

void LocalizationCache::InjectMembers(Dependency::Injector& injector) { injector.Required(_repository); }

const std::string& LocalizationCache::CachePath() const {
    // Found on first use and then kept. Volatile mode depends on this, as each call of FindPath
    // creates another temporary folder there.
    if (_cachePath.empty())
        _cachePath = FindPath();
    return _cachePath;
}

std::string LocalizationCache::FindPath() const {
    const std::string parent = _mode == CacheMode::Volatile  ? MakeTemporaryFolder()
                               : _mode == CacheMode::Bundled ? PathsManager::PackagedAssetsPath()
                                                             : PathsManager::TemporaryDataPath();
    const std::string path = PathsManager::Combine(parent, DirectoryName);
    if (IsCacheEditable() && FileUtils::IsUrl(path))
        throw InvalidOperationException("Trying to initialize non bundled cache at invalid path '" + path + "'");
    return path;
}

std::string LocalizationCache::FolderOf(EnvironmentType environment) const {
    // The packaged files exist once for all environments, so the environment is not even looked
    // up; the other modes add its id as a folder.
    if (_mode == CacheMode::Bundled)
        return CachePath();
    return PathsManager::Combine(CachePath(), _repository->GetEnvironmentId(environment));
}

void LocalizationCache::Clear() {
    if (IsCacheEditable())
        FileUtils::DeleteDirectory(CachePath());
}

std::optional<LocalizationVersionFile> LocalizationCache::LoadVersion(EnvironmentType environment) const {
    const std::string folder = FolderOf(environment);
    try {
        const auto metadata = LocalizationMetadataFile::Load(folder);
        return LocalizationVersionFile::LoadFromFile(PathsManager::Combine(folder, kVersion),
                                                     metadata.GetEtag(kVersion));
    } catch (const FileNotFoundException&) {
        return std::nullopt;
    } catch (const Exception& error) { // the texts that ship with the game count then
        Log::e("Localization", std::string("Damaged file: ") + error.what());
        // The damaged file stays where it is; with no local version to compare against, the next
        // download sends no tag and can overwrite it.
        return std::nullopt;
    }
}

std::vector<LanguageDataFile> LocalizationCache::LoadLanguageDataFiles(EnvironmentType environment,
                                                                       const std::string& language) const {
    std::vector<LanguageDataFile> files;
    // Files that can't be loaded are left out one by one, so the list may be shorter than the
    // version's. The order matters, because of equal keys the text of the later file wins when
    // they are loaded into one table.
    if (const auto version = LoadVersion(environment))
        for (const std::string& name : version->GetLanguageDataFilesForLanguage(language))
            if (auto file = LoadLanguageDataFile(environment, name))
                files.push_back(*std::move(file));
    return files;
}

std::optional<LanguageDataFile> LocalizationCache::LoadLanguageDataFile(EnvironmentType environment,
                                                                        const std::string& fileName) const {
    if (!IsLanguageFileName(fileName))
        return std::nullopt;
    const std::string folder = FolderOf(environment);
    const std::string path = PathsManager::Combine(folder, fileName);
    try {
        const auto metadata = LocalizationMetadataFile::Load(folder);
        return LanguageDataFile::LoadFromFile(path, metadata.GetEtag(fileName));
    } catch (const FileNotFoundException&) {
        return std::nullopt;
    } catch (const Exception& error) {
        Log::e("Localization", std::string("Damaged file: ") + error.what());
        if (IsCacheEditable())
            FileUtils::DeleteFile(path);
        return std::nullopt;
    }
}

bool LocalizationCache::UpdateVersion(EnvironmentType environment, const LocalizationVersionFile& remote) {
    // The new list has to be in place before anything is purged. If it were the other way round
    // and the write failed, the old list would still name files that are gone.
    if (!IsCacheEditable() || !Store(FolderOf(environment), kVersion, remote.Content(), remote.GetEtag()))
        return false;
    // A failed clean-up only leaves unlisted files behind; the new version is already stored, so
    // the result stays true.
    Try([&] { Purge(environment, remote); });
    return true;
}

void LocalizationCache::Purge(EnvironmentType environment, const LocalizationVersionFile& version) {
    const std::string folder = FolderOf(environment);
    const auto listed = version.GetLanguageDataFiles();
    std::set<std::string> kept(listed.begin(), listed.end());
    // Both would otherwise be deleted as unlisted. With a and b listed and a and c in the folder,
    // only c goes; b is simply not downloaded yet.
    kept.insert({kVersion, kMetadata});

    auto metadata = LocalizationMetadataFile::LoadOrCreate(folder);
    for (const std::string& name : metadata.GetFiles())
        if (!kept.contains(name))
            metadata.Remove(name);
    metadata.Save();
    for (const std::string& path : FileUtils::GetFilesInDirectory(folder))
        if (!kept.contains(std::filesystem::path(path).filename()))
            FileUtils::DeleteFile(path);
}

bool LocalizationCache::UpdateLanguageData(EnvironmentType environment, const LanguageDataFile& file) {
    return IsCacheEditable() && IsLanguageFileName(file.FileName()) &&
           Store(FolderOf(environment), file.FileName(), file.Content(), file.GetEtag());
}

void LocalizationCache::DeleteAllLanguageData(EnvironmentType environment, const std::string& language) {
    // Without a version nothing says which files belong to the language, so nothing is deleted.
    const auto version = IsCacheEditable() ? LoadVersion(environment) : std::nullopt;
    if (!version)
        return;
    Try([&] {
        const std::string folder = FolderOf(environment);
        auto metadata = LocalizationMetadataFile::LoadOrCreate(folder);
        bool hasChanged = false;
        // A tag is removed only for a file that DeleteFile reports as deleted, and the metadata is
        // written once at the end if that removed one.
        for (const std::string& name : version->GetLanguageDataFilesForLanguage(language))
            if (IsLanguageFileName(name) && FileUtils::DeleteFile(PathsManager::Combine(folder, name)))
                hasChanged |= metadata.Remove(name);
        if (hasChanged)
            metadata.Save();
    });
}

} // namespace Brindle::Locale
