/*
 * Draws progress bars: a plain one, one with separators and reward boxes, and one whose milestones
 * sit at chosen places. Values pass through UpdateValue, which caps them, turns them into a slider
 * fill with FillOf and renews the text; animations call it once per step. SetProgressBarAnimated
 * is the exception, moving only the slider until it ends. Init comes first, since it sets the
 * limits or milestones that the fill is reckoned from. The bar with separators also needs its
 * count before rewards are placed.
 */
#include "game/ui/bars/ProgressBar.h"

#include "game/model/utils/LXUtils.h"
#include "game/ui/RewardBoxes.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/ILocalization.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizeTextKey.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/animation/Tween.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Slider.h"

namespace Lexmoor {
namespace {

using Locale::TextLabelExtensions;

/// More would run together, and a table may ask for billions.
constexpr int kMostSeparators = 200;

std::string Localized(const std::string& key) { return Service<Locale::ILocalization>().Get(key); }

/// Halves go to the even neighbour.
std::int64_t Rounded(float value) { return std::llrint(value); }

/// Tells `show` how far it is, from 0 to 1. It runs on while its bar is hidden, so whoever waits is always called.
Tween Run(Component& bar, float duration, std::function<void(float)> show, Callback<> onFinish) {
    return Tween::Value([] { return 0.f; }, std::move(show), 1.f, duration)
        .SetEase(Ease::Linear)
        .SetUnscaled()
        .SetOwner(&bar)
        .OnComplete(std::move(onFinish));
}

} // namespace

// Widens the limits to take in the current value: with current 12, maximum 10 and base 0, the
// maximum becomes 12; with current 3 and base 5, the base becomes 3. The limits must stand before
// SetValue, which caps and fills by them.
void ProgressBar::Init(int currentValue, int maxValue, int baseValue) {
    _baseValue = std::min(currentValue, baseValue);
    MaxValue = std::max(currentValue, maxValue);
    if (_completedBar)
        _completedBar->SetActive(false);
    // Brings back only a glow that UpdateValue switched off at completion; one switched off
    // elsewhere stays off. It has to happen before SetValue, because UpdateValue looks at whether
    // the glow is active.
    if (_sliderGlow && std::exchange(_isGlowSpent, false))
        _sliderGlow->Object().SetActive(true);
    SetValue(currentValue);
    if (_progressBarText)
        _progressBarText->Object().SetActive(_showText);
}

void ProgressBar::SetValue(std::int64_t newValue) {
    // A running animation would otherwise overwrite the new value at its next step.
    _animation.Kill();
    UpdateValue(static_cast<float>(newValue));
}

void ProgressBar::SetValueAnimated(std::int64_t newValue, Callback<> onAnimationFinish, float animationDuration,
                                   std::optional<Color> color) {
    // Nothing would move, so the callback comes at once, within this call, and the colour is left
    // alone.
    if (newValue == Rounded(CurrentValue))
        return onAnimationFinish();
    _animation.Kill();
    if (color)
        Tween::ColorTo(_progressBarText, *color, animationDuration);
    // The start is fixed here, which makes the movement even: from 2 to 10, halfway gives 6. A
    // request for 15 on a bar of 10 stops at 10. The last step uses the target itself rather than
    // a computed value, so no rounding error remains.
    const float start = CurrentValue, target = static_cast<float>(std::min<std::int64_t>(newValue, MaxValue));
    _animation = Run(
        *this, animationDuration, [=, this](float way) { UpdateValue(way < 1 ? Lerp(start, target, way) : target); },
        std::move(onAnimationFinish));
}

// CurrentValue jumps to the target at once, while the slider moves there and the text waits for
// the end. From 2 to 6 on a bar of 0 to 10, callers read 6 immediately, though the text still
// shows the old value.
void ProgressBar::SetProgressBarAnimated(std::int64_t newValue, Callback<> onAnimationFinish, float animationDuration) {
    if (newValue == Rounded(CurrentValue))
        return onAnimationFinish();
    const float startFill = FillOf(CurrentValue);
    const float target = CurrentValue = static_cast<float>(std::min<std::int64_t>(newValue, MaxValue));
    Tween::Value([startFill] { return startFill; }, [this](float fill) { _progressBar->SetValue(Visible(fill)); },
                 FillOf(target), animationDuration)
        .SetOwner(this)
        .OnComplete([=, this] {
            CurrentValue = target;
            RefreshText();
            onAnimationFinish();
        });
}

float ProgressBar::FillOf(float value) const {
    // With no distance between base and maximum the bar counts as full, which also avoids dividing
    // by zero.
    if (MaxValue == _baseValue)
        return 1;
    // The share counts from the base: with base 10 and maximum 30, the value 20 gives 0.5 before
    // Visible is applied.
    return Visible(std::min((value - static_cast<float>(_baseValue)) / static_cast<float>(MaxValue - _baseValue), 1.f));
}

void ProgressBar::UpdateValue(float value) {
    CurrentValue = std::min(value, static_cast<float>(MaxValue));
    // Asks the glow's own switches: bars are set up before their screen is shown.
    const bool glows = _sliderGlow && _sliderGlow->IsEnabled() && _sliderGlow->Object().IsActive();
    if (glows && CurrentValue >= static_cast<float>(MaxValue)) {
        if (_completedBar)
            _completedBar->SetActive(true);
        _sliderGlow->Object().SetActive(false);
        // Remembered so that the next Init knows to switch the glow on again.
        _isGlowSpent = true;
    } else if (glows) {
        _sliderGlow->SetValue(FillOf(CurrentValue));
    }
    // With a glow, the bar itself stays one unit behind it, and the glow shows through as the last
    // unit gained: at 6 of 10 the shares are 0.6 for the glow and 0.5 for the bar.
    _progressBar->SetValue(FillOf(glows ? CurrentValue - 1 : CurrentValue));
    RefreshText();
}

void ProgressBar::RefreshText() {
    // Leaves the label untouched, which is what lets the text from OverrideText survive later
    // changes of value.
    if (!_showText)
        return;
    const bool isRemaining = _displayValueType == DisplayValueType::REMAINING;
    // At 7 of 10 this is 3 when the bar counts down, and 7 otherwise. The format gets this number
    // first and the maximum second, and a 1 picks the singular form.
    const std::int64_t shown = isRemaining ? MaxValue - Rounded(CurrentValue) : Rounded(CurrentValue);
    if (isRemaining && shown == 0 && _hideZeroRemainingText)
        SetBarText({});
    else
        SetBarText(Locale::LocalizeTextKey({}, shown == 1 ? _barTextFormatSingular : _barTextFormat)
                       .AddParamValue(shown)
                       .AddParamValue(MaxValue)
                       .Localize());
}

// Only stores the formats. The label changes with the next RefreshText, so set them before the
// value.
void ProgressBar::SetBarTextFormat(std::string newFormatPlural, std::string newFormatSingular) {
    _barTextFormat = std::move(newFormatPlural);
    _barTextFormatSingular = std::move(newFormatSingular);
}

void ProgressBar::SetBarLocalizedTextFormat(const std::string& locKey) { SetBarTextFormat(Localized(locKey)); }

// Lasts until the next refresh if the bar shows its value; OverrideText is for words that must
// stay.
void ProgressBar::SetBarLocalizedText(const std::string& locKey) { SetBarText(Localized(locKey)); }

void ProgressBar::SetBarText(const std::string& text) {
    if (_progressBarText)
        TextLabelExtensions::Set(*_progressBarText, text);
}

void ProgressBar::OverrideText(const std::string& text) {
    // Stops RefreshText from writing over the words. Call this after Init, because Init hides the
    // label while _showText is false.
    _showText = false;
    _progressBarText->Object().SetActive(true);
    SetBarText(text);
}

void ProgressBar::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    // The one field that is used without a null check, hence required. The strings are the names
    // the fields are read by, so they must match the stored data.
    fields.Required("progressBar", _progressBar);
    fields.Field("sliderGlow", _sliderGlow);
    fields.Field("completedBar", _completedBar);
    fields.Field("progressBarText", _progressBarText);
    fields.Field("showText", _showText);
    fields.Field("minUIValue", _minUIValue);
    fields.Field("displayValueType", _displayValueType);
    fields.Field("hideZeroRemainingText", _hideZeroRemainingText);
}

