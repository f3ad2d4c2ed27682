/*
 * Shows how far the player has come towards the next reward for bonus words and, once the target
 * is met, lets them claim it. Init fills the box and the bar in either case, then asks the player
 * model which of the two layouts to show. OnClaim settles the claim with the player model before
 * it starts the reward animation, which is handed Close as its callback. The tutorial overlay
 * works apart from this: it fades out on confirmation and then runs the action it was given.
 */
#include "game/board/popups/BonusWordsPopupController.h"

#include "game/board/level/BaseBoardController.h"
#include "game/model/player/PlayerModel.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/tracking/Categories.h"
#include "game/ui/RewardBoxes.h"
#include "game/ui/bars/ProgressBar.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/animation/Sequence.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

PlayerModel& Player() { return Service<PlayerModel>(); }

} // namespace

void ShowBonusWordsProgress(ProgressBarWithSeparators& bar) {
    // The target is at least 1, so the bar never gets an empty range. The count is capped at the
    // target, which also makes the cast to int fit: 27 words towards a target of 20 show as 20 of
    // 20.
    const int target = std::max(Player().BonusWordsAmountToChange(), 1);
    const auto collected = std::min<std::int64_t>(Player().Resources().Get(ResourceType::BONUS_WORD), target);
    // Clearing comes first, so that filling the same bar again doesn't pile up reward pictures.
    bar.ClearSeparatorsAndRewards();
    bar.SetSeparatorsActive(false);
    bar.SetBarLocalizedTextFormat("bonus_words_amount_collected");
    bar.Init(static_cast<int>(collected), target, 0, target);
    bar.CreateRewardAtSeparator(0, target, Player().BonusWordsRewardVisualId(), false, {});
}

void BonusWordsScrollGrid::OnStart() {
    RecyclingList::OnStart();
    // The number of cells is taken from WordList as it stands now; words put in later aren't
    // counted by this call.
    Reset(static_cast<int>(WordList.size()));
}

void BonusWordsScrollGrid::Fill(SceneObject& cell, int index) {
    cell.GetInChildren<Text>()->SetPlainText(WordList[index]);
}

void BonusWordsPopupController::Init(BaseBoardController* board, SceneObject& from) {
    InOutAnimatedPopupController::Init(&from);
    _board = board;
    SetUpBox();
    ShowBonusWordsProgress(*_progressBar);
    Player().IsBonusWordFullfilled() ? ShowCompleted() : ShowCollecting();
}

void BonusWordsPopupController::SetUpBox() {
    // Subscribed before the box's Init below, so that a load which finishes at once isn't missed.
    // The handler drops its own subscription as its last step and so serves one load only.
    _boxLoaded = _rewardBox->SkeletalAnimationLoaded.Subscribe([this] {
        _rewardBox->SetScale(0.5f);
        Sequence(this).Wait(0.2f).Call([this] { _rewardBox->PlayIdleOnce(); });
        _boxLoaded.Reset();
    });
    _rewardBox->Init(Player().BonusWordsRewardVisualId(), true, true);
}

void BonusWordsPopupController::ShowCompleted() {
    _closeButton->SetActive(false);
    _progressContainer->SetActive(false);
    _completedContainer->SetActive(true);
    _completedDescription->SetTextKey("tid_bonus_words_reward_popup_description");
    // The box is held through its animation interface, hence the cast to reach its transform. Box
    // and bar both move to marker objects laid out for the completed view.
    As<Component>(_rewardBox.Get())->GetTransform().SetPosition(_boxCompletedPosition->GetTransform().Position());
    _progressBarContainer->GetTransform().SetPosition(_progressBarCompletedPosition->GetTransform().Position());
}

void BonusWordsPopupController::ShowCollecting() {
    _closeButton->SetActive(true);
    _completedContainer->SetActive(false);
    // Without a board the grid keeps the list it has, and the explanation shows if that is empty.
    if (_board)
        _wordGrid->WordList = _board->BonusWordsList;
    _explanation->SetActive(_wordGrid->WordList.empty());
}

void BonusWordsPopupController::OnClaim() {
    // Stops a second press, because the button is hidden as soon as a claim goes ahead.
    if (!_claimButton->IsActiveInHierarchy())
        return;
    if (!Player().IsBonusWordFullfilled()) // paid elsewhere
        return Close();
    _claimButton->SetActive(false);
    // The reward and its picture are read before ClaimBonusWords changes the player's state, so
    // the animation gives what was earned for this target.
    RewardsAnimationConfig reward(Player().BonusWordsReward(), Player().BonusWordsRewardVisualId(),
                                  Tracking::CategoryBonusWords, {}, Bind<&BonusWordsPopupController::Close>(this));
    reward.TidTitle = "reward_popup_bonus_words_title";
    reward.TidDescription = "reward_popup_bonus_words_description";
    reward.OpenBoxAutomatically = true;
    reward.DoubleRewardConfig = DoubleRewardConfig{AdsSource::DoubleRewardBonusWords};
    Player().ClaimBonusWords(_board);
    Service<IRewardsAnimationManager>().GiveReward(reward);
}

void BonusWordsPopupController::VisitFields(FieldVisitor& fields) {
    InOutAnimatedPopupController::VisitFields(fields);
    fields.Required("closeButton", _closeButton);
    fields.Required("rewardBox", _rewardBox);
    fields.Required("progressContainer", _progressContainer);
    fields.Required("progressBarContainer", _progressBarContainer);
    fields.Required("wordGrid", _wordGrid);
    fields.Required("explanation", _explanation);
    fields.Required("progressBar", _progressBar);
    fields.Required("completedContainer", _completedContainer);
    fields.Required("claimButton", _claimButton);
    fields.Required("completedDescription", _completedDescription);
    fields.Required("boxCompletedPosition", _boxCompletedPosition);
    fields.Required("progressBarCompletedPosition", _progressBarCompletedPosition);
    fields.Operation<&BonusWordsPopupController::OnClaim>("OnClaim", this);
}

void BonusWordsPopupTutorialController::Init() {
    _confirmButton->clicked.Add(Bind<&BonusWordsPopupTutorialController::OnConfirm>(this));
}

void BonusWordsPopupTutorialController::OnConfirm() {
    // Further presses during the 0.3 seconds of the fade would otherwise start a second sequence
    // and run the close action twice. This drops every listener on the button, not just this one.
    _confirmButton->clicked.RemoveAll();
    Sequence(this).Append(Tween::FadeTo(_canvasGroup, 0, 0.3f)).Call([this] {
        Object().SetActive(false);
        _onClose();
    });
}

void BonusWordsPopupTutorialController::VisitFields(FieldVisitor& fields) {
    fields.Required("confirmButton", _confirmButton);
    fields.Required("canvasGroup", _canvasGroup);
}

} // namespace Lexmoor
