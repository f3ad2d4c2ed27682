#pragma once

// From a key to its asset: the catalogs, and the bundles behind them. Game code goes through `IContentAssetsService`.
// Failures are told once, to `OperationFailed` or `ExceptionHandler`, and answered with false or none.

#include "framework/content/catalogs/BundleStore.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Asset.h"
#include "engine/base/Event.h"

namespace Brindle::ContentAssets {

/// No catalog knows the key.
ENGINE_EXCEPTION(InvalidKeyException, Exception);

/// Keeps its bundles in memory.
struct LoadedContent {
    /// None when the load has failed.
    std::shared_ptr<Engine::Asset> Asset;
    std::vector<BundleStore::Bundle> Bundles;
};

struct KeyDownload {
    /// Whether all is in the cache. Never over before the next frame.
    Task<bool> Result;
    /// What was missing at its start.
    std::vector<CatalogBundle> Bundles;
};

class ContentSystem : public EngineObject, public Dependency::IInjectable {
public:
    /// The client that is bound with this tag carries the downloads.
    static constexpr const char* HttpClientTag = "content";
    /// The text asset with the catalog that ships; there may be none.
    static constexpr const char* PackagedCatalog = "content_catalog";

    /// Sees the path of every asset and the address of every bundle.
    std::function<std::string(const std::string& internalId)> InternalIdTransformFunc;
    /// An asset isn't where its catalog says.
    Event<const std::string&> OperationFailed;
    /// Hears of all other failures; they are logged without it.
    std::function<void(const std::exception_ptr&)> ExceptionHandler;

    bool Initialize();
    /// The new catalog is asked last, in place of an earlier one from the same address.
    Task<bool> LoadCatalog(std::string url);
    void ReverseCatalogs();
    /// By the first catalog that knows the key; empty when none does.
    std::vector<ResourceLocation> Locate(const std::string& key) const;

    /// The bytes that the key's bundles still lack; none for an unknown key.
    std::optional<std::int64_t> GetDownloadSize(const std::string& key) const;
    /// Raises an `InvalidKeyException`.
    KeyDownload DownloadDependencies(const std::string& key);
    std::int64_t DownloadedBytes(const KeyDownload& download) const;
    Task<bool> ClearDependencyCache(const std::string& key);
    void RemoveUnusedFor(std::chrono::seconds time) { _store->RemoveUnusedFor(time); }

    /// Over at once when all is in memory.
    Task<LoadedContent> LoadAsset(std::string key, const std::type_info& type);

    void InjectMembers(Dependency::Injector& injector) override;

private:
    struct LoadedCatalog {
        std::string Url;
        Catalog Content;
    };

    void MakeStore();
    std::vector<ResourceLocation> Require(const std::string& key) const;
    std::vector<CatalogBundle> MissingBundles(const std::string& key) const;
    Task<bool> Download(std::vector<CatalogBundle> bundles);
    Task<LoadedContent> Load(ResourceLocation location, const std::type_info& type);
    void Report(const std::exception_ptr& error) const;

    Network::IHttpClient* _httpClient = nullptr;
    std::optional<BundleStore> _store;
    std::vector<LoadedCatalog> _catalogs;
};

} // namespace Brindle::ContentAssets
