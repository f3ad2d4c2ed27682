/*
 * Loads an animated figure from bundles, builds it below the loader's object and falls back to a
 * default figure. LoadAsset has the downloader fetch the template, the atlas and the textures, and
 * once the last has arrived Build instantiates the template. A failed download, or a template
 * without a Figure, leads to LoadDefault, and a failure of the default to GiveUp. Answers may come
 * inside the request itself, so state is settled before a callback runs.
 */
#include "game/ui/loading/SkeletalLoader.h"

#include "game/ui/loading/SkeletalAnimationController.h"
#include "game/ui/parts/SmallComponents.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"

#include "engine/assets/Template.h"
#include "engine/assets/TextAsset.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/effects/Figure.h"

namespace Lexmoor {

using AssetBundlesClient::BundleNameOf;

SkeletalAssetData::SkeletalAssetData(const AttrDic& data)
    : Json(data.GetValue("json").ToString()), Atlas(data.GetValue("atlas").ToString()),
      Textures(data["textures"].AsList().ToList<std::string>()) {}

SkeletalAssetData SkeletalAssetData::Named(const std::string& name) {
    SkeletalAssetData data;
    data.Json = data.Atlas = name;
    // The list must not stay empty, since LoadAsset takes a figure without textures for one that
    // was not configured.
    data.Textures = {name};
    return data;
}

void SkeletalAssetData::PreDownloadAssets(AssetBundleManager& assetBundleManager) const {
    if (Textures.empty()) // its default is shown
        return;
    assetBundleManager.DownloadBundleAsyncRequestAndForget(BundleNameOf(Json, "_json"));
    assetBundleManager.DownloadBundleAsyncRequestAndForget(BundleNameOf(Atlas, "_txt"));
    for (const std::string& texture : Textures)
        assetBundleManager.DownloadPngAsyncRequestAndForget(texture);
}

bool SkeletalAssetData::AreAllAssetsDownloaded() const {
    const AssetBundleManager& bundles = Service<AssetBundleManager>();
    // PreDownloadAssets requests nothing in this case, so a caller that waits for the files must
    // not be held up.
    if (Textures.empty())
        return true;
    return bundles.IsAssetBundleDownloaded(BundleNameOf(Json, "_json")) &&
           bundles.IsAssetBundleDownloaded(BundleNameOf(Atlas, "_txt")) &&
           std::ranges::all_of(Textures, [&](const std::string& texture) { return bundles.IsPngDownloaded(texture); });
}

void SkeletalBundleDownloader::DownloadBundles(SkeletalAssetData data, Callback<> onSuccess, Callback<> onError) {
    Dispose();
    // The template and the atlas are the 2, so a figure with two textures counts 4. The full count
    // is set before the first request, as files that arrive inside their call could otherwise
    // bring it to zero early.
    _amountElements = data.Textures.size() + 2;
    _onSuccess = std::move(onSuccess);
    _onError = std::move(onError);
    Textures.clear();

    // A file may fail inside its call, and another figure be asked for in answer.
    const int set = _set;
    const Callback<> fail = Bind<&SkeletalBundleDownloader::Fail>(this);
    const auto keepIn = [this](auto& place) {
        return [this, &place](const std::remove_reference_t<decltype(place)>& asset) {
            place = asset;
            DownloadCompleted();
        };
    };
    _jsonAssetBundle.DownloadBundle(data.Json, "_json", keepIn(Json), fail);
    if (set == _set)
        _atlasAssetBundle.DownloadBundle(data.Atlas, "_txt", keepIn(Atlas), fail);
    // The vector gets its full size before a handler refers to one of its elements, because
    // growing it later would leave those references dangling.
    if (set == _set)
        Textures.resize(data.Textures.size());
    for (size_t i = 0; i < data.Textures.size() && set == _set; ++i)
        _textureAssetBundles.emplace_back().DownloadBundle(data.Textures[i], "_png", keepIn(Textures[i]), fail);
}

void SkeletalBundleDownloader::Dispose() {
    // A DownloadBundles still on the stack sees the changed number and requests none of its
    // remaining files.
    ++_set;
    _jsonAssetBundle.CancelDownload();
    _atlasAssetBundle.CancelDownload();
    _textureAssetBundles.clear();
    _onSuccess = {};
    _onError = {};
}

void SkeletalBundleDownloader::DownloadCompleted() {
    // The callback leaves its field before it runs, since Build can start the default's download
    // from inside it and set the field anew.
    if (--_amountElements == 0)
        std::exchange(_onSuccess, {})();
}

void SkeletalBundleDownloader::Fail() {
    // Copied first because Dispose empties the field. Dispose in turn precedes the call, or it
    // would cancel a download that onError starts.
    const Callback<> onError = _onError;
    Dispose();
    onError();
}

void SkeletalLoader::LoadAsset(const SkeletalAssetData& data, const SkeletalAssetData& defaultAssetData) {
    if (data.Textures.empty() && !defaultAssetData.Textures.empty()) // a season need not dress every figure
        return LoadAsset(defaultAssetData, defaultAssetData);
    if (data.Textures.empty())
        return Log::e("We need at least one texture");
    if (data == _skeletalAssetData)
        return;
    // Remembered before anything has arrived, so a repeated request for the same figure is also
    // ignored while it loads.
    _skeletalAssetData = data;
    _defaultAssetData = defaultAssetData;

    if (auto* standIn = Get<Figure>())
        standIn->SetEnabled(false);
    // The old figure goes before the download starts, as Build may run inside that call and set
    // the new one.
    if (_figure)
        std::exchange(_figure, nullptr)->Destroy();
    if (auto* controller = Get<SkeletalAnimationController>())
        controller->SetFigure(nullptr);
    _skeletalBundleDownloader.DownloadBundles(data, Bind<&SkeletalLoader::Build>(this),
                                              Bind<&SkeletalLoader::LoadDefault>(this));
}

void SkeletalLoader::LoadDefault() {
    if (_defaultAssetData.Textures.empty())
        return GiveUp();
    _skeletalBundleDownloader.DownloadBundles(_defaultAssetData, Bind<&SkeletalLoader::Build>(this),
                                              Bind<&SkeletalLoader::GiveUp>(this));
}

void SkeletalLoader::GiveUp() {
    const SkeletalAssetData& data = _defaultAssetData;
    Log::e("Could not recover. Assets for default are not correct. Check: " + data.Json + " , " + data.Atlas + " , " +
           (data.Textures.empty() ? "" : data.Textures.front()) + " ");
    _skeletalAssetData = {}; // so that it can be asked for again
    Failed.Raise();
}

void SkeletalLoader::Build() {
    if (IsDying())
        return;
    const std::shared_ptr<Template>& description = _skeletalBundleDownloader.Json;
    if (!description->Root().GetInChildren<Figure>()) {
        Log::e("Could not load: " + description->Name());
        // A template with the default's name was the last resort. LoadDefault would only fetch the
        // same one again.
        return description->Name() == _defaultAssetData.Json ? GiveUp() : LoadDefault();
    }
    _figure = &description->Instantiate(&Object());
    _figure->SetSiblingIndex(0);
    if (auto* controller = Get<SkeletalAnimationController>()) {
        controller->SetFigure(_figure->GetInChildren<Figure>());
        controller->AnimationReady();
    }
}

} // namespace Lexmoor
