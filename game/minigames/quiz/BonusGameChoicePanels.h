#pragma once

#include "game/board/screen/BoardNeighbours.h"
#include "game/minigames/panel/FlexibleGrid.h"
#include "game/minigames/quiz/BonusGameChoiceQuestions.h"
#include "game/ui/BackButtonManager.h"

namespace Lexmoor {

class BonusGameChoiceBoardController;
class BoardSceneController;
class ProgressBarWithSeparators;

/// The frame of each bonus game: the way out, what to do, and room for the countdown.
class BonusGamePanelController : public Component {
public:
    void Init(BoardSceneController& boardScene);
    SceneObject& TimerContainer() const { return *_timerContainer; }

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Button> _quitButton;
    Ref<SceneObject> _timerContainer;
};

class BonusGameChoiceAnswerController : public FlexibleGridItem {
public:
    void SetAnswer(const std::string& text, bool isValid, Callback<bool> onAnswer);
    Vector2 GetSize() const override { return GetTransform().GetRect().Size(); }

    void VisitFields(FieldVisitor& fields) override;

private:
    void OnAnswerClicked();

    Ref<Text> _text;
    Ref<Image> _buttonImage;
    Ref<SceneObject> _greenTick;
    Ref<SceneObject> _redCross;
    Color _usual, _right, _wrong;
    bool _isValid = false;
    Callback<bool> _onAnswer;
};

/// Beside the frame: a sentence with a blank, and what may fill it.
class BonusGameChoicePanelController : public Component {
public:
    void ShowQuestion(const BonusGameChoiceLevelModel& level, int questionCount, BonusGameChoiceBoardController& board);
    /// Takes no more answers.
    void RevealCorrectAnswer();

    /// The right answer, padded so that its length doesn't give it away.
    static std::string BlankText(const std::string& rightAnswer, const std::vector<std::string>& answers);

    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowSentence(const std::string& blank);

    Ref<ProgressBarWithSeparators> _progress;
    Ref<SceneObject> _prize;
    Ref<CanvasGroup> _question;
    Ref<Text> _sentenceLabel;
    Ref<CanvasGroup> _answersGroup;
    Ref<FlexibleGrid> _answersGrid;
    std::vector<Ref<BonusGameChoiceAnswerController>> _answers;

    /// With "{0}" for the blank.
    std::string _sentence;
    std::string _blankText;
};

/// Says that the time is up, and closes with the question.
class BonusGameChoiceTimeoutPopupController : public Component, public ILevelPopup {
public:
    static constexpr const char* kTemplate = "BonusGameChoice/TimeoutPopup";

    /// `timer` moves onto the popup.
    void Init(SceneObject& timer, bool hasMissedTheDay, Callback<> onClose);

    void OnCreate() override { _backKey.Take(*this); }
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<SceneObject> _timerContainer;
    Ref<SceneObject> _message;
    Ref<SceneObject> _missedDay;
    BackButtonLock _backKey;
};

} // namespace Lexmoor
