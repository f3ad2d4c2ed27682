/*
 * Swaps the map's picture by way of four layers: an upper pair, sharp and blurred, and a lower
 * pair that holds the old picture during a change. `ChangeTo` hands the old one down and loads the
 * new one; `FadeIn` then brings it into view, and `End` clears the lower pair and raises
 * `Settled`. A failed load goes straight to `End`. `Show` and `OnDisable` cut a change short
 * without the event.
 */
#include "game/map/list/MapBackground.h"

#include "game/ui/loading/TextureLoadManager.h"

#include "framework/ui/gestures/StaticBlurredImage.h"

#include "engine/animation/Sequence.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

namespace Lexmoor {
namespace {

/// Lets the layer show the lower part of the picture, up to a share of its height.
void ShowBelow(RawImage& layer, float top) {
    // Both take the same share: at 0.25 the layer covers the lowest quarter and shows that quarter
    // of the picture, so that it isn't squeezed.
    layer.GetTransform().SetAnchors({0, 0}, {1, top});
    layer.SetUvRect({0, 0, 1, top});
}

/// The lower layer takes over what the upper one shows.
void HandDown(RawImage& upper, RawImage& lower) {
    lower.SetTexture(upper.GetTexture());
    lower.SetGreyscale(upper.IsGreyscale());
    lower.SetEnabled(upper.GetTexture() != nullptr);
    upper.SetAlpha(0);
}

} // namespace

void MapBackground::Prepare(float heightFactor) {
    // By default the sharp share is 0.75 whatever the height, so the blur covers the lower 0.25.
    const float border = 1 - Clamp01(_noBlurProportionBase + _noBlurProportionHeightRatio * heightFactor);
    ShowBelow(*_topBlurred, border);
    ShowBelow(*_bottomBlurred, border);
}

void MapBackground::Show(std::shared_ptr<Texture> picture) {
    if (!picture)
        return;
    // A load or a fade still under way would otherwise go on changing these layers.
    TextureLoadManager::CancelLoad(*_topSharp);
    _fade.Kill();
    TakePicture(std::move(picture));
    SetGrey(false);
    Settle();
}

void MapBackground::ChangeTo(const std::string& picture, bool isGrey) {
    _isLoading = true;
    HandDown(*_topSharp, *_bottomSharp);
    HandDown(*_topBlurred, *_bottomBlurred);
    TextureLoadManager::LoadTexture(
        picture, *_topSharp,
        {.OnSuccess = Bind(this, [this, isGrey] { FadeIn(isGrey); }), .OnError = Bind<&MapBackground::End>(this)});
}

void MapBackground::FadeIn(bool isGrey) {
    constexpr float kSeconds = 0.5f;
    TakePicture(_topSharp->GetTexture());
    SetGrey(isGrey);
    _fade = Sequence(this)
                .Append(Tween::FadeTo(_topSharp, 1, kSeconds))
                .Join(Tween::FadeTo(_topBlurred, 1, kSeconds))
                .SetId("BackgroundFade")
                .OnComplete([this] { End(); });
}

void MapBackground::End() {
    Settle();
    Settled.Raise();
}

void MapBackground::TakePicture(std::shared_ptr<Texture> picture) {
    // Cleared before the early return, since the same picture arriving again is a success too.
    _isLoading = _hasFailed = false;
    if (picture == _picture)
        return;
    _picture = std::move(picture);
    _topSharp->SetTexture(_picture);
    _topBlurred->SetTexture(_picture);
    _topBlurred->ApplyBlur();
}

/// Only the upper layers are left, and only their picture is held.
void MapBackground::Settle() {
    // Still loading here means that no picture came. `TakePicture` has lowered the flag by the
    // time of the fade, so a fade cut short is no failure.
    _hasFailed |= std::exchange(_isLoading, false);
    _topSharp->SetAlpha(1);
    _topBlurred->SetAlpha(1);
    for (RawImage* lower : std::initializer_list<RawImage*>{_bottomSharp, _bottomBlurred}) {
        lower->SetEnabled(false);
        lower->SetTexture(nullptr);
    }
}

void MapBackground::OnDisable() {
    TextureLoadManager::CancelLoad(*_topSharp);
    _fade.Kill();
    Settle();
}

void MapBackground::SetGrey(bool isGrey) {
    _topSharp->SetGreyscale(isGrey);
    _topBlurred->SetGreyscale(isGrey);
}

std::shared_ptr<Texture> MapBackground::BlurredPicture() const { return _topBlurred->GetTexture(); }

void MapBackground::VisitFields(FieldVisitor& fields) {
    fields.Required("topSharp", _topSharp);
    fields.Required("bottomSharp", _bottomSharp);
    fields.Required("topBlurred", _topBlurred);
    fields.Required("bottomBlurred", _bottomBlurred);
    fields.Field("noBlurProportionBase", _noBlurProportionBase);
    fields.Field("noBlurProportionHeightRatio", _noBlurProportionHeightRatio);
}

} // namespace Lexmoor
