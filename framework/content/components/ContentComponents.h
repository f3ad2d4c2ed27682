#pragma once

// Content by key on a screen, without code:
//
//     Image
//
//     ContentImage {
//         previewSpriteReference: "snow"
//         loadingSceneAwaitMode: WaitIfLocal           # only this mode shows placeholders
//         spritePlaceholderSettings: { placeholderMode: Default }
//     }
//
// Each loads its key when it is created, takes another one with `Load`, and lets go of all when it is destroyed. A
// newer load ends the one before. A load that fails leaves nothing behind, so it can be tried again.

#include "framework/content/components/Placeholders.h"

#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/RawImage.h"

namespace Brindle::ContentAssets {

/// What a loading scene waits for.
enum class LoadingSceneAwaitMode { NoWaiting, WaitIfLocal, WaitFullLoading };
ENUM_NAMES(LoadingSceneAwaitMode, NoWaiting, WaitIfLocal, WaitFullLoading)

enum class ClearChildrenMode { NoClear, ClearBeforeLoading, ClearOnShowPlaceholder, ClearAfterLoading };
ENUM_NAMES(ClearChildrenMode, NoClear, ClearBeforeLoading, ClearOnShowPlaceholder, ClearAfterLoading)

class IContentKeyContainer {
public:
    virtual ~IContentKeyContainer() = default;

    /// The key that the template gives.
    virtual const AssetReference& KeyReference() const = 0;
    virtual bool LoadReferenceAtRuntime() const = 0;
};

class LoadableAsset : public Component, public ISceneInitializer, public IContentKeyContainer {
public:
    bool IsInitialized() const override;
    bool IsDownloadRequired(const IContentKey& key) const;

    const AssetReference& KeyReference() const override { return _reference; }
    bool LoadReferenceAtRuntime() const override { return _loadReferenceAtRuntime; }

    void VisitFields(FieldVisitor& fields) override;

protected:
    virtual bool IsLoaded() const = 0;
    bool IsLoadedAs(const IContentKey& key) const;
    /// Whether the load shows a placeholder.
    bool CheckLoadingFromRemote(const IContentKey& key);
    /// None when the template gives none to load.
    ContentKey KeyToLoadOnCreate() const;
    /// Ends the load before.
    CancellationToken BeginLoad(const ContentKey& key);

    AssetReference _reference;
    bool _loadReferenceAtRuntime = true;
    ContentKey _loadedAssetKeyEvaluator;
    std::optional<CancellationSource> _cancellationTokenSource;
    SceneObjectPlaceholderLoader _placeholderLoader;
    Dependency::ServiceLazyResolve<IContentAssetsService> _contentAssetsService;

private:
    LoadingSceneAwaitMode _loadingSceneAwaitMode = LoadingSceneAwaitMode::NoWaiting;
    bool _isLoadingFromRemote = false;
};

/// Puts an asset into a component of the same object. Derive from it for another pair of component and asset.
template <class TTargetComponent, class TAsset>
class ContentResource : public LoadableAsset {
public:
    using Settings = ResourcePlaceholderSettings<TAsset>;

    /// None for the key that is shown, for a load that is ended, and before the component is created: then the load
    /// waits for that.
    Task<HandleOf<TAsset>> Load(ContentKey key, std::optional<Settings> placeholderSettings = {});
    void AsyncLoad(ContentKey key, std::optional<Settings> placeholderSettings = {}) {
        Load(std::move(key), std::move(placeholderSettings)).Forget();
    }
    /// Shows what came from no key.
    void SetResource(const std::shared_ptr<TAsset>& resource);
    void CleanUp();

    const Settings& PlaceholderSettings() const { return _placeholderSettings; }
    /// Also for the placeholder that is shown.
    void SetPlaceHolderSettings(Settings settings);

    void OnCreate() override;
    void OnDestroy() override { CleanUp(); }

protected:
    TTargetComponent& Target() const { return GetOrAdd<TTargetComponent>(); }
    /// When it is created. Loads the template's key, unless a load was waiting.
    virtual void AwakeComponent(bool loadingPostponed);
    virtual void SetupResource(const std::shared_ptr<TAsset>& resource) = 0;
    /// While there is nothing to show.
    virtual void DisableComponent();

