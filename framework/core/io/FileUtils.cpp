#include "framework/core/io/FileUtils.h"

#include "framework/core/io/WebRequest.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/StringUtils.h"

#include "engine/assets/Background.h"
#include "engine/base/Exception.h"
#include "engine/base/Files.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace Brindle::IO {

namespace fs = std::filesystem;

namespace {

constexpr std::string_view kByteOrderMark = "\uFEFF";
constexpr std::string_view kZeroWidthSpace = "\u200B";
constexpr char kSeparator = '/';
constexpr size_t kBytesToProbe = 512;

void RequireWritable(const std::string& path) {
    if (!FileUtils::IsWritable(path))
        throw IoException("Path needs to be writable.");
}

/// Gives failures of the file system the type that callers expect.
template <class Change>
auto RaisingIoErrors(Change&& change) {
    try {
        return change();
    } catch (const fs::filesystem_error& error) {
        throw WriteException(error.path1(), error.code());
    }
}

/// How the names of a file's damaged copies begin.
std::string DamagedPrefix(const fs::path& file) { return file.stem().string() + ".damaged_"; }

/// "a.damaged_1.json" for "a.json", or the next number that is free.
fs::path PlaceAside(const fs::path& file) {
    fs::path aside = file;
    for (int number = 1; fs::exists(aside); ++number)
        aside.replace_filename(DamagedPrefix(file) + std::to_string(number)) += file.extension();
    return aside;
}

bool IsFile(const std::string& path) {
    std::error_code ignored;
    return fs::is_regular_file(path, ignored);
}

bool IsDirectory(const std::string& path) {
    std::error_code ignored;
    return fs::is_directory(path, ignored);
}

std::string Trim(std::string text) {
    std::string_view rest = text;
    for (size_t before = 0; before != rest.size();) {
        before = rest.size();
        for (const std::string_view mark : {kByteOrderMark, kZeroWidthSpace}) {
            if (rest.starts_with(mark))
                rest.remove_prefix(mark.size());
            if (rest.ends_with(mark))
                rest.remove_suffix(mark.size());
        }
    }
    return std::string(rest);
}

FileUtils::Content TryList(const std::string& path) {
    FileUtils::RequireLocal(path);
    try {
        return FileUtils::List(path);
    } catch (...) {
        Log::x(std::current_exception());
        return {};
    }
}

/// A local path for the address of a file on this device.
std::string LocalOf(const std::string& path) {
    constexpr std::string_view kFile = "file://";
    return path.starts_with(kFile) ? StringUtils::UnescapeUriData(path.substr(kFile.size())) : path;
}

/// Where the path after "scheme://server" begins; 0 for a local path.
size_t ServerLength(const std::string& path) {
    const size_t mark = path.find("://");
    return mark == std::string::npos ? 0 : std::min(path.find(kSeparator, mark + 3), path.size());
}

} // namespace

void FileUtils::RequireLocal(const std::string& path) {
    if (IsUrl(path))
        throw IoException("Path needs to be local.");
}

bool FileUtils::ExistsFile(const std::string& path) { return IsUrl(path) ? ExistsUrl(path) : IsFile(path); }

bool FileUtils::ExistsDirectory(const std::string& path) { return IsUrl(path) ? ExistsUrl(path) : IsDirectory(path); }

std::string FileUtils::ReadAllBytes(const std::string& path) {
    if (IsUrl(path))
        return ReadUrl(path);
    if (auto bytes = ReadWholeFile(path))
        return *std::move(bytes);
    if (!IsFile(path))
        throw FileNotFoundException("Could not find file '" + path + "'");
    throw IoException("Could not read '" + path + "'");
}

std::string FileUtils::ReadAllText(const std::string& path) {
    std::string text = ReadAllBytes(path);
    if (IsUrl(path))
        return Trim(std::move(text));
    return text.starts_with(kByteOrderMark) ? text.substr(kByteOrderMark.size()) : text;
}

std::unique_ptr<std::istream> FileUtils::ReadFileStream(const std::string& path) {
    if (IsUrl(path))
        return std::make_unique<std::istringstream>(ReadUrl(path));
    auto file = std::make_unique<std::ifstream>(path, std::ios::binary);
    if (!IsFile(path) || !*file)
        throw FileNotFoundException("Could not open file '" + path + "'");
    return file;
}

bool FileUtils::IsBinary(const std::string& path) {
    const std::string bytes = ReadAllBytes(path);
    return std::string_view(bytes).substr(0, kBytesToProbe).find(std::string_view("\0\0", 2)) != std::string::npos;
}

std::string FileUtils::Combine(const std::string& basePath, const std::string& relPath) {
    if (!IsUrl(basePath))
        return fs::path(basePath) / relPath;
    return ResolveUrl(basePath, relPath);
}

bool FileUtils::IsWritable(const std::string& path) {
    std::error_code ignored;
    const auto status = fs::status(path, ignored);
    return !IsUrl(path) && (!fs::exists(status) || (status.permissions() & fs::perms::owner_write) != fs::perms::none);
}

std::int64_t FileUtils::FileSize(const std::string& path) {
    std::error_code error;
    const auto size = IsUrl(path) ? 0 : fs::file_size(path, error);
    if (error)
        throw IoException("Could not read '" + path + "': " + error.message());
    return static_cast<std::int64_t>(size);
}

