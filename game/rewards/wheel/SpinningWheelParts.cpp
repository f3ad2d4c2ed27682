/*
 * Builds and turns a prize wheel. Init stores the theme and builds pies, pegs and lights once;
 * UpdateRewardPies then fills the pies from a layout and remembers its slots in order, and TurnTo
 * looks a slot up in that list to work out where the turn ends, so the calls have to come in this
 * order. While the pies turn, each step also moves the pointer, and WheelAnimationCompleted fires
 * at the end of the turn. The colours and pictures around the pies, and the pause before a turn
 * can be skipped, are handled by components of their own.
 */
#include "game/rewards/wheel/SpinningWheelParts.h"

#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/resources/ResourceDisplay.h"

#include "framework/core/logging/Log.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

#include <cmath>
#include <numbers>

namespace Lexmoor {
namespace {

// In degrees, seconds, and parts of the wheel's half width.
constexpr float kSlotAngle = 360.f / SpinningWheelTheWheelController::TOTAL_REWARDS;
constexpr int kLights = 2 * SpinningWheelTheWheelController::TOTAL_REWARDS + 1;
constexpr float kLightRadius = 0.82f;
constexpr float kPegRadius = 0.75f;

constexpr float kFullTurns = 3 * 360;
constexpr float kBackswing = 30;
constexpr float kBackswingSeconds = 0.4f;
constexpr float kSpinSeconds = 6;
// Where within its pie a spin ends: never so near to the edge that the pointer could mean the neighbour.
constexpr float kLandingAngle = 7;
// Added to kLandingAngle this gives -15 to 21 degrees around the slot's own angle. The pegs on
// either side stand at the pointer at -20 and 25, so a spin stops at least 4 degrees short of a
// neighbour. Change these limits only together with kLandingAngle and kPegAngle.
constexpr int kMinLandingOffset = -22;
constexpr int kMaxLandingOffset = 14;

/// The pies' angle when a peg stands at the pointer. The wheel hangs 3 degrees to the right.
constexpr float kPegAngle = 25;
// How many degrees before kPegAngle a peg begins to push the pointer; the tilt grows from 0 there
// to kSelectorTilt at the peg.
constexpr float kPegReach = 7;
constexpr float kSelectorTilt = -40;
constexpr float kSelectorReturnSeconds = 0.1f;

constexpr float kChangeSeconds = 1;

// Top and bottom colour of a pie for which the theme has neither a gradient nor a picture.
const std::vector<Color> kNormalColors{{0.36f, 0.69f, 0.29f, 1}, {0.8f, 0.98f, 0.45f, 1}};
const std::vector<Color> kSpecialColors{{0.71f, 0.45f, 0, 1}, {1, 0.85f, 0.01f, 1}};

} // namespace

// --- Its look --------------------------------------------------------------------------------------------------------

void SpinningWheelThemeController::UpdateTheme(const SpinningWheelTheme& theme) {
    _innerCircle->SetColor(theme.BackgroundInnerCircleColor);
    _innerStroke->SetColor(theme.BackgroundInnerCircleStrokeColor);
    _outerStroke->SetColor(theme.BackgroundOuterCircleStrokeColor);
    const auto& gradient = theme.BackgroundOuterCircleGradient;
    // Without a gradient in the theme an empty list is set, rather than skipping the call, so that
    // the gradient of an earlier theme does not stay.
    _outerCircle->SetGradient(gradient ? std::vector{gradient->TopColor, gradient->BottomColor} : std::vector<Color>());
    TextureLoadManager::ReplaceTexture(theme.AssetWheelCenter, *_centerImage);
    TextureLoadManager::ReplaceTexture(theme.AssetWheelSelector, *_selectorImage);
    for (const auto& decoration : _basicDecorations)
        TextureLoadManager::ReplaceTexture(theme.AssetWheelDecorationBasic, *decoration);
    TextureLoadManager::ReplaceTexture(theme.AssetWheelDecorationTopLeft, *_topLeftDecoration);
    TextureLoadManager::ReplaceTexture(theme.AssetWheelDecorationBottomRight, *_bottomRightDecoration);
    TextureLoadManager::ReplaceTexture(theme.AssetWheelDecorationUnderWheel, *_decorationUnderWheel);
}

void SpinningWheelThemeController::VisitFields(FieldVisitor& fields) {
    fields.Required("innerCircle", _innerCircle);
    fields.Required("innerStroke", _innerStroke);
    fields.Required("outerCircle", _outerCircle);
    fields.Required("outerStroke", _outerStroke);
    fields.Required("center", _centerImage);
    fields.Required("selector", _selectorImage);
    fields.Field("basicDecorations", _basicDecorations);
    fields.Required("topLeftDecoration", _topLeftDecoration);
    fields.Required("bottomRightDecoration", _bottomRightDecoration);
    fields.Required("decorationUnderWheel", _decorationUnderWheel);
}

void SpinningWheelLightController::Init(bool isOn) { _onImage->SetEnabled(isOn); }

void SpinningWheelLightController::OnEnable() { StartRoutine(Blink()); }

// Waits before the first flip, so the state that Init sets holds for one period. Lights with equal
// periods that start together keep their alternating pattern.
Routine SpinningWheelLightController::Blink() {
    while (true) {
        co_await Seconds(_period);
        _onImage->SetEnabled(!_onImage->IsEnabled());
    }
}

void SpinningWheelLightController::VisitFields(FieldVisitor& fields) {
    fields.Required("onImage", _onImage);
    fields.Field("period", _period);
}

// --- Pies ------------------------------------------------------------------------------------------------------------

void SpinningWheelPieController::RefreshView(const SpinningWheelEntryPtr& slot) {
    // UpdateTheme chooses pictures and colours by this flag, so RefreshView has to run before it.
    _isSpecial = slot->Special();
    const ResourcePool reward = slot->Reward();
    // Any other count is only logged: with several rewards the first is shown, with none the pie
    // keeps its former icon and text.
    if (reward.Count() != 1)
        Log::e("Expected 1 reward on the spinning wheel pie, found " + std::to_string(reward.Count()));
    if (reward.IsEmpty())
        return;
    const auto [name, amount] = reward.FirstElement();
    const ResourceType type = LXResourcesUtils::ResourceNameToType(name);
    LXResourcesUtils::ShowResourceInImage(*_icon, type, name, LXResourcesUtils::ResourceIconSize::Small, true);
    Locale::TextLabelExtensions::Set(*_rewardText, LXResourcesUtils::ResourceText(type, name, amount));
    // Only the same slot with another reward counts as a change. A pie that is filled for the
    // first time, or gets a different slot, switches without the effect.
    if (_slot == slot && _reward != reward)
        PlayChange();
    _slot = slot;
    _reward = reward;
}

void SpinningWheelPieController::UpdateTheme(const SpinningWheelTheme& theme, int pieIndex) {
    const std::string& picture = _isSpecial ? theme.GetAssetPieSpecial(pieIndex) : theme.GetAssetPieNormal(pieIndex);
    const VerticalGradientColor* gradient = theme.GetPieGradient(_isSpecial, pieIndex);
    // A gradient wins over a picture. The picture is used only when there is no gradient for this
    // pie, and the default sprite with a gradient serves all other cases.
    if (!gradient && !picture.empty()) {
        _background->SetGradient({});
        TextureLoadManager::LoadTexture(picture, *_background);
        return;
    }
    // A picture still loading from an earlier theme would otherwise arrive later and replace the
    // default sprite.
    TextureLoadManager::CancelLoad(*_background);
    _background->SetSprite(_defaultBackground);
    if (gradient)
        _background->SetGradient({gradient->TopColor, gradient->BottomColor});
    else
        _background->SetGradient(_isSpecial ? kSpecialColors : kNormalColors);
}

// Fades out a copy of the effect image while the content shrinks from double size to normal. The
// template stays untouched for the next change, and the copy is destroyed when the sequence
// completes.
void SpinningWheelPieController::PlayChange() {
    // Ends a change that is still running, so that two animations do not scale the content at
    // once.
    _change.Complete();
    SceneObject& flash = _changeFx->Object().Clone(_changeFx->Object().Parent());
    flash.SetActive(true);
    _change = Sequence(this)
                  .Append(Tween::FadeTo(flash.Get<Image>(), 0, kChangeSeconds).From(1.f))
                  .Join(Tween::ScaleTo(_content, 1, kChangeSeconds).From(Vector3{2, 2, 1}))
                  .OnComplete([&flash] { flash.Destroy(); })
                  .SetId("SpinningWheelPieController::ChangeAnimation");
}

void SpinningWheelPieController::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("defaultBackground", _defaultBackground);
    fields.Required("content", _content);
    fields.Required("icon", _icon);
    fields.Required("rewardText", _rewardText);
    fields.Required("changeFx", _changeFx);
}

