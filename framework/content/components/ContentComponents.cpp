/*
 * Implements components that load content by key and show it on their own object. `BeginLoad` ends
 * the load before, then the size of the missing download decides whether a placeholder covers the
 * wait. That answer stays in `_isLoadingFromRemote`, which `IsInitialized` reads when a scene asks
 * whether it may go on. A child object is taken over only while its load's token still stands.
 * Asset and key are stored together, since `IsLoadedAs` trusts the key only while an asset is
 * there.
 */
#include "framework/content/components/ContentComponents.h"

#include "framework/content/catalogs/ContentSystem.h"
#include "framework/core/logging/Log.h"

namespace Brindle::ContentAssets {

using Platform::CancellationTokenUtils;

bool LoadableAsset::IsInitialized() const {
    if (_loadingSceneAwaitMode == LoadingSceneAwaitMode::NoWaiting)
        return true;
    // With `WaitIfLocal`, a download under way counts as ready: the scene waits for cached
    // content, not for the network.
    return IsLoaded() || (_loadingSceneAwaitMode == LoadingSceneAwaitMode::WaitIfLocal && _isLoadingFromRemote);
}

bool LoadableAsset::IsLoadedAs(const IContentKey& key) const {
    return IsLoaded() && _loadedAssetKeyEvaluator->RuntimeKey() == key.RuntimeKey();
}

bool LoadableAsset::IsDownloadRequired(const IContentKey& key) const {
    const Dependency::ServiceLazyResolve<ContentSystem> content;
    // An unknown key has no size and counts as 0 bytes, so it needs no download.
    return !IsLoadedAs(key) && content->GetDownloadSize(key.RuntimeKey()).value_or(0) != 0;
}

bool LoadableAsset::CheckLoadingFromRemote(const IContentKey& key) {
    // In the other modes the flag keeps its initial false, so `Load` shows no placeholder.
    if (_loadingSceneAwaitMode == LoadingSceneAwaitMode::WaitIfLocal)
        _isLoadingFromRemote = IsDownloadRequired(key);
    return _isLoadingFromRemote;
}

ContentKey LoadableAsset::KeyToLoadOnCreate() const {
    return _loadReferenceAtRuntime && _reference.RuntimeKeyIsValid() ? KeyOf(_reference.RuntimeKey()) : nullptr;
}

CancellationToken LoadableAsset::BeginLoad(const ContentKey& key) {
    // Null is refused before the refresh, so a bad call doesn't end the load that is running.
    if (!key)
        throw ArgumentNullException("key");
    CancellationTokenUtils::Refresh(_cancellationTokenSource);
    return _cancellationTokenSource->Token();
}

void LoadableAsset::VisitFields(FieldVisitor& fields) { fields.Field("loadingSceneAwaitMode", _loadingSceneAwaitMode); }

// Pictures ------------------------------------------------------------------------------------------------------------

template class ContentResource<Image, Sprite>;
// Matches the `extern template` lines in the header; without these two instantiations, users of
// the header wouldn't link.
template class ContentResource<RawImage, Texture>;

// Serves the loaded sprite and a substitute picture alike. A null sprite disables the image.
void ContentImage::SetupResource(const std::shared_ptr<Sprite>& sprite) {
    Target().SetSprite(sprite);
    Target().SetEnabled(sprite != nullptr);
    Target().SetType(_assignedType);
}

void ContentImage::VisitFields(FieldVisitor& fields) {
    fields.Field("previewSpriteReference", _reference);
    fields.Field("loadPreviewAtRuntime", _loadReferenceAtRuntime);
    fields.Field("assignedType", _assignedType);
    fields.Field("spritePlaceholderSettings", _placeholderSettings);
    LoadableAsset::VisitFields(fields);
}

void ContentTexture::SetupResource(const std::shared_ptr<Texture>& texture) {
    Target().SetTexture(texture);
    Target().SetEnabled(texture != nullptr);
}

void ContentTexture::VisitFields(FieldVisitor& fields) {
    fields.Field("runtimeSpriteReference", _reference);
    fields.Field("loadPreviewAtRuntime", _loadReferenceAtRuntime);
    fields.Field("texturePlaceholderSettings", _placeholderSettings);
    LoadableAsset::VisitFields(fields);
}

Task<> ImageContentExtensionMethods::LoadAsset(Ref<Image> image, std::shared_ptr<const AssetIdentifier> asset,
                                               Callback<const HandleOf<Sprite>&> callback, IAssetLoaderContext* context,
                                               std::string contextName) {
    if (!asset) {
        Log::e("trying to load a null AssetIdentifier in sceneobject: " + image->Name());
        co_return;
    }
    if (!context)
        context = &Dependency::ServiceLazyResolve<IContentAssetsService>()->GetAssetLoaderContext(contextName);
    const Task<HandleOf<Sprite>> load = context->Load<Sprite>(asset, CancellationToken());
    const HandleOf<Sprite> handle = co_await load;
    // The image may die during the wait. The callback isn't run then, so the handle has to be
    // released here. A failed load still reaches the callback if the image lives.
    if (!image || !handle->Succeeded())
        handle->Release();
    if (!image)
        co_return;
    image->SetSprite(handle->Asset());
    callback(handle);
}

// Objects -------------------------------------------------------------------------------------------------------------

void ContentSceneObject::OnCreate() {
    if (const ContentKey key = KeyToLoadOnCreate())
        AsyncLoad(key, _clearChildrenMode);
}

void ContentSceneObject::OnDestroy() {
    CancellationTokenUtils::Release(_cancellationTokenSource);
    ClearSceneObject();
}

Task<Ref<SceneObject>> ContentSceneObject::Load(ContentKey key, ClearChildrenMode clearChildrenMode,
                                                std::optional<Settings> placeholderSettings) {
    const CancellationToken token = BeginLoad(key);
    // This empties `_loadedAsset`, so the check below can't match and even the key that is shown
    // is loaded again.
    if (clearChildrenMode == ClearChildrenMode::ClearBeforeLoading) {
        ClearSceneObject();
        DestroyChildrenBut(nullptr);
    }
    if (IsLoadedAs(*key))
        co_return nullptr;
    const bool refusesPlaceholder = placeholderSettings && placeholderSettings->Mode == PlaceholderMode::NoPlaceholder;
    const bool isRemote = !refusesPlaceholder && CheckLoadingFromRemote(*key);
    // A row that is reused has a new text already.
    const bool showsAnother = clearChildrenMode != ClearChildrenMode::ClearAfterLoading && IsDownloadRequired(*key);
    // The task is kept in a variable so that `IsOver` can be asked before the wait: a load that is
    // over at once shows no placeholder.
    const Task<Ref<SceneObject>> load =
        _contentAssetsService->Instantiate(key, InstantiationParameters{&Object()}, token);
    if (isRemote && !load.IsOver()) {
        // Clearing comes before showing, because `ClearSceneObject` also hides the placeholder,
        // and the placeholder becomes a child that `DestroyChildrenBut(nullptr)` would destroy.
        ClearSceneObject();
        if (clearChildrenMode == ClearChildrenMode::ClearOnShowPlaceholder)
            DestroyChildrenBut(nullptr);
        _placeholderLoader.ShowPlaceHolder(placeholderSettings.value_or(_placeholderSettings), &Object()).Forget();
    } else if (showsAnother) {
        ClearSceneObject();
    }

    const Ref<SceneObject> instance = co_await load;
    // Checked before any member is touched: by now the placeholder may belong to a newer load.
    if (token.IsCancelled())
        co_return nullptr;
    _placeholderLoader.HidePlaceHolder();
    if (!instance)
        co_return nullptr;
    ClearSceneObject();
    // The new instance is already a child of this object, so it has to be spared.
    if (clearChildrenMode == ClearChildrenMode::ClearAfterLoading)
        DestroyChildrenBut(instance);
    _loadedAsset = instance;
    _loadedAssetKeyEvaluator = key;
    co_return instance;
}

void ContentSceneObject::SetPlaceholderSettings(Settings settings) {
    // Passes a copy, so it must come before the move below.
    _placeholderLoader.ResetPlaceHolder(settings).Forget();
    _placeholderSettings = std::move(settings);
}

void ContentSceneObject::ClearSceneObject() {
    _placeholderLoader.HidePlaceHolder();
    // False for an object that is already dying, so it isn't destroyed twice. The old key may
    // stay, as `IsLoadedAs` asks `IsLoaded` first.
    if (IsLoaded())
        _loadedAsset->Destroy();
    _loadedAsset = nullptr;
}

void ContentSceneObject::DestroyChildrenBut(const SceneObject* kept) {
    // Goes from the back, so that a child leaving the list doesn't shift those still to come:
    // three children are visited as 2, 1, 0. With none, the test fails before `i` wraps.
    for (size_t i = Object().ChildCount(); i-- > 0;)
        if (SceneObject& child = Object().Child(i); &child != kept)
            child.Destroy();
}

void ContentSceneObject::VisitFields(FieldVisitor& fields) {
    fields.Field("sceneObjectReference", _reference);
    fields.Field("loadReferenceAtRuntime", _loadReferenceAtRuntime);
    fields.Field("clearChildrenMode", _clearChildrenMode);
    fields.Field("placeholderSettings", _placeholderSettings);
    LoadableAsset::VisitFields(fields);
}

} // namespace Brindle::ContentAssets
