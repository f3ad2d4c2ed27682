/*
 * Drives the event's main screen, from which the player starts runs, collects milestones and spins
 * the wheel. UpdateState is the hub: it derives the state from the feature, repaints when that has
 * changed, and then starts a claim or unlocks the wheel. Whatever takes time sets _isBusy, which
 * makes UpdateState, Close and the buttons for play, spin and info do nothing, so its last
 * callback has to clear the flag and call UpdateState again. When the schedule ends, the screen
 * closes itself as soon as nothing lies above it and no turn of the wheel is left.
 */
#include "game/minigames/trivia/TriviaMainScreenController.h"

#include "game/board/screen/BoardSceneController.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/store/Offers.h"
#include "game/features/core/FeatureMilestonesBar.h"
#include "game/features/core/FeatureTutorial.h"
#include "game/minigames/trivia/TriviaBoardController.h"
#include "game/minigames/trivia/TriviaFeature.h"
#include "game/model/dates/DateUtils.h"
#include "game/rewards/feedback/RewardInstantPopupController.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/rewards/granting/RewardsAnimationConfig.h"
#include "game/rewards/wheel/SpinningWheelController.h"
#include "game/tracking/Categories.h"
#include "game/ui/buttons/ButtonEffects.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/RawImage.h"

namespace Lexmoor {
namespace {

// In seconds.
constexpr float kBeforeMilestone = 0.5f;
constexpr float kBeforeInterstitial = 1;

} // namespace

using enum TriviaScreenState;

// Paints only what depends on the event and hooks up the callbacks. The state is first worked out
// in OnShow, once the screen is visible.
void TriviaMainScreenController::Init(bool newEvent) {
    _trivia = &Service<TriviaFeature>();
    _newEvent = newEvent;
    ShowEvent();
    _bigRewardLock->Init(_bigReward->Object(),
                         [picture = _bigReward->Get<Image>()](bool isLocked) { picture->SetGreyscale(isLocked); });
    _tapToSkip->SetActive(false);

    // The end of the animation only takes away the tap area. The screen stays busy until
    // OnRewardsClaimed.
    _wheel->OnWheelAnimationCompleted.Add(Bind(this, [this](const ResourcePool&) { _tapToSkip->SetActive(false); }));
    _wheel->OnRewardsClaimed.Add(Bind<&TriviaMainScreenController::OnWheelRewardClaimed>(this));
    _trivia->Schedule.ScheduleStarted.Add(Bind(this, [this](const FeatureSchedule&, std::int32_t) {
        _hasEnded = false;
        // Makes the next UpdateState treat its result as new. Otherwise a new run that leads to
        // the same state would keep the old milestones and texts on screen.
        _state = Undefined;
        ShowEvent();
        UpdateState();
    }));
    _trivia->Schedule.ScheduleFinished.Add(Bind(this, [this] {
        // Remembered, because the screen may not be able to close at this moment. The
        // RemovedScreen handler below tries again each time something above has gone.
        _hasEnded = true;
        CloseWhenOver();
    }));
    UI::Screens().RemovedScreen().Add(Bind(this, [this](UIScreen&) { CloseWhenOver(); }));
    Get<UIScreen>()->Show.Add(Bind(this, [this](UIScreen&) { OnShow(); }));
}

void TriviaMainScreenController::OnShow() {
    // Coming back from a board also shows the screen, and is told apart by this flag, which is
    // cleared in the same step.
    if (std::exchange(_isPlayingBoard, false))
        return OnExitBoard();
    // On an ordinary show, a wheel with a ticket is spun at once, without the unlock animation.
    UpdateState(true);
    if (std::exchange(_newEvent, false))
        ShowInfo();
}

// --- What it shows ---------------------------------------------------------------------------------------------------

bool TriviaMainScreenController::IsOver() const {
    return !_trivia->Schedule.IsScheduleRunning() && !_trivia->IsRewardToCollect();
}

/// There may be fewer questions than the last milestone wants.
bool TriviaMainScreenController::IsDone() const {
    return _trivia->Completed() || (!_trivia->ActiveBucket() && !_trivia->PendingMilestone());
}

void TriviaMainScreenController::CloseWhenOver() {
    if (!_hasEnded || _isPlayingBoard || _isLeaving || IsDying() || // the game's end removes all screens
        _trivia->HasTurnLeft())
        return;
    const UIScreen* top = UI::Screens().TopScreen();
    // Close directly if nothing lies above. An explanation that is open is taken away first, and
    // its removal leads back here. Any other screen, such as a reward, is left for the player to
    // finish.
    if (top == Get<UIScreen>())
        Close();
    else if (top->Get<FeatureTutorialController>() || top->Get<FeatureTutorialSlidesPopupController>())
        UI::Screens().HideTop(true, true);
}

void TriviaMainScreenController::UpdateState(bool forceSpin) {
    // A call during a claim or a spin is dropped, not queued. GoOn and OnWheelRewardClaimed make
    // up for it by calling again when they are done.
    if (_isBusy || _isLeaving)
        return;
    // The order decides: a ticket goes before completion, so the last turn can still be taken when
    // all milestones are done. A turn left from the previous run even overrides the preview. Spin
    // is qualified because the method of that name hides the enumerator inside this class.
    const auto state = _trivia->Schedule.IsScheduleInPreview() && !_trivia->HasTurnLeft() ? Preview
                       : _trivia->HasTicketsToSpin()                                      ? TriviaScreenState::Spin
                       : IsDone()                                                         ? Completed
                                                                                          : NoSpin;
    const bool isNew = std::exchange(_state, state) != state;
    if (isNew)
        ShowState();
    // Checked even if the state is the same, and ahead of the wheel. A wheel passed over here is
    // not lost: GoOn resets the state, so Spin counts as new once the claim is finished.
    if (_trivia->PendingMilestone())
        StartRoutine(ClaimMilestone());
    else if (isNew && state == TriviaScreenState::Spin)
        UnlockWheel(forceSpin);
}

void TriviaMainScreenController::ShowEvent() {
    const std::string& picture = _trivia->Run().EventBackground;
    // Without a picture of its own, the event gets one that comes with the game's resources.
    TextureLoadManager::LoadTexture(picture.empty() ? "art/moor" : picture, *_background,
                                    {.FromResources = picture.empty()});
    _title->SetTextKey(_trivia->TidEventTitle());
}

void TriviaMainScreenController::ShowState() {
    // Inactive parts are included, since a part hidden in the previous state has to be found to be
    // shown again.
    for (TriviaStateController* part : Object().GetAllInChildren<TriviaStateController>(Search::WithInactive))
        part->UpdateActiveState(_state);
    const std::string preview = _state == Preview ? _trivia->MainScreenPreviewDesc() : "";
    _description->SetTextKey(_state == Completed ? "trivia_main_screen_completed_desc"
                             : preview.empty()   ? _trivia->MainScreenDesc()
                                                 : preview);
    _milestonesBar->Init(_trivia->Milestones());
    ShowPointsLeft();
    ShowTimeLeft();
    ShowWheel();
}

void TriviaMainScreenController::ShowTimeLeft() {
    const std::int64_t left = _trivia->Schedule.RemainingActiveScheduleSeconds();
    // The counter is given the moment at which the time ends, not the number of seconds left.
    _timeLeft->SetUp(static_cast<double>(DateUtils::NowServerTimestamp() + left), false,
                     CounterComponent::DisplayType::WITH_TYPES);
}

void TriviaMainScreenController::ShowPointsLeft() {
    LocalizeTextKey missing("trivia_main_screen_next_milestone");
    _nextMilestone->SetLocalizedTextKey(
        missing.AddParamText(std::to_string(_trivia->Milestones().PointsToNextMilestone())));
}

/// Or the big reward, when that comes next.
void TriviaMainScreenController::ShowWheel() {
    const FeatureMilestoneData* next = _trivia->Milestones().NextMilestoneToClaim();
    // Only without a ticket; in the other states the wheel keeps its place.
    const bool hasBigReward = _state == NoSpin && next && next->IconBig;
    const auto wheel = _trivia->Wheel();
    _bigReward->Object().SetActive(hasBigReward);
    _wheel->Object().SetActive(!hasBigReward && wheel);
    if (hasBigReward) {
        _bigReward->Init(next->IconBig);
        _bigRewardLock->SetLocked(true);
    } else if (wheel) {
        _wheel->Init(wheel);
        // Locked again on each repaint, except in preview. For a new Spin state UpdateState calls
        // UnlockWheel right after this.
        _wheel->SetLocked(_state != Preview);
    }
}

// --- Milestones ------------------------------------------------------------------------------------------------------

Routine TriviaMainScreenController::ClaimMilestone() {
    // Stays set through the wait, the bar's movement and the reward, until GoOn clears it.
    _isBusy = true;
    co_await Seconds(kBeforeMilestone);
    // Asked for only after the wait, since a new run may have begun in the meantime. The callback
    // below relies on ClaimMilestone's own answer for the same reason.
    const FeatureMilestoneData* pending = _trivia->PendingMilestone();
    _milestonesBar->PlayTo(_trivia->Milestones().MilestonePoints(),
                           Bind(this,
                                [this] {
                                    ShowPointsLeft();
                                    if (const auto milestone = _trivia->ClaimMilestone())
                                        ShowReward(*milestone);
                                    else // another run has begun meanwhile
                                        GoOn();
                                }),
                           pending);
}

void TriviaMainScreenController::ShowReward(const FeatureMilestoneData& milestone) {
    const Callback<> goOn = Bind<&TriviaMainScreenController::GoOn>(this);
    // Both ways end in GoOn, without which the screen would stay busy. The popup's function holds
    // its own copy of the reward, because the milestone belongs to the caller and may be gone when
    // the popup is set up.
    if (!milestone.IconBig) {
        RewardInstantPopupController::SpawnPopup(
            [reward = milestone.Reward, goOn](RewardInstantPopupController& popup) { popup.Init(reward, goOn); });
        return;
    }
    _bigRewardLock->SetLocked(false);
    RewardsAnimationConfig box(milestone.Reward, milestone.RewardVisualId, Tracking::CategoryTrivia, {}, goOn);
    box.TidTitle = "reward_trivia_title";
    box.OpenBoxAutomatically = true;
    Service<IRewardsAnimationManager>().ShowReward(box);
}

void TriviaMainScreenController::GoOn() {
    if (IsDying()) // the game was closed while the reward was shown
        return;
    // Has to come first, as both Close and UpdateState return at once while the screen is busy.
    _isBusy = false;
    _state = Undefined;
    IsOver() ? Close() : UpdateState();
    // UpdateState may have started another claim or a wheel unlock. In that case the introduction
    // goes on until a later GoOn or OnWheelRewardClaimed finds the screen idle.
    if (!_isBusy) // else another prize follows
        _trivia->EndIntroduction();
}

// --- The wheel -------------------------------------------------------------------------------------------------------

void TriviaMainScreenController::UnlockWheel(bool spinAtOnce) {
    _spinButton->SetActive(false);
    if (spinAtOnce) {
        _wheel->SetLocked(false);
        Spin();
        // Spin sets _isBusy if the wheel has started. The button therefore appears only when the
        // wheel refused, so that the player can try by hand.
        return _spinButton->SetActive(!_isBusy);
    }
    // Blocks other actions until the unlock animation has ended.
    _isBusy = true;
    _wheel->Lock()->PlayUnlock(Bind(this, [this] {
        _wheel->SetLocked(false);
        _spinButton->SetActive(true);
        _isBusy = false;
    }));
}

void TriviaMainScreenController::Spin() {
    // The wheel is not even asked while the screen is busy. Nothing is changed or tracked unless
    // it accepts the turn.
    if (_isBusy || !_wheel->Spin(WheelSection::Trivia))
        return;
    _isBusy = true;
    _spinButton->SetActive(false);
    _tapToSkip->SetActive(true);
    _trivia->TrackSpin();
}

void TriviaMainScreenController::OnPressSpin() {
    Audio::Play("btn_main");
    Spin();
}

void TriviaMainScreenController::TapToSkipSpin() { _wheel->OnTapToSkipWheelAnimation(); }

void TriviaMainScreenController::OnWheelRewardClaimed() {
    // Cleared before anything else, or the Close below would be refused.
    _isBusy = false;
    _trivia->UpdateCardState();
    if (IsOver())
        return Close();
    // With another ticket the state remains Spin, so UpdateState neither locks nor unlocks the
    // wheel again, and the button alone offers the next turn.
    _spinButton->SetActive(_trivia->HasTicketsToSpin());
    UpdateState();
    if (!_isBusy)
        _trivia->EndIntroduction();
}

// --- Runs of questions -----------------------------------------------------------------------------------------------

void TriviaMainScreenController::PlayQuestions() {
    if (_isBusy || _isPlayingBoard || !_trivia->ActiveBucket())
        return;
    Audio::Play("btn_main");
    // Set before the board is pushed. It keeps CloseWhenOver from acting under the board, and
    // sends the next OnShow to OnExitBoard.
    _isPlayingBoard = true;
    // Stops waiting for the interstitial of the previous run, so that its end can't bring up an
    // offer over the new board.
    _afterInterstitial.Reset();
    PushAlone(BoardSceneController::kTemplate,
              UI::WithComponent<BoardSceneController>(Bind(this, [this](BoardSceneController& board) {
                  // The scene is handed a function that makes the trivia board, so it can build
                  // the controller with its own hint manager.
                  const auto makeBoard = [](HintManager& hints, BoardSceneController& scene) {
                      return std::make_unique<TriviaBoardController>(hints, scene);
                  };
                  board.Init(makeBoard, 0, _background->GetTexture(), std::make_shared<TriviaModeHandlers>());
              })));
}

void TriviaMainScreenController::OnExitBoard() {
    _trivia->UpdateCardState(); // the next event may have been announced meanwhile
    if (IsOver())
        return Close();
    StartRoutine(PlayInterstitial());
    ShowTimeLeft();
    ShowWheel();
    // With a milestone pending, ClaimMilestone moves the bar itself and claims at the end of the
    // movement. Playing it here as well would run two animations on one bar.
    if (!_trivia->PendingMilestone())
        _milestonesBar->PlayTo(_trivia->Milestones().MilestonePoints(),
                               Bind<&TriviaMainScreenController::ShowPointsLeft>(this));
    UpdateState();
}

Routine TriviaMainScreenController::PlayInterstitial() {
    co_await Seconds(kBeforeInterstitial);
    auto& ads = Service<IInterstitialAdsManager>();
    if (!ads.PlayVideo(AdsSource::PushLevelEndTrivia))
        co_return;
    // The member keeps the subscription alive after this routine has ended.
    _afterInterstitial = ads.OnVideoAdsStateUpdate.Subscribe([this](AdTypeState oldState, AdTypeState newState) {
        if (newState != AdTypeState::Idle)
            return;
        // The wait is over whether the video was shown or failed. After this reset use only the
        // parameters, not what the lambda has captured, since the lambda may be released with its
        // subscription.
        _afterInterstitial.Reset();
        if (oldState == AdTypeState::Showing) // else it has failed
            Service<IOfferPopupSpotManager>().OnAfterInterstitial({});
    });
}

// --- Its other buttons -----------------------------------------------------------------------------------------------

void TriviaMainScreenController::OnPressInfo() {
    // OnShow skips this test by calling ShowInfo directly, because the UpdateState before it may
    // already have made the screen busy with a claim or a spin.
    if (_isBusy)
        return;
    Audio::Play("btn_main");
    ShowInfo();
}

/// In place of what it explains.
void TriviaMainScreenController::ShowInfo() {
    _trivia->ShowTutorial(Bind(this, [this](UIScreen& tutorial) {
        _container->SetAlpha(0);
        // The content is only made transparent, not deactivated, and comes back when the
        // explanation hides.
        tutorial.Hide.Add(Bind(this, [this](UIScreen&) { _container->SetAlpha(1); }));
    }));
}

void TriviaMainScreenController::CloseScreen() {
    // A press on close first goes to the wheel. If that has something to collect, the press is
    // used up and the screen stays open.
    if (!_wheel->TryCollect())
        Close();
}

void TriviaMainScreenController::Close() {
    // The order matters: a refusal while busy must not set _isLeaving, or the screen could not be
    // closed later. Once set, the flag also stops a second Close and any further UpdateState.
    if (_isBusy || std::exchange(_isLeaving, true))
        return;
    Audio::Play("btn_close");
    PopScreen(*this); // a board or a reward may still lie above it
}

void TriviaMainScreenController::VisitFields(FieldVisitor& fields) {
    fields.Required("container", _container);
    fields.Required("timeLeft", _timeLeft);
    fields.Required("title", _title);
    fields.Required("description", _description);
    fields.Required("nextMilestone", _nextMilestone);
    fields.Required("background", _background);
    fields.Required("wheel", _wheel);
    fields.Required("tapToSkip", _tapToSkip);
    fields.Required("spinButton", _spinButton);
    fields.Required("milestonesBar", _milestonesBar);
    fields.Required("bigReward", _bigReward);
    fields.Required("bigRewardLock", _bigRewardLock);
    fields.Operation<&TriviaMainScreenController::PlayQuestions>("PlayQuestions", this);
    fields.Operation<&TriviaMainScreenController::OnPressSpin>("OnPressSpin", this);
    fields.Operation<&TriviaMainScreenController::TapToSkipSpin>("TapToSkipSpin", this);
    fields.Operation<&TriviaMainScreenController::OnPressInfo>("OnPressInfo", this);
    // The template knows this operation as "Close", but it is bound to CloseScreen, so that a
    // press on the button collects from the wheel first.
    fields.Operation<&TriviaMainScreenController::CloseScreen>("Close", this);
}

} // namespace Lexmoor
