#pragma once

// Many files at once, named by a folder (all files below it) or by a pattern: "logs/*.txt", or "logs/**.txt" for those
// in subfolders, too. Everything here needs local paths.

#include "framework/Forward.h"

#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

namespace Brindle::IO {

class FileTrees {
public:
    /// Source and destination of each file.
    using Pairs = std::map<std::string, std::string>;
    /// Asked about each pair; false leaves it out.
    using OperationFilter = std::function<bool(const std::string& src, const std::string& dst)>;
    /// Regular expressions and what takes the place of their matches.
    using Replacements = std::vector<std::pair<std::string, std::string>>;

    struct Found {
        std::vector<std::string> Files;
        /// What the files' paths begin with, up to a separator; empty for a single file. A missing folder has one, too.
        std::string Folder;
    };

    static Found Find(const std::string& src);

    /// Keeps the relative paths below `dst` and overwrites what is there.
    static void Copy(const std::string& src, const std::string& dst, const OperationFilter& each = AcceptAll);

    /// Files that differ, by default; also those that only the destination has.
    static Pairs Compare(const std::string& src, const std::string& dst, const OperationFilter& op = AreDifferent);
    /// The same without those that only the destination has.
    static Pairs CompareSource(const std::string& src, const std::string& dst,
                               const OperationFilter& op = AreDifferent);

    /// Renames the files and folders below `path` whose names match `pattern`. A folder that may not be renamed is left
    /// alone with all it holds.
    static void ReplaceFileNames(const std::string& path, const std::string& pattern, const Replacements& repls,
                                 const OperationFilter& dlg = AcceptAll);
    static void ReplaceTextInFile(const std::string& path, const Replacements& repls);

private:
    static bool AcceptAll(const std::string&, const std::string&) { return true; }
    static bool AreDifferent(const std::string& src, const std::string& dst);
};

} // namespace Brindle::IO
