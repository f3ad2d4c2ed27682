#pragma once

// Plays a run of trivia: the wheel writes each answer under its question, against the clock.

#include "game/board/level/NormalBoardController.h"
#include "game/board/screen/BoardAnimations.h"
#include "game/board/words/LevelCompleteValidator.h"
#include "game/minigames/trivia/TriviaModeHandlers.h"

namespace Lexmoor {

class TriviaQuestionsPanelController;

class TriviaBoardController : public NormalBoardController, public ITriviaQuestions {
public:
    TriviaBoardController(HintManager& hintManager, BoardSceneController& boardSceneController);

    static TriviaBoardController& Of(BaseBoardController& board);

    TriviaLevelProvider& Run() const;
    TriviaQuestionsPanelController& Panel() const;
    /// The question itself, or the gap of it that is open.
    const LevelModel& LevelInPlay() const override;
    bool IsFillTheGaps() const override;
    bool IsLastGaps() const override { return _gap == _gaps.size(); }

    void Init(BoardConfigData config, std::shared_ptr<LevelModel> level,
              std::shared_ptr<EventModeHandlers> handlers) override;
    void OnLevelLoaded() override;
    void LevelWin() override;
    void ShowEndLevelPopup(BoardResult result) override;
    /// The time is up. Letters that fly still count.
    void ShowReplayTimePopup(Callback<> noPressed, Callback<> yesPressed) override;
    void RevealCorrectAnswer() override;

    void FillGameTrackingInformation(AttrDic& gameData) const override;
    AdsSource GetAdsSource() const override { return AdsSource::PushLevelEndTrivia; }

protected:
    bool IsSolved() const override { return IsLastGaps() && NormalBoardController::IsSolved(); }
    void OnNextQuestion() override;
    void OnVideoAdsStateUpdated(AdTypeState oldState, AdTypeState newState) override;

private:
    const TriviaLevelModel& Question() const;
    bool IsLastQuestion() const;
    /// For a picture that turns out not to be had when its question is open already.
    Routine FollowQuestion();
    Routine RunOutOfTime();
    Routine EndWithoutInterstitial();
    void DoEndLevel(bool videoPlayed);
    void ShowRetryPopup();

    Ref<TriviaQuestionsPanelController> _panel;
    /// The further gaps of the question.
    std::vector<TriviaLevelPtr> _gaps;
    /// How many further gaps were reached.
    size_t _gap = 0;
    BoardResult _questionResult = BoardResult::None;
    RoutineHandle _following;
    bool _hasRunOutOfTime = false;
    // In the whole run.
    int _paidRetries = 0;
    bool _hasWatchedRetryVideo = false;
    bool _awaitsInterstitial = false;
};

/// After a time-out the answer is shown, and the tiles stay until the player has decided.
class TriviaBoardAnimationManager : public BaseBoardAnimationManager {
public:
    using BaseBoardAnimationManager::BaseBoardAnimationManager;

    bool AnimateTiles = true;
    /// The next gap's tiles come in.
    void ShowNextGap();

protected:
    Routine LevelFailedSequence() override;
    Routine LevelFailedAnimations() override;
    void PlayTileDisappearAnimation(const std::vector<Ref<Tile>>& tiles) const override;

private:
    std::unique_ptr<EnterLevelTileAnimationManager> _gapEntry;
};

} // namespace Lexmoor
