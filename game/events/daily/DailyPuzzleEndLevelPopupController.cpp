#include "game/events/daily/DailyPuzzleEndLevelPopupController.h"

#include "game/board/end/EndLevelWidgets.h"
#include "game/board/level/BaseBoardController.h"
#include "game/contracts/engagement/Engagement.h"
#include "game/contracts/store/Offers.h"
#include "game/events/daily/MonthlyProgress.h"
#include "game/hud/TopBarView.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/config/GameModel.h"
#include "game/rewards/box/RewardsAnimationHelper.h"
#include "game/rewards/box/RewardsSkeletalAnimationController.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/parts/SmallComponents.h"

#include "framework/dependency/Service.h"
#include "framework/ui/screens/UIScreen.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

constexpr float kFadeSeconds = 0.3f;

void FadeIn(const Component& part, float delay) {
    RewardsAnimationHelper::ShowElement(part.Object(), delay, kFadeSeconds);
}
void FadeOut(const Component& part) { RewardsAnimationHelper::HideElement(part.Object(), kFadeSeconds); }

} // namespace

void DailyPuzzleEndLevelPopupController::OnCreate() {
    _backKey.Take(*this);
    // The screen may be shown more than once, so the flag lives inside the callback: exchange
    // returns true the first time and false from then on, and the fanfare does not repeat.
    Get<UI::UIScreen>()->Shown.Add(Bind(this, [this, isFirst = true](UI::UIScreen&) mutable {
        if (!std::exchange(isFirst, false))
            return;
        Audio::Play("stg_victory");
        _stars->StartAnimation();
    }));
}

void DailyPuzzleEndLevelPopupController::Init(BaseBoardController& board, int stars,
                                              std::optional<RewardsAnimationConfig> box) {
    // Has to be set before SetTopBarActive, which reaches the top bar through it.
    _board = &board;
    _levelReward = std::move(box);
    Service<IInterstitialAdsManager>().OnLevelEnded(AdsSource::PushLevelEnd);
    // Checked and moved while the top bar is still on, since the bar is switched off right after.
    // If the button is inactive or there is no dictionary, the reference stays empty and
    // OnNextLevel has nothing to restore.
    if (const SceneObject& dictionary = board.TopBar().DictionaryButton().Object();
        dictionary.IsActive() && Service<GameModel>().IsDictionaryAvailable())
        _dictionaryButton = dictionary.Get<ParentSwaper>();
    if (_dictionaryButton)
        _dictionaryButton->SwapToParent(&_fakeTopBar->Object());
    board.TopBar().Object().SetActive(false);
    SetTopBarActive(false);

    // Must happen before MonthlyProgress::SetUp gets its callback: ClaimMonthlyRewards takes a
    // hidden bar container to mean that the reward is the last month's.
    for (Component* part : std::initializer_list<Component*>{_nextButton, _claimButton, _monthlyBarContainer})
        part->Object().SetActive(false);
    _stars->Init(stars);
    MonthlyProgress::SetUp(*_monthlyBar, Bind<&DailyPuzzleEndLevelPopupController::ClaimMonthlyRewards>(this));
    if (_levelReward)
        ShowLevelReward();
    else
        ShowMonthlyRewardProgress(1);
}

void DailyPuzzleEndLevelPopupController::SetTopBarActive(bool isActive) {
    _fakeTopBar->SetBlocksRaycasts(isActive);
    _board->TopBar().SetInteractable(isActive);
}

// The box of a first win.

