#pragma once

#include "game/collections/ShownInStates.h"
#include "game/collections/bingo/BingoFeature.h"
#include "game/ui/BackButtonManager.h"
#include "game/ui/popups/PayOrVideoPopupController.h"

namespace Lexmoor {

class BingoGameplayStateController;
class BingoUIProgressController;
class RewardsSkeletalAnimationController;

using BingoUIStateComponentController = ShownInStates<BingoUIState>;

/// Everything of the bingo happens on this one screen.
class BingoMainScreenController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "Bingo/BingoMainScreen";

    void Init(bool newEvent);

    /// The cross and the back key. In a bingo it asks first.
    void CloseScreen() override;
    void OnInfoPressed();
    void GoToPuzzle();
    void StartBingo();

    void VisitFields(FieldVisitor& fields) override;

private:
    void OnShow();
    void LoadLook();
    Routine Tick();
    void UpdateState();
    bool IsDrawingBalls() const;
    void OnCovered();
    void OnUncovered();
    /// A bingo has run out of balls.
    void BuyMoreBalls();
    void OnBallsDecision(PayOrVideoPopupController::Decision decision);
    void QuitBingo();
    void Close();
    void Leave();

    Ref<SceneObject> _backgroundEffects;
    Ref<SceneObject> _frontEffects;
    Ref<Image> _background;
    Ref<Image> _completedCage;
    Ref<Image> _timeOverCage;
    Ref<LocalizedTextBase> _title;
    Ref<Text> _timeLeft;
    Ref<BingoUIProgressController> _progress;
    Ref<BingoGameplayStateController> _gameplay;

    BingoFeature* _feature = nullptr;
    std::optional<BingoUIState> _state;
    bool _newEvent = false;
    bool _isLeaving = false;
    /// Another screen lay above this one, or was on its way, when the balls ran out.
    bool _ballsAreDue = false;

    // Of one bingo.
    int _paidExtraBalls = 0;
    bool _playedRetryVideo = false;
};

/// How full the cage is, and what the next bingo gives.
class BingoUIProgressController : public Component {
public:
    void UpdateProgress(BingoFeature& feature);
    /// Tells what is in the box, for a while.
    void ShowReward();

    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowBox(const std::string& visualsId);

    Ref<ProgressBar> _bar;
    Ref<Image> _ballIcon;
    Ref<Image> _cage;
    Ref<LocalizedTextBase> _buttonText;
    Ref<LocalizedTextBase> _description;
    Ref<RewardsSkeletalAnimationController> _box;
    Ref<CanvasGroup> _rewardInfo;
    std::vector<Ref<SimpleResourceWidget>> _rewards;
    float _rewardInfoSeconds = 3;

    std::string _shownBox;
};

} // namespace Lexmoor
