#pragma once

// What a content component shows while its asset is downloaded: an object below it, or another picture in its place.
//
//     { placeholderMode: Default }                                                        # the configured template
//     { placeholderMode: Custom, placeholderSceneObject: SceneObjectPlaceholder { reference: "Spinner" } }
//     { placeholderMode: Resource, placeholderResource: ContentPlaceholderSprite { reference: "blurred_snow" } }

#include "framework/content/IContentAssetsService.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/platform/CancellationTokenUtils.h"

#include "engine/assets/Template.h"
#include "engine/graphics/Sprite.h"

namespace Brindle::ContentAssets {

template <class TAsset>
class IPlaceholder {
public:
    virtual ~IPlaceholder() = default;

    /// None when it fails or is released meanwhile.
    virtual Task<std::shared_ptr<TAsset>> Load() = 0;
    virtual void Release() = 0;
    /// The copies of a template share their sources, so each user loads through one of its own.
    virtual std::shared_ptr<IPlaceholder> Copy() const = 0;
};

/// An asset that comes with the template.
template <class TAsset>
class Placeholder : public DataAsset, public IPlaceholder<TAsset> {
public:
    explicit Placeholder(std::shared_ptr<TAsset> reference = nullptr) : _reference(std::move(reference)) {}

    Task<std::shared_ptr<TAsset>> Load() override { return Task<std::shared_ptr<TAsset>>::FromResult(_reference); }
    void Release() override {}
    std::shared_ptr<IPlaceholder<TAsset>> Copy() const override { return std::make_shared<Placeholder>(_reference); }

    void VisitFields(FieldVisitor& fields) override { fields.Required("reference", _reference); }

private:
    std::shared_ptr<TAsset> _reference;
};

/// An asset that is itself loaded by key.
template <class TAsset>
class ContentPlaceholder : public DataAsset, public IPlaceholder<TAsset> {
public:
    explicit ContentPlaceholder(AssetReference reference = AssetReference()) : _reference(std::move(reference)) {}
    ~ContentPlaceholder() override { ContentPlaceholder::Release(); }

    Task<std::shared_ptr<TAsset>> Load() override {
        Release();
        _cancellationTokenSource.emplace();
        try {
            _assetHandle = co_await _contentAssetsService->template Load<TAsset>(KeyOf(_reference.RuntimeKey()),
                                                                                 _cancellationTokenSource->Token());
        } catch (const TaskCancelledException&) {
            co_return nullptr;
        }
        const std::shared_ptr<TAsset> asset = _assetHandle->Asset();
        if (!asset)
            Release();
        co_return asset;
    }
    void Release() override {
        Platform::CancellationTokenUtils::Release(_cancellationTokenSource);
        if (const auto handle = std::exchange(_assetHandle, nullptr))
            handle->Release();
    }
    std::shared_ptr<IPlaceholder<TAsset>> Copy() const override {
        return std::make_shared<ContentPlaceholder>(_reference);
    }

    void VisitFields(FieldVisitor& fields) override { fields.Required("reference", _reference); }

private:
    AssetReference _reference;
    Dependency::ServiceLazyResolve<IContentAssetsService> _contentAssetsService;
    std::optional<CancellationSource> _cancellationTokenSource;
    HandleOf<TAsset> _assetHandle;
};

using ISceneObjectPlaceholder = IPlaceholder<Template>;
using SceneObjectPlaceholder = Placeholder<Template>;
using PlaceholderSprite = Placeholder<Sprite>;
using PlaceholderTexture = Placeholder<Texture>;
using ContentSceneObjectPlaceholder = ContentPlaceholder<Template>;
using ContentPlaceholderSprite = ContentPlaceholder<Sprite>;
using ContentPlaceholderTexture = ContentPlaceholder<Texture>;

enum class PlaceholderMode { NoPlaceholder, Default, Custom };
ENUM_NAMES(PlaceholderMode, NoPlaceholder, Default, Custom)

enum class ResourcePlaceholderMode { NoPlaceholder, Default, Custom, Resource };
ENUM_NAMES(ResourcePlaceholderMode, NoPlaceholder, Default, Custom, Resource)

struct SceneObjectPlaceholderSettings {
    PlaceholderMode Mode = PlaceholderMode::NoPlaceholder;
    /// For `Custom`.
    std::shared_ptr<ISceneObjectPlaceholder> PlaceHolder = {};

    bool operator==(const SceneObjectPlaceholderSettings&) const = default;
    void VisitFields(FieldVisitor& fields) {
        fields.Field("placeholderMode", Mode);
        fields.Field("placeholderSceneObject", PlaceHolder);
    }
};

template <class TAsset>
struct ResourcePlaceholderSettings {
    ResourcePlaceholderMode Mode = ResourcePlaceholderMode::NoPlaceholder;
    /// For `Custom`.
    std::shared_ptr<ISceneObjectPlaceholder> PlaceHolder = {};
    /// For `Resource`.
    std::shared_ptr<IPlaceholder<TAsset>> Resource = {};

    /// A resource needs no object.
    SceneObjectPlaceholderSettings GetContentPlaceHolderSettings() const {
        if (Mode == ResourcePlaceholderMode::Resource)
            return {};
        return {static_cast<PlaceholderMode>(Mode), PlaceHolder};
    }
    void VisitFields(FieldVisitor& fields) {
        fields.Field("placeholderMode", Mode);
        fields.Field("placeholderSceneObject", PlaceHolder);
        fields.Field("placeholderResource", Resource);
    }
};

using SpritePlaceholderSettings = ResourcePlaceholderSettings<Sprite>;
using TexturePlaceholderSettings = ResourcePlaceholderSettings<Texture>;

/// Shows the placeholder object of one component.
class SceneObjectPlaceholderLoader : public EngineObject {
public:
    /// Settings that lead to no template change nothing.
    Task<> ShowPlaceHolder(SceneObjectPlaceholderSettings settings, Ref<SceneObject> parent);
    /// Also one that is still on its way.
    void HidePlaceHolder();
    /// Replaces the one that is shown, if one is.
    Task<> ResetPlaceHolder(SceneObjectPlaceholderSettings settings);

private:
    void Show(Template& placeholder, const SceneObjectPlaceholderSettings& settings, SceneObject& parent);

    std::shared_ptr<ISceneObjectPlaceholder> _comingPlaceholder;
    std::shared_ptr<ISceneObjectPlaceholder> _loadedPlaceholder;
    Ref<SceneObject> _instantiatedPlaceholder;
    SceneObjectPlaceholderSettings _currentSettings;
};

} // namespace Brindle::ContentAssets
