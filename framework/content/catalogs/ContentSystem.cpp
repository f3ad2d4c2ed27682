/*
 * Finds keys in an ordered list of catalogs, then downloads or loads what they name. Locate takes
 * the first catalog that has the key and applies the address transformer; the bundle store does
 * the fetching and caching. The store exists only after injection, so downloads and loads from
 * bundles must come later. Failures inside the asynchronous calls go to Report and come back as
 * false or empty content, while Require throws for an unknown key.
 */
#include "framework/content/catalogs/ContentSystem.h"

#include "framework/backend/http/IHttpClient.h"
#include "framework/content/ContentKeys.h"
#include "framework/content/bundles/AssetBundle.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/TaskExtensions.h"

#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/graphics/SpriteAtlas.h"

namespace Brindle::ContentAssets {
namespace {

// The first bundle of a name wins. Rows often share dependencies, which would otherwise be counted
// and fetched twice.
std::vector<CatalogBundle> DistinctBundles(const std::vector<ResourceLocation>& locations) {
    std::vector<CatalogBundle> bundles;
    for (const ResourceLocation& location : locations)
        for (const CatalogBundle& bundle : location.Bundles)
            if (std::ranges::count(bundles, bundle.Name, &CatalogBundle::Name) == 0)
                bundles.push_back(bundle);
    return bundles;
}

} // namespace

void ContentSystem::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_httpClient, HttpClientTag);
    // The store needs the injected client, so it is made by an initializer and not in the
    // constructor.
    injector.Initializer<&ContentSystem::MakeStore>(this);
}

void ContentSystem::MakeStore() { _store.emplace(*_httpClient); }

void ContentSystem::Report(const std::exception_ptr& error) const {
    if (ExceptionHandler)
        ExceptionHandler(error);
    else
        Log::x(error);
}

// Catalogs ------------------------------------------------------------------------------------------------------------

bool ContentSystem::Initialize() {
    try {
        // A game without a packaged catalog is fine: only a damaged one gives false.
        if (const auto packaged = Resources::Load<TextAsset>(PackagedCatalog))
            _catalogs.push_back({{}, Catalog::Parse(packaged->Text())});
        return true;
    } catch (const InvalidDataException&) {
        Report(std::current_exception());
        return false;
    }
}

Task<bool> ContentSystem::LoadCatalog(std::string url) {
    try {
        const Task<std::string> body = Transfer(*_httpClient, url).Body();
        Catalog catalog = Catalog::Parse(co_await body);
        // Done after parsing, so a failed reload leaves the old catalog in place. A reloaded one
        // moves to the end and is asked last.
        std::erase_if(_catalogs, [&](const LoadedCatalog& loaded) { return loaded.Url == url; });
        _catalogs.push_back({url, std::move(catalog)});
    } catch (const Exception&) {
        Report(std::current_exception());
        co_return false;
    }
    co_return true;
}

// Puts the catalogs loaded last in front: packaged, A, B becomes B, A, packaged. Ones loaded
// afterwards still go to the end.
void ContentSystem::ReverseCatalogs() { std::ranges::reverse(_catalogs); }

std::vector<ResourceLocation> ContentSystem::Locate(const std::string& key) const {
    const AssetIdentifier identifier(key);
    for (const LoadedCatalog& catalog : _catalogs) {
        // Searched without the subobject part of the key. Rows from several catalogs are not
        // merged.
        auto locations = catalog.Content.Locate(identifier.AssetName());
        if (locations.empty())
            continue;
        if (InternalIdTransformFunc)
            for (ResourceLocation& location : locations) {
                // Changes the returned copies only, so a transformer set later applies to the next
                // call.
                location.AssetName = InternalIdTransformFunc(location.AssetName);
                for (CatalogBundle& bundle : location.Bundles)
                    bundle.InternalId = InternalIdTransformFunc(bundle.InternalId);
            }
        return locations;
    }
    return {};
}

std::vector<ResourceLocation> ContentSystem::Require(const std::string& key) const {
    auto locations = Locate(key);
    // Guarantees at least one location, which LoadAsset needs for its [0].
    if (locations.empty())
        throw InvalidKeyException("No catalog has the key '" + key + "'.");
    return locations;
}

// Downloads -----------------------------------------------------------------------------------------------------------

std::vector<CatalogBundle> ContentSystem::MissingBundles(const std::string& key) const {
    auto bundles = DistinctBundles(Require(key));
    std::erase_if(bundles, [this](const CatalogBundle& bundle) { return _store->IsCached(bundle); });
    return bundles;
}

