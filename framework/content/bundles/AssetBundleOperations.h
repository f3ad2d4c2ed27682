#pragma once

// What the bundle manager has under way. It advances each operation once per frame.

#include "framework/content/bundles/AssetBundle.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Task.h"

#include <memory>
#include <string>

namespace Brindle::AssetBundlesClient {

class AssetBundleManager;

enum class LoadSceneBundleMode { OnlyDownload, Single, Additive };
ENUM_NAMES(LoadSceneBundleMode, OnlyDownload, Single, Additive)

/// A bundle in memory.
struct LoadedAssetBundle {
    std::shared_ptr<AssetBundle> Bundle;
    int ReferencedCount = 1;
    bool IsLoadedFromCache = false;
    Event<> Unloaded = {};

    void OnUnload();
};

/// How something went.
struct AssetBundleOutcome {
    /// Empty until it fails.
    std::string Error;
    bool IsLoadedFromCache = false;
    bool IsServerError = false;
};

class AssetBundleLoadOperation : public AssetBundleOutcome {
public:
    virtual ~AssetBundleLoadOperation() = default;

    /// False once it needs no more frames.
    virtual bool Update() = 0;
    virtual bool IsDone() const = 0;
};

/// Waits until a bundle can be used or has failed.
class AssetBundleDownloadedOperation : public AssetBundleLoadOperation {
public:
    AssetBundleDownloadedOperation(AssetBundleManager& manager, std::string assetBundleName)
        : _manager(manager), _assetBundleName(std::move(assetBundleName)) {}

    bool Update() final;
    bool IsDone() const override { return _bundleDownloaded || _hasFailed; }

protected:
    /// False while it needs more frames.
    virtual bool Use(const std::shared_ptr<AssetBundle>&) { return true; }

private:
    AssetBundleManager& _manager;
    std::string _assetBundleName;
    bool _bundleDownloaded = false;
    bool _hasFailed = false;
};

class AssetBundleLoadAssetOperation : public AssetBundleDownloadedOperation {
public:
    static constexpr const char* GetAssetTypeErrorDescription = "Asset from request is not from the expected type.";
    static constexpr const char* GetAssetRequestrDescription = "Can not retrieve asset from AssetBundleRequest.";

    AssetBundleLoadAssetOperation(AssetBundleManager& manager, std::string assetBundleName, std::string assetName,
                                  const std::type_info& type)
        : AssetBundleDownloadedOperation(manager, std::move(assetBundleName)), _assetName(std::move(assetName)),
          _type(type) {}

    /// When it gives none, `Error` says why: also that it was asked for too early.
    template <class T>
    std::shared_ptr<T> GetAsset() {
        auto asset = std::dynamic_pointer_cast<T>(_asset);
        if (!asset && Error.empty())
            Error = _asset ? GetAssetTypeErrorDescription : GetAssetRequestrDescription;
        return asset;
    }

private:
    bool Use(const std::shared_ptr<AssetBundle>& bundle) override;

    std::string _assetName;
    const std::type_info& _type;
    std::optional<Task<>> _decoding;
    std::shared_ptr<Asset> _asset;
};

class AssetBundleLoadLevelOperation : public AssetBundleDownloadedOperation {
public:
    static constexpr const char* LoadingErrorDescription = "LoadSceneAsync loading failed.";

    AssetBundleLoadLevelOperation(AssetBundleManager& manager, std::string assetBundleName, std::string levelName,
                                  LoadSceneBundleMode mode)
        : AssetBundleDownloadedOperation(manager, std::move(assetBundleName)), _levelName(std::move(levelName)),
          _loadSceneMode(mode) {}

private:
    bool Use(const std::shared_ptr<AssetBundle>& bundle) override;

    std::string _levelName;
    LoadSceneBundleMode _loadSceneMode;
};

} // namespace Brindle::AssetBundlesClient
