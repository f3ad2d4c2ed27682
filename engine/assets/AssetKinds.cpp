/*
 * Maps asset types to file extensions and makers, and turns the paths that callers write into
 * files on disk. A lookup goes through two folders, the packaged one and then the framework's; in
 * each, the exact path is tried before a search for a longer path with the same ending. That
 * search and Named use an index by file name, which a folder builds at first need and keeps until
 * its own path changes. Paths walks the disk anew at each call instead.
 */
#include "engine/assets/AssetKinds.h"

#include "engine/assets/SceneTemplate.h"
#include "engine/assets/Template.h"
#include "engine/assets/TextAsset.h"
#include "engine/assets/language/DataAssetReader.h"
#include "engine/assets/language/Theme.h"
#include "engine/base/Application.h"
#include "engine/base/Console.h"

#include <algorithm>
#include <array>
#include <map>
#include <typeindex>
#include <unordered_map>

namespace Engine {
namespace {

// The slashes on both sides make this match a whole folder name, so a folder such as "unbundled"
// is not meant.
constexpr const char* kBundled = "/bundled/";

template <class T>
std::shared_ptr<Asset> MakeFromText(const std::string& path, std::string bytes) {
    return std::make_shared<T>(path, std::move(bytes));
}

// The map is never freed, so it can still be asked while other statics are being destroyed.
std::unordered_map<std::type_index, AssetKind>& Kinds() {
    static auto& kinds = *new std::unordered_map<std::type_index, AssetKind>{
        {typeid(TextAsset),
         {{".txt", ".json", ".bytes"},
          [](const std::string&, std::string bytes) { return std::make_shared<TextAsset>(std::move(bytes)); }}},
        {typeid(Template), {{".template"}, MakeFromText<Template>}},
        {typeid(SceneTemplate), {{".scene"}, MakeFromText<SceneTemplate>}},
        {typeid(Theme), {{".values"}, MakeFromText<Theme>}},
        {typeid(DataAsset), {{".asset"}, ParseDataAsset}},
    };
    return kinds;
}

// Compares whole parts of the path: "a..b" passes, while "a/../b" is refused even though it would
// end inside.
bool StaysInside(const std::filesystem::path& path) {
    return path.is_relative() && std::find(path.begin(), path.end(), "..") == path.end();
}

/// One of the folders that content comes from. It doesn't change while the game runs.
class ContentFolder {
public:
    /// The game's, then the framework's.
    static std::array<ContentFolder, 2>& All() {
        static auto& folders = *new std::array<ContentFolder, 2>;
        // The folders are taken from the application at each call. Open does nothing while they
        // are the same, so the indexes survive.
        folders[0].Open(Application::Current().packagedFolder);
        folders[1].Open(Application::Current().frameworkFolder);
        return folders;
    }

    const std::filesystem::path& Path() const { return _path; }
    /// The paths of all files, without extension, by file name.
    const std::multimap<std::string, std::string>& PathsByFileName();
    std::optional<std::filesystem::path> FindFile(const AssetKind& kind, std::string_view path) const;
    /// The whole path of the one file whose path ends with these names. When two do, that is logged, and it is none.
    std::optional<std::string> Complete(const AssetKind& kind, std::string_view ending);

private:
    void Open(const std::filesystem::path& path) {
        if (_path == path)
            return;
        _path = path;
        // The index lists files of the former folder, so it has to go with the path.
        _pathsByFileName.reset();
    }

