/*
 * Reads the placement and style of screen elements from configuration and applies them to the
 * scene. The asset constructors turn dictionaries into values, and the controllers keep a copy and
 * write it to their transform, label or image. Init stores the asset, shows or hides the object
 * and, unless told not to, calls the virtual SetValues, which places the element before styling
 * it. A change of language repeats the placement alone.
 */
#include "game/ui/loading/UiAsset.h"

#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/parts/ColorParser.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

// For labels whose template has no outline or underlay of its own, as parts of the letters' size.
constexpr float kOutlineWidth = 0.06f;
constexpr float kUnderlayDrop = 0.06f;

/// Empty, and logged, unless there are that many.
std::vector<float> ReadNumbers(const AttrDic& data, const std::string& key, size_t count) {
    auto numbers = data[key].AsList().ToList<float>();
    if (numbers.size() == count)
        return numbers;
    // A missing list has length 0 and is logged the same way, so callers can take an empty result
    // as failure.
    Log::e("UI Asset must have " + key + " list equal to " + std::to_string(count) + ", right now its length is " +
           std::to_string(numbers.size()));
    return {};
}

template <class T>
std::optional<T> Read(const Attr& data) {
    if (!data.IsDic() || data.AsDic().Count() == 0)
        return std::nullopt;
    return T(data.AsDic());
}

} // namespace

// Anchors starts as zeros rather than as none. A return before the anchor check therefore leaves
// zero anchors, and only a missing or empty "anchor" list makes the element keep its own.
UiAsset::UiAsset(const AttrDic& data) : Anchors(Anchoring{}) {
    const auto rect = ReadNumbers(data, "rect", 4);
    if (rect.empty())
        return;
    Rect = {rect[0], rect[1], rect[2], rect[3]};

    const auto rotation = ReadNumbers(data, "rotation", 3);
    if (rotation.empty())
        return;
    Rotation = {rotation[0], rotation[1], rotation[2]};

    if (data["anchor"].AsList().Count() == 0) {
        Anchors.reset();
        return;
    }
    const auto anchor = ReadNumbers(data, "anchor", 4);
    if (anchor.empty())
        return;
    // The list [0, 0, 1, 0.5] gives the minimum (0, 0) and the maximum (1, 0.5).
    Anchors->AnchorMin = {anchor[0], anchor[1]};
    Anchors->AnchorMax = {anchor[2], anchor[3]};
    if (data.ContainsKey("skip_after_anchor"))
        SkipAfterAnchor = data.GetValue("skip_after_anchor").ToValue<bool>();

    const auto offset = ReadNumbers(data, "offset", 4);
    if (offset.empty())
        return;
    Anchors->OffsetMin = {offset[0], offset[1]};
    Anchors->OffsetMax = {offset[2], offset[3]};
    // The pivot is optional: a list of another length is passed over without a log entry, and the
    // pivot stays (0, 0).
    if (const auto pivot = data["pivot"].AsList().ToList<float>(); pivot.size() == 2)
        Anchors->Pivot = {pivot[0], pivot[1]};
}

std::optional<UiAsset> UiAsset::GetAsset(const AttrDic& dic, std::string_view key) { return Read<UiAsset>(dic[key]); }

TextUiAsset::TextUiAsset(const AttrDic& data) : UiAsset(data) {
    ColorParser::DeserializeColor(data["color"], Color);
    // The parser's answer is kept because SetValues must tell a colour that was configured from
    // one that was not.
    HasUnderlay = ColorParser::DeserializeColor(data["underlay"], UnderlayColor);
    HasOutline = ColorParser::DeserializeColor(data["outline"], OutlineColor);
}

std::optional<TextUiAsset> TextUiAsset::GetAsset(const AttrDic& dic, std::string_view key) {
    return Read<TextUiAsset>(dic[key]);
}

DownloadableUiAsset::DownloadableUiAsset(const AttrDic& data)
    : UiAsset(data), Texture(data.GetValue("texture").ToString()) {}

std::optional<DownloadableUiAsset> DownloadableUiAsset::GetAsset(const AttrDic& dic, std::string_view key) {
    return Read<DownloadableUiAsset>(dic[key]);
}

std::optional<DownloadableUiAsset> DownloadableUiAsset::CreateDownloadableUiAsset(const Attr& data) {
    return Read<DownloadableUiAsset>(data);
}

void UiAssetController::Init(const std::optional<UiAsset>& uiAsset, bool callSetValues) {
    _uiAsset = uiAsset;
    Object().SetActive(uiAsset.has_value());
    if (callSetValues)
        SetValues();
}

void UiAssetController::OnStart() {
    // PutInPlace is bound, not SetValues, so a new language does not load pictures again. Without
    // a localization manager there is no subscription.
    if (auto* texts = FindService<Locale::ILocalizationManager>())
        _languageChanged = texts->LanguageDataLoaded().Subscribe(Bind<&UiAssetController::PutInPlace>(this));
}

