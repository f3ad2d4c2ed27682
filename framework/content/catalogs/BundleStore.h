#pragma once

// The bundles of the catalogs: in memory while somebody holds them, else in the cache, else on the server. Only what
// has the catalog's size and SHA-256 is opened or cached. A failure is not remembered.

#include "framework/content/ContentCache.h"
#include "framework/content/catalogs/Catalog.h"

#include "engine/base/Task.h"

namespace Brindle::AssetBundlesClient {
class AssetBundle;
}
namespace Brindle::Network {
class IHttpClient;
class IHttpConnection;
} // namespace Brindle::Network

namespace Brindle::ContentAssets {

/// A catalog or bundle didn't come.
ENGINE_EXCEPTION(RemoteProviderException, IoException);

/// One request for a file.
class Transfer {
public:
    /// Raises an `ArgumentException` for an address that is neither http nor https.
    Transfer(Network::IHttpClient& client, const std::string& url);

    std::int64_t DownloadedBytes() const;
    /// Fails with a `RemoteProviderException`.
    const Task<std::string>& Body() const { return _body; }

private:
    Transfer(Network::IHttpClient& client, const std::string& url, const TaskCompletion<std::string>& answer);

    Task<std::string> _body;
    std::shared_ptr<Network::IHttpConnection> _connection;
};

class BundleStore : public EngineObject {
public:
    using Bundle = std::shared_ptr<AssetBundlesClient::AssetBundle>;

    explicit BundleStore(Network::IHttpClient& client) : _client(client) {}

    bool IsCached(const CatalogBundle& bundle) const;
    /// Of a bundle that is on its way or in the cache.
    std::int64_t DownloadedBytes(const CatalogBundle& bundle) const;

    /// Joins the download that runs already. What the cache can't take is still given.
    Task<Bundle> Download(CatalogBundle bundle);
    Task<Bundle> Open(CatalogBundle bundle);

    /// False when something stays.
    Task<bool> Remove(std::vector<CatalogBundle> bundles) const;
    void RemoveUnusedFor(std::chrono::seconds time) const;

private:
    struct RunningDownload {
        Transfer Request;
        Task<Bundle> Result;
    };

    Task<Bundle> CheckAndStore(CatalogBundle bundle, Task<std::string> body);

    Network::IHttpClient& _client;
    ContentCache _cache;
    // By a bundle's name and hash.
    std::map<std::string, RunningDownload> _downloads;
    std::map<std::string, std::weak_ptr<AssetBundlesClient::AssetBundle>> _open;
};

} // namespace Brindle::ContentAssets
