#pragma once

// An element of a screen as the configuration places and styles it, and the components that apply that:
//
//     {"rect": [0, 40, 300, 200], "rotation": [0, 0, 15], "texture": "offers/chest"}
//
// A broken list is logged and ends the reading; what was not read is zero.

#include "game/ui/Forward.h"

#include "framework/locale/ReadingDirection.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <optional>
#include <string>

namespace Lexmoor {

struct UiAsset {
    struct Anchoring {
        Vector2 AnchorMin;
        Vector2 AnchorMax;
        Vector2 OffsetMin;
        Vector2 OffsetMax;
        Vector2 Pivot;
    };

    /// The anchored position and the size.
    Engine::Rect Rect;
    Vector3 Rotation;
    /// Without it the element keeps its own.
    std::optional<Anchoring> Anchors;
    /// With anchors, `Rect` is not applied.
    bool SkipAfterAnchor = true;

    UiAsset() = default;
    explicit UiAsset(const AttrDic& data);
    /// None unless the key holds a dictionary with entries.
    static std::optional<UiAsset> GetAsset(const AttrDic& dic, std::string_view key);
};

struct TextUiAsset : UiAsset {
    Engine::Color Color;
    Engine::Color OutlineColor;
    Engine::Color UnderlayColor;
    bool HasUnderlay = false;
    bool HasOutline = false;

    explicit TextUiAsset(const AttrDic& data);
    TextUiAsset(Engine::Color color, Engine::Color underlayColor, Engine::Color outlineColor, const UiAsset& asset)
        : UiAsset(asset), Color(color), OutlineColor(outlineColor), UnderlayColor(underlayColor) {}
    static std::optional<TextUiAsset> GetAsset(const AttrDic& dic, std::string_view key);
};

struct DownloadableUiAsset : UiAsset {
    /// A picture of a bundle.
    std::string Texture;

    explicit DownloadableUiAsset(const AttrDic& data);
    DownloadableUiAsset(std::string texture, const UiAsset& asset) : UiAsset(asset), Texture(std::move(texture)) {}
    static std::optional<DownloadableUiAsset> GetAsset(const AttrDic& dic, std::string_view key);
    static std::optional<DownloadableUiAsset> CreateDownloadableUiAsset(const Attr& data);
};

/// Without an asset its object is hidden. Nothing is applied while it is. In a language that runs from the right it
/// lies on the other side.
class UiAssetController : public Component, public Locale::IKnowsReadingDirection {
public:
    void Init(const std::optional<UiAsset>& uiAsset, bool callSetValues = true);
    virtual void SetValues();

    void OnStart() override;

private:
    void PutInPlace();

    std::optional<UiAsset> _uiAsset;
    std::optional<UiAsset::Anchoring> _ownAnchors; // the template's
    Subscription _languageChanged;
};

class TextUiAssetController : public UiAssetController {
public:
    void Init(const std::optional<TextUiAsset>& uiAsset, bool setValues = true);
    void SetValues() override;

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Text> _text;
    std::optional<TextUiAsset> _textUiAsset;
};

/// Keeps its image disabled until the picture is there.
class DownloadableUiAssetController : public UiAssetController {
public:
    void Init(const std::optional<DownloadableUiAsset>& uiAsset, Callback<> onFinished = {}, bool setValues = true);
    void SetValues() override;

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _image;
    std::optional<DownloadableUiAsset> _downloadableUiAsset;
    Callback<> _onFinished;
};

/// For an element that the template may lack. Whether it shows from now on.
template <class Controller, class Asset>
bool Place(const Ref<Controller>& element, const std::optional<Asset>& asset) {
    if (element)
        element->Init(asset);
    return element && asset;
}

} // namespace Lexmoor
