/*
 * Fits trivia questions into the game's level mode. A level provider draws a run of questions from
 * the feature and is shared with the save handler, which hands the run back once its last question
 * is completed. Pictures are requested as soon as the run is drawn, and a question whose picture
 * fails gives its place to another one if the feature has any. The other handlers take the board's
 * title, background and time limits from the feature, and lead from a finished or abandoned run
 * out of the level.
 */
#include "game/minigames/trivia/TriviaModeHandlers.h"

#include "game/board/screen/BoardBackgroundLoader.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/hud/TopBarView.h"
#include "game/minigames/trivia/TriviaBoardController.h"
#include "game/minigames/trivia/TriviaFeature.h"
#include "game/minigames/trivia/TriviaPopups.h"
#include "game/minigames/trivia/TriviaQuestionsPanelController.h"
#include "game/tracking/Categories.h"
#include "game/ui/popups/ConfirmationPopupController.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {

// --- The questions ---------------------------------------------------------------------------------------------------

TriviaLevelProvider::TriviaLevelProvider() {
    _levels = Service<TriviaFeature>().GenerateLevelsForActiveBucket();
    for (size_t i = 0; i < _levels.size(); ++i)
        CheckPicture(i);
}

// The failure callback finds its question by index, so entries of the run may be replaced but must
// not be moved or removed. It can lead back here while a downloader is still calling: a push may
// then reallocate the vector, but the downloaders are held by pointer and stay where they are.
void TriviaLevelProvider::CheckPicture(size_t index) {
    if (_levels[index]->Kind.Type == TriviaType::IDENTIFY_PICTURE)
        _pictures.push_back(std::make_unique<BundleDownloader<Sprite>>(
            _levels[index]->PictureBundle, "_png", BundleDownloader<Sprite>::OnSuccess(),
            [this, index] { ReplaceQuestion(index, TriviaType::NORMAL); }));
}

void TriviaLevelProvider::ReplaceCurrentQuestion() {
    ReplaceQuestion(_currentLevel, _levels.at(_currentLevel)->Kind.Type);
}

// The new question keeps the difficulty and the place in the run. If the feature has none to
// offer, the old question stays.
void TriviaLevelProvider::ReplaceQuestion(size_t index, TriviaType type) {
    TriviaLevelPtr& question = _levels.at(index);
    if (auto other = Service<TriviaFeature>().GenerateLevelWithDifficulty({question->Kind.Difficulty, type})) {
        question = std::move(other);
        // The replacement may need a picture itself, so it goes through the same check as the
        // questions first drawn.
        CheckPicture(index);
    }
}

// --- The mode --------------------------------------------------------------------------------------------------------

TriviaModeHandlers::TriviaModeHandlers() {
    const auto run = std::make_shared<TriviaLevelProvider>();
    LevelProvider = run;
    // Sharing the provider lets the handler see the run as it is at the end, with the questions
    // that were replaced on the way.
    EndLevelSaveHandler = std::make_shared<TriviaEndLevelSaveHandler>(run);
    EndLevelPopupHandler = std::make_shared<TriviaEndLevelPopupHandler>();
    LevelTrackingHandler = std::make_shared<TriviaLevelTrackingHandler>();
    BoardModifier = std::make_shared<TriviaBoardModifier>();
}

void TriviaEndLevelSaveHandler::OnLevelCompleted(const LevelModel&) {
    if (_run->IsAtLastLevel())
        Service<TriviaFeature>().CompleteBucket(_run->Levels());
}

SceneObject& TriviaGameModeView::TilesBackLayer() const {
    return TriviaBoardController::Of(_board).Panel().BackBoard();
}

int TriviaGameModeManager::TimeLeftRedSeconds() const { return Service<TriviaFeature>().TimeLeftRedSeconds; }

int TriviaGameModeManager::TimeLeftWarningSfxSeconds() const {
    return Service<TriviaFeature>().TimeLeftWarningSfxSeconds;
}

void TriviaGameModeManager::QuitLevel(bool playerDriven, Callback<> onQuitLevel) {
    // The callback owns a copy of onQuitLevel, since the popup may call it long after this method
    // has returned. The end of the level is tracked before the caller goes on.
    const Callback<> quit = Bind(&_board, [&board = _board, onQuitLevel] {
        ForceEndLevelTrack(board);
        onQuitLevel();
    });
    // Levels count from 0, so the current index is also the number of questions already answered:
    // on the third question it is 2, and the popup's text gets "2".
    const int answered = _board.BoardScene().CurrentLevel();
    if (answered == 0 || !playerDriven)
        return quit();
    ConfirmationPopupController::SpawnPopup([quit, answered](ConfirmationPopupController& popup) {
        popup
            .SetTitleAndDescription("trivia_question_exit_confirmation_title", "trivia_question_exit_confirmation_desc",
                                    {std::to_string(answered)})
            .SetConfirmationCallback(quit, "confirmation_leave_button")
            .SetCancelTid("confirmation_cancel_button")
            .SetRedConfirmButton();
    });
}

void TriviaBoardModifier::UpdateLevelNumber(TopBarView& topBar, int) {
    topBar.ShowLevelName(Service<TriviaFeature>().TidEventTitle());
}

void TriviaBoardModifier::LoadBackground(BoardSceneController& boardScene, bool, EventModeHandlers&) {
    boardScene.BackgroundLoader().LoadCustomBackground(*Service<TriviaFeature>().Run().PuzzleBackground);
    LevelBackground = boardScene.BackgroundLoader().LoadedTexture();
}

// Both ways end in the same QuitLevel call: a success reaches it when the popup is closed,
// anything else at once.
void TriviaEndLevelPopupHandler::ShowPopup(BaseBoardController& board, const BoardConfigData&, BoardResult result) {
    if (result == BoardResult::Success)
        TriviaEndLevelPopupController::SpawnPopup(TriviaBoardController::Of(board));
    else
        board.BoardScene().QuitLevel(false, false);
}

TriviaLevelTrackingHandler::TriviaLevelTrackingHandler() : QuestionTrackingHandler(Tracking::CategoryTrivia) {}

void TriviaLevelTrackingHandler::DescribeQuestion(const BaseBoardController& board, AttrDic& gameData) const {
    // The cast is unchecked. It relies on this mode's provider, whose run holds nothing but
    // TriviaLevelModel.
    const auto& question = static_cast<const TriviaLevelModel&>(board.Level());
    gameData.SetValue("current_level", board.BoardScene().CurrentLevel());
    gameData.SetValue("trivia_question_id", question.Level);
    gameData.SetValue("trivia_question_difficulty", question.Kind.Difficulty);
    gameData.SetValue("trivia_question_time", question.Time());
}

} // namespace Lexmoor
