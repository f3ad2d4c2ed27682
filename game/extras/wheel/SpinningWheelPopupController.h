#pragma once

// The wheels' popup: the free one and the premium one, each behind its tab.

#include "game/model/resources/ResourceType.h"
#include "game/rewards/wheel/SpinningWheelManager.h"
#include "game/ui/BackButtonManager.h"
#include "game/ui/parts/RewardedVideo.h"
#include "game/ui/parts/SmallComponents.h"

#include "engine/animation/Sequence.h"

namespace Lexmoor {

class GameNotificationSpawner;
class SpinningWheelController;

enum class SpinningWheelVisualState {
    READY_TO_SPIN,
    WATCH_AD_TO_SPIN,
    NO_MORE_SPINS,
    READY_TO_PREMIUM_SPIN,
    NO_MORE_PREMIUM_SPINS,
};
ENUM_NAMES(SpinningWheelVisualState, READY_TO_SPIN, WATCH_AD_TO_SPIN, NO_MORE_SPINS, READY_TO_PREMIUM_SPIN,
           NO_MORE_PREMIUM_SPINS)

/// What the player can do with a wheel.
SpinningWheelVisualState GetVisualState(const SpinningWheelThemePtr& theme);
/// Not with a ticket alone: the golden wheel opens with a level.
bool IsPremiumSpinAvailable();
/// Free tickets and the day's videos.
int FreeSpinsLeft();

/// Shows its object in some of these states.
class SpinningWheelStateComponentController : public ActiveStateController<SpinningWheelVisualState> {};

/// A wheel's tab, dressed as its theme says.
class SpinningWheelTabController : public Component {
public:
    void Init(const SpinningWheelTheme& theme);
    void SetSelected(bool isSelected);
    void SetLocked(bool isLocked);
    void SetBadge(bool isShown) { _badge->SetActive(isShown); }
    /// While a tutorial speaks of the other wheel.
    void SetDimmed(bool isDimmed);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _background;
    Ref<Image> _icon;
    Ref<SceneObject> _badge;
    Ref<SceneObject> _lock;
};

class SpinningWheelPopupController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "SpinningWheelPopup";

    /// With `fastPlay` the way out leads to the next level. The first popup of a session never spins by itself.
    void Init(SpinningWheelTrackingOpenSource openingSource, bool fastPlay, bool firstShow);

    WheelSection CurrentSection() const { return _section; }
    /// A wheel is there, and nothing moves.
    bool IsIdle() const;

    // Of the free wheel's tutorial.
    void OnFreeWheelTutorialStart();
    void OnFreeWheelTutorialIntroStepCompleted();
    void OnFreeWheelTutorialCompleted();

    void OnStart() override;
    void OnEnable() override;
    void CloseScreen() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    SpinningWheelThemePtr CurrentTheme() const;
    void ShowWheel();
    void UpdateVisualState();
    void ShowSpinsLeft();
    Routine Tick();
    void UpdateTimeLeft();
    void TrySpinAutomatically();

    void SpinButtonOnClick();
    void SpinTheWheel();
    void TurnWheel();
    void LoadVideo();
    void ShowAd();
    void GiveRewardFromAd();
    void WheelAnimationCompleted(const ResourcePool& reward);
    void GiveReward();
    void TapToSkipSpin();

    void ShowFreeWheel() { ChangeWheel(WheelSection::Free); }
    void ShowPremiumWheel();
    void ChangeWheel(WheelSection section);
    void GetMore();
    void ShowRewardInfo();
    void ShowWheelInfo();

    Ref<Image> _background;
    Ref<LocalizedTextBase> _title;
    Ref<SpinningWheelTabController> _freeTab;
    Ref<SpinningWheelTabController> _premiumTab;
    Ref<SpinningWheelController> _wheel;
    Ref<SceneObject> _premiumSparks;
    /// All that is hidden while the wheel is busy.
    Ref<SceneObject> _controls;
    Ref<LocalizedTextBase> _freeButtonLabel;
    Ref<LocalizedTextBase> _adButtonLabel;
    Ref<LocalizedTextBase> _premiumButtonLabel;
    Ref<SceneObject> _loadingVideo;
    Ref<Text> _timeLeftText;
    Ref<SceneObject> _rewardInfoButton;
    Ref<SceneObject> _filledDot;
    Ref<SceneObject> _emptyDot;
    Ref<SceneObject> _tapToSkip;
    Ref<GameNotificationSpawner> _toasts;

    WheelSection _section = WheelSection::Free;
    bool _fastPlay = false;
    bool _isSpinSkipped = false;
    bool _hasTicketFromVideo = false;
    Tween _transition;
    bool _spinsByItself = false;
    float _shownSeconds = 0;
    Subscription _placementChanged;
    RewardedVideo _video;
    std::vector<Subscription> _subscriptions;
};

/// Explains the wheel.
class SpinningWheelInfoController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "SpinningWheelInfoPopup";

    void CloseScreen() override;
    void VisitFields(FieldVisitor& fields) override;
};

/// What lies on the wheel, and how likely each reward is.
class SpinningWheelRewardListController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "SpinningWheelRewardListPopup";

    void OnStart() override;
    void CloseScreen() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<SceneObject> _row;
};

class SpinningWheelRewardItemController : public Component {
public:
    /// `chance` is in percent.
    void Show(const SpinningWheelEntry& slot, double chance, int index);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _background;
    Ref<Image> _icon;
    Ref<Text> _amount;
    Ref<Text> _chance;
};

} // namespace Lexmoor
