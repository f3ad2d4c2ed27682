#pragma once

#include "game/board/screen/BoardNeighbours.h"
#include "game/minigames/trivia/TriviaQuestions.h"
#include "game/ui/Forward.h"

#include "engine/scene/RoutineGroup.h"

namespace Lexmoor {

class FlexibleGrid;
class ProgressBarWithSeparators;

/// The question above the wheel, with the tiles of its answer.
class TriviaQuestionsPanelController : public Component, public ITriviaPanel {
public:
    static constexpr const char* kTemplate = "Trivia/QuestionPanel";

    /// Off while a question stays although it is lost.
    bool AnimationsEnabled = true;

    /// Where the tiles lie.
    SceneObject& BackBoard() const { return *_backBoard; }

    /// Of the answer. A small crossword takes the question's room.
    void SetRows(int rows) const;
    void OnLevelLoaded(const TriviaLevelModel& question, int index, int questionCount);
    /// The next gap of the same text.
    void OnNextQuestion(const TriviaLevelModel& gap);
    void RevealCorrectAnswer();
    void OnRetryDecision() { _retryAppeared = true; }

    CanvasGroup* TryGetIntroAnimCanvas() override;
    CanvasGroup* TryGetOutAnimCanvas() override;

    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowText(const std::string& key);
    void ShowWords(const std::vector<std::string>& words);
    Routine PointAtGap(std::vector<int> gap);

    Ref<CanvasGroup> _progressionGroup;
    Ref<CanvasGroup> _questionGroup;
    Ref<SceneObject> _backBoard;
    Ref<ProgressBarWithSeparators> _progress;
    /// What to do; a plain question needs none.
    Ref<Text> _heading;
    Ref<Text> _text;
    Ref<SceneObject> _arrow;
    Ref<Image> _picture;
    Ref<SceneObject> _wordsArea;
    Ref<FlexibleGrid> _words;
    std::shared_ptr<Template> _wordTemplate;

    /// The key of what the text becomes with its answer.
    std::string _finalTextTid;
    bool _isLastQuestion = false;
    bool _retryAppeared = false;
    RoutineHandle _pointing;
    RoutineGroup _routines; // the next question may come while another screen hides the board
};

} // namespace Lexmoor