void DailyPuzzleEndLevelPopupController::ShowLevelReward() {
    _levelReward->TidTitle = "reward_popup_daily_title";
    _levelReward->OpenBoxAutomatically = true;
    // Closing the opened box is what starts the month's stage; without this the popup would stop
    // here, with no next button.
    _levelReward->OnClose = Bind(this, [this] { ShowMonthlyRewardProgress(0); });

    constexpr float kDelay = 1.5f;
    FadeIn(*_box, kDelay);
    // Added before the box's Init below, so that the loaded signal cannot be missed.
    _box->SkeletalAnimationLoaded.Add(Bind(_box.Get(), [box = _box.Get()] { box->PlayIdleOnce(); }));
    // Waits as long as the box's fade, 1.5 seconds, so both start together; the claim button
    // follows half a second later.
    Sequence(this).Wait(kDelay).Call([this] { _box->Init(_levelReward->RewardsVisualsId, false, true); });
    FadeIn(*_claimButton, 2);
}

// The button is locked first, as it takes 0.3 seconds to fade and a second press would show the
// reward again. Needs _levelReward, which holds because the button appears only together with a
// box.
void DailyPuzzleEndLevelPopupController::ClaimSmallReward() {
    _claimButton->SetInteractable(false);
    FadeOut(*_claimButton);
    FadeOut(*_box);
    Service<IRewardsAnimationManager>().ShowReward(*_levelReward);
}

// The month's rewards.

void DailyPuzzleEndLevelPopupController::ShowMonthlyRewardProgress(float extraDelay) {
    // After a box the bar comes in 0.5 seconds; without one, Init passes 1 and it takes 1.5, which
    // leaves time for the stars.
    const float delay = extraDelay + 0.5f;
    FadeIn(*_monthlyBarContainer, delay);
    Sequence(this)
        .Wait(delay)
        .Call([this] {
            _monthlyBar->UpdateRewardsState();
            // With a reward to claim, the next button stays hidden, and the way on is the OnClose
            // that ClaimMonthlyRewards sets.
            if (_monthlyBar->HasRewardToClaim())
                return; // its box opens now, and leads on
            FadeIn(*_nextButton, 0.5f);
            SetTopBarActive(true);
        })
        .SetId("[DailyPuzzleEndLevelPopupController] ShowMonthlyRewardProgress");
}

void DailyPuzzleEndLevelPopupController::ClaimMonthlyRewards() {
    auto config = MonthlyProgress::Claim();
    if (!config)
        return;
    config->TidTitle = "reward_popup_daily_title";
    config->TidDescription = "reward_popup_daily_description";
    if (_monthlyBarContainer->Object().IsActive()) // else it is the last month's, and opens before all others
        config->OnClose = Bind<&DailyPuzzleEndLevelPopupController::OnNextLevel>(this);
    Service<IRewardsAnimationManager>().ShowReward(*config);
}

// The way on.

void DailyPuzzleEndLevelPopupController::OnNextLevel() {
    // Both the next button and a closing monthly reward lead here, so a second call must not
    // restore the bars or change the map again.
    if (std::exchange(_isLeaving, true))
        return;
    Audio::Play("btn_close");
    if (_dictionaryButton)
        _dictionaryButton->RestoreParent();
    TopBarView& topBar = _board->TopBar();
    topBar.RestoreAllContainersParent();
    topBar.Object().SetActive(true);
    Service<IGameAppRaterHelper>().OnLevelCompleted(false);
    Service<IOfferManager>().TryTriggerOffer();
    // Stays last, because it replaces the screens, this popup's included.
    SagaMapPage::ReplaceAllByNextLevel();
}

void DailyPuzzleEndLevelPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("nextButton", _nextButton);
    fields.Required("claimButton", _claimButton);
    fields.Required("fakeTopBar", _fakeTopBar);
    fields.Required("box", _box);
    fields.Required("stars", _stars);
    fields.Required("monthlyBar", _monthlyBar);
    fields.Required("monthlyBarContainer", _monthlyBarContainer);
    // Nothing in the code calls ClaimSmallReward directly; it is reached by this name, so the name
    // and the template's have to change together.
    fields.Operation<&DailyPuzzleEndLevelPopupController::ClaimSmallReward>("ClaimSmallReward", this);
    fields.Operation<&DailyPuzzleEndLevelPopupController::OnNextLevel>("OnNextLevel", this);
}

} // namespace Lexmoor