std::optional<std::int64_t> ContentSystem::GetDownloadSize(const std::string& key) const {
    // An unknown key gives no value, while 0 means that nothing is left to download. Asking first
    // also keeps MissingBundles from throwing.
    if (Locate(key).empty())
        return std::nullopt;
    std::int64_t size = 0;
    for (const CatalogBundle& bundle : MissingBundles(key))
        size += bundle.Size;
    return size;
}

KeyDownload ContentSystem::DownloadDependencies(const std::string& key) {
    // The list is fixed now and returned with the task. Asking again later would leave out bundles
    // that have been cached since, and progress would shrink.
    const auto bundles = MissingBundles(key);
    return {Download(bundles), bundles};
}

Task<bool> ContentSystem::Download(std::vector<CatalogBundle> bundles) {
    std::vector<Task<BundleStore::Bundle>> downloads;
    // All downloads are started before any is awaited, so they run side by side.
    for (const CatalogBundle& bundle : bundles)
        downloads.push_back(_store->Download(bundle));
    const Task<> all = WhenAll(std::move(downloads));
    // Even an empty or already failed download ends no earlier than the next frame, so the caller
    // has the task before anything is reported.
    co_await UntilNextFrame();
    try {
        co_await all;
        for (const CatalogBundle& bundle : bundles)
            if (!_store->IsCached(bundle))
                throw IoException("The bundle '" + bundle.Name + "' can't be written to the cache.");
    } catch (const Exception&) {
        Report(std::current_exception());
        co_return false;
    }
    co_return true;
}

std::int64_t ContentSystem::DownloadedBytes(const KeyDownload& download) const {
    std::int64_t bytes = 0;
    for (const CatalogBundle& bundle : download.Bundles)
        bytes += _store->DownloadedBytes(bundle);
    return bytes;
}

Task<bool> ContentSystem::ClearDependencyCache(const std::string& key) {
    // An unknown key clears nothing and succeeds. Dependencies go too, even if other keys use
    // them.
    return _store->Remove(DistinctBundles(Locate(key)));
}

// Assets --------------------------------------------------------------------------------------------------------------

Task<LoadedContent> ContentSystem::LoadAsset(std::string key, const std::type_info& type) {
    const AssetIdentifier identifier(key);
    LoadedContent content;
    try {
        // A key with a subobject loads the whole atlas first, whatever type was asked for; the
        // sprite is picked from it below.
        const Task<LoadedContent> load = Load(Require(key)[0], identifier.HasSubobject() ? typeid(SpriteAtlas) : type);
        content = co_await load;
    } catch (const Exception&) {
        Report(std::current_exception());
        co_return content;
    }
    if (identifier.HasSubobject()) {
        const auto* atlas = As<SpriteAtlas>(content.Asset.get());
        // Only sprites can be taken from an atlas. Any other type ends with no asset.
        content.Asset = atlas && type == typeid(Sprite) ? atlas->Find(identifier.SubObjectName()) : nullptr;
    }
    if (!content.Asset)
        OperationFailed("The key '" + key + "' leads to no " + ShortTypeName(type) + ".");
    co_return content;
}

Task<LoadedContent> ContentSystem::Load(ResourceLocation location, const std::type_info& type) {
    LoadedContent content;
    // No bundles means a packaged asset.
    if (location.Bundles.empty()) {
        content.Asset = co_await Resources::LoadAsync(type, location.AssetName);
        co_return content;
    }
    std::vector<Task<BundleStore::Bundle>> opening;
    // Opens all bundles at once. The results are collected in the same order, so the asset's own
    // bundle is at index 0.
    for (const CatalogBundle& bundle : location.Bundles)
        opening.push_back(_store->Open(bundle));
    co_await WhenAll(opening);
    // The content keeps these references, as the store itself holds bundles only weakly.
    for (const auto& opened : opening)
        content.Bundles.push_back(opened.Result());

    const BundleStore::Bundle own = content.Bundles[0];
    // Decodes the image before LoadAsset asks for it; a sprite is prepared through its texture.
    if (type == typeid(Sprite) || type == typeid(Texture))
        co_await own->Prepare(typeid(Texture), location.AssetName);
    // Everything after index 0 is a dependency. They are set before the asset is loaded.
    own->SetDependencies({content.Bundles.begin() + 1, content.Bundles.end()});
    content.Asset = own->LoadAsset(type, location.AssetName);
    co_return content;
}

} // namespace Brindle::ContentAssets
