/*
 * Finds bundles by computed paths alone, with no index beside the files. A file's write time
 * doubles as the time of its last use: Contains and Read renew it, and RemoveUnusedFor goes by it.
 * Store writes first and then clears away the name's other versions.
 */
#include "framework/content/ContentCache.h"

#include "framework/core/utils/CryptographyUtils.h"

#include "engine/base/Application.h"
#include "engine/base/Exception.h"
#include "engine/base/Files.h"

#include <algorithm>
#include <cctype>
#include <vector>

namespace Brindle::ContentAssets {
namespace {

namespace fs = std::filesystem;

// Lists the files before anyone touches them, so callers can delete without upsetting the walk. A
// missing folder gives an empty list, and an error midway ends the list there.
std::vector<fs::path> FilesBelow(const fs::path& folder) {
    std::vector<fs::path> files;
    std::error_code error, ignored;
    for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
        if (entry->is_regular_file(ignored))
            files.push_back(entry->path());
    return files;
}

bool RemoveAll(const fs::path& folder) {
    std::error_code error;
    fs::remove_all(folder, error);
    return !error;
}

} // namespace

ContentCache::ContentCache() : _folder(Application::Current().persistentFolder / "ContentCache") {}

fs::path ContentCache::FolderOf(std::string_view name) const { return _folder / CryptographyUtils::SHA256(name); }

// A version of 1 to 64 letters and digits becomes the file name as it is, so a 64-digit hex hash
// stays readable; others are hashed. Thus "../x" can't shape the path, and an empty version still
// gets a file name.
fs::path ContentCache::FileOf(std::string_view name, std::string_view version) const {
    // Versions come from outside, too.
    const bool isPlain = !version.empty() && version.size() <= 64 &&
                         std::ranges::all_of(version, [](unsigned char c) { return std::isalnum(c); });
    return FolderOf(name) / (isPlain ? std::string(version) : CryptographyUtils::SHA256(version));
}

bool ContentCache::Contains(std::string_view name, std::string_view version) const {
    const fs::path file = FileOf(name, version);
    std::error_code error;
    if (!fs::is_regular_file(file, error))
        return false;
    // Marks the use. A failure is ignored, as the file is there all the same.
    fs::last_write_time(file, fs::file_time_type::clock::now(), error);
    return true;
}

std::optional<std::string> ContentCache::Read(std::string_view name, std::string_view version) const {
    return Contains(name, version) ? ReadWholeFile(FileOf(name, version)) : std::nullopt;
}

bool ContentCache::Store(std::string_view name, std::string_view version, std::string_view bytes) const {
    const fs::path file = FileOf(name, version);
    try {
        WriteWholeFile(file, bytes);
    } catch (const IoException&) {
        return false;
    }
    // Comes after the write, so a failed one doesn't cost the older versions.
    for (const fs::path& other : FilesBelow(FolderOf(name)))
        if (other != file)
            RemoveAll(other);
    return true;
}

// A name that was never stored counts as cleared, since removing a missing folder is no error.
bool ContentCache::ClearAllCachedVersions(std::string_view name) const { return RemoveAll(FolderOf(name)); }

void ContentCache::RemoveUnusedFor(std::chrono::seconds time) const {
    const auto limit = fs::file_time_type::clock::now() - time;
    std::error_code error;
    for (const fs::path& file : FilesBelow(_folder)) {
        if (fs::last_write_time(file, error) >= limit)
            continue;
        fs::remove(file, error);
        fs::remove(file.parent_path(), error); // when it is empty
    }
}

std::uintmax_t ContentCache::Size() const {
    std::uintmax_t size = 0;
    for (const fs::path& file : FilesBelow(_folder)) {
        std::error_code error;
        const std::uintmax_t bytes = fs::file_size(file, error);
        // On an error file_size gives the largest number, which would spoil the sum.
        size += error ? 0 : bytes;
    }
    return size;
}

} // namespace Brindle::ContentAssets