// --- The wheel -------------------------------------------------------------------------------------------------------

void SpinningWheelTheWheelController::Init(SpinningWheelThemePtr theme) {
    _theme = std::move(theme);
    // A later Init changes only the theme; building again would add a second set of pies. The new
    // theme shows on the pies with the next UpdateRewardPies.
    if (_pies.empty())
        Build();
}

void SpinningWheelTheWheelController::Build() {
    for (int i = 0; i < TOTAL_REWARDS; ++i) {
        SceneObject& pie = _pieTemplate->Object().Clone(_piesContainer);
        // Pie i stands at 45 * i degrees, so turning the container by -45 * i brings it to the
        // top. TurnTo relies on this.
        pie.GetTransform().SetLocalAngle(kSlotAngle * static_cast<float>(i));
        pie.SetSiblingIndex(0); // below the pegs
        pie.SetActive(true);
        _pies.emplace_back(pie.Get<SpinningWheelPieController>());
    }
    // Starting half a slot on, at 22.5 degrees, puts the pegs on the borders between the pies.
    PlaceOnRing(*_separatorTemplate, TOTAL_REWARDS, kSlotAngle / 2, kPegRadius);
    bool isOn = true;
    for (SceneObject* light : PlaceOnRing(_lightTemplate->Object(), kLights, 0, kLightRadius))
        light->Get<SpinningWheelLightController>()->Init(std::exchange(isOn, !isOn));
}

