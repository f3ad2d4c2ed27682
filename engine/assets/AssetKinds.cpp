#include "engine/assets/AssetKinds.h"

#include "engine/assets/SceneTemplate.h"
#include "engine/assets/Template.h"
#include "engine/assets/TextAsset.h"
#include "engine/assets/language/DataAssetReader.h"
#include "engine/assets/language/Theme.h"
#include "engine/base/Application.h"
#include "engine/base/Console.h"

#include <algorithm>
#include <map>
#include <typeindex>
#include <unordered_map>

namespace Engine {
namespace {

constexpr const char* kBundled = "/bundled/";

template <class T>
std::shared_ptr<Asset> MakeFromText(const std::string& path, std::string bytes) {
    return std::make_shared<T>(path, std::move(bytes));
}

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

bool StaysInside(const std::filesystem::path& path) {
    return path.is_relative() && std::find(path.begin(), path.end(), "..") == path.end();
}

/// The paths of all packaged files, without extension, by file name. The package doesn't change while the game runs.
const std::multimap<std::string, std::string>& PathsByFileName() {
    static std::filesystem::path folder;
    static std::multimap<std::string, std::string> paths;
    if (folder == Application::Current().packagedFolder)
        return paths;
    folder = Application::Current().packagedFolder;
    paths.clear();
    const size_t prefix = (folder / "").native().size();
    std::error_code error;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error)) {
        const std::string& file = entry.path().native();
        paths.emplace(entry.path().filename(), file.substr(prefix, file.rfind('.') - prefix));
    }
    return paths;
}

} // namespace

void AssetKind::Add(const std::type_info& type, AssetKind kind) { Kinds().insert_or_assign(type, std::move(kind)); }

const AssetKind& AssetKind::Of(const std::type_info& type) {
    const auto found = Kinds().find(type);
    return found == Kinds().end() ? Kinds().at(typeid(DataAsset)) : found->second;
}

std::optional<std::filesystem::path> AssetKind::FindFile(std::string_view path) const {
    if (path.empty() || !StaysInside(path))
        return std::nullopt;
    for (const std::string& extension : extensions) {
        auto file = Application::Current().packagedFolder / path;
        file += extension;
        std::error_code error;
        if (std::filesystem::is_regular_file(file, error))
            return file;
    }
    return std::nullopt;
}

std::optional<std::string> AssetKind::Complete(std::string_view ending) const {
    const std::string tail = "/" + std::string(ending);
    std::optional<std::string> found, bundled;
    for (const std::string& extension : extensions) {
        const auto [first, last] = PathsByFileName().equal_range(tail.substr(tail.rfind('/') + 1) + extension);
        for (auto file = first; file != last; ++file) {
            if (!file->second.ends_with(tail))
                continue;
            if (const std::string path = "/" + file->second; path.find(kBundled) != std::string::npos) {
                if (path.ends_with(kBundled + std::string(ending)))
                    bundled = file->second;
                continue;
            }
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

std::vector<std::string> AssetKind::Named(std::string_view fileName) const {
    std::vector<std::string> paths;
    for (const std::string& extension : extensions) {
        const auto [first, last] = PathsByFileName().equal_range(std::string(fileName) + extension);
        for (auto file = first; file != last; ++file)
            paths.push_back(file->second);
    }
    std::sort(paths.begin(), paths.end());
    return paths;
}

std::vector<std::string> AssetKind::Paths() const {
    std::vector<std::string> paths;
    const auto& folder = Application::Current().packagedFolder;
    std::error_code error;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error)) {
        const std::string extension = entry.path().extension();
        if (std::find(extensions.begin(), extensions.end(), extension) == extensions.end())
            continue;
        std::string path = entry.path().lexically_relative(folder).generic_string();
        path.resize(path.size() - extension.size());
        paths.push_back(std::move(path));
    }
    std::sort(paths.begin(), paths.end());
    return paths;
}

} // namespace Engine