    Settings _placeholderSettings;

private:
    bool IsLoaded() const override { return _loadedAsset != nullptr; }
    void SetupResourceHandle(const HandleOf<TAsset>& handle, const ContentKey& key);
    void ShowPlaceholder(const Settings& settings);
    Task<> ShowSubstitute(std::shared_ptr<IPlaceholder<TAsset>> substitute);
    void ReleaseSubstitute();
    void HidePlaceholders();

    HandleOf<TAsset> _loadedAsset;
    std::shared_ptr<IPlaceholder<TAsset>> _loadedPlaceholder;
    ContentKey _toLoadAssetKeyEvaluator;
    bool _hasWokenUp = false;
    bool _isLoading = false;
};

extern template class ContentResource<Image, Sprite>;
extern template class ContentResource<RawImage, Texture>;

class ContentImage : public ContentResource<Image, Sprite> {
public:
    void VisitFields(FieldVisitor& fields) override;

private:
    void SetupResource(const std::shared_ptr<Sprite>& sprite) override;

    ImageType _assignedType = ImageType::Simple;
};

class ContentTexture : public ContentResource<RawImage, Texture> {
public:
    void AsyncLoadTexture(const AssetReference& texture) { AsyncLoad(KeyOf(texture.RuntimeKey())); }

    void VisitFields(FieldVisitor& fields) override;

private:
    void SetupResource(const std::shared_ptr<Texture>& texture) override;
};

/// Has a copy of a template as its child.
class ContentSceneObject : public LoadableAsset {
public:
    using Settings = SceneObjectPlaceholderSettings;

    /// None for the key that is shown, and for a load that fails or is ended.
    Task<Ref<SceneObject>> Load(ContentKey key, ClearChildrenMode clearChildrenMode = ClearChildrenMode::NoClear,
                                std::optional<Settings> placeholderSettings = {});
    void AsyncLoad(ContentKey key, ClearChildrenMode clearChildrenMode = ClearChildrenMode::NoClear,
                   std::optional<Settings> placeholderSettings = {}) {
        Load(std::move(key), clearChildrenMode, std::move(placeholderSettings)).Forget();
    }

    const Settings& PlaceholderSettings() const { return _placeholderSettings; }
    /// Also for the placeholder that is shown.
    void SetPlaceholderSettings(Settings settings);

    void OnCreate() override;
    void OnDestroy() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    bool IsLoaded() const override { return _loadedAsset && !_loadedAsset->IsDying(); }
    void ClearSceneObject();
    void DestroyChildrenBut(const SceneObject* kept);

