#pragma once

// Files by path. A path that holds "://" is an address: it can be read, but not written or listed.
//
// Failures raise an `IoException`. A file is written whole or not at all.

#include "framework/Forward.h"

#include "engine/base/Task.h"

#include <cstdint>
#include <istream>
#include <memory>
#include <string>
#include <vector>

namespace Brindle::IO {

class FileUtils {
public:
    // Files and addresses.
    static bool IsUrl(const std::string& path) { return path.find("://") != std::string::npos; }
    /// An `IoException` for an address.
    static void RequireLocal(const std::string& path);
    static bool ExistsFile(const std::string& path);
    static bool ExistsDirectory(const std::string& path);
    static std::string ReadAllBytes(const std::string& path);
    /// Without a byte-order mark.
    static std::string ReadAllText(const std::string& path);
    static std::unique_ptr<std::istream> ReadFileStream(const std::string& path);
    /// Two zero bytes in a row near the beginning.
    static bool IsBinary(const std::string& path);
    static std::string Combine(const std::string& basePath, const std::string& relPath);

    // Files only.
    /// True also for a file that isn't there yet.
    static bool IsWritable(const std::string& path);
    /// 0 for an address.
    static std::int64_t FileSize(const std::string& path);
    /// Makes missing parents, too.
    static void CreateDirectory(const std::string& path);
    /// Makes an empty file, and its folder.
    static void CreateFile(const std::string& path, bool overwrite = false);
    static void WriteAllBytes(const std::string& path, const std::string& bytes);
    static void WriteAllText(const std::string& path, const std::string& text) { WriteAllBytes(path, text); }
    static Task<> WriteAllBytesAsync(std::string path, std::string bytes);
    /// False when there is none.
    static bool DeleteFile(const std::string& path);
    /// Keeps a damaged file under a name that no write touches: "a.json" as "a.damaged_1.json", the next as "_2".
    static void MoveAside(const std::string& path);
    /// The same, but the file stays, too: for one of which much is sound.
    static void CopyAside(const std::string& path);
    /// The file, and all that were moved aside from its place.
    static void DeleteWithDamagedCopies(const std::string& path);
    /// With all its content.
    static bool DeleteDirectory(const std::string& path);
    /// False, and nothing copied, when `to` is there and may not be overwritten.
    static bool CopyFile(const std::string& from, const std::string& to, bool overwrite = false);
    /// What a folder holds, with full paths.
    struct Content {
        std::vector<std::string> Files;
        std::vector<std::string> Directories;
    };
    static Content List(const std::string& path);
    // The same; empty, and an error in the log, when the folder can't be read.
    static std::vector<std::string> GetFilesInDirectory(const std::string& path);
    static std::vector<std::string> GetDirectories(const std::string& path);
    static bool IsDirectoryEmpty(const std::string& path);
    /// True when both hold the same or both are missing.
    static bool CompareFiles(const std::string& path1, const std::string& path2);

    // Path texts.
    /// Without separators at the end.
    static std::string CleanPath(const std::string& path);
    /// The folder in front of the first "?" or "*".
    static std::string GetWildcardBasePath(const std::string& path);
    /// Adds the file name when `path` is a folder.
    static std::string SetDefaultFileName(const std::string& path, const std::string& filename);
    /// From the folder that `fromPath` is in (or is, with a separator at its end). Addresses of other servers stay
    /// whole.
    static std::string MakeRelativePath(const std::string& fromPath, const std::string& toPath);
};

} // namespace Brindle::IO

namespace Brindle {
using IO::FileUtils;
} // namespace Brindle
