#pragma once

// Figures out of bundles. The figure "squirrel" is `bundled/squirrel.template` with its drawing `bundled/squirrel.svg`;
// the configuration names it {"json": "squirrel", "atlas": "squirrel", "textures": ["squirrel"]}.
//
//     _loader->LoadAsset(skin.Figure, SkeletalAssetData::Named("squirrel"));
//     _animation->SetOnSkeletalAnimationReady(Bind<&Squirrel::Idle>(this));

#include "game/ui/Forward.h"
#include "game/ui/loading/BundleDownloader.h"

#include "engine/scene/Component.h"

#include <list>
#include <vector>

namespace Brindle::AssetBundlesClient {
class AssetBundleManager;
}

namespace Lexmoor {

class SkeletalAssetData {
public:
    /// The template, with the clips.
    std::string Json;
    /// The list of its drawings, which the build makes.
    std::string Atlas;
    /// The drawings.
    std::vector<std::string> Textures;

    SkeletalAssetData() = default;
    explicit SkeletalAssetData(const AttrDic& data);
    /// The files of a figure as the build packs it.
    static SkeletalAssetData Named(const std::string& name);

    void PreDownloadAssets(AssetBundlesClient::AssetBundleManager& assetBundleManager) const;
    bool AreAllAssetsDownloaded() const;

    bool operator==(const SkeletalAssetData&) const = default;
};

/// Fetches the files of one figure at a time.
class SkeletalBundleDownloader {
public:
    std::shared_ptr<Template> Json;
    std::shared_ptr<TextAsset> Atlas;
    std::vector<std::shared_ptr<Texture>> Textures;

    /// One of the two is called, once.
    void DownloadBundles(SkeletalAssetData data, Callback<> onSuccess, Callback<> onError);
    /// Nothing more is reported.
    void Dispose();

private:
    void DownloadCompleted();
    void Fail();

    BundleDownloader<Template> _jsonAssetBundle;
    BundleDownloader<TextAsset> _atlasAssetBundle;
    std::list<BundleDownloader<Texture>> _textureAssetBundles;
    size_t _amountElements = 0;
    int _set = 0; // counts the requests
    Callback<> _onSuccess;
    Callback<> _onError;
};

/// Puts the figure below its object, and hands it to the `SkeletalAnimationController` there.
class SkeletalLoader : public Component {
public:
    /// The figure that is loaded already stays. One that is in memory is ready inside the call.
    void LoadAsset(const SkeletalAssetData& data, const SkeletalAssetData& defaultAssetData);

    /// Neither the figure nor its default could be had.
    Event<> Failed;

    void OnDestroy() override { _skeletalBundleDownloader.Dispose(); }

private:
    void LoadDefault();
    void GiveUp();
    void Build();

    SkeletalAssetData _skeletalAssetData;
    SkeletalAssetData _defaultAssetData;
    Ref<SceneObject> _figure;
    SkeletalBundleDownloader _skeletalBundleDownloader;
};

} // namespace Lexmoor