void UiAssetController::SetValues() { PutInPlace(); }

void UiAssetController::PutInPlace() {
    if (!_uiAsset || !Object().IsActive())
        return;
    Transform& transform = GetTransform();
    // Saved once, before the first change. On later calls the transform already holds configured
    // or mirrored values, which must not be taken for the template's.
    if (!_ownAnchors)
        _ownAnchors = {transform.AnchorMin(), transform.AnchorMax(), transform.OffsetMin(), transform.OffsetMax(),
                       transform.Pivot()};
    const UiAsset::Anchoring& anchors = _uiAsset->Anchors ? *_uiAsset->Anchors : *_ownAnchors;
    transform.SetLocalAngles(_uiAsset->Rotation);
    transform.SetPivot(anchors.Pivot);
    transform.SetAnchors(anchors.AnchorMin, anchors.AnchorMax);
    transform.SetOffsetMax(anchors.OffsetMax);
    transform.SetOffsetMin(anchors.OffsetMin);
    // Written after the offsets, so that where both apply the position and size of Rect win. For
    // [0, 40, 300, 200] that is the position (0, 40) and the size 300 by 200.
    if (!_uiAsset->Anchors || !_uiAsset->SkipAfterAnchor) {
        transform.SetAnchoredPosition(_uiAsset->Rect.Min());
        transform.SetSize(_uiAsset->Rect.Size());
    }
    // Changing sides comes last and starts from values just written anew. Applied to an already
    // mirrored transform, it would turn the element back.
    if (Locale::TextLabelExtensions::IsRightToLeft())
        Locale::ReadingDirection::ChangeSides(transform);
}

void TextUiAssetController::Init(const std::optional<TextUiAsset>& uiAsset, bool setValues) {
    // The asset must be stored before the base Init, which calls SetValues of this class. The base
    // receives only the UiAsset part.
    _textUiAsset = uiAsset;
    UiAssetController::Init(uiAsset, setValues);
}

void TextUiAssetController::SetValues() {
    // The base makes the same check, but its return would not end this method.
    if (!_textUiAsset || !Object().IsActive())
        return;
    UiAssetController::SetValues();
    _text->SetColor(_textUiAsset->Color);

    TextBacking outline = _text->Style().outline;
    // Without a configured outline the colour is set to clear, which also hides one that the
    // template or an earlier asset had.
    outline.color = _textUiAsset->HasOutline ? _textUiAsset->OutlineColor : kClear;
    // A width from the template is kept. Otherwise letters of size 50 get 0.06 * 50 = 3.
    if (_textUiAsset->HasOutline && outline.width == 0)
        outline.width = kOutlineWidth * _text->FontSize();
    _text->SetOutline(outline);

    TextBacking underlay = _text->Style().underlay;
    underlay.color = _textUiAsset->HasUnderlay ? _textUiAsset->UnderlayColor : kClear;
    // Only an underlay with neither width nor offset would be hidden behind the letters, so only
    // then is it moved down, by 3 for letters of size 50.
    if (_textUiAsset->HasUnderlay && underlay.width == 0 && underlay.offset == Vector2())
        underlay.offset.y = -kUnderlayDrop * _text->FontSize();
    _text->SetUnderlay(underlay);
}

void TextUiAssetController::VisitFields(FieldVisitor& fields) {
    UiAssetController::VisitFields(fields);
    fields.Required("text", _text);
}

void DownloadableUiAssetController::Init(const std::optional<DownloadableUiAsset>& uiAsset, Callback<> onFinished,
                                         bool setValues) {
    _downloadableUiAsset = uiAsset;
    _onFinished = std::move(onFinished);
    UiAssetController::Init(uiAsset, setValues);
}

void DownloadableUiAssetController::SetValues() {
    if (!_downloadableUiAsset || !Object().IsActive())
        return;
    UiAssetController::SetValues();
    // The image is an optional field. Without one the element is still placed, but _onFinished is
    // not called.
    if (!_image)
        return;
    _image->SetEnabled(false);
    // An earlier asset's picture may still be loading and would enable the image through its
    // callback.
    if (_downloadableUiAsset->Texture.empty())
        return TextureLoadManager::CancelLoad(*_image);
    // Enabling is needed here because a picture the image already has is reported without being
    // set again. After a failure the image stays disabled.
    const auto finish = [this] {
        _image->SetEnabled(true);
        _onFinished();
    };
    TextureLoadManager::LoadTexture(_downloadableUiAsset->Texture, *_image, {.OnSuccess = Bind(this, finish)});
}

void DownloadableUiAssetController::VisitFields(FieldVisitor& fields) {
    UiAssetController::VisitFields(fields);
    fields.Field("image", _image);
}

} // namespace Lexmoor
