/*
 * Names, reads and writes the copies of level content, one pair of text and hash for each language
 * and tab. The path functions all go through `GeneratePath`, so readers and writers agree on the
 * names. `LocalCopy` prefers the files that `UpdateLocalData` wrote and falls back to the
 * resources built into the game.
 */
#include "game/model/levels/LevelFiles.h"

#include "game/model/utils/Documents.h"

#include "framework/core/io/PathsManager.h"
#include "framework/core/utils/StringUtils.h"

#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/base/Files.h"

namespace Lexmoor::LevelFiles {
namespace {

// A missing asset gives an empty text, which `BuiltInCopy` takes as no copy.
std::string BuiltInText(const std::string& name) {
    const auto asset = Resources::Load<TextAsset>(name);
    return asset ? asset->Text() : "";
}

} // namespace

bool IsPlainName(std::string_view language) {
    // The parameter is unsigned because `std::isalnum` is undefined for negative values, which
    // bytes beyond ASCII may have as plain `char`.
    const auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-' || c == '.'; };
    // The first character must be a letter, which refuses "../en"; "en/x" fails on its slash
    // below. An empty name passes.
    const bool isNumberOrPath = !language.empty() && !std::isalpha(static_cast<unsigned char>(language[0]));
    return !isNumberOrPath && std::ranges::all_of(language, isPlain);
}

std::string GeneratePath(const std::string& language, const std::string& tab, const std::string& baseFileName,
                         const std::string& ext, const std::string& basePath, bool addExtension) {
    return (basePath.empty() ? "" : basePath + "/") + language + "_" + tab + "_" + baseFileName +
           (addExtension ? "." + ext : "");
}

std::string GetLevelDataPath(const std::string& language, const std::string& tab) {
    return GeneratePath(language, tab, "dataV2", "json", PathsManager::AppPersistentDataPath(), true);
}

std::string GetHashPath(const std::string& language, const std::string& tab) {
    return GeneratePath(language, tab, "hashV2", "txt", PathsManager::AppPersistentDataPath(), true);
}

// With the default arguments this is a bare resource name, such as "en_main_bundle_data", as
// `BuiltInText` needs it.
std::string GetBundleDataPath(const std::string& language, const std::string& tab, bool addExtension,
                              const std::string& basePath) {
    return GeneratePath(language, tab, "bundle_data", "json", basePath, addExtension);
}

std::string GetBundleHashPath(const std::string& language, const std::string& tab, bool addExtension,
                              const std::string& basePath) {
    return GeneratePath(language, tab, "bundle_hash", "txt", basePath, addExtension);
}

Copy BuiltInCopy(const std::string& language, const std::string& tab) {
    Copy copy{BuiltInText(GetBundleDataPath(language, tab)), {}};
    // Without a text the hash stays empty too. Trimming keeps a line end in the shipped file from
    // making the hash differ.
    if (!copy.Text.empty())
        copy.Hash = StringUtils::Trim(BuiltInText(GetBundleHashPath(language, tab)));
    return copy;
}

Copy LocalCopy(const std::string& language, const std::string& tab) {
    // Text and hash come from the same place. If the hash file is missing, the hash is empty
    // rather than the built-in one, which would belong to another text.
    if (auto text = ReadWholeFile(GetLevelDataPath(language, tab)); text && Documents::IsJsonList(*text))
        return {std::move(*text), ReadWholeFile(GetHashPath(language, tab)).value_or("")};
    return BuiltInCopy(language, tab);
}

void UpdateLocalData(const std::string& language, const std::string& tab, const Copy& copy) {
    if (Documents::TryWrite(GetLevelDataPath(language, tab), copy.Text))
        Documents::TryWrite(GetHashPath(language, tab), copy.Hash);
}

void GetHashesAndData(const AttrDic& data, std::vector<std::string>& hashes, std::vector<Attr>& levelsData,
                      const std::vector<std::string>& tabs) {
    hashes.clear();
    levelsData.clear();
    // Each tab adds one entry to both lists, so index i in either belongs to `tabs[i]`.
    for (const std::string& tab : tabs) {
        hashes.push_back(data["hashes"].AsDic().GetValue(tab).ToString());
        levelsData.push_back(data["content"].AsDic()[tab]);
    }
}

} // namespace Lexmoor::LevelFiles
