#pragma once

// Downloaded bundles on the device, one version of each: `<folder>/<SHA-256 of the name>/<version>`. A version is a
// number or a hash of the content. Callers store only what has opened cleanly. Nothing here raises, and any thread may
// call it.

#include "framework/Forward.h"

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Brindle::ContentAssets {

class ContentCache {
public:
    /// "ContentCache" among the player's files.
    ContentCache();
    explicit ContentCache(std::filesystem::path folder) : _folder(std::move(folder)) {}

    // These count as uses: who asks for a bundle needs it, perhaps later.
    bool Contains(std::string_view name, std::string_view version) const;
    std::optional<std::string> Read(std::string_view name, std::string_view version) const;

    /// Takes the place of the name's other versions; false when it can't be written.
    bool Store(std::string_view name, std::string_view version, std::string_view bytes) const;

    /// False when something stays.
    bool ClearAllCachedVersions(std::string_view name) const;
    void RemoveUnusedFor(std::chrono::seconds time) const;

    /// Bytes on the disk.
    std::uintmax_t Size() const;

private:
    std::filesystem::path FolderOf(std::string_view name) const;
    std::filesystem::path FileOf(std::string_view name, std::string_view version) const;

    std::filesystem::path _folder;
};

} // namespace Brindle::ContentAssets
