// Makes a packaged bundle of every file below a folder `bundled` in assets/, and their list. The build runs it:
//
//     pack_bundles [--check]      with --check it only says whether it could

#include "framework/content/bundles/AssetBundle.h"
#include "framework/content/bundles/AssetBundleList.h"
#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/attributes/JsonAttrSerializer.h"
#include "framework/core/utils/Unicode.h"

#include "engine/base/Application.h"
#include "engine/base/Files.h"

#include <iostream>
#include <sstream>

using namespace Brindle;
using namespace Brindle::AssetBundlesClient;
namespace fs = std::filesystem;

namespace {

/// The one file of a bundle.
struct Source {
    std::string Asset; // its path below `bundled`, without the extension
    std::string Extension;
    std::string Bytes;
    // Names of bundles, not of assets. FindDependencies fills it.
    std::set<std::string> Dependencies = {};

    bool IsPicture() const { return Extension == ".svg" || Extension == ".png" || Extension == ".jpg"; }
    std::string BundleName() const {
        if (Extension == ".bytes") // the level editor writes "WordValues_en", the game asks for "wordvalues_en"
            return BundleNameOf(Brindle::ToLower(Asset), "_bytes");
        // All kinds of pictures share one ending, so "body.svg" and "body.png" in the same place
        // get the same name, and Add refuses the second. Cutting off the dot needs an extension,
        // which ReadSources sees to.
        return BundleNameOf(Asset, IsPicture()                ? "_png"
                                   : Extension == ".template" ? "_json"
                                                              : "_" + Extension.substr(1));
    }
};

using Bundles = std::map<std::string, Source>;

void Add(Bundles& bundles, Source source) {
    // Both are made before `source` is moved into the map, because the message below still needs
    // them.
    const std::string name = source.BundleName(), file = source.Asset + source.Extension;
    if (!IsValidBundleName(name) || !bundles.emplace(name, std::move(source)).second)
        throw std::runtime_error("bundled/" + file + ": the bundle '" + name +
                                 "' stands twice, or can't have this name");
}

Bundles ReadSources(const fs::path& assets) {
    constexpr std::string_view kFolder = "/bundled/";
    Bundles bundles;
    for (const auto& entry : fs::recursive_directory_iterator(assets)) {
        // The slash in front lets a folder `bundled` directly below assets/ match, too.
        const std::string path = "/" + entry.path().lexically_relative(assets).generic_string();
        const size_t folder = path.find(kFolder);
        if (folder == std::string::npos || !entry.is_regular_file() || !entry.path().has_extension())
            continue;
        // For "/store/bundled/ui/icon.svg" the folder is found at 6, and 9 characters further on
        // "ui/icon.svg" begins. The first `bundled` in a path counts.
        fs::path asset = path.substr(folder + kFolder.size());
        // Must be taken before the next line, where replace_extension() cuts it off the same path.
        const std::string extension = asset.extension();
        // value() throws for a file that can't be read, which ends the program through the handler
        // of main.
        Add(bundles, {asset.replace_extension(), extension, ReadWholeFile(entry.path()).value()});
    }
    return bundles;
}

/// A template or data asset needs the bundles whose assets it names.
void FindDependencies(Bundles& bundles) {
    // Several bundles can come from one asset path, such as a template and a picture of the same
    // name, and naming the path then needs them all.
    std::multimap<std::string, std::string> namesByAsset;
    for (const auto& [name, source] : bundles)
        namesByAsset.emplace(source.Asset, name);
    for (auto& [name, source] : bundles) {
        if (source.Extension != ".template" && source.Extension != ".asset" && source.Extension != ".scene")
            continue;
        std::istringstream text(source.Bytes);
        // Splitting at the quotes yields what stands in them and what stands between them. `image:
        // "ui/icon"` gives `image: ` and `ui/icon`, and only a piece that equals an asset's path
        // as a whole counts. A bundle never needs itself.
        for (std::string piece; std::getline(text, piece, '"');)
            for (auto [needed, last] = namesByAsset.equal_range(piece); needed != last; ++needed)
                if (needed->second != name)
                    source.Dependencies.insert(needed->second);
    }
}

/// A figure's atlas is the list of its drawings.
void AddAtlases(Bundles& bundles) {
    // Collected first and added after the loop, so that the map doesn't grow while it is walked.
    std::vector<Source> atlases;
    for (const auto& [name, source] : bundles) {
        // A text file of the same asset path that is already there takes the place of the
        // generated list.
        if (source.Extension != ".template" || bundles.contains(BundleNameOf(source.Asset, "_txt")))
            continue;
        Source& atlas = atlases.emplace_back(Source{source.Asset, ".txt", {}});
        // The dependencies were taken from the keys of this very map, so at() finds them. A
        // template without pictures still gets an atlas, an empty one.
        for (const std::string& dependency : source.Dependencies)
            if (const Source& needed = bundles.at(dependency); needed.IsPicture())
                atlas.Bytes += needed.Asset + "\n";
    }
    for (Source& atlas : atlases)
        Add(bundles, std::move(atlas));
}

/// Touches only what has changed.
void WriteBundles(const Bundles& bundles, const fs::path& folder) {
    fs::create_directories(folder);
    // Files are removed only after the walk, so that the iterator doesn't run over a folder that
    // is changing.
    std::vector<fs::path> stale;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file() && !bundles.contains(entry.path().lexically_relative(folder).generic_string()))
            stale.push_back(entry.path());
    for (const fs::path& file : stale)
        fs::remove(file);

    for (const auto& [name, source] : bundles) {
        const AssetBundle::Files files{{source.Asset + source.Extension, source.Bytes}};
        // Compares the files inside and not the packed bytes. A bundle that isn't there yet is
        // read as an empty string.
        if (AssetBundle::Unpack(ReadWholeFile(folder / name).value_or("")) != files)
            WriteWholeFile(folder / name, AssetBundle::Pack(files));
    }
}

std::string ListOf(const Bundles& bundles) {
    AttrList list;
    // The map is sorted by name, so the same bundles give the list in the same order.
    for (const auto& [name, source] : bundles) {
        AttrDic entry;
        entry.SetValue("name", name);
        entry.SetValue("version", 1);
        AttrList dependencies;
        for (const std::string& dependency : source.Dependencies)
            dependencies.AddValue(dependency);
        if (dependencies.Count() > 0)
            entry.Set("dependencies", dependencies);
        list.Add(entry);
    }
    AttrDic document;
    document.Set("local_bundle_data", list);
    return Attributes::JsonAttrSerializer().Serialize(document);
}

} // namespace

int main(int argc, char**) try {
    const fs::path& assets = Application::Current().packagedFolder;
    Bundles bundles = ReadSources(assets);
    // Has to come before AddAtlases, which picks the pictures out of the dependencies. The atlases
    // are added too late to become a dependency themselves.
    FindDependencies(bundles);
    AddAtlases(bundles);
    // Any argument counts as --check. By now all files have been read and all names tested, but
    // nothing has been written.
    if (argc > 1)
        return 0;
    // The bundles come before their list, so an exception while writing them leaves the old list
    // as it was.
    WriteBundles(bundles, assets / Utility::GetPlatformName());
    WriteWholeFile(assets / "local_bundle_data.json", ListOf(bundles));
    return 0;
} catch (const std::exception& error) {
    std::cerr << "error: " << error.what() << "\n";
    return 1;
}
