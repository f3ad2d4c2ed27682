/*
 * Turns written lists of bundles into a table by name that tells each bundle's version, everything
 * it needs, and whether the server's copy is the one to use. ReadList gives raw entries, Load
 * filters and parses them into a table, and Merge lays a server table over the packaged one. Both
 * end by completing the dependencies, so users of an entry need not follow chains themselves.
 */
#include "framework/content/bundles/AssetBundleList.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/Numbers.h"
#include "framework/core/utils/StringUtils.h"

#include "engine/base/Fields.h"

#include <algorithm>

namespace Brindle::AssetBundlesClient {
namespace {

/// Gives each entry all that it needs by way of others, but never itself.
void CloseDependencies(AssetBundlesParsedData& table) {
    // Only a newly inserted name adds its own needs to the work list, so circles end: where a
    // needs b and b needs a, a is left with {b} and b with {a}.
    for (auto& [name, data] : table) {
        std::vector<std::string> open(data.Dependencies.begin(), data.Dependencies.end());
        data.Dependencies.clear();
        while (!open.empty()) {
            const AssetBundleParsedData* needed = table.Find(open.back());
            open.pop_back();
            if (needed && needed != &data && data.Dependencies.insert(needed->Name).second)
                open.insert(open.end(), needed->Dependencies.begin(), needed->Dependencies.end());
        }
    }
}

std::string Origin(const AssetBundleParsedData& data) {
    return (data.RemoteIsNewest ? "'Remote:' '" : "'Local:' '") + data.Name + "'";
}

} // namespace

std::string BundleNameOf(std::string_view assetPath, std::string_view suffix) {
    std::string name(assetPath);
    std::ranges::replace(name, '.', '_');
    return name.append(suffix);
}

bool IsValidBundleName(std::string_view name) {
    // Two dots are refused anywhere, so "a..b" fails too. The parameter is unsigned because, where
    // char is signed, the bytes of UTF-8 letters would be negative and count as control
    // characters.
    return !name.empty() && name.front() != '/' && name.find("..") == std::string_view::npos &&
           std::ranges::none_of(name, [](unsigned char c) { return c == '\\' || c < ' ' || c == 0x7F; });
}

std::string Utility::GetPlatformForAssetBundles(bool isAndroid) { return isAndroid ? "android_etc" : "ios"; }

std::vector<AssetBundleConfig> AssetBundleConfig::ReadList(const AttrList& list) {
    std::vector<AssetBundleConfig> entries;
    for (const Attr& item : list) {
        const AttrDic entry = item.AsDic();
        entries.push_back({entry.GetValue("name").ToString(), entry.GetValue("version").ToString(),
                           entry["dependencies"].AsList().ToList<std::string>()});
    }
    return entries;
}

void AssetBundleConfig::VisitFields(FieldVisitor& fields) {
    fields.Field("name", Name);
    fields.Field("version", Version);
    fields.Field("dependencies", Dependencies);
}

void AssetBundleListConfig::VisitFields(FieldVisitor& fields) {
    // Inside this class the name means the vector member, which hides the type of the same name.
    fields.Field("bundles", AssetBundleConfig);
    BaseConfig::VisitFields(fields);
}

void AssetBundlesParsedData::Load(const std::vector<AssetBundleConfig>& list) {
    for (const AssetBundleConfig& entry : list) {
        if (entry.Name.empty())
            continue;
        if (!IsValidBundleName(entry.Name)) {
            Log::e("The bundle name '" + StringUtils::EscapeUriData(entry.Name) + "' is refused");
            continue;
        }
        // The first entry of a name decides the version and later ones only add dependencies: "a"
        // at 3 and then at 5 stays at 3. A version that is no number becomes 0, which Merge
        // doesn't take over.
        auto& data =
            try_emplace(entry.Name,
                        AssetBundleParsedData{entry.Name, ParseNumber<std::int32_t>(entry.Version).value_or(0)})
                .first->second;
        data.Dependencies.insert(entry.Dependencies.begin(), entry.Dependencies.end());
    }
    CloseDependencies(*this);
}

std::vector<std::string> AssetBundlesParsedData::Merge(const AssetBundlesParsedData& remote) {
    for (const auto& [name, data] : remote) {
        const AssetBundleParsedData* local = Find(name);
        // At equal versions the present entry stays: 3 against 3 changes nothing, 4 against 3
        // replaces it, dependencies included.
        if (data.Version > 0 && (!local || local->Version < data.Version))
            insert_or_assign(name, data).first->second.RemoteIsNewest = true;
    }
    // Replaced entries may bring other dependencies, so the sets are completed again. The at()
    // below relies on it, as it throws for a name that the table lacks.
    CloseDependencies(*this);

    std::vector<std::string> issues;
    for (const auto& [name, data] : *this)
        for (const std::string& dependency : data.Dependencies)
            if (const AssetBundleParsedData& needed = at(dependency); needed.RemoteIsNewest != data.RemoteIsNewest)
                issues.push_back(Origin(data) + " - " + Origin(needed) + " dependency.");
    return issues;
}

const AssetBundleParsedData* AssetBundlesParsedData::Find(std::string_view name) const {
    const auto found = find(name);
    return found == end() ? nullptr : &found->second;
}

} // namespace Brindle::AssetBundlesClient
