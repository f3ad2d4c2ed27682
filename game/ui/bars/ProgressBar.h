#pragma once

// A value on its way to a maximum, with a count: "3/10". `widgets/count-bar` is one.

#include "game/ui/Forward.h"

#include "engine/animation/Tween.h"
#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <cstdint>
#include <optional>
#include <string>

namespace Lexmoor {

class ProgressBar : public Component {
public:
    enum class DisplayValueType { CURRENT, REMAINING };

    /// With a fraction while it moves.
    float CurrentValue = 0;
    int MaxValue = 0;

    /// The bar is empty at `baseValue`.
    void Init(int currentValue, int maxValue, int baseValue = 0);
    void SetValue(std::int64_t newValue);
    // These call back at once when the value is shown already.
    /// Bar and count move evenly; `color` is the count's.
    void SetValueAnimated(std::int64_t newValue, Callback<> onAnimationFinish, float animationDuration,
                          std::optional<Color> color = {});
    /// The bar alone moves; the count follows at the end.
    void SetProgressBarAnimated(std::int64_t newValue, Callback<> onAnimationFinish, float animationDuration);

    // {0} is the count, {1} the maximum.
    void SetBarTextFormat(const std::string& newFormat) { SetBarTextFormat(newFormat, newFormat); }
    void SetBarTextFormat(std::string newFormatPlural, std::string newFormatSingular);
    void SetBarLocalizedTextFormat(const std::string& locKey);
    // Until the value changes.
    void SetBarLocalizedText(const std::string& locKey);
    void SetBarText(const std::string& text);
    /// For good.
    void OverrideText(const std::string& text);

    void VisitFields(FieldVisitor& fields) override;

protected:
    Ref<Slider> _progressBar;

private:
    float Visible(float fill) const { return fill > 0 ? std::max(fill, _minUIValue) : fill; }
    float FillOf(float value) const;
    void UpdateValue(float value);
    void RefreshText();

    Ref<Slider> _sliderGlow; // shows the last unit
    Ref<SceneObject> _completedBar;
    Ref<Text> _progressBarText;
    bool _showText = true;
    float _minUIValue = 0;
    DisplayValueType _displayValueType = DisplayValueType::CURRENT;
    bool _hideZeroRemainingText = false;

    Tween _animation;
    std::string _barTextFormat = "{0}/{1}";
    std::string _barTextFormatSingular = "{0}/{1}";
    int _baseValue = 0;
    bool _isGlowSpent = false;
};

ENUM_NAMES(ProgressBar::DisplayValueType, CURRENT, REMAINING)

class IRewardInProgressBar;

/// In equal steps, with reward boxes on some. Its maximum is its number of steps. `widgets/step-bar` is one.
class ProgressBarWithSeparators : public ProgressBar {
public:
    /// Boxes that the value reaches open by themselves.
    bool ClaimImmediately = false;

    void Init(int currentValue, int maxValue, int baseValue, int separators);
    void SetSeparatorsActive(bool isActive);

    /// `onClaim` is told the reward's index.
    void CreateRewardAtSeparator(int rewardIndex, int separatorIndex, const std::string& rewardVisualId,
                                 bool alreadyClaimed, Callback<int> onClaim, float initialDelayBeforeClaim = 0,
                                 const std::string& rewardImage = {});
    void UpdateRewardsState();
    bool HasRewardToClaim() const;
    void SetRewardFeedbackText(int separatorIndex, const std::string& text);
    void ClearSeparatorsAndRewards();

    void VisitFields(FieldVisitor& fields) override;

private:
    struct Reward {
        int SeparatorIndex;
        Ref<IRewardInProgressBar> Box;
    };

    void PlaceAtSeparator(SceneObject& object, int separatorIndex) const;
    void ClearSeparators();
    bool CanClaim(const Reward& reward) const;

    Ref<SceneObject> _barSeparator;
    Ref<SceneObject> _separatorsContainer;
    Ref<SceneObject> _rewardsContainer;
    int _separatorsNum = 0;
    std::vector<Reward> _rewards;
};

/// Each milestone stands at a place of its own, and the bar fills evenly between two.
class MilestoneProgressBar : public Component {
public:
    /// The milestones ascend. Their places are x in the container's own space.
    void Init(int currentValue, std::vector<int> milestones, const std::vector<float>& milestoneVisualsPositions);
    int MaxValue() const { return _milestones.empty() ? 0 : _milestones.back(); }

    void SetValue(std::int64_t newValue);
    void SetValueAnimated(std::int64_t newValue, Callback<> onAnimationFinish, float animationDuration);
    /// Only one with two placeholders is taken.
    void SetBarTextFormat(std::string newFormat);

    void VisitFields(FieldVisitor& fields) override;

private:
    float FillOf(float value) const;
    void UpdateValue(float value);

    Ref<SceneObject> _container;
    Ref<Slider> _progressBar;
    Ref<Text> _progressBarText;
    bool _showText = true;

    Tween _animation;
    std::string _barTextFormat = "{0} / {1}";
    float _currentValue = 0;
    std::vector<int> _milestones;
    std::vector<float> _milestoneFills;
};

} // namespace Lexmoor
