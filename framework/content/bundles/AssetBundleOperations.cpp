#include "framework/content/bundles/AssetBundleOperations.h"

#include "framework/backend/http/HttpRequest.h"
#include "framework/backend/http/HttpResponse.h"
#include "framework/backend/http/IHttpClient.h"
#include "framework/content/bundles/AssetBundleDownloads.h"
#include "framework/content/bundles/AssetBundleManager.h"

#include "engine/assets/SceneLoader.h"
#include "engine/assets/SceneTemplate.h"
#include "engine/base/Files.h"

namespace Brindle::AssetBundlesClient {
namespace {

/// Up to this size a file is opened faster than a thread starts and a frame passes.
constexpr std::uintmax_t kSmallFile = 64 << 10;
constexpr float kDownloadSeconds = 600;

std::optional<AssetBundle::Files> Unpack(const std::optional<std::string>& bytes) {
    return bytes ? AssetBundle::Unpack(*bytes) : std::nullopt;
}

} // namespace

void LoadedAssetBundle::OnUnload() {
    Bundle = nullptr;
    Unloaded.Raise();
}

bool AssetBundleDownloadOperation::Update() {
    if (!_files.valid() || _files.wait_for(std::chrono::seconds(0)) == std::future_status::timeout)
        return !IsDone();
    if (auto files = _files.get())
        AssetBundleLoaded = std::make_shared<AssetBundle>(std::move(*files));
    else
        Error = _invalidMessage;
    return false;
}

AssetBundleLoadLocalOperation::AssetBundleLoadLocalOperation(std::string name, const std::filesystem::path& fullPath)
    : AssetBundleDownloadOperation(std::move(name), fullPath) {
    _invalidMessage += " FullPath: " + fullPath.string();
    std::error_code error;
    const bool isSmall = std::filesystem::file_size(fullPath, error) <= kSmallFile || error;
    _files = std::async(isSmall ? std::launch::deferred : std::launch::async,
                        [fullPath] { return Unpack(ReadWholeFile(fullPath)); });
}

AssetBundleDownloadFromEngineWebRequestOperation::AssetBundleDownloadFromEngineWebRequestOperation(
    std::string name, std::int32_t version, std::string url, ContentAssets::ContentCache cache,
    Network::IHttpClient& client)
    : AssetBundleDownloadOperation(std::move(name), std::move(url)), _version(std::to_string(version)),
      _cache(std::move(cache)) {
    IsLoadedFromCache = _cache.Contains(AssetBundleName, _version);
    if (!IsLoadedFromCache) {
        Network::HttpRequest request;
        request.Url = GetSourceURL();
        request.Timeout = kDownloadSeconds;
        _request = client.Send(request, [this](const Network::HttpResponse& response) { OnResponse(response); });
        return;
    }
    _files = std::async(std::launch::async, [cache = _cache, name = AssetBundleName, version = _version] {
        auto files = Unpack(cache.Read(name, version));
        if (!files)
            cache.ClearAllCachedVersions(name);
        return files;
    });
}

AssetBundleDownloadFromEngineWebRequestOperation::~AssetBundleDownloadFromEngineWebRequestOperation() {
    if (_request)
        _request->Cancel();
}

void AssetBundleDownloadFromEngineWebRequestOperation::OnResponse(const Network::HttpResponse& response) {
    IsServerError = response.StatusCode >= 500;
    if (response.StatusCode != 200) {
        Error = "HTTP " + std::to_string(response.StatusCode);
        if (!response.Error.Msg.empty())
            Error += ": " + response.Error.Msg;
        return;
    }
    _files = std::async(std::launch::async,
                        [cache = _cache, name = AssetBundleName, version = _version, body = response.Body] {
                            auto files = AssetBundle::Unpack(body);
                            if (files)
                                cache.Store(name, version, body); // a full disk costs another download, no more
                            return files;
                        });
}

bool AssetBundleDownloadedOperation::Update() {
    if (IsDone())
        return false;
    if (const LoadedAssetBundle* loaded = _manager.GetLoadedAssetBundle(_assetBundleName, *this)) {
        Use(std::shared_ptr(loaded->Bundle));
        _bundleDownloaded = true;
    } else if (Error.empty()) {
        _manager.FetchMissing(_assetBundleName); // what was unloaded meanwhile
    }
    return !IsDone();
}

void AssetBundleLoadAssetOperation::Use(const std::shared_ptr<AssetBundle>& bundle) {
    _asset = bundle->LoadAsset(_type, _assetName);
    if (!_asset)
        Error = bundle->Contains(_assetName) ? GetAssetTypeErrorDescription : GetAssetRequestrDescription;
}

void AssetBundleLoadLevelOperation::Use(const std::shared_ptr<AssetBundle>& bundle) {
    const auto scene =
        _loadSceneMode == LoadSceneBundleMode::OnlyDownload ? nullptr : bundle->LoadAsset<SceneTemplate>(_levelName);
    if (scene)
        SceneLoader::Load(*scene,
                          _loadSceneMode == LoadSceneBundleMode::Single ? SceneMode::Single : SceneMode::Additive);
    else
        Error = LoadingErrorDescription;
}

} // namespace Brindle::AssetBundlesClient
