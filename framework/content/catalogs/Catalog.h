#pragma once

// Says which asset a key names, and in which bundle it comes:
//
//     {"bundles": {"winter": {"location": "REMOTE_ENVIRONMENT/winter.zip", "size": 48213, "sha256": "9f86...",
//                             "dependencies": ["fonts"]}, "fonts": {...}},
//      "assets": [{"keys": ["snow", "winter_art"], "bundle": "winter", "asset": "art/snow"},
//                 {"keys": ["coin"], "asset": "icons/coin"}]}
//
// A bundle has 128 MB at most. A row without one names a packaged asset. A key may stand in several rows: a download
// takes all of them, a load the first.

#include "framework/Forward.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Brindle::ContentAssets {

struct CatalogBundle {
    std::string Name;
    /// Its address, once the transformers have seen it.
    std::string InternalId;
    std::int64_t Size = 0;
    std::string Sha256;
};

struct ResourceLocation {
    /// The first key of its row.
    std::string PrimaryKey;
    std::string AssetName;
    /// The asset's own bundle, then all that this depends on; none for a packaged asset.
    std::vector<CatalogBundle> Bundles;
};

class Catalog {
public:
    /// Raises an `InvalidDataException` for anything but a whole catalog.
    static Catalog Parse(std::string_view json);

    /// Empty for a key that it doesn't know.
    std::vector<ResourceLocation> Locate(std::string_view key) const;

private:
    struct Bundle {
        CatalogBundle File;
        std::vector<std::string> Dependencies;
    };
    struct Row {
        std::string PrimaryKey;
        std::string AssetName;
        std::string BundleName;
    };

    void CheckReferences() const;
    void CollectBundles(const std::string& name, std::vector<CatalogBundle>& bundles) const;

    std::map<std::string, Bundle> _bundles;
    std::multimap<std::string, Row, std::less<>> _rows; // by key
};

} // namespace Brindle::ContentAssets
