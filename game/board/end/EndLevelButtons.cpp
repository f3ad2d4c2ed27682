// The end popups after their sequence: what they offer, and the ways out.

#include "game/board/end/EndLevelPopupBase.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/level/BoardStrategies.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/contracts/adverts/IIdfaManager.h"
#include "game/contracts/engagement/Engagement.h"
#include "game/contracts/features/Features.h"
#include "game/contracts/store/Offers.h"
#include "game/hud/TopBarView.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/modes/EventModeHandlers.h"
#include "game/modes/GameFlowHelper.h"
#include "game/modes/popups/UserAgreementPopupInserter.h"
#include "game/rewards/granting/LevelRewardProvider.h"
#include "game/rewards/screen/AchievementsEntries.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/buttons/ButtonBadges.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/popups/UserAgreementWords.h"

#include "framework/core/utils/Format.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "engine/animation/Tween.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

using Stack = UI::UIScreenManagerExtension;

constexpr float kSlideDuration = 0.5f;

// False for a button that the template lacks as well as for one that is switched off, itself or
// through a parent.
bool IsShown(const SceneObject* button) { return button && button->IsActiveInHierarchy(); }

/// After all else that the level's end brings.
struct NewsInserter : PopupInserter {
    static constexpr int kPriority = -1;

    void DisplayImpl() override {
        Service<IAnnouncementPopupFeature>().TryShowAnnouncementPopup(Bind<&PopupInserter::OnPopupCreated>(this), true);
    }
};

} // namespace

bool EndLevelPopupBase::IsStableForTutorial() const { return IsShown(_nextButton); }

// Asks the mode's handler anew at each call. The answer sets the label of the next button here,
// and in GoToNextLevel and GoToMap whether the level is quit.
bool EndLevelPopupBase::CanGoToNextLevel() const {
    return _board->Handlers().EndLevelPopupHandler->CanPlayNextLevel(*_board, _board->Level(),
                                                                     !_board->IsRepeatingLevel);
}

// Runs its body once, however often it is called. Setting _alreadyComplete also lets banners
// through and lets OnUpdate start on the queued popups.
void EndLevelPopupBase::OnAnimationsComplete() {
    if (std::exchange(_alreadyComplete, true))
        return;
    LevelRewardProvider& rewards = *_board->Handlers().LevelRewardProvider;
    // Comes before the save below, so that a reward still pending can be part of what is saved.
    if (rewards.LevelHasRewardPending(_board->Level().Level))
        rewards.OnRewarded(_board->Level().Level);
    Service<IGameSaver>().SaveLocalGameInBackground();
    Service<TutorialLimiterManager>().OnLimitedTutorialUnblockCondition(TutorialLimiterType::EndLevel);
    _skipAnimButton->SetEnabled(false);
    TopBarActive(true);
    Service<IInGameNotificationManager>().CheckShowMessage();
    if (_isLeaving) // the chapter's end leads to the map by itself
        return;

    _nextButton->SetActive(true);
    const bool hasNextLevel = CanGoToNextLevel();
    if (!hasNextLevel)
        _nextButton->GetInChildren<Locale::LocalizedTextBase>()->SetTextKey("level_complete.map");
    // The next button needs a next level; the ways home and the news need the saga map to be
    // enabled too.
    const bool canGoOn = hasNextLevel && !GameFlowHelper::IsSagaMapDisabled(_board->Player(), true);
    ShowWaysHome(canGoOn);
    if (_dictionaryButton)
        _dictionaryButton->SwapToParent(&FakeTopBar());
    QueuePopups();
    TryShowSpinningWheelButton();
    TryShowAchievementsCell();
    // The bonus words are tried in either case; news is queued if they did not open and the player
    // can go on.
    if (!TryShowBonusWordsPopup() && canGoOn)
        QueueNews();
}

// The bottom bar takes the home button's place if the template has one and the configuration asks
// for it. In that case the home button is not touched, and without a way on no bar is made either.
// Otherwise the home button, if there is one, is switched on or off by canGoOn.
void EndLevelPopupBase::ShowWaysHome(bool canGoOn) {
    if (_bottomBar && _board->Globals().GetGlobal<bool>("end_level_bottom_bar")) {
        if (!canGoOn)
            return;
        const SceneObject& pages = _bottomBar->Instantiate(_safeArea);
        for (auto* badge : pages.GetAllInChildren<AlertVisualController>())
            badge->UpdateAlertIcon();
        for (auto* lock : pages.GetAllInChildren<ButtonLockVisualController>())
            lock->UpdateLockState();
    } else if (_homeButton) {
        _homeButton->SetActive(canGoOn);
    }
}