// With separators -----------------------------------------------------------------------------------------------------

void ProgressBarWithSeparators::Init(int currentValue, int maxValue, int baseValue, int separators) {
    ProgressBar::Init(currentValue, maxValue, baseValue);
    // The plain bar is already set up at this point; only the separators are left as they were.
    if (separators == 0)
        return Log::e("Trying to create a progress bar with separators with 0 separators");
    // The same count keeps the existing lines, so repeated calls to Init don't build them again.
    if (separators == _separatorsNum)
        return;
    _separatorsNum = separators;
    ClearSeparators();
    // Lines stand between the parts, not at the ends: 5 parts get 4 lines. Above the limit none
    // are drawn, but the count is kept, so rewards still find their places.
    for (int i = 1; i < separators && separators <= kMostSeparators; ++i) {
        SceneObject& separator = _barSeparator->Clone(_separatorsContainer);
        PlaceAtSeparator(separator, i);
        Transform& transform = separator.GetTransform();
        // A separator stretched between different vertical anchors gets zero offsets, so that it
        // fills the height between them. This follows the placing, which also sets a vertical
        // position.
        if (transform.AnchorMin().y != transform.AnchorMax().y) {
            transform.SetOffsetMin({transform.OffsetMin().x, 0});
            transform.SetOffsetMax({transform.OffsetMax().x, 0});
        }
        separator.SetActive(true);
    }
}

