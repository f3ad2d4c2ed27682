#pragma once

// What the two popups of a won level share. They pay the level's points, let features and the bars have their turns,
// and then offer the ways on. If the game is left or saved meanwhile, all the level has earned is paid at once.
//
// The set-up and the turns are in EndLevelSequence.cpp, what follows them in EndLevelButtons.cpp.

#include "game/board/end/EndLevelNeighbours.h"
#include "game/board/screen/BoardNeighbours.h"
#include "game/contracts/Forward.h"
#include "game/contracts/engagement/GameNotificationMessageController.h"
#include "game/contracts/tutorials/TutorialLimiterManager.h"
#include "game/modes/popups/PopupPool.h"
#include "game/ui/BackButtonManager.h"

#include "engine/animation/Sequence.h"
#include "engine/scene/Component.h"
#include "engine/scene/RoutineGroup.h"

#include <map>
#include <optional>

namespace Lexmoor {

class AchievementsClaimCellController;
class EndLevelProgressBarWidget;
class ParentSwaper;

class EndLevelPopupBase : public Component,
                          public IWonLevelPopup,
                          public IStableForTutorialVerifierComponent,
                          public ICloseScreen,
                          public IBannerGate,
                          public IEndLevelPopupController {
public:
    static constexpr float ScoreGrowDuration = 0.4f;
    /// The most steps in which the points are paid.
    static constexpr int MaxScoreTextAnimDuration = 7;
    static constexpr float ElementAppearAnimDuration = 0.2f;

    /// The element is inactive, and has a canvas group.
    static Sequence AppendAppearAnimation(Sequence sequence, SceneObject& element);

    /// Before the level is recorded as completed.
    void Init(BaseBoardController& board) override;
    bool AlreadyComplete() const { return _alreadyComplete; }
    bool AllowsBanners() const override { return _alreadyComplete; }
    virtual void SkipCurrentAnimation();

    // The ways out of the popup. Only the first one taken counts.
    /// By way of a bonus game, if one is due.
    void OnNextLevel();
    void GoHome();
    void BottomBarGoTo(int itemIndex);
    void Close();
    void CloseScreen() override;

    bool IsStableForTutorial() const override;
    TopBarView& TopBar() const override;
    IEventsButtonController* EventsButtonController() const override { return _eventButtonController; }
    SceneObject& Foreground() const override { return *_foreground; }
    SceneObject& FakeTopBar() const override;

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnUpdate() override;

protected:
    struct Chapter {
        int First = 0;
        int Last = 0;
        /// The finished one, as the chapter counts.
        int Level = 0;
    };

    virtual void SetUpBars() = 0;
    /// The turns that follow those of the features.
    virtual Routine PlayBars() = 0;
    /// Grants what the bars are going to reach.
    virtual void SettleRewards() = 0;
    // Each comes once, in this order; the last two only for a level with points.
    virtual void OnScoreCounted(std::int64_t /*total*/) {}
    virtual void OnScoreShown() {}
    virtual void OnScorePaid() {}

    BaseBoardController& Board() const;
    Chapter CurrentChapter() const;
    Routine ChapterRewardAnimation();
    /// At once for a player who has tapped.
    Sequence Appear(SceneObject& element, const std::string& id);
    void TopBarActive(bool enabled);
    void OnAnimationsComplete();

    Ref<EndLevelProgressBarWidget> _chapterProgressBar;

private:
    struct Score {
        std::int64_t Total = 0;
        std::int64_t Given = 0;
    };

    void SetInitialState();
    void AddWidgets(const std::map<EndLevelPlace, SceneObject*>& places);
    void AddInfoIcons();
    void OnShown();
    void OnVideoAdsStateUpdate(AdTypeState oldState, AdTypeState newState);
    Routine OnInterstitialVideoAdTimeOut();
    void StopWaitingForAdvert();
    void Start();
    bool IsOnTop() const;
    Routine EndLevelAnimation();
    Sequence DoAppearAnimation();
    Routine ScoreAnimation();
    void CountScore();
    /// Until so much of it has been given.
    void PayScore(std::int64_t upTo);
    Routine PlayEventAnimation();
    Routine PlayPiggyContribution();
    void Settle();

    bool CanGoToNextLevel() const;
    void ShowWaysHome(bool canGoOn);
    void QueuePopups();
    void QueueNews();
    void TryShowSpinningWheelButton();
    void TryShowAchievementsCell();
    bool TryShowBonusWordsPopup();
    void OnShownAgain();
    void GoToNextLevel();
    void GoToMap(const std::string& controller);
    void Leave();
    void OnHidden();
    void OnRemoved();

    Ref<SceneObject> _nextButton;
    Ref<SceneObject> _homeButton;
    /// Made where the configuration wants it in place of the home button.
    std::shared_ptr<Template> _bottomBar;
    Ref<SceneObject> _safeArea;
    Ref<CanvasGroup> _fakeTopBar;
    Ref<SceneObject> _foreground;
    Ref<Locale::LocalizedTextBase> _levelTitle;
    Ref<CanvasGroup> _titleBannerCanvasGroup;
    Ref<Image> _scoreGlow;
    Ref<Image> _scoreLight;
    Ref<Image> _scoreBkg;
    Ref<SceneObject> _scoreVisuals;
    std::shared_ptr<Template> _scoreFx;
    Ref<SceneObject> _scoreWidget;
    Ref<CanvasGroup> _leftIconsContainer;
    Ref<CanvasGroup> _rightIconsContainer;
    Ref<Image> _skipAnimButton;
    Ref<SceneObject> _spinner;
    Ref<SceneObject> _eventsPlace;
    Ref<SceneObject> _piggyBankPlace;
    // Of features; each may be none.
    Ref<IEventsButtonController> _eventButtonController;
    Ref<IPiggyBankContribution> _piggyContributionController;
    Ref<IEndLevelSpinningWheelButton> _spinningWheelButtonController;
    Ref<AchievementsClaimCellController> _achievementsCell;

    Ref<BaseBoardController> _board;
    Ref<ParentSwaper> _dictionaryButton;
    std::vector<Ref<IEndLevelIconAnimation>> _extraButtonsAnimations;
    std::optional<Score> _score;
    bool _firstAppeared = true;
    bool _hasStarted = false;
    bool _isHurrying = false;
    bool _alreadyComplete = false;
    bool _isLeaving = false;
    bool _hasLeft = false;
    bool _goNextLevel = false;
    Subscription _advertState;
    RoutineHandle _advertTimeOut;
    PopupPool _popupPool;
    RoutineGroup _routines; // they go on while another screen hides this one
};

/// For what is over when a callback comes: `Signal done; Play(done.Raiser()); co_await done;`
class Signal {
public:
    Callback<> Raiser() const {
        return [isOver = _isOver] { *isOver = true; };
    }
    bool IsOver() const { return *_isOver; }

private:
    std::shared_ptr<bool> _isOver = std::make_shared<bool>(false);
};

} // namespace Lexmoor
