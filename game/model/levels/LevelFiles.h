#pragma once

// Where the copies of a language's level content lie. `language` is its content name, `LanguageModel::Config`.

#include "game/model/Forward.h"

#include <string>
#include <vector>

namespace Lexmoor::LevelFiles {

/// A content name comes from the network, and becomes part of paths and addresses.
bool IsPlainName(std::string_view language);

/// "<basePath>/<language>_<tab>_<baseFileName>.<ext>"
std::string GeneratePath(const std::string& language, const std::string& tab, const std::string& baseFileName,
                         const std::string& ext, const std::string& basePath, bool addExtension);

// What the server sent last.
std::string GetLevelDataPath(const std::string& language, const std::string& tab);
std::string GetHashPath(const std::string& language, const std::string& tab);
// What ships with the game: a resource's name, or the file that a tool writes.
std::string GetBundleDataPath(const std::string& language, const std::string& tab, bool addExtension = false,
                              const std::string& basePath = {});
std::string GetBundleHashPath(const std::string& language, const std::string& tab, bool addExtension = false,
                              const std::string& basePath = {});

struct Copy {
    /// Empty when there is no such copy.
    std::string Text;
    std::string Hash;
};

Copy BuiltInCopy(const std::string& language, const std::string& tab);
/// The server's while that is there and readable, else the built-in one.
Copy LocalCopy(const std::string& language, const std::string& tab);
inline std::string GetLocalLevelHash(const std::string& language, const std::string& tab) {
    return LocalCopy(language, tab).Hash;
}
/// The data first: a hash never stands for data that isn't there.
void UpdateLocalData(const std::string& language, const std::string& tab, const Copy& copy);

/// From {"content": {tab: ...}, "hashes": {tab: hash}}, in the order of `tabs`.
void GetHashesAndData(const AttrDic& data, std::vector<std::string>& hashes, std::vector<Attr>& levelsData,
                      const std::vector<std::string>& tabs);

} // namespace Lexmoor::LevelFiles
