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
    /// For kinds whose making is slow: what `LoadAsync` calls in place of `make`.
    std::function<Task<std::shared_ptr<Asset>>(std::string path, std::string bytes)> makeAsync = {};
    /// For kinds of which most are never used: they read their file themselves, when they must.
    std::function<std::shared_ptr<Asset>(std::filesystem::path file)> makeUnread = {};

    static void Add(const std::type_info& type, AssetKind kind);
    /// Types that nobody has added are classes of data assets.
    static const AssetKind& Of(const std::type_info& type);

    struct Place {
        std::string path; // whole, without extension
        std::filesystem::path file;
    };
    /// The game's file of that path, else the one whose path ends with these names, else the framework's, found the
    /// same way. None when there is none, or when the path leads out of the folders. When two files of a game end so,
    /// that is logged. A file below a folder `bundled` comes last, and only by its whole path from there.
    std::optional<Place> Find(std::string_view path) const;
    /// The paths of all files of that name, in whatever folder, sorted.
    std::vector<std::string> Named(std::string_view fileName) const;
    /// Every path that has a file of this kind, sorted.
    std::vector<std::string> Paths() const;
};

} // namespace Engine
