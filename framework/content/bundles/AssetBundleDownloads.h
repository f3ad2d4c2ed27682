#pragma once

// The two ways of a bundle into memory. Whatever takes time happens on another thread.

#include "framework/content/ContentCache.h"
#include "framework/content/bundles/AssetBundleOperations.h"

namespace Brindle::Network {
class IHttpClient;
class IHttpConnection;
struct HttpResponse;
} // namespace Brindle::Network

namespace Brindle::AssetBundlesClient {

class AssetBundleDownloadOperation : public AssetBundleLoadOperation {
public:
    const std::string AssetBundleName;
    /// None until it has succeeded.
    std::shared_ptr<AssetBundle> AssetBundleLoaded;

    const std::string& GetSourceURL() const { return _source; }
    bool Update() final;
    bool IsDone() const final { return AssetBundleLoaded || !Error.empty(); }

protected:
    AssetBundleDownloadOperation(std::string name, std::string source)
        : AssetBundleName(std::move(name)), _source(std::move(source)) {}

    /// Gives none when the bytes are no bundle.
    std::optional<Task<std::shared_ptr<AssetBundle>>> _opening;
    std::string _invalidMessage = AssetBundleName + " is not a valid asset bundle.";

private:
    std::string _source;
};

class AssetBundleLoadLocalOperation : public AssetBundleDownloadOperation {
public:
    AssetBundleLoadLocalOperation(std::string name, const std::filesystem::path& fullPath);
};

/// From the cache when that has the version; else from the server, into the cache.
class AssetBundleDownloadFromEngineWebRequestOperation : public AssetBundleDownloadOperation {
public:
    AssetBundleDownloadFromEngineWebRequestOperation(std::string name, std::int32_t version, std::string url,
                                                     ContentAssets::ContentCache cache, Network::IHttpClient& client);
    ~AssetBundleDownloadFromEngineWebRequestOperation() override;

private:
    void OnResponse(const Network::HttpResponse& response);

    std::string _version;
    ContentAssets::ContentCache _cache;
    std::shared_ptr<Network::IHttpConnection> _request;
};

} // namespace Brindle::AssetBundlesClient
