/*
 * Runs the small reward box on a progress bar through its states: not reached, ready, being
 * claimed and claimed. Init resets the box; after that SetFeedbackText or ReadyToClaim makes it
 * react to taps, which end up in Claim. Claim either shows the feedback text or plays the jump and
 * shake, reports through the callback and switches to the opened picture. The feedback and the
 * claim share _claimSequence, so starting one completes the other, while the pulse has a tween of
 * its own. _isClaiming covers the time from the accepted tap until the box is back in its place.
 */
#include "game/rewards/box/RewardInProgressBarController.h"

#include "game/rewards/box/RewardsVisuals.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/animation/Sequence.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

// Counts from the report, so the box stays raised for another second before it drops back and
// shows as opened.
constexpr float kDelayToResetPosition = 1;
constexpr float kDurationMoveUp = 0.2f;
constexpr float kDurationShake = 0.8f;
constexpr float kScaleModif = 0.3f;
constexpr float kMoveUpValue = 20;
constexpr Vector2 kShake{20, 5};
constexpr int kShakeVibration = 20;
constexpr float kClaimLoopScale = 1.1f;
constexpr float kDurationClaimLoop = 0.2f;

/// Offline the default stands in for a picture that the device doesn't have.
void LoadIcon(Image& image, const std::string& picture, const std::string& defaultPicture) {
    // Without a name the image keeps what it shows; the default is not put in.
    if (picture.empty())
        return;
    const bool isAtHand = Service<AssetBundlesClient::AssetBundleManager>().IsPngDownloaded(picture);
    TextureLoadManager::LoadOptionalImage(image, picture, ShowSpinner::FALSE, isAtHand ? picture : defaultPicture);
}

} // namespace

void RewardInProgressBarController::Init(int rewardIndex, const std::string& visualsId, Callback<int> claimReward,
                                         bool alreadyClaimed, float initialDelayBeforeClaim,
                                         const std::string& rewardImage) {
    RewardIndex = rewardIndex;
    _claimReward = std::move(claimReward);
    _initialDelayBeforeClaim = initialDelayBeforeClaim;
    _readyToClaim = false;
    // Taps stay off until SetFeedbackText or ReadyToClaim turns them on, so a box that gets
    // neither does not react.
    _button->SetInteractable(false);

    const auto& boxes = Service<RewardsAssetManager>();
    // A picture of the reward itself replaces the closed box, but the opened one still comes from
    // the visuals id.
    LoadIcon(*_imageReward, rewardImage.empty() ? boxes.GetRewardBoxClosedIconById(visualsId) : rewardImage,
             boxes.DefaultBoxClosedIcon());
    LoadIcon(*_imageRewardOpened, boxes.GetRewardBoxOpenedIconById(visualsId), boxes.DefaultBoxOpenedIcon());
    SetClaimed(alreadyClaimed);
}

// Changes the view at once, without animation or report. Init uses it for a step claimed earlier,
// Claim for its last step.
void RewardInProgressBarController::SetClaimed(bool claimed) {
    _claimed = claimed;
    StopPulse();
    UpdateView();
}

void RewardInProgressBarController::UpdateView() {
    _imageRewardOpened->Object().SetActive(_claimed);
    _tick->SetActive(_claimed);
    _imageReward->Object().SetActive(!_claimed);
}

void RewardInProgressBarController::SetFeedbackText(const std::string& text) {
    SetFeedbackText(LocalizeTextKey(text, text, false));
}

void RewardInProgressBarController::SetFeedbackText(LocalizeTextKey key) {
    // Lets a tap through to Claim, which answers with this text as long as the box is not ready.
    _button->SetInteractable(true);
    _feedbackText->SetLocalizedTextKey(std::move(key));
}

void RewardInProgressBarController::ReadyToClaim() {
    _readyToClaim = true;
    _button->SetInteractable(true);
    // A repeated call must not start a second pulse, and a box that is claimed or in the middle of
    // its claim must not pulse at all.
    if (!_claimed && !_isClaiming && !_pulse.IsActive())
        _pulse = Tween::ScaleTo(_imageReward->Object(), kClaimLoopScale, kDurationClaimLoop)
                     .SetLoops(kForever, Loop::BackAndForth)
                     .RestWhenLeftAlone();
}