    std::filesystem::path _path;
    // Unset until somebody asks. An empty map means that the folder was read and had nothing.
    std::optional<std::multimap<std::string, std::string>> _pathsByFileName;
};

const std::multimap<std::string, std::string>& ContentFolder::PathsByFileName() {
    if (_pathsByFileName)
        return *_pathsByFileName;
    _pathsByFileName.emplace();
    // Joining with an empty name adds the closing slash to the prefix. For "/game/assets" it is 13
    // long, so "/game/assets/ui/card.template" is stored as "ui/card" under the key
    // "card.template".
    const size_t prefix = (_path / "").native().size();
    std::error_code error;
    // With the error code, a folder that can't be opened gives an empty index rather than an
    // exception.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(_path, error)) {
        const std::string& file = entry.path().native();
        _pathsByFileName->emplace(entry.path().filename(), file.substr(prefix, file.rfind('.') - prefix));
    }
    return *_pathsByFileName;
}

std::optional<std::filesystem::path> ContentFolder::FindFile(const AssetKind& kind, std::string_view path) const {
    // Without this, an empty folder would turn the path into one relative to the working
    // directory.
    if (_path.empty())
        return std::nullopt;
    for (const std::string& extension : kind.extensions) {
        auto file = _path / path;
        // Appends to the name as it is. Replacing the extension would cut a name that has a dot of
        // its own, such as "icon.big".
        file += extension;
        std::error_code error;
        if (std::filesystem::is_regular_file(file, error))
            return file;
    }
    return std::nullopt;
}

std::optional<std::string> ContentFolder::Complete(const AssetKind& kind, std::string_view ending) {
    // The leading slash lets "card" match "ui/card" but not "ui/postcard". A file directly in the
    // folder has no slash before it and doesn't match, but Find has tried the exact path by then.
    const std::string tail = "/" + std::string(ending);
    std::optional<std::string> found, bundled;
    for (const std::string& extension : kind.extensions) {
        // Only the last name is looked up in the index: for "ui/card" that is "card" with the
        // extension. The test of the whole tail then drops files of that name in other folders.
        const auto [first, last] = PathsByFileName().equal_range(tail.substr(tail.rfind('/') + 1) + extension);
        for (auto file = first; file != last; ++file) {
            if (!file->second.ends_with(tail))
                continue;
            // The added slash lets a `bundled` folder at the very top match too.
            // "ui/bundled/icons/star" is found as "icons/star", but not as "star".
            if (const std::string path = "/" + file->second; path.find(kBundled) != std::string::npos) {
                if (path.ends_with(kBundled + std::string(ending)))
                    bundled = file->second;
                continue;
            }
            // The search runs over all extensions of the kind, so two files that differ only in
            // extension count as two as well.
            if (found) {
                Console::Error("'" + std::string(ending) + "' stands twice: '" + *found + "' and '" + file->second +
                               "'.");
                return std::nullopt;
            }
            found = file->second;
        }
    }
    return found ? found : bundled;
}

// Sorting has to come first, because unique drops only equal neighbours. A path repeats when both
// folders have it, or when it exists with several extensions.
void SortOnce(std::vector<std::string>& paths) {
    std::ranges::sort(paths);
    const auto repeated = std::ranges::unique(paths);
    paths.erase(repeated.begin(), repeated.end());
}

} // namespace

// A second call for the same type replaces the first entry.
void AssetKind::Add(const std::type_info& type, AssetKind kind) { Kinds().insert_or_assign(type, std::move(kind)); }

// The reference stays valid when kinds are added later, since an unordered_map doesn't move its
// elements.
const AssetKind& AssetKind::Of(const std::type_info& type) {
    const auto found = Kinds().find(type);
    return found == Kinds().end() ? Kinds().at(typeid(DataAsset)) : found->second;
}

std::optional<AssetKind::Place> AssetKind::Find(std::string_view path) const {
    if (path.empty() || !StaysInside(path))
        return std::nullopt;
    for (ContentFolder& folder : ContentFolder::All()) {
        if (auto file = folder.FindFile(*this, path))
            return Place{std::string(path), *std::move(file)};
        // Complete gives only the path, so FindFile runs again to learn which extension is there.
        // For "card" the place may then hold "ui/card". If the ending is ambiguous in the first
        // folder, the search still goes on to the second.
        if (auto whole = folder.Complete(*this, path))
            if (auto file = folder.FindFile(*this, *whole))
                return Place{*std::move(whole), *std::move(file)};
    }
    return std::nullopt;
}

std::vector<std::string> AssetKind::Named(std::string_view fileName) const {
    std::vector<std::string> paths;
    for (ContentFolder& folder : ContentFolder::All())
        for (const std::string& extension : extensions) {
            const auto [first, last] = folder.PathsByFileName().equal_range(std::string(fileName) + extension);
            for (auto file = first; file != last; ++file)
                paths.push_back(file->second);
        }
    SortOnce(paths);
    return paths;
}

std::vector<std::string> AssetKind::Paths() const {
    std::vector<std::string> paths;
    for (const ContentFolder& folder : ContentFolder::All()) {
        std::error_code error;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder.Path(), error)) {
            const std::string extension = entry.path().extension();
            if (std::find(extensions.begin(), extensions.end(), extension) == extensions.end())
                continue;
            std::string path = entry.path().lexically_relative(folder.Path()).generic_string();
            // Cuts the extension off the end: "ui/card.template" becomes "ui/card".
            path.resize(path.size() - extension.size());
            paths.push_back(std::move(path));
        }
    }
    SortOnce(paths);
    return paths;
}

} // namespace Engine
