#pragma once

// Which files make which assets, and where they lie. Behind `Resources`, the template language and the checker.

#include "engine/assets/Resources.h"

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace Engine {

struct AssetKind {
    std::vector<std::string> extensions;
    Resources::Maker make;
    /// For kinds whose making is slow: what `LoadAsync` calls in its place.
    std::function<Task<std::shared_ptr<Asset>>(std::string path, std::string bytes)> makeAsync = {};
    /// For kinds of which most are never used: they read their file themselves, when they must.
    std::function<std::shared_ptr<Asset>(std::filesystem::path file)> makeUnread = {};

    static void Add(const std::type_info& type, AssetKind kind);
    /// Types that nobody has added are classes of data assets.
    static const AssetKind& Of(const std::type_info& type);

    /// The file of a path; none when there is none or when the path leads out of the packaged folder.
    std::optional<std::filesystem::path> FindFile(std::string_view path) const;
    /// The whole path of the one file whose path ends with these names. When two do, that is logged, and it is none.
    /// A file below a folder `bundled` comes last, and only by its whole path from there.
    std::optional<std::string> Complete(std::string_view ending) const;
    /// The paths of all files of that name, in whatever folder, sorted.
    std::vector<std::string> Named(std::string_view fileName) const;
    /// Every path that has a file of this kind, sorted.
    std::vector<std::string> Paths() const;
};

} // namespace Engine
