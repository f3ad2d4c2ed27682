#pragma once

// What a wheel on the screen is made of: its look, and what turns.

#include "game/rewards/wheel/SpinningWheelModel.h"
#include "game/ui/Forward.h"

#include "engine/animation/Sequence.h"
#include "engine/scene/Component.h"

#include <vector>

namespace Lexmoor {

/// A theme's colours and pictures around the pies.
class SpinningWheelThemeController : public Component {
public:
    void UpdateTheme(const SpinningWheelTheme& theme);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _innerCircle;
    Ref<Image> _innerStroke;
    Ref<Image> _outerCircle;
    Ref<Image> _outerStroke;
    Ref<Image> _centerImage;
    Ref<Image> _selectorImage;
    // Decorations that the theme lacks are switched off.
    std::vector<Ref<Image>> _basicDecorations;
    Ref<Image> _topLeftDecoration;
    Ref<Image> _bottomRightDecoration;
    Ref<Image> _decorationUnderWheel;
};

/// Blinks.
class SpinningWheelLightController : public Component {
public:
    void Init(bool isOn);

    void OnEnable() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    Routine Blink();

    Ref<Image> _onImage;
    float _period = 0.5f;
};

/// One slot with its reward.
class SpinningWheelPieController : public Component {
public:
    /// A slot that goes on to its next reward shows the change.
    void RefreshView(const SpinningWheelEntryPtr& slot);
    /// `pieIndex` counts the pies of its kind.
    void UpdateTheme(const SpinningWheelTheme& theme, int pieIndex);

    void VisitFields(FieldVisitor& fields) override;

private:
    void PlayChange();

    Ref<Image> _background;
    std::shared_ptr<Sprite> _defaultBackground;
    Ref<SceneObject> _content;
    Ref<Image> _icon;
    Ref<Text> _rewardText;
    Ref<Image> _changeFx;

    bool _isSpecial = false;
    SpinningWheelEntryPtr _slot;
    ResourcePool _reward;
    Tween _change;
};

/// The pies that turn, and the pointer that their pegs kick.
class SpinningWheelTheWheelController : public Component {
public:
    static constexpr int TOTAL_REWARDS = SpinningWheelModel::TOTAL_REWARDS;

    Event<> WheelAnimationCompleted;

    void Init(SpinningWheelThemePtr theme);
    void UpdateRewardPies(const SpinningWheelLayout& layout);
    /// Turns until the pointer shows the slot.
    void TurnTo(const SpinningWheelEntryPtr& slot);
    void SkipWheelAnimation();
    bool IsAnimating() const { return _spin.IsPlaying(); }

    void VisitFields(FieldVisitor& fields) override;

private:
    void Build();
    /// Puts copies of a part on a ring; `radius` is a part of the wheel's half width.
    std::vector<SceneObject*> PlaceOnRing(SceneObject& part, int count, float firstAngle, float radius);
    void MoveSelector(bool isBackswing);

    Ref<SpinningWheelPieController> _pieTemplate;
    Ref<SceneObject> _piesContainer; // turns
    Ref<SceneObject> _separatorTemplate;
    Ref<SpinningWheelLightController> _lightTemplate;
    Ref<SceneObject> _selector;

    SpinningWheelThemePtr _theme;
    std::vector<Ref<SpinningWheelPieController>> _pies;
    std::vector<SpinningWheelEntryPtr> _slots;
    Tween _spin;
    Tween _selectorReturn;
};

/// The button that covers the screen while a wheel turns, and ends the turn. It takes no notice of the second half of a
/// double click, whose first half began it.
class SpinningWheelSkipController : public Component {
public:
    void OnEnable() override { StartRoutine(WaitForDoubleClick()); }

private:
    Routine WaitForDoubleClick();
};

} // namespace Lexmoor