    ClearChildrenMode _clearChildrenMode = ClearChildrenMode::NoClear;
    Settings _placeholderSettings;
    Ref<SceneObject> _loadedAsset;
};

namespace ImageContentExtensionMethods {

/// Puts a sprite into an image, by way of `context`, else of the context of that name. The caller releases the handle.
Task<> LoadAsset(Ref<Image> image, std::shared_ptr<const AssetIdentifier> asset,
                 Callback<const HandleOf<Sprite>&> callback = {}, IAssetLoaderContext* context = nullptr,
                 std::string contextName = {});

} // namespace ImageContentExtensionMethods

// ---------------------------------------------------------------------------------------------------------------------

template <class TTargetComponent, class TAsset>
void ContentResource<TTargetComponent, TAsset>::OnCreate() {
    _hasWokenUp = true;
    const ContentKey postponed = std::exchange(_toLoadAssetKeyEvaluator, nullptr);
    if (postponed)
        AsyncLoad(postponed);
    AwakeComponent(postponed != nullptr);
}

template <class TTargetComponent, class TAsset>
void ContentResource<TTargetComponent, TAsset>::AwakeComponent(bool loadingPostponed) {
    if (const ContentKey key = loadingPostponed ? nullptr : KeyToLoadOnCreate())
        AsyncLoad(key);
}

template <class TTargetComponent, class TAsset>
Task<HandleOf<TAsset>> ContentResource<TTargetComponent, TAsset>::Load(ContentKey key,
                                                                       std::optional<Settings> placeholderSettings) {
    if (!_hasWokenUp) {
        _placeholderSettings = placeholderSettings.value_or(_placeholderSettings);
        _toLoadAssetKeyEvaluator = key;
        co_return nullptr;
    }
    const CancellationToken token = BeginLoad(key);
    if (IsLoadedAs(*key) && _loadedAsset->Succeeded()) {
        HidePlaceholders(); // another load may have taken it off the screen
        SetupResource(_loadedAsset->Asset());
        co_return nullptr;
    }
    const bool refusesPlaceholder =
        placeholderSettings && placeholderSettings->Mode == ResourcePlaceholderMode::NoPlaceholder;
    const bool isRemote = !refusesPlaceholder && CheckLoadingFromRemote(*key);
    const bool showsAnother = _loadedAsset && IsDownloadRequired(*key);
    const Task<HandleOf<TAsset>> load = _contentAssetsService->template Load<TAsset>(key, token);
    if (isRemote && !load.IsOver())
        ShowPlaceholder(placeholderSettings.value_or(_placeholderSettings));
    else if (showsAnother && !load.IsOver())
        DisableComponent(); // a row that is reused has a new text already

    _isLoading = !load.IsOver();
    HandleOf<TAsset> handle;
    try {
        handle = co_await load;
    } catch (const TaskCancelledException&) {
    }
    _isLoading = false;
    if (handle)
        SetupResourceHandle(handle, key);
    co_return handle;
}

template <class TTargetComponent, class TAsset>
void ContentResource<TTargetComponent, TAsset>::SetupResourceHandle(const HandleOf<TAsset>& handle,
                                                                    const ContentKey& key) {
    HidePlaceholders();
    if (!handle->Succeeded()) {
        DisableComponent();
        handle->Release();
        return;
    }
    SetupResource(handle->Asset());
    if (const auto before = std::exchange(_loadedAsset, handle))
        before->Release();
    _loadedAssetKeyEvaluator = key;
}

template <class TTargetComponent, class TAsset>
void ContentResource<TTargetComponent, TAsset>::SetResource(const std::shared_ptr<TAsset>& resource) {
    CleanUp();
    SetupResource(resource);
}

template <class TTargetComponent, class TAsset>
void ContentResource<TTargetComponent, TAsset>::CleanUp() {
    HidePlaceholders();
    DisableComponent();
    Platform::CancellationTokenUtils::Release(_cancellationTokenSource);
    if (const auto loaded = std::exchange(_loadedAsset, nullptr))
        loaded->Release();
    _loadedAssetKeyEvaluator = nullptr;
    _toLoadAssetKeyEvaluator = nullptr;
}

template <class TTargetComponent, class TAsset>
void ContentResource<TTargetComponent, TAsset>::DisableComponent() {
    if (auto* target = Get<TTargetComponent>())
        target->SetEnabled(false);
}

template <class TTargetComponent, class TAsset>
void ContentResource<TTargetComponent, TAsset>::SetPlaceHolderSettings(Settings settings) {
    if (_isLoading && settings.Mode == ResourcePlaceholderMode::Resource)
        ShowSubstitute(settings.Resource).Forget();
    else
        _placeholderLoader.ResetPlaceHolder(settings.GetContentPlaceHolderSettings()).Forget();
    _placeholderSettings = std::move(settings);
}

template <class TTargetComponent, class TAsset>
void ContentResource<TTargetComponent, TAsset>::ShowPlaceholder(const Settings& settings) {
    DisableComponent();
    if (settings.Mode == ResourcePlaceholderMode::Resource)
        ShowSubstitute(settings.Resource).Forget();
    else
        _placeholderLoader.ShowPlaceHolder(settings.GetContentPlaceHolderSettings(), &Object()).Forget();
}

template <class TTargetComponent, class TAsset>
Task<> ContentResource<TTargetComponent, TAsset>::ShowSubstitute(std::shared_ptr<IPlaceholder<TAsset>> substitute) {
    ReleaseSubstitute();
    if (!substitute)
        co_return;
    const auto source = _loadedPlaceholder = substitute->Copy();
    const std::shared_ptr<TAsset> resource = co_await source->Load();
    if (source == _loadedPlaceholder) // else the asset itself was faster
        SetupResource(resource);
}

template <class TTargetComponent, class TAsset>
void ContentResource<TTargetComponent, TAsset>::ReleaseSubstitute() {
    if (const auto source = std::exchange(_loadedPlaceholder, nullptr))
        source->Release();
}

template <class TTargetComponent, class TAsset>
void ContentResource<TTargetComponent, TAsset>::HidePlaceholders() {
    _placeholderLoader.HidePlaceHolder();
    ReleaseSubstitute();
}

} // namespace Brindle::ContentAssets