void ProgressBarWithSeparators::SetSeparatorsActive(bool isActive) { _separatorsContainer->SetActive(isActive); }

// Measures from the middle of the bar: step 1 of 4 on a width of 400 lands at -100, or at 100 when
// the text runs from right to left. Height and scale come from the model separator. Before a count
// is set, 1 stands in for it to avoid dividing by zero.
void ProgressBarWithSeparators::PlaceAtSeparator(SceneObject& object, int separatorIndex) const {
    const float way = static_cast<float>(separatorIndex) / static_cast<float>(std::max(_separatorsNum, 1));
    const float fromMiddle = TextLabelExtensions::IsRightToLeft() ? 0.5f - way : way - 0.5f;
    const Transform& model = _barSeparator->GetTransform();
    object.GetTransform().SetLocalPosition({std::rint(GetTransform().Width() * fromMiddle), model.LocalPosition().y});
    object.GetTransform().SetLocalScale(model.LocalScale());
}

void ProgressBarWithSeparators::CreateRewardAtSeparator(int rewardIndex, int separatorIndex,
                                                        const std::string& rewardVisualId, bool alreadyClaimed,
                                                        Callback<int> onClaim, float initialDelayBeforeClaim,
                                                        const std::string& rewardImage) {
    SceneObject& object = Resources::Require<Template>("RewardInProgressBarView")->Instantiate(_rewardsContainer);
    PlaceAtSeparator(object, separatorIndex);
    const Ref<IRewardInProgressBar> box = object.Get<IRewardInProgressBar>();
    box->Init(rewardIndex, rewardVisualId, std::move(onClaim), alreadyClaimed, initialDelayBeforeClaim, rewardImage);
    // Keeps one entry per step: a later box for the same step replaces the earlier one in the
    // list.
    if (const auto old = std::ranges::find(_rewards, separatorIndex, &Reward::SeparatorIndex); old != _rewards.end())
        old->Box = box;
    else
        _rewards.push_back({separatorIndex, box});
}

bool ProgressBarWithSeparators::CanClaim(const Reward& reward) const {
    // The step number is compared with the bar's value directly, so steps and values must use the
    // same unit. A box at step 3 can be claimed from value 3 on, not at 2.9.
    return reward.Box && !reward.Box->Claimed() && static_cast<float>(reward.SeparatorIndex) <= CurrentValue;
}

void ProgressBarWithSeparators::UpdateRewardsState() {
    for (const Reward& reward : std::vector(_rewards)) { // a claim may set the bar up anew
        if (!CanClaim(reward))
            continue;
        if (ClaimImmediately)
            reward.Box->SetReadyAndClaim();
        else
            reward.Box->ReadyToClaim();
    }
}

bool ProgressBarWithSeparators::HasRewardToClaim() const {
    return std::ranges::any_of(_rewards, [this](const Reward& reward) { return CanClaim(reward); });
}

void ProgressBarWithSeparators::SetRewardFeedbackText(int separatorIndex, const std::string& text) {
    const auto reward = std::ranges::find(_rewards, separatorIndex, &Reward::SeparatorIndex);
    // Asking for a step without a reward is a caller's error and throws, rather than being
    // ignored.
    if (reward == _rewards.end())
        throw InvalidOperationException("The bar has no reward at step " + std::to_string(separatorIndex) + ".");
    reward->Box->SetFeedbackText(text);
}