void RewardInProgressBarController::StopPulse() {
    _pulse.Kill();
    // Killing the tween leaves the picture at whatever size it had reached, up to 1.1, so the size
    // is put back by hand.
    _imageReward->GetTransform().SetLocalScale(1);
}

// Claims without a tap. The flag must be set first, or Claim would show the feedback text instead.
void RewardInProgressBarController::SetReadyAndClaim() {
    _readyToClaim = true;
    Claim();
}

void RewardInProgressBarController::Claim() {
    // Further taps during the animation end here, so the sequence cannot start twice.
    if (_claimed || _isClaiming)
        return;
    if (!_readyToClaim) {
        ShowFeedbackText();
        return;
    }
    _isClaiming = true;
    StopPulse();
    // Finishes a feedback text that is still fading, before its tween is replaced.
    _claimSequence.Complete();
    // Kept from before the jump, because the move is relative and the shake shifts the box; the
    // last step restores exactly these values.
    const Vector2 position = GetTransform().AnchoredPosition();
    const Vector3 scale = GetTransform().LocalScale();
    // After the initial delay the box rises by 20 and grows by 0.3 within 0.2 s, then shakes for
    // 0.8 s. So the claim is reported 1 s after the delay, and the box is back in place 1 s after
    // that.
    _claimSequence = Sequence(this)
                         .SetId("RewardInProgressBarController::TweenBeforeClaim")
                         .Wait(_initialDelayBeforeClaim)
                         .Append(Tween::MoveLocalYTo(Object(), kMoveUpValue, kDurationMoveUp).SetRelative())
                         .Join(Tween::ScaleTo(Object(), scale + Vector3{kScaleModif, kScaleModif, 0}, kDurationMoveUp))
                         .Append(Tween::ShakePosition(Object(), kShake, kDurationShake, kShakeVibration))
                         .Call([this] { ReportClaim(); })
                         .Wait(kDelayToResetPosition)
                         .Call([this, position, scale] {
                             _isClaiming = false;
                             SetClaimed(true);
                             GetTransform().SetAnchoredPosition(position);
                             GetTransform().SetLocalScale(scale);
                         });
}

// Empties _claimReward before calling it, so the callback cannot run twice for one Init, even if
// it leads back here.
void RewardInProgressBarController::ReportClaim() { std::exchange(_claimReward, {})(RewardIndex); }

void RewardInProgressBarController::ShowFeedbackText() {
    // A new tap ends the former text first, so two fades never work on the same canvas. One
    // showing takes 0.2 + 1.5 + 0.2 = 1.9 s.
    _claimSequence.Complete();
    _claimSequence = Sequence(this)
                         .SetId("RewardInProgressBarController::TweenFeedbackTex")
                         .Append(Tween::FadeTo(_feedbackCanvas, 1, 0.2f))
                         .Wait(1.5f)
                         .Append(Tween::FadeTo(_feedbackCanvas, 0, 0.2f));
}

void RewardInProgressBarController::OnDestroy() {
    // Must come first, so that no step of the sequence runs on a box that is going away. A claim
    // cut short before its report step is then reported below.
    _claimSequence.Kill();
    if (!_isClaiming)
        return;
    ReportClaim();
    // Sets the flag alone; the pictures are not touched any more.
    _claimed = true;
}

void RewardInProgressBarController::VisitFields(FieldVisitor& fields) {
    fields.Required("imageReward", _imageReward);
    fields.Required("imageRewardOpened", _imageRewardOpened);
    fields.Required("tick", _tick);
    fields.Required("button", _button);
    fields.Required("feedbackCanvas", _feedbackCanvas);
    fields.Required("feedbackText", _feedbackText);
    fields.Operation<&RewardInProgressBarController::Claim>("Claim", this);
}

} // namespace Lexmoor
