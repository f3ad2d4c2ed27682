#pragma once

// The small box at a step of a bar: the template "RewardInProgressBarView".

#include "game/ui/RewardBoxes.h"

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

class RewardInProgressBarController : public Component, public IRewardInProgressBar {
public:
    int RewardIndex = 0;

    void Init(int rewardIndex, const std::string& visualsId, Callback<int> claimReward, bool alreadyClaimed,
              float initialDelayBeforeClaim, const std::string& rewardImage) override;
    bool Claimed() const override { return _claimed; }
    void SetClaimed(bool claimed);

    /// What a tap shows while the step is not reached.
    void SetFeedbackText(const std::string& text) override;
    void SetFeedbackText(LocalizeTextKey key);

    /// Pulses, and waits for a tap.
    void ReadyToClaim() override;
    void SetReadyAndClaim() override;
    /// Jumps and shakes, then reports the claim. That happens once, and also when the box is destroyed meanwhile.
    void Claim();

    void OnDestroy() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void UpdateView();
    void StopPulse();
    void ShowFeedbackText();
    void ReportClaim();

    Ref<Image> _imageReward;
    Ref<Image> _imageRewardOpened;
    Ref<SceneObject> _tick;
    Ref<Button> _button;
    Ref<CanvasGroup> _feedbackCanvas;
    Ref<LocalizedTextBase> _feedbackText;

    Callback<int> _claimReward;
    float _initialDelayBeforeClaim = 0;
    bool _readyToClaim = false;
    bool _isClaiming = false;
    bool _claimed = false;
    Tween _claimSequence;
    Tween _pulse;
};

} // namespace Lexmoor
