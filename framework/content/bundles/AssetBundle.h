#pragma once

// Assets that travel together: a plain zip file, read in memory. An entry's path without its last extension names the
// asset, whatever its case; the extension gives its kind, as in `assets/`. Nothing is ever unpacked to disk.

#include "framework/Forward.h"

#include "engine/assets/AssetSource.h"
#include "engine/base/Task.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Engine {
struct AssetKind;
}

namespace Brindle::AssetBundlesClient {

class AssetBundle : public AssetSource, public std::enable_shared_from_this<AssetBundle> {
public:
    /// Bytes by path.
    using Files = std::map<std::string, std::string>;
    static constexpr size_t MaxUnpackedSize = 256 << 20;

    /// None unless the whole archive reads cleanly. For any thread.
    static std::optional<Files> Unpack(std::string_view zip);
    static std::string Pack(const Files& files);

    explicit AssetBundle(Files files);

    /// One of its own assets, named by its whole path; none when it is missing or damaged. It needs the bundle
    /// no longer.
    std::shared_ptr<Asset> LoadAsset(const std::type_info& type, std::string_view name);
    template <class T>
    std::shared_ptr<T> LoadAsset(std::string_view name) {
        return std::dynamic_pointer_cast<T>(LoadAsset(typeid(T), name));
    }
    /// Makes an asset in the background, where its kind can and it refers to no other, so that loading it takes no
    /// time.
    Task<> Prepare(const std::type_info& type, std::string name);
    /// Whether it has an asset of that name, of whatever kind.
    bool Contains(std::string_view name) const;
    /// Lets go of the large pictures that nobody else holds. They are made anew when they are asked for.
    void FreeLargePictures();

    /// Where its assets find what they refer to, after the bundle itself and before the package.
    void SetDependencies(std::vector<std::weak_ptr<AssetBundle>> dependencies) {
        _dependencies = std::move(dependencies);
    }

    std::shared_ptr<Asset> Find(const std::type_info& type, std::string_view path) override;

private:
    struct Entry {
        std::string Name; // as written
        std::string Extension;
        std::string Bytes;
    };

    const Entry* FindEntry(const AssetKind& kind, std::string_view name) const;

    std::multimap<std::string, Entry> _entries; // by name in lower case
    std::map<std::pair<const AssetKind*, const Entry*>, std::shared_ptr<Asset>> _assets;
    std::vector<std::weak_ptr<AssetBundle>> _dependencies;
};

} // namespace Brindle::AssetBundlesClient
