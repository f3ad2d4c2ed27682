/*
 * Advances bundle loads frame by frame. One group of operations brings a bundle from a local file,
 * the cache or the server, and unpacks it on the background file queue; Update then picks up the
 * result. The other group asks the manager for a loaded bundle each frame and, once it is there,
 * hands it to Use, which loads an asset or a scene. Both report failure through the Error text.
 */
#include "framework/content/bundles/AssetBundleOperations.h"

#include "framework/backend/http/HttpRequest.h"
#include "framework/backend/http/HttpResponse.h"
#include "framework/backend/http/IHttpClient.h"
#include "framework/content/bundles/AssetBundleDownloads.h"
#include "framework/content/bundles/AssetBundleManager.h"

#include "engine/assets/Background.h"
#include "engine/assets/SceneLoader.h"
#include "engine/assets/SceneTemplate.h"
#include "engine/base/Files.h"
#include "engine/graphics/Sprite.h"

namespace Brindle::AssetBundlesClient {
namespace {

constexpr float kDownloadSeconds = 24 * 60 * 60; // a slow line may take its time
/// Two dead connections keep all other bundles waiting this long.
constexpr float kStallSeconds = 30;

std::shared_ptr<AssetBundle> Open(std::string_view bytes) {
    auto files = AssetBundle::Unpack(bytes);
    return files ? std::make_shared<AssetBundle>(std::move(*files)) : nullptr;
}

} // namespace

// The reference is dropped before the event, so listeners already find Bundle null. Others who
// hold the bundle keep it alive.
void LoadedAssetBundle::OnUnload() {
    Bundle = nullptr;
    Unloaded.Raise();
}

bool AssetBundleDownloadOperation::Update() {
    // Without an opening task there is either a request still under way or one that has failed;
    // IsDone tells which.
    if (!_opening || !_opening->IsOver())
        return !IsDone();
    // A task that threw has no result to take, so it ends like bytes that can't be unpacked: no
    // bundle, and the invalid message as Error.
    AssetBundleLoaded = _opening->IsCompleted() ? _opening->Result() : nullptr;
    if (!AssetBundleLoaded)
        Error = _invalidMessage;
    return false;
}

AssetBundleLoadLocalOperation::AssetBundleLoadLocalOperation(std::string name, const std::filesystem::path& fullPath)
    : AssetBundleDownloadOperation(std::move(name), fullPath) {
    _invalidMessage += " FullPath: " + fullPath.string();
    // The path is captured by value and the operation not at all, so the task doesn't depend on
    // the operation's lifetime.
    _opening = Background::Files().Run([fullPath] { return Open(ReadWholeFile(fullPath).value_or("")); });
}

AssetBundleDownloadFromEngineWebRequestOperation::AssetBundleDownloadFromEngineWebRequestOperation(
    std::string name, std::int32_t version, std::string url, ContentAssets::ContentCache cache,
    Network::IHttpClient& client)
    : AssetBundleDownloadOperation(std::move(name), std::move(url)), _version(std::to_string(version)),
      _cache(std::move(cache)) {
    // Decided once, here: a cached version is read and no request is sent.
    IsLoadedFromCache = _cache.Contains(AssetBundleName, _version);
    if (!IsLoadedFromCache) {
        Network::HttpRequest request;
        request.Url = GetSourceURL();
        request.Timeout = kDownloadSeconds;
        request.ActivityTimeout = kStallSeconds;
        _request = client.Send(request, [this](const Network::HttpResponse& response) { OnResponse(response); });
        return;
    }
    _opening = Background::Files().Run([cache = _cache, name = AssetBundleName, version = _version] {
        auto bundle = Open(cache.Read(name, version).value_or(""));
        // Clears the unreadable copy, so that a later operation downloads it again. This one still
        // fails.
        if (!bundle)
            cache.ClearAllCachedVersions(name);
        return bundle;
    });
}

AssetBundleDownloadFromEngineWebRequestOperation::~AssetBundleDownloadFromEngineWebRequestOperation() {
    if (!_request)
        return;
    _request->Release(); // else this would still hear that it was cancelled
    _request->Cancel();
}

// Only 200 goes on to unpacking. A 503 sets IsServerError and the error "HTTP 503", followed by
// the response's message if it has one; a 404 sets just the error.
void AssetBundleDownloadFromEngineWebRequestOperation::OnResponse(const Network::HttpResponse& response) {
    IsServerError = response.StatusCode >= 500;
    if (response.StatusCode != 200) {
        Error = "HTTP " + std::to_string(response.StatusCode);
        if (!response.Error.Msg.empty())
            Error += ": " + response.Error.Msg;
        return;
    }
    _opening =
        Background::Files().Run([cache = _cache, name = AssetBundleName, version = _version, body = response.Body] {
            auto bundle = Open(body);
            // Stored only after unpacking worked, so bytes that are no bundle don't get into the
            // cache.
            if (bundle)
                cache.Store(name, version, body); // a full disk costs another download, no more
            return bundle;
        });
}

bool AssetBundleDownloadedOperation::Update() {
    if (IsDone())
        return false;
    // Cleared each frame because the manager gets this operation as the place for its outcome. An
    // error found after the call is therefore new: no bundle without an error means fetch it, no
    // bundle with one means give up.
    Error.clear();
    // Use gets its own reference, which keeps the bundle alive even if it is unloaded during the
    // call.
    if (const LoadedAssetBundle* loaded = _manager.GetLoadedAssetBundle(_assetBundleName, *this))
        _bundleDownloaded = Use(std::shared_ptr(loaded->Bundle));
    else if (Error.empty())
        _manager.FetchMissing(_assetBundleName); // what was unloaded meanwhile
    else
        _hasFailed = true;
    return !IsDone();
}

bool AssetBundleLoadAssetOperation::Use(const std::shared_ptr<AssetBundle>& bundle) {
    // Sprites and textures are decoded ahead as a texture. The task is kept, so later frames wait
    // for it instead of starting another.
    if (!_decoding && (_type == typeid(Sprite) || _type == typeid(Texture)))
        _decoding = bundle->Prepare(typeid(Texture), _assetName);
    if (_decoding && !_decoding->IsOver())
        return false;
    _asset = bundle->LoadAsset(_type, _assetName);
    // The bundle having the name means that the type was wrong; otherwise the asset is missing.
    // Either way the operation is done.
    if (!_asset)
        Error = bundle->Contains(_assetName) ? GetAssetTypeErrorDescription : GetAssetRequestrDescription;
    return true;
}

bool AssetBundleLoadLevelOperation::Use(const std::shared_ptr<AssetBundle>& bundle) {
    const auto scene =
        _loadSceneMode == LoadSceneBundleMode::OnlyDownload ? nullptr : bundle->LoadAsset<SceneTemplate>(_levelName);
    if (scene)
        SceneLoader::Load(*scene,
                          _loadSceneMode == LoadSceneBundleMode::Single ? SceneMode::Single : SceneMode::Additive);
    else
        Error = LoadingErrorDescription;
    return true;
}

} // namespace Brindle::AssetBundlesClient
