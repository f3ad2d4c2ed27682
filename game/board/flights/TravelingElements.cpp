/*
 * Dresses and animates the things that fly over the board. A `Setup` makes an element look like
 * what it stands for, by copying a letter, a style or a whole visual, and the hooks inherited from
 * `TravelingElementUIExtension` then animate the stages of its flight. Each class picks the hook
 * in which it calls `InvokeOnComplete`, and so the moment at which its listeners act.
 * `TravelingFeatureCollectible` is the exception: its `Setup` runs the whole animation and ends by
 * destroying it.
 */
#include "game/board/flights/TravelingElements.h"

#include "game/board/tiles/Tile.h"
#include "game/ui/effects/Fx.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

#include <algorithm>

namespace Lexmoor {
namespace {

/// In sizes at the goal: what comes out of the whole wheel must not hide the board.
constexpr float kLargestStart = 1.5f;
/// What is worth more pays the rest when its flight completes.
constexpr int kMostTicks = 50;

/// Over the tiles, so that its neighbours don't cover it.
void PlayEffect(const std::shared_ptr<Template>& effect, const Component& flight) {
    // The effect becomes a sibling of the flight, not a child, so it plays on when the flight is
    // hidden or destroyed.
    if (SceneObject* fx = TransformFxExtension::InstantiateFx(flight.Object().Parent(), effect, 1))
        fx->GetTransform().SetPosition(flight.GetTransform().Position());
}

// The copy fills its container, so sizing or scaling the container is enough to change it. It is
// switched on because the original may be hidden at the time.
SceneObject& CopyInto(SceneObject& container, const SceneObject& visuals) {
    SceneObject& copy = visuals.Clone(&container);
    copy.GetTransform().Stretch();
    copy.SetActive(true);
    return copy;
}

} // namespace

// Lays the visual out at its final size and scales it to look like its start. From a height of 150
// to one of 100, with both factors at 1, it gets size 100 and scale 1.5, which `OnTravelStart`
// brings to 1. Only the heights set the scale, so the proportions are those of the goal
// throughout; a goal without height gets scale 1 instead of a division by zero.
void TravelingScalingElement::SetupSizes(Vector2 originSize, Vector2 destinationSize) {
    const Vector2 start = originSize * _startVisualsSizeScale, end = destinationSize * _endVisualsSizeScale;
    _scalingVisual->GetTransform().SetSize(end);
    _scalingVisual->GetTransform().SetLocalScale(end.y > 0 ? start.y / end.y : 1);
}

void TravelingScalingElement::OnTravelStart(float animTime) {
    Tween::ScaleTo(_scalingVisual, 1, animTime).SetEase(_scaleEase);
}

void TravelingScalingElement::VisitFields(FieldVisitor& fields) {
    fields.Required("scalingVisual", _scalingVisual);
    fields.Field("startScale", _startVisualsSizeScale);
    fields.Field("endScale", _endVisualsSizeScale);
    fields.Field("scaleEase", _scaleEase);
    TravelingElementUIExtension::VisitFields(fields);
}

void TravelingLetter::SetupLetter(Tile& tile, Vector2 originSize) {
    _tile = &tile;
    const Vector2 size = tile.GetTransform().GetRect().Size();
    // Each side is capped by itself: for a tile of 80 by 80, an origin of 400 by 100 starts as 120
    // by 100.
    SetupSizes({std::min(originSize.x, size.x * kLargestStart), std::min(originSize.y, size.y * kLargestStart)}, size);
    _label->SetStyle(tile.Label().Style());
    _label->SetText(tile.Letter());
    _label->SetColor(tile.HintedColor());
    _letterBackground->SetSprite(tile.Background().GetSprite());
}

void TravelingLetter::OnAppearStart(float animTime) { Tween::ScaleTo(_labelContainer, 1, animTime).From(0.0f); }

void TravelingLetter::OnTravelEnd() {
    _labelContainer->SetActive(false);
    // Without a living tile there is no completion, so listeners that go on to reveal the tile are
    // not called. The letter has been hidden by then in either case.
    if (!_tile || _tile->IsDying())
        return;
    PlayEffect(_arrivalTileFxTemplate, *this);
    Audio::Play(_arrivalSound);
    InvokeOnComplete();
}

void TravelingLetter::VisitFields(FieldVisitor& fields) {
    fields.Required("labelContainer", _labelContainer);
    fields.Required("label", _label);
    fields.Required("letterBackground", _letterBackground);
    fields.Field("arrivalTileFx", _arrivalTileFxTemplate);
    fields.Field("arrivalSound", _arrivalSound);
    TravelingScalingElement::VisitFields(fields);
}

void TravelingLetterNormal::Setup(Tile& tile) { SetupLetter(tile, GetTransform().GetRect().Size()); }

void TravelingLetterMultiplayer::Setup(Tile& tile, const Color& playerColor) {
    // Origin and goal are both the tile's size, so it changes size on its way only if the two
    // scale fields differ.
    SetupLetter(tile, tile.GetTransform().GetRect().Size());
    _filled->SetColor(playerColor);
    // After `SetupLetter`, which gives the label the tile's hinted colour.
    _label->SetColor(kWhite);
}

void TravelingLetterMultiplayer::VisitFields(FieldVisitor& fields) {
    fields.Required("filled", _filled);
    TravelingLetter::VisitFields(fields);
}

void TravelingExtraScoreMultiplayer::Setup(SceneObject& collectibleVisuals, int score, Tile& tile,
                                           const Color& playerColor, Callback<> scoreTickCallback) {
    SetupSizes(tile.GetTransform());
    _score = score;
    _scoreTickCallback = std::move(scoreTickCallback);
    _scoreLabel->SetText("+1");
    _scoreLabel->SetColor(kWhite);
    _scoreLabel->SetOutline({playerColor, {}, _scoreLabel->Style().outline.width});
    // This label is only the pattern for the copies that `ShowTick` makes, so it stays hidden
    // itself.
    _scoreLabel->Object().SetActive(false);
    _collectibleVisuals = &CopyInto(*_scalingVisual, collectibleVisuals);
}

// Plans all ticks at once on one timeline. With a score of 3 and delay, interval, duration and
// callback position all 1, the ticks show at 1, 2 and 3 s, their callbacks run at 2, 3 and 4 s,
// and the flight completes at 4 s. With a score of 0 no tick shows, and it completes after delay
// plus duration.
void TravelingExtraScoreMultiplayer::OnTravelEnd() {
    PlayEffect(_arrivalTileFxTemplate, *this);
    _collectibleVisuals->SetActive(false);
    Audio::Play("sfx_hint_letter_placed");

    Sequence ticks(this);
    float start = _scoreTickAnimDelay;
    for (int tick = 0; tick < std::min(_score, kMostTicks); ++tick) {
        start = _scoreTickAnimDelay + _scoreTickAnimInterval * static_cast<float>(tick);
        ticks.Insert(start, [this] { ShowTick(); });
        // The position is a share of the tick's duration: 0 calls back as the tick appears, 1 as
        // it has faded.
        ticks.Insert(start + _scoreTickAnimDuration * _scoreTickAnimCallbackPosition, [this] { _scoreTickCallback(); });
    }
    ticks.Insert(start + _scoreTickAnimDuration, [this] {
        // Listeners are told first, while the object still exists.
        InvokeOnComplete();
        Object().Destroy();
    });
}

// Every tick gets its own copy of the label, since a new one may start before the last has faded.
// The copies are children of the flight and go when it is destroyed.
void TravelingExtraScoreMultiplayer::ShowTick() {
    SceneObject& tick = _scoreLabel->Object().Clone(&Object());
    tick.SetActive(true);
    Tween::ScaleTo(tick, _scoreTickScale, _scoreTickAnimDuration);
    // The movement is in heights of the visual, so 0.5 on a visual 80 high rises by 40.
    Tween::MoveLocalYTo(tick, _scoreTickMovement * _scalingVisual->GetTransform().Height(), _scoreTickAnimDuration)
        .SetRelative();
    Tween::FadeTo(tick.Get<Text>(), 0, _scoreTickAnimDuration);
}

void TravelingExtraScoreMultiplayer::VisitFields(FieldVisitor& fields) {
    fields.Required("scoreLabel", _scoreLabel);
    fields.Field("arrivalTileFx", _arrivalTileFxTemplate);
    fields.Field("tickDelay", _scoreTickAnimDelay);
    fields.Field("tickCallbackPosition", _scoreTickAnimCallbackPosition);
    fields.Field("tickDuration", _scoreTickAnimDuration);
    fields.Field("tickInterval", _scoreTickAnimInterval);
    fields.Field("tickScale", _scoreTickScale);
    fields.Field("tickMovement", _scoreTickMovement);
    TravelingScalingElement::VisitFields(fields);
}

void TravelingBonusWord::Setup(const Text& wordLabel, const Image& background) {
    _wordLabel->SetStyle(wordLabel.Style());
    _wordLabel->SetText(wordLabel.GetText());
    _labelContainer->GetTransform().SetSize(background.GetTransform().GetRect().Size());
}

void TravelingBonusWord::OnAppearStart(float animTime) { Tween::ScaleTo(_labelContainer, 1, animTime).From(0.0f); }

void TravelingBonusWord::OnTravelStart(float animTime) {
    // `InExpo` keeps the word almost at full size and opacity for most of the way and lets it
    // shrink and fade near the goal.
    Tween::ScaleTo(_labelContainer, 0.3f, animTime).SetEase(Ease::InExpo);
    Tween::FadeTo(_wordLabel, 0, animTime).SetEase(Ease::InExpo);
}

void TravelingBonusWord::OnTravelEnd() {
    _labelContainer->Object().SetActive(false);
    Audio::Play("sfx_bonus_word_end");
    InvokeOnComplete();
}

void TravelingBonusWord::VisitFields(FieldVisitor& fields) {
    fields.Required("labelContainer", _labelContainer);
    fields.Required("label", _wordLabel);
    TravelingElementUIExtension::VisitFields(fields);
}

void TravelingComboScore::SetupImplementation(SceneObject& visualReference) {
    // The container takes the size of the reference, which the stretched copy then fills.
    _visualContainer->GetTransform().SetSize(visualReference.GetTransform().GetRect().Size());
    _visualReferenceInstance = &CopyInto(*_visualContainer, visualReference);
}

// Only hides the icon. Completion comes later, from `OnArrivalEnd`.
void TravelingComboScore::OnTravelEnd() { _visualContainer->SetActive(false); }

void TravelingComboScore::VisitFields(FieldVisitor& fields) {
    fields.Required("visualContainer", _visualContainer);
    TravelingElementUIExtension::VisitFields(fields);
}

void TravelingCoin::OnTravelEnd() {
    // The base call is what hides the coin; without it the picture would stay at the goal.
    TravelingComboScore::OnTravelEnd();
    Audio::Play("sfx_coin_collected_01");
}

// Completes as soon as the travel ends, unlike `TravelingComboScore`, which waits for the end of
// its arrival.
void TravelingEventPoints::OnTravelEnd() {
    InvokeOnComplete();
    Audio::Play("sfx_bonus_word_end");
}

void TravelingFeatureCollectible::Setup(SceneObject& visuals, Tile& tile) {
    _label->SetText("+1");
    // Played in the tile's own container, so the effect stays at the tile while this rises.
    TransformFxExtension::InstantiateFx(tile.FxContainer(), _collectFxTemplate, 1);
    SetupSizes(visuals.GetTransform());
    CopyInto(*_scalingVisual, visuals);
    // Rises for 0.75 s, then fades for 0.5 s, so it is gone 1.25 s after `Setup`.
    // `InvokeOnComplete` is not called on this path.
    Sequence(this)
        .Append(Tween::MoveLocalYTo(this, 20, 0.75f).SetRelative().SetEase(Ease::OutQuart))
        .Append(Tween::FadeTo(_visualContainer, 0, 0.5f))
        .Call([this] { Object().Destroy(); })
        .SetId("TravelingFeatureCollectible:MoveUp");
}

void TravelingFeatureCollectible::VisitFields(FieldVisitor& fields) {
    fields.Required("visualContainer", _visualContainer);
    fields.Required("label", _label);
    fields.Field("collectFx", _collectFxTemplate);
    TravelingScalingElement::VisitFields(fields);
}

} // namespace Lexmoor