// Spreads the copies evenly, beginning at firstAngle. They go under the template's own parent, so
// whether they turn with the pies depends on where the template hangs.
std::vector<SceneObject*> SpinningWheelTheWheelController::PlaceOnRing(SceneObject& part, int count, float firstAngle,
                                                                       float radius) {
    std::vector<SceneObject*> parts;
    const float distance = GetTransform().Width() / 2 * radius;
    for (int i = 0; i < count; ++i) {
        const float angle =
            (firstAngle + 360.f / static_cast<float>(count) * static_cast<float>(i)) * std::numbers::pi_v<float> / 180;
        SceneObject& copy = part.Clone(part.Parent());
        // Sine for x and cosine for y make 0 degrees the top and let angles grow clockwise: 90
        // degrees gives (1, 0), the right side.
        copy.GetTransform().SetAnchoredPosition(Vector2{std::sin(angle), std::cos(angle)} * distance);
        copy.SetActive(true);
        parts.push_back(&copy);
    }
    return parts;
}

void SpinningWheelTheWheelController::UpdateRewardPies(const SpinningWheelLayout& layout) {
    _slots.clear();
    int specialPies = 0, normalPies = 0;
    for (const auto& slot : layout) {
        // Slots beyond the number of pies are left out, and TurnTo cannot find them.
        if (_slots.size() == _pies.size())
            break;
        SpinningWheelPieController& pie = *_pies[_slots.size()];
        pie.RefreshView(slot.Value);
        // Special pies count separately only if the theme has pictures for them. For normal,
        // special, normal the indices are then 0, 0, 1; without such pictures all share one count,
        // 0, 1, 2.
        const bool hasOwnLook = slot.Value->Special() && !_theme->AssetWheelPieSpecials.empty();
        pie.UpdateTheme(*_theme, hasOwnLook ? specialPies++ : normalPies++);
        _slots.push_back(slot.Value);
    }
    // A layout shorter than the wheel leaves the remaining pies hidden.
    for (size_t i = 0; i < _pies.size(); ++i)
        _pies[i]->Object().SetActive(i < _slots.size());
}

