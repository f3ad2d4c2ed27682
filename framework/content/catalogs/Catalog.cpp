/*
 * Turns catalog JSON into bundles by name and asset rows by key, and answers which assets and
 * bundles a key needs. Parse validates each bundle as it reads it and checks the references
 * between entries at the end. Locate and CollectBundles rely on that: they look bundles up without
 * handling a missing name.
 */
#include "framework/content/catalogs/Catalog.h"

#include "framework/backend/http/HttpEncoding.h"
#include "framework/core/utils/Unicode.h"

#include "engine/base/Exception.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cctype>

namespace Brindle::ContentAssets {
namespace {

using Names = std::vector<std::string>;

constexpr std::int64_t kMegabyte = 1 << 20;
// Taken from the HTTP layer's body limit, so a catalog can't list a bundle too large to be
// received.
constexpr std::int64_t kLargestSize = Network::HttpEncoding::kMaxBodySize;

[[noreturn]] void Refuse(const std::string& why) { throw InvalidDataException("The catalog is damaged: " + why); }

CatalogBundle ReadBundle(const std::string& name, const nlohmann::json& entry) {
    CatalogBundle bundle{name, entry.at("location").get<std::string>(), 0, entry.at("sha256").get<std::string>()};
    // A size that is text or a fraction, such as 48213.5, leaves 0 here and is refused just below.
    if (entry.at("size").is_number_integer())
        bundle.Size = entry["size"].get<std::int64_t>();
    if (bundle.Size <= 0)
        Refuse("the bundle '" + name + "' has no size");
    if (bundle.Size > kLargestSize)
        Refuse("the bundle '" + name + "' is larger than the " + std::to_string(kLargestSize / kMegabyte) +
               " MB that can be downloaded");
    // SHA-256 has 32 bytes, which makes 64 hex digits. The unsigned char matters, since isxdigit
    // is undefined for negative values.
    if (bundle.Sha256.size() != 64 ||
        !std::ranges::all_of(bundle.Sha256, [](unsigned char c) { return std::isxdigit(c); }))
        Refuse("the bundle '" + name + "' has no SHA-256");
    // Lower case gives one spelling for comparing hashes and for naming cache versions.
    bundle.Sha256 = ToLower(bundle.Sha256);
    return bundle;
}

} // namespace

Catalog Catalog::Parse(std::string_view json) {
    Catalog catalog;
    try {
        const auto document = nlohmann::json::parse(json);
        if (document.contains("bundles"))
            for (const auto& [name, entry] : document["bundles"].get_ref<const nlohmann::json::object_t&>())
                catalog._bundles[name] = {ReadBundle(name, entry), entry.value("dependencies", Names())};
        for (const auto& row : document.at("assets").get_ref<const nlohmann::json::array_t&>()) {
            const auto keys = row.at("keys").get<Names>();
            // Each key gets its own entry with the row's first key as primary: "snow" and
            // "winter_art" both carry "snow". Equal keys keep the order of the file, which decides
            // the row that a load takes. A row with no keys adds nothing.
            for (const std::string& key : keys)
                catalog._rows.emplace(key, Row{keys[0], row.at("asset").get<std::string>(), row.value("bundle", "")});
        }
    } catch (const nlohmann::json::exception& error) {
        Refuse(error.what());
    }
    // Waits until all is read, because a bundle may depend on one that is listed later.
    catalog.CheckReferences();
    return catalog;
}

void Catalog::CheckReferences() const {
    const auto check = [this](const std::string& name) {
        if (!_bundles.contains(name))
            Refuse("it lacks the bundle '" + name + "'");
    };
    for (const auto& [name, bundle] : _bundles)
        std::ranges::for_each(bundle.Dependencies, check);
    for (const auto& [key, row] : _rows)
        if (!row.BundleName.empty())
            check(row.BundleName);
}

std::vector<ResourceLocation> Catalog::Locate(std::string_view key) const {
    std::vector<ResourceLocation> locations;
    for (auto [entry, last] = _rows.equal_range(key); entry != last; ++entry) {
        const Row& row = entry->second;
        locations.push_back({row.PrimaryKey, row.AssetName, {}});
        if (!row.BundleName.empty())
            CollectBundles(row.BundleName, locations.back().Bundles);
    }
    return locations;
}

// The list is also the queue: each bundle's dependencies are appended and visited in turn. The
// name check ends cycles, so winter and fonts that need each other give winter, fonts. The index
// stays valid when push_back reallocates. The asset's own bundle must stay first, as loading
// relies on it.
void Catalog::CollectBundles(const std::string& name, std::vector<CatalogBundle>& bundles) const {
    bundles.push_back(_bundles.at(name).File);
    for (size_t i = 0; i < bundles.size(); ++i)
        for (const std::string& dependency : _bundles.at(bundles[i].Name).Dependencies)
            if (std::ranges::count(bundles, dependency, &CatalogBundle::Name) == 0)
                bundles.push_back(_bundles.at(dependency).File);
}

} // namespace Brindle::ContentAssets
