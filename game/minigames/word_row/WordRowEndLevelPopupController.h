#pragma once

// WordRow's one popup: after a word that was guessed, after one that was not, and instead of the board while there is
// no word to guess.

#include "game/contracts/board/BoardResult.h"
#include "game/minigames/word_row/WordRowFeature.h"
#include "game/minigames/word_row/WordRowGuess.h"
#include "game/ui/BackButtonManager.h"
#include "game/ui/popups/PayOrVideoPopupController.h"

namespace Engine {
class GridLayout;
}

namespace Lexmoor {

class CostWidget;
class CounterComponent;
class ProgressBarWithSeparators;
class WordRowBoardController;

class WordRowEndLevelPopupController : public Component {
public:
    static constexpr const char* kTemplate = "WordRowEndLevelPopup";

    static void SpawnAsStartScreen();

    /// What a guessed word brings is the player's from here on.
    void Init(WordRowBoardController& board, BoardResult result);

    void OnClose();
    void OnNextLevel();
    void OnRetry();
    void OnShare();
    std::string GetShareText() const;

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override { _backKey.Take(*this); }
    void OnStart() override;

private:
    void InitAsStartScreen();
    void FillData();
    std::string TitleTid() const;
    void FillGrid();
    void InitProgressBar();
    void SetRewardFeedbackText(int progress);

    Routine PlayIntro();
    Routine ShowReward(RewardsAnimationConfig reward);
    Routine PlayGrid();
    Routine PlayProgressBar();
    bool ShowTimeLeft();
    void ShowButtons();

    bool IsLevelOpen() const;
    bool GoesOn() const;
    bool HasMoreLevelsToPlay() const;
    void TryFinishLevel();
    void OnRetryDecision(PayOrVideoPopupController::Decision decision);
    void OnPaidLevel();
    void OfferShop();
    void DoClose(bool openNewWordRow);

    Ref<SceneObject> _panel;
    Ref<LocalizedTextBase> _title;
    Ref<LocalizedTextBase> _subtitle;
    Ref<GridLayout> _grid;
    std::shared_ptr<Template> _letterTemplate;
    Ref<SceneObject> _waitingPicture;
    Ref<SceneObject> _timerContainer;
    Ref<CounterComponent> _timer;
    Ref<ProgressBarWithSeparators> _progressBar;
    Ref<CostWidget> _playWithCost;
    Ref<SceneObject> _retryButton, _shareButton, _nextButton, _closeButton;
    Ref<SceneObject> _sharingIndicator;
    /// More rows are for sale.
    Ref<PayOrVideoPopupController> _retryOffer;

    WordRowFeature* _feature = nullptr;
    /// None on the start screen.
    Ref<WordRowBoardController> _board;
    BoardResult _result = BoardResult::None;
    // As they were when the popup opened.
    int _eventId = 0;
    int _levelNumber = 0;
    int _totalRows = 0;
    int _milestonesProgress = 0;
    /// Of the event in which the word was played: another one may begin meanwhile.
    std::vector<std::shared_ptr<const LevelRewardModel>> _milestones;
    std::vector<WordRowStates> _guesses;
    WordRowWin _win;
    bool _isMilestoneOpen = false;

    /// Whether the level no longer counts among those that are left.
    bool _levelMarkedFinished = false;
    bool _isClosing = false;
    std::vector<Subscription> _sharing;
    BackButtonLock _backKey;
};

} // namespace Lexmoor
