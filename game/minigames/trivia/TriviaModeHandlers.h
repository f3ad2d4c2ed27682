#pragma once

// Trivia as a level mode: a run's questions are its levels, counted from 0.

#include "game/map/campaign/StandardStrategies.h"
#include "game/minigames/common/MinigameStrategies.h"
#include "game/minigames/trivia/TriviaQuestions.h"
#include "game/ui/loading/BundleDownloader.h"

namespace Lexmoor {

class TriviaLevelProvider : public RunLevelProvider<TriviaLevelModel> {
public:
    /// Draws the run.
    TriviaLevelProvider();

    /// With the next one of its kind.
    void ReplaceCurrentQuestion();

private:
    void ReplaceQuestion(size_t index, TriviaType type);
    /// A question whose picture can't be had becomes another one.
    void CheckPicture(size_t index);

    std::vector<std::unique_ptr<BundleDownloader<Sprite>>> _pictures;
};

/// The run counts with its last question.
class TriviaEndLevelSaveHandler : public IEndLevelSaveHandler {
public:
    explicit TriviaEndLevelSaveHandler(std::shared_ptr<TriviaLevelProvider> run) : _run(std::move(run)) {}
    void OnLevelCompleted(const LevelModel&) override;

private:
    std::shared_ptr<TriviaLevelProvider> _run;
};

class TriviaModeHandlers : public MinigameModeHandlers {
public:
    TriviaModeHandlers();
};

/// The tiles lie on the panel, below the question.
class TriviaGameModeView : public GameModeView {
public:
    using GameModeView::GameModeView;
    SceneObject& TilesBackLayer() const override;
};

class TriviaGameModeManager : public MinigameModeManager {
public:
    using MinigameModeManager::MinigameModeManager;

    GameModeView& View() override { return _view; }
    int TimeLeftRedSeconds() const override;
    int TimeLeftWarningSfxSeconds() const override;
    /// Once a question is answered, the player is asked first.
    void QuitLevel(bool playerDriven, Callback<> onQuitLevel) override;

private:
    TriviaGameModeView _view{_board};
};

class TriviaBoardModifier : public StandardBoardModifier {
public:
    /// Questions aren't numbered for players: the event's name stands there.
    void UpdateLevelNumber(TopBarView& topBar, int newLevel) override;
    void LoadBackground(BoardSceneController& boardScene, bool isNewLevel,
                        EventModeHandlers& eventModeHandlers) override;
};

class TriviaEndLevelPopupHandler : public EndLevelPopupHandler {
public:
    bool CanPlayNextLevel(BaseBoardController&, const LevelModel&, bool) override { return false; }
    /// A lost run leads straight back to the event's screen.
    void ShowPopup(BaseBoardController& board, const BoardConfigData& config, BoardResult result) override;
};

class TriviaLevelTrackingHandler : public QuestionTrackingHandler {
public:
    TriviaLevelTrackingHandler();
    void DescribeQuestion(const BaseBoardController& board, AttrDic& gameData) const override;
};

} // namespace Lexmoor
