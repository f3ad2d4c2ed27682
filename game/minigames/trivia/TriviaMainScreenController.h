#pragma once

#include "game/features/core/FeatureMilestones.h"
#include "game/ui/BackButtonManager.h"
#include "game/ui/parts/SmallComponents.h"

#include "engine/base/Enum.h"

namespace Lexmoor {

class CounterComponent;
class DownloadableUiAssetController;
class FeatureMilestonesBarController;
class LockController;
class SpinningWheelController;
class TriviaFeature;

/// What the event's screen shows.
enum class TriviaScreenState { Undefined, Preview, NoSpin, Spin, Completed };
ENUM_NAMES(TriviaScreenState, Undefined, Preview, NoSpin, Spin, Completed)

class TriviaStateController : public ActiveStateController<TriviaScreenState> {};

/// From here the player begins runs of questions, and collects what they give.
class TriviaMainScreenController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "Trivia/TriviaMainScreen";

    void Init(bool newEvent);
    TriviaScreenState State() const { return _state; }
    bool IsPlayingBoard() const { return _isPlayingBoard; }

    void PlayQuestions();
    void OnPressSpin();
    void TapToSkipSpin();
    void OnPressInfo();
    void ShowInfo();
    void Close();

    /// While the wheel offers its prize, that is collected.
    void CloseScreen() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void OnShow();
    void OnExitBoard();
    Routine PlayInterstitial();
    void UpdateState(bool forceSpin = false);
    void ShowEvent();
    void ShowState();
    void ShowPointsLeft();
    void ShowWheel();
    void ShowTimeLeft();
    void UnlockWheel(bool spinAtOnce);
    void Spin();

    Routine ClaimMilestone();
    void ShowReward(const FeatureMilestoneData& milestone);
    void GoOn();
    void OnWheelRewardClaimed();
    /// What lies over the screen goes first: its tutorial at once, anything else when the player leaves it.
    void CloseWhenOver();
    bool IsOver() const;
    bool IsDone() const;

    /// All but the background.
    Ref<CanvasGroup> _container;
    Ref<CounterComponent> _timeLeft;
    Ref<LocalizedTextBase> _title;
    Ref<LocalizedTextBase> _description;
    Ref<LocalizedTextBase> _nextMilestone;
    Ref<RawImage> _background;
    Ref<SpinningWheelController> _wheel;
    Ref<SceneObject> _tapToSkip;
    Ref<SceneObject> _spinButton;
    Ref<FeatureMilestonesBarController> _milestonesBar;
    Ref<DownloadableUiAssetController> _bigReward;
    Ref<LockController> _bigRewardLock;

    TriviaFeature* _trivia = nullptr;
    TriviaScreenState _state = TriviaScreenState::Undefined;
    bool _newEvent = false;
    /// While something is given, no button works but the reward's own.
    bool _isBusy = false;
    bool _isPlayingBoard = false;
    bool _isLeaving = false;
    /// Whether the event has ended.
    bool _hasEnded = false;
    Subscription _afterInterstitial;
};

} // namespace Lexmoor