// Swings back a little, then turns forward to the slot. The slot is found by pointer, so it must
// be the very object from the layout last given to UpdateRewardPies, not an equal copy.
void SpinningWheelTheWheelController::TurnTo(const SpinningWheelEntryPtr& slot) {
    const auto place = static_cast<int>(std::ranges::find(_slots, slot) - _slots.begin());
    Transform& pies = _piesContainer->GetTransform();
    // Drops the whole turns left over from the last spin. Otherwise the start could already lie
    // close to the new end, and the wheel would hardly move.
    const float start = std::fmod(pies.LocalAngle(), 360.f);
    pies.SetLocalAngle(start);
    // A return still running from the last spin would go on changing the pointer's angle during
    // this one.
    _selectorReturn.Kill();
    _selector->GetTransform().SetLocalAngle(0);

    const int offset = Random::Shared().Range(kMinLandingOffset, kMaxLandingOffset + 1);
    // For place 2 this is 45 * 6 + 1080 + 7 = 1357, plus an offset of -22 to 14: 1335 to 1371, or
    // 255 to 291 after three full turns, around the 270 that brings pie 2 to the top. The smallest
    // end is 1110 and the backswing stops below 330, so the forward turn covers more than two
    // rounds.
    const float end = kSlotAngle * static_cast<float>(TOTAL_REWARDS - place) + kFullTurns + kLandingAngle +
                      static_cast<float>(offset);
    _spin = Sequence(this)
                .Append(Tween::RotateTo(_piesContainer, start - kBackswing, kBackswingSeconds)
                            .SetEase(Ease::OutSine)
                            .OnUpdate([this] { MoveSelector(true); }))
                .Append(Tween::RotateTo(_piesContainer, end, kSpinSeconds).SetEase(Ease::OutCubic).OnUpdate([this] {
                    MoveSelector(false);
                }))
                .OnComplete([this] { WheelAnimationCompleted(); })
                .SetId("SpinWheelAnim");
}

void SpinningWheelTheWheelController::SkipWheelAnimation() {
    // After the end of a spin this does nothing, so a pointer still on its way back is not
    // disturbed.
    if (!IsAnimating())
        return;
    _selectorReturn.Kill();
    _selector->GetTransform().SetLocalAngle(0);
    _spin.Complete();
}

void SpinningWheelTheWheelController::MoveSelector(bool isBackswing) {
    const float angle = _piesContainer->GetTransform().LocalAngle();
    // Degrees to the nearest peg position, negative once the peg has passed. At angle 20 it is 25
    // - 20 = 5, which tilts the pointer by (1 - 5 / 7) * -40, about -11 degrees; at 30 it is -5,
    // and the pointer is let go.
    const float untilPeg = kSlotAngle * std::round((angle - kPegAngle) / kSlotAngle) + kPegAngle - angle;
    Transform& selector = _selector->GetTransform();
    if (untilPeg > 0 && untilPeg < kPegReach) {
        _selectorReturn.Kill();
        const float tilt = (1 - untilPeg / kPegReach) * kSelectorTilt;
        selector.SetLocalAngle(isBackswing ? -tilt : tilt);
    } else if (selector.LocalAngle() != 0 && !_selectorReturn.IsPlaying()) {
        // At full speed pegs pass faster than the sound ends, so clicks are not piled up.
        if (!Audio::IsPlaying("sfx_wheel_click"))
            Audio::Play("sfx_wheel_click");
        _selectorReturn = Tween::TurnTo(_selector, 0, kSelectorReturnSeconds).SetEase(Ease::OutSine);
    }
}

void SpinningWheelTheWheelController::VisitFields(FieldVisitor& fields) {
    fields.Required("pieTemplate", _pieTemplate);
    fields.Required("piesContainer", _piesContainer);
    fields.Required("separatorTemplate", _separatorTemplate);
    fields.Required("lightTemplate", _lightTemplate);
    fields.Required("selector", _selector);
}

// OnEnable starts this anew, so the button ignores clicks for 0.4 seconds each time it appears.
Routine SpinningWheelSkipController::WaitForDoubleClick() {
    Button& button = *Get<Button>();
    button.SetInteractable(false);
    co_await Seconds(0.4);
    button.SetInteractable(true);
}

} // namespace Lexmoor
