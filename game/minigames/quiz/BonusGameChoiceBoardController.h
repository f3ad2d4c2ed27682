#pragma once

// Plays a run of the grammar quiz: question after question, against one countdown. The word search derives from it.

#include "game/board/level/NormalBoardController.h"
#include "game/board/screen/BoardAnimations.h"
#include "game/minigames/quiz/BonusGameChoiceModeHandlers.h"
#include "game/rewards/granting/RewardsAnimationConfig.h"

namespace Lexmoor {

class BonusGamePanelController;

class BonusGameChoiceBoardController : public NormalBoardController {
public:
    BonusGameChoiceBoardController(HintManager& hintManager, BoardSceneController& boardSceneController);

    /// There is no letter to reveal.
    bool SupportsPowerUp(ResourceType) const override { return false; }

    static BonusGameChoiceBoardController& Of(BaseBoardController& board);

    /// One for each question: whether it was answered right.
    std::vector<bool> Answers;
    const BonusGameChoiceLevelProvider& Run() const;
    void OnAnswer(bool isValid);
    /// What the run has given. None when nothing is paid for it, and while it is played.
    const std::optional<RewardsAnimationConfig>& Reward() const { return _reward; }
    /// The time was up before the last question of a daily quiz: the day doesn't count.
    bool HasMissedTheDay() const;

    void Init(BoardConfigData config, std::shared_ptr<LevelModel> level,
              std::shared_ptr<EventModeHandlers> handlers) override;
    void OnLevelLoaded() override;
    void ShowEndLevelPopup(BoardResult result) override;
    /// No second chance: the run ends.
    void ShowReplayTimePopup(Callback<> noPressed, Callback<> yesPressed) override;

protected:
    /// Has a `BonusGamePanelController`.
    virtual const char* PanelTemplate() const { return "BonusGameChoice/GrammarPanel"; }
    /// A question needs neither tiles nor letters; what has them uses `CommonInit`.
    virtual void SetUpLevel() { InitGameMode(); }
    void TryStartCompleteLevel() override {} // only answers end a question
    BonusGamePanelController& Panel() const;
    /// The run is decided: pays and notes it, once.
    void FinishRun();
    bool IsFinished() const { return _isFinished; }
    /// By its place in the run.
    virtual int LastQuestion() const;

private:
    bool IsLastQuestion() const;
    Routine EndQuestion(bool isValid);

    Ref<BonusGamePanelController> _panel;
    Ref<TimeLeftController> _runTimer;
    bool _hasRunOutOfTime = false;
    bool _isFinished = false;
    std::optional<RewardsAnimationConfig> _reward;
};

/// The tiles are there at once, and stay to the end.
class BonusGameChoiceBoardAnimationManager : public BaseBoardAnimationManager {
public:
    using BaseBoardAnimationManager::BaseBoardAnimationManager;

    void OnInitialized() override {}
    void OnStartGame() override;

protected:
    Routine LevelCompleteSequence() override { return End(BoardResult::Success); }
    Routine LevelFailedSequence() override { return End(BoardResult::Failure); }

private:
    Routine End(BoardResult result);
};

} // namespace Lexmoor