void ProgressBarWithSeparators::ClearSeparators() {
    // Goes backwards so that a removal can't shift the children still to be visited. The model
    // separator is spared, as Init clones it for new lines.
    for (size_t i = _separatorsContainer->ChildCount(); i-- > 0;)
        if (SceneObject& separator = _separatorsContainer->Child(i); &separator != _barSeparator)
            separator.Destroy();
}

void ProgressBarWithSeparators::ClearSeparatorsAndRewards() {
    ClearSeparators();
    _rewardsContainer->DestroyChildren();
    _rewards.clear();
    // Without this, an Init with the same count would take the lines for present and return before
    // drawing them.
    _separatorsNum = 0;
}

void ProgressBarWithSeparators::VisitFields(FieldVisitor& fields) {
    ProgressBar::VisitFields(fields);
    fields.Required("barSeparator", _barSeparator);
    fields.Required("separatorsContainer", _separatorsContainer);
    fields.Required("rewardsContainer", _rewardsContainer);
}

// With milestones -----------------------------------------------------------------------------------------------------

void MilestoneProgressBar::Init(int currentValue, std::vector<int> milestones,
                                const std::vector<float>& milestoneVisualsPositions) {
    // FillOf reads both lists with one index, so they must be equally long.
    if (milestones.size() != milestoneVisualsPositions.size())
        throw ArgumentException("Each milestone needs a position.");
    _milestones = std::move(milestones);
    _milestoneFills.clear();
    const Rect area = _container->GetTransform().GetRect();
    const auto direction = TextLabelExtensions::IsRightToLeft() ? Direction::Left : Direction::Right;
    // Turns each position within the container into a share of its width, counted from the side
    // where reading starts. The fills must be complete before SetValue below uses them.
    for (const float x : milestoneVisualsPositions)
        _milestoneFills.push_back(ShareOfWay(area, direction, {x, 0}));
    SetValue(currentValue);
    _progressBarText->Object().SetActive(_showText);
}

// Finds the stretch that holds the value and fills it evenly. With milestones 10 and 30 at fills
// 0.25 and 0.75, the value 5 gives 0.125 and 20 gives 0.5. Past the last milestone the fill stays
// at that milestone's, and without milestones it is 0. Milestones are expected in rising order;
// one that doesn't exceed its predecessor is never divided by.
float MilestoneProgressBar::FillOf(float value) const {
    float previous = 0, previousFill = 0;
    for (size_t i = 0; i < _milestones.size(); ++i) {
        const auto next = static_cast<float>(_milestones[i]);
        if (value < next && next > previous)
            return Lerp(previousFill, _milestoneFills[i], (value - previous) / (next - previous));
        previous = next;
        previousFill = _milestoneFills[i];
    }
    return previousFill;
}

void MilestoneProgressBar::UpdateValue(float value) {
    _currentValue = std::min(value, static_cast<float>(MaxValue()));
    _progressBar->SetValue(FillOf(_currentValue));
    // The format takes exactly two values, the rounded current one and the maximum;
    // SetBarTextFormat guards that number.
    if (_showText)
        TextLabelExtensions::Set(*_progressBarText, Format(_barTextFormat, Rounded(_currentValue), MaxValue()));
}

void MilestoneProgressBar::SetValue(std::int64_t newValue) {
    _animation.Kill();
    UpdateValue(static_cast<float>(newValue));
}

void MilestoneProgressBar::SetValueAnimated(std::int64_t newValue, Callback<> onAnimationFinish,
                                            float animationDuration) {
    if (newValue == Rounded(_currentValue))
        return onAnimationFinish();
    _animation.Kill();
    const auto target = static_cast<float>(std::min<std::int64_t>(newValue, MaxValue()));
    // Each step starts from where the last one ended, so it slows towards the target.
    _animation = Run(
        *this, animationDuration,
        [=, this](float way) { UpdateValue(way < 1 ? Lerp(_currentValue, target, way) : target); },
        std::move(onAnimationFinish));
}

void MilestoneProgressBar::SetBarTextFormat(std::string newFormat) {
    // A format with another number of parameters is ignored and the old one stays in use.
    if (LXUtils::StringParameters(newFormat) == 2)
        _barTextFormat = std::move(newFormat);
}

void MilestoneProgressBar::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Required("container", _container);
    fields.Required("progressBar", _progressBar);
    // Required here, unlike in ProgressBar, because Init and UpdateValue use the label without a
    // null check.
    fields.Required("progressBarText", _progressBarText);
    fields.Field("showText", _showText);
}

} // namespace Lexmoor