void FileUtils::CreateDirectory(const std::string& path) {
    if (ExistsDirectory(path))
        return;
    RequireLocal(path);
    RaisingIoErrors([&] { fs::create_directories(path); });
}

void FileUtils::CreateFile(const std::string& path, bool overwrite) {
    if (!overwrite && ExistsFile(path))
        throw IoException("File already exists.");
    WriteAllBytes(path, {});
}

void FileUtils::WriteAllBytes(const std::string& path, const std::string& bytes) {
    RequireWritable(path);
    WriteWholeFile(path, bytes);
}

Task<> FileUtils::WriteAllBytesAsync(std::string path, std::string bytes) {
    co_await Background::Files().Run([path = std::move(path), bytes = std::move(bytes)] {
        WriteAllBytes(path, bytes);
        return true;
    });
}

bool FileUtils::DeleteFile(const std::string& path) {
    return !IsUrl(path) && IsFile(path) && RaisingIoErrors([&] { return fs::remove(path); });
}

void FileUtils::MoveAside(const std::string& path) {
    RaisingIoErrors([&] { fs::rename(path, PlaceAside(path)); });
}

void FileUtils::CopyAside(const std::string& path) {
    RaisingIoErrors([&] { fs::copy_file(path, PlaceAside(path)); });
}

void FileUtils::DeleteWithDamagedCopies(const std::string& path) {
    DeleteFile(path);
    for (const fs::path file : GetFilesInDirectory(fs::path(path).parent_path()))
        if (file.filename().string().starts_with(DamagedPrefix(path)))
            DeleteFile(file);
}

bool FileUtils::DeleteDirectory(const std::string& path) {
    return !IsUrl(path) && IsDirectory(path) && RaisingIoErrors([&] { return fs::remove_all(path) > 0; });
}

bool FileUtils::CopyFile(const std::string& from, const std::string& to, bool overwrite) {
    if (!overwrite && ExistsFile(to))
        return false;
    RequireWritable(to);
    WriteWholeFile(to, ReadAllBytes(from));
    return true;
}

FileUtils::Content FileUtils::List(const std::string& path) {
    RequireLocal(path);
    Content content;
    try {
        for (const auto& entry : fs::directory_iterator(fs::absolute(path)))
            if (entry.is_directory())
                content.Directories.push_back(entry.path());
            else if (entry.is_regular_file() && !IsTemporaryFile(entry.path()))
                content.Files.push_back(entry.path());
    } catch (const fs::filesystem_error& error) {
        throw IoException("Could not list '" + path + "': " + error.code().message());
    }
    std::ranges::sort(content.Files);
    std::ranges::sort(content.Directories);
    return content;
}

std::vector<std::string> FileUtils::GetFilesInDirectory(const std::string& path) { return TryList(path).Files; }

std::vector<std::string> FileUtils::GetDirectories(const std::string& path) { return TryList(path).Directories; }

bool FileUtils::IsDirectoryEmpty(const std::string& path) {
    if (!IsDirectory(path))
        return false;
    const Content content = List(path);
    return content.Files.empty() && content.Directories.empty();
}

bool FileUtils::CompareFiles(const std::string& path1, const std::string& path2) {
    RequireLocal(path1);
    RequireLocal(path2);
    if (path1 == path2)
        return true;
    if (!IsFile(path1) || !IsFile(path2))
        return !IsFile(path1) && !IsFile(path2);
    return FileSize(path1) == FileSize(path2) && ReadAllBytes(path1) == ReadAllBytes(path2);
}

std::string FileUtils::CleanPath(const std::string& path) {
    return path.substr(0, path.find_last_not_of(kSeparator) + 1);
}

std::string FileUtils::GetWildcardBasePath(const std::string& path) {
    const std::string clean = CleanPath(path);
    const size_t wildcard = clean.find_first_of("?*");
    if (wildcard == std::string::npos)
        return clean;
    const size_t separator = clean.rfind(kSeparator, wildcard);
    return separator == std::string::npos ? std::string() : clean.substr(0, separator);
}

std::string FileUtils::SetDefaultFileName(const std::string& path, const std::string& filename) {
    return path.empty() || path.ends_with(kSeparator) || ExistsDirectory(path) ? Combine(path, filename) : path;
}

std::string FileUtils::MakeRelativePath(const std::string& fromPath, const std::string& toPath) {
    if (fromPath.empty())
        throw ArgumentNullException("fromPath");
    if (toPath.empty())
        throw ArgumentNullException("toPath");
    const std::string from = LocalOf(fromPath), to = LocalOf(toPath);
    const size_t server = ServerLength(from);
    if (from.substr(0, server) != to.substr(0, ServerLength(to)))
        return toPath;
    // An address that ends with its server names the server's root.
    const auto pathOf = [server](const std::string& path) -> fs::path {
        return path.size() == server ? "/" : path.substr(server);
    };
    const std::string relative = pathOf(to).lexically_relative(pathOf(from).parent_path());
    return server > 0 ? StringUtils::UnescapeUriData(relative) : relative;
}

} // namespace Brindle::IO