// The offer goes to the board scene as an external popup, while the agreement and the automatic
// popups wait in _popupPool for OnUpdate. The agreement is given OnNextLevel, so it can lead out
// of the popup just as the next button does.
void EndLevelPopupBase::QueuePopups() {
    _board->BoardScene().TryAddExternalPopup([](ScreenCallback onCreated) {
        return Service<IOfferPopupSpotManager>().OnEndLevelAnimationComplete(std::move(onCreated));
    });
    Service<IIdfaManager>().TryShowIDFAPermissionPopup(IdfaPopupPlacement::END_LEVEL_POPUP);
    _popupPool.Add(std::make_shared<UserAgreementPopupInserter>(Bind<&EndLevelPopupBase::OnNextLevel>(this),
                                                                _board->Level().Level, false),
                   0);
    for (const AutoPopup kind : {AutoPopup::EventsScreen, AutoPopup::Linking, AutoPopup::InboxReward})
        _popupPool.Add(CreatePopupInserter(kind), 0);
}

void EndLevelPopupBase::QueueNews() { _popupPool.Add(std::make_shared<NewsInserter>(), NewsInserter::kPriority); }

void EndLevelPopupBase::OnUpdate() {
    // The pool rests while another screen lies on top, so what is queued does not open over it,
    // and stops for good once a way out is taken.
    if (_alreadyComplete && !_isLeaving && IsOnTop())
        _popupPool.Update();
}

void EndLevelPopupBase::TryShowSpinningWheelButton() {
    if (!_spinningWheelButtonController || !_spinningWheelButtonController->ShowButtonAtEndLevel())
        return;
    _rightIconsContainer->SetAlpha(1);
    // The place in the layout is where the slide ends: with x at 2, the icons start at 5 and move
    // back to 2.
    const float x = _rightIconsContainer->GetTransform().Position().x;
    Sequence(this)
        .Append(Tween::MoveXTo(_rightIconsContainer, x, kSlideDuration).From(x + 3))
        .Call([this] { _spinningWheelButtonController->OnAnimationFinished(); })
        .SetId("RightButtonsIn");
}

void EndLevelPopupBase::TryShowAchievementsCell() {
    if (!_achievementsCell)
        return;
    _achievementsCell->Init();
    // Init may leave the cell inactive, so this is asked after it.
    if (!_achievementsCell->Object().IsActive())
        return;
    // Also set for the spinning wheel, since either of the two may be shown without the other.
    _rightIconsContainer->SetAlpha(1);
    const float y = _achievementsCell->GetTransform().Position().y;
    Tween::MoveYTo(_achievementsCell, y, kSlideDuration).From(y - 5).SetId("ShowAchievementsCell");
}

bool EndLevelPopupBase::TryShowBonusWordsPopup() {
    Button& button = TopBar().BonusWordsButton();
    const bool isDue = IsOnTop() && button.Object().IsActive() && _board->Player().IsBonusWordFullfilled() &&
                       _board->Globals().GetGlobal<bool>("bonus_words_popup_show_end_level");
    // Opens the popup by way of the button's own event, so it takes the same path as a tap. The
    // result tells the caller to leave out the news.
    if (isDue)
        button.clicked.Raise();
    return isDue;
}

// Matters when the board was switched off while another screen lay above. With the board still
// active there is nothing to restore, and no further news is queued.
void EndLevelPopupBase::OnShownAgain() {
    SceneObject& board = _board->BoardScene().Object();
    if (board.IsActive())
        return;
    board.SetActive(true);
    if (!GameFlowHelper::IsSagaMapDisabled(_board->Player(), true))
        QueueNews();
}

// Leaving.

void EndLevelPopupBase::Close() {
    if (IsShown(_nextButton))
        OnNextLevel();
}

// Without a visible home button this falls back to Close, which does nothing until the next button
// is shown.
void EndLevelPopupBase::CloseScreen() { IsShown(_homeButton) ? GoHome() : Close(); }

