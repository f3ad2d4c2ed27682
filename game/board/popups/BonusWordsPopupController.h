#pragma once

#include "game/board/Forward.h"
#include "game/hud/TopBarView.h"
#include "game/ui/popups/PopupBehaviours.h"

#include "engine/ui/controls/RecyclingList.h"

namespace Lexmoor {

class IRewardBoxAnimation;
class ProgressBarWithSeparators;

/// How far the player is from the next reward for bonus words. Its box is only a picture.
void ShowBonusWordsProgress(ProgressBarWithSeparators& bar);

/// Each cell says one word.
class BonusWordsScrollGrid : public RecyclingList {
public:
    std::vector<std::string> WordList;

    void OnStart() override;

private:
    void Fill(SceneObject& cell, int index) override;
};

/// The way to the next reward for bonus words, with those of this level; once it is reached, the claim.
class BonusWordsPopupController : public InOutAnimatedPopupController, public IBonusWordsPopup {
public:
    using InOutAnimatedPopupController::Init;
    /// The board may be none.
    void Init(BaseBoardController* board, SceneObject& from) override;
    void OnClaim();

    void VisitFields(FieldVisitor& fields) override;

private:
    void SetUpBox();
    void ShowCompleted();
    void ShowCollecting();

    Ref<SceneObject> _closeButton;
    Ref<IRewardBoxAnimation> _rewardBox;
    Ref<SceneObject> _progressContainer;
    Ref<SceneObject> _progressBarContainer;
    Ref<BonusWordsScrollGrid> _wordGrid;
    /// In place of the grid, until a word is found.
    Ref<SceneObject> _explanation;
    Ref<ProgressBarWithSeparators> _progressBar;
    Ref<SceneObject> _completedContainer;
    Ref<SceneObject> _claimButton;
    Ref<LocalizedTextBase> _completedDescription;
    Ref<SceneObject> _boxCompletedPosition;
    Ref<SceneObject> _progressBarCompletedPosition;

    Ref<BaseBoardController> _board;
    Subscription _boxLoaded;
};

/// An explanation over the popup, which fades when the player has read it.
class BonusWordsPopupTutorialController : public Component {
public:
    void Init();
    void SetOnCloseAction(Callback<> action) { _onClose = std::move(action); }

    void VisitFields(FieldVisitor& fields) override;

private:
    void OnConfirm();

    Ref<Button> _confirmButton;
    Ref<CanvasGroup> _canvasGroup;
    Callback<> _onClose;
};

} // namespace Lexmoor
