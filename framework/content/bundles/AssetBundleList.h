#pragma once

// Which bundles there are, in which version, and whether the package's copy or the server's is the one to use.

#include "framework/config/objects/BaseConfig.h"

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace Brindle::Attributes {
class AttrList;
}

namespace Brindle::AssetBundlesClient {

/// "a.b" and "_png" give "a_b_png".
std::string BundleNameOf(std::string_view assetPath, std::string_view suffix);
/// False for what could lead elsewhere as a path or an address: "/a", "a/../b", backslashes, control characters.
bool IsValidBundleName(std::string_view name);

struct Utility {
    /// The folder of the bundles, in the package and on the server.
    static std::string GetPlatformForAssetBundles(bool isAndroid);
    /// The desktop plays an Android phone.
    static std::string GetPlatformName() { return GetPlatformForAssetBundles(true); }
};

/// An entry of a list as it is written.
struct AssetBundleConfig {
    std::string Name;
    std::string Version;
    std::vector<std::string> Dependencies;

    static std::vector<AssetBundleConfig> ReadList(const Attributes::AttrList& list);
    void VisitFields(FieldVisitor& fields);
};

/// A list kept as an asset.
class AssetBundleListConfig : public GameData::BaseConfig {
public:
    std::vector<AssetBundlesClient::AssetBundleConfig> AssetBundleConfig;

    void VisitFields(FieldVisitor& fields) override;
};

struct AssetBundleParsedData {
    std::string Name;
    std::int32_t Version = 0;
    /// The names of all it needs, directly or not.
    std::set<std::string> Dependencies = {};
    /// The server's copy is used, not the package's.
    bool RemoteIsNewest = false;
};

class AssetBundlesParsedData : public std::map<std::string, AssetBundleParsedData, std::less<>> {
public:
    /// Adds what isn't there yet. Dependencies on what the table lacks are dropped, and circles cut.
    void Load(const std::vector<AssetBundleConfig>& list);
    /// Takes over what is newer in `remote`. Returns a note for each dependency between the package and the server.
    std::vector<std::string> Merge(const AssetBundlesParsedData& remote);

    const AssetBundleParsedData* Find(std::string_view name) const;
};

} // namespace Brindle::AssetBundlesClient
