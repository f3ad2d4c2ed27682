#include "framework/core/io/FileTrees.h"

#include "framework/core/io/FileUtils.h"
#include "framework/core/utils/StringUtils.h"

#include "engine/base/Exception.h"

#include <unicode/regex.h>

#include <algorithm>
#include <filesystem>

namespace Brindle::IO {
namespace {

/// The part of `src` behind its folder without wildcards.
std::string PatternOf(const std::string& src) {
    const std::string folder = FileUtils::GetWildcardBasePath(src);
    return src.substr(std::min(folder.empty() ? 0 : folder.size() + 1, src.size()));
}

void AddMatches(const std::string& folder, const std::string& pattern, bool isDeep, std::vector<std::string>& files) {
    const FileUtils::Content content = FileUtils::List(folder);
    for (const std::string& file : content.Files)
        if (StringUtils::GlobMatch(pattern, std::filesystem::path(file).filename().string()))
            files.push_back(file);
    if (isDeep)
        for (const std::string& child : content.Directories)
            AddMatches(child, pattern, true, files);
}

/// Where a file of one tree lies in the other.
std::string Counterpart(const std::string& file, const std::string& folder, const std::string& otherFolder) {
    return folder.empty() ? otherFolder : FileUtils::Combine(otherFolder, StringUtils::RemovePrefix(file, folder));
}

std::string Replace(std::string text, const FileTrees::Replacements& repls) {
    for (const auto& [expression, replacement] : repls) {
        UErrorCode status = U_ZERO_ERROR;
        const icu::UnicodeString whole = icu::UnicodeString::fromUTF8(text);
        icu::RegexMatcher matcher(icu::UnicodeString::fromUTF8(expression), whole, 0, status);
        matcher.setStackLimit(0, status); // a match may be as long as the file
        const icu::UnicodeString replaced = matcher.replaceAll(icu::UnicodeString::fromUTF8(replacement), status);
        if (U_FAILURE(status))
            throw FormatException("'" + expression + "' can't be replaced: " + u_errorName(status));
        if (replaced == whole)
            continue;
        text.clear();
        replaced.toUTF8String(text);
    }
    return text;
}

/// The path after renaming; the same one when its name does not match or stays as it is.
std::string Renamed(const std::string& path, const std::string& pattern, const FileTrees::Replacements& repls) {
    const std::filesystem::path old = path;
    const std::string name = old.filename();
    return StringUtils::GlobMatch(pattern, name) ? old.parent_path() / Replace(name, repls) : old;
}

void Move(const std::string& from, const std::string& to) {
    // The system's rename replaces what is there.
    if (std::filesystem::exists(to))
        throw IoException("Could not rename '" + from + "': '" + to + "' is there already");
    std::error_code error;
    std::filesystem::rename(from, to, error);
    if (error)
        throw IoException("Could not rename '" + from + "' to '" + to + "': " + error.message());
}

} // namespace

bool FileTrees::AreDifferent(const std::string& src, const std::string& dst) {
    return !FileUtils::CompareFiles(src, dst);
}

FileTrees::Found FileTrees::Find(const std::string& src) {
    FileUtils::RequireLocal(src);
    if (FileUtils::ExistsFile(src))
        return {{src}, {}};
    const bool isFolder = FileUtils::ExistsDirectory(src);
    const std::string folder = isFolder ? src : FileUtils::GetWildcardBasePath(src);
    if (folder.empty())
        return {};
    // Listed paths are absolute.
    const std::string base = FileUtils::CleanPath(std::filesystem::absolute(folder).lexically_normal());
    if (!FileUtils::ExistsDirectory(base))
        return {{}, base};
    Found found{{}, base + "/"};
    AddMatches(base, isFolder ? "*" : PatternOf(src), isFolder || src.find("**") != std::string::npos, found.Files);
    return found;
}

void FileTrees::Copy(const std::string& src, const std::string& dst, const OperationFilter& each) {
    FileUtils::RequireLocal(dst);
    const Found found = Find(src);
    for (const std::string& file : found.Files) {
        const std::string to = Counterpart(file, found.Folder, dst);
        if (each(file, to))
            FileUtils::CopyFile(file, to, true);
    }
}

FileTrees::Pairs FileTrees::CompareSource(const std::string& src, const std::string& dst, const OperationFilter& op) {
    FileUtils::RequireLocal(dst);
    Pairs pairs;
    const Found found = Find(src);
    for (const std::string& file : found.Files) {
        const std::string to = Counterpart(file, found.Folder, dst);
        if (op(file, to))
            pairs[file] = to;
    }
    return pairs;
}

FileTrees::Pairs FileTrees::Compare(const std::string& src, const std::string& dst, const OperationFilter& op) {
    Pairs pairs = CompareSource(src, dst, op);
    const std::string source = Find(src).Folder;
    if (source.empty())
        return pairs;
    const bool isPattern = StringUtils::IsWildcard(src) && FileUtils::ExistsDirectory(dst);
    const Found found = Find(isPattern ? FileUtils::Combine(dst, PatternOf(src)) : dst);
    for (const std::string& file : found.Files) {
        const std::string from = Counterpart(file, found.Folder, source);
        if (op(from, file))
            pairs[from] = file;
    }
    return pairs;
}

void FileTrees::ReplaceFileNames(const std::string& path, const std::string& pattern, const Replacements& repls,
                                 const OperationFilter& dlg) {
    const FileUtils::Content content = FileUtils::List(path);
    for (const std::string& file : content.Files) {
        const std::string renamed = Renamed(file, pattern, repls);
        if (renamed != file && dlg(file, renamed))
            Move(file, renamed);
    }
    for (const std::string& folder : content.Directories) {
        const std::string renamed = Renamed(folder, pattern, repls);
        if (renamed != folder && !dlg(folder, renamed))
            continue;
        if (renamed != folder)
            Move(folder, renamed);
        ReplaceFileNames(renamed, pattern, repls, dlg);
    }
}

void FileTrees::ReplaceTextInFile(const std::string& path, const Replacements& repls) {
    FileUtils::WriteAllText(path, Replace(FileUtils::ReadAllText(path), repls));
}

} // namespace Brindle::IO