void EndLevelPopupBase::OnNextLevel() {
    // The flag is taken before anything else, so a second tap, GoHome and BottomBarGoTo find the
    // popup already leaving. GoToNextLevel does not test it, as it may come later, as the bonus
    // game's callback.
    if (std::exchange(_isLeaving, true))
        return;
    Get<UI::UIScreen>()->SetLeaving(true); // a bonus game may come first
    Audio::Play("btn_main");
    if (auto* bonusGames = FindService<IBonusGameFeaturePlacementFlowManager>())
        bonusGames->TryTriggerEndLevelBonusGame(_board->Level().Level, Bind<&EndLevelPopupBase::GoToNextLevel>(this));
    else
        GoToNextLevel();
}

void EndLevelPopupBase::GoToNextLevel() {
    if (_board->BoardScene().UiScreen().IsLeaving()) // a tapped banner closes the bonus game and all below it
        return;
    // The agreement may still be on the stack, having called OnNextLevel itself, and is closed
    // before the popup below it.
    if (const auto* terms = Stack::GetStackedComponent<BaseUserAgreementViewControllerWords>(&UI::Screens()))
        PopPopup(*terms);
    BoardSceneController& scene = _board->BoardScene();
    if (!CanGoToNextLevel()) {
        Audio::Play("btn_close");
        Leave();
        scene.QuitLevel(false, true);
        Service<IOfferPopupSpotManager>().OnAfterLevelNoPopup();
        return;
    }
    TopBar().Object().SetActive(true);
    Service<IOfferManager>().TryTriggerOffer();
    scene.TryAddExternalPopup(
        [](ScreenCallback onCreated) { return Service<IOfferPopupSpotManager>().OnAfterLevel(std::move(onCreated)); });
    // Set before Leave, because popping the popup brings on OnHidden, which reads the flag to
    // start the next level.
    _goNextLevel = true;
    Leave();
}

void EndLevelPopupBase::GoHome() {
    if (!_isLeaving)
        GoToMap("sagamap");
}

// If the event's map cannot be left, this returns before GoToMap has set _isLeaving, so the popup
// stays usable. Without a menu on the stack, just the map is opened. The index also goes into the
// tracked name: 2 gives "sagamap2".
void EndLevelPopupBase::BottomBarGoTo(int itemIndex) {
    if (_isLeaving)
        return;
    if (auto* menu = Stack::GetLowestStackedComponent<IMenuPages>(UI::Screens())) {
        if (!menu->LeaveEventMap())
            return;
        menu->GoTo(itemIndex, true, false);
    }
    GoToMap(Format("sagamap{0}", itemIndex));
}

// Does not test _isLeaving itself; both callers do so first.
void EndLevelPopupBase::GoToMap(const std::string& controller) {
    _isLeaving = true;
    Audio::Play("btn_close");
    Leave();
    Service<IOfferPopupSpotManager>().OnAfterLevelNoPopup();
    BoardSceneController& scene = _board->BoardScene();
    if (CanGoToNextLevel())
        scene.GoToNodeMap();
    else // the map has heard which world it opens
        scene.QuitLevel(false, true);
    Service<TrackingManager>().OpenController(controller, TrackingOpenSource::SagaMap_ButtonEndLevel);
}

void EndLevelPopupBase::Leave() {
    // Set before the popup is popped, so that OnRemoved finds the departure dealt with and does
    // not report the level a second time.
    _hasLeft = true;
    // A feature's icon may lead away before the sequence is over.
    Settle();
    Service<IGameAppRaterHelper>().OnLevelCompleted(!_board->IsRepeatingLevel);
    TopBarActive(true);
    // Undoes the move into the fake top bar made when the sequence ended, while the popup is still
    // there.
    if (_dictionaryButton)
        _dictionaryButton->RestoreParent();
    PopPopup(*this);
}

/// A tapped banner, or news that lead elsewhere, close the popup unasked. The level counts all the same.
void EndLevelPopupBase::OnRemoved() {
    auto* offers = FindService<IOfferPopupSpotManager>(); // none while the game ends
    // The exchange stands first, so the departure is marked even if the board or the offers are
    // missing. After Leave it is already true, and nothing more is reported.
    if (std::exchange(_hasLeft, true) || !_board || !offers)
        return;
    Service<IGameAppRaterHelper>().OnLevelCompleted(!_board->IsRepeatingLevel);
    offers->OnAfterLevelNoPopup();
}

void EndLevelPopupBase::OnHidden() {
    // An advert's own screen may hide the popup that waits for it.
    if (_isLeaving)
        StopWaitingForAdvert();
    // Clears the flag as it reads it, so that being hidden again does not start another level. The
    // ways to the map never set it.
    if (std::exchange(_goNextLevel, false))
        _board->BoardScene().PlayNextLevel();
}

} // namespace Lexmoor
