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
    /// Whether loads show a placeholder; the first key decides for all.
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

/// Puts an asset into a component of the same object.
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
    virtual void SetupResource(const std::shared_ptr<TAsset>& resource) = 0;

    Settings _placeholderSettings;

private:
    bool IsLoaded() const override { return _loadedAsset != nullptr; }
    void DisableComponent();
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

} // namespace Brindle::ContentAssets
