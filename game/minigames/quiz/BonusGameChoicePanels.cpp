/*
 * Shows a choice question with its answer buttons, the frame with the way out, and the notice that
 * time is up. ShowQuestion fills the buttons and the sentence; a click marks its own button and
 * passes the verdict to the board controller, and RevealCorrectAnswer then fills the blank. The
 * sentence template and the padded answer are kept between those two calls, so ShowQuestion has to
 * come first. The same buttons serve one question after another, so each is reset when it gets a
 * new answer.
 */
#include "game/minigames/quiz/BonusGameChoicePanels.h"

#include "game/board/screen/BoardSceneController.h"
#include "game/minigames/panel/QuestionTexts.h"
#include "game/minigames/quiz/BonusGameChoiceBoardController.h"
#include "game/ui/bars/ProgressBar.h"

#include "framework/core/utils/Format.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {

void BonusGamePanelController::Init(BoardSceneController& boardScene) {
    _quitButton->clicked.Add(Bind(&boardScene, [&boardScene] {
        // The first argument marks the quit as the player's; the end popup's handler passes false
        // there when it leaves.
        Audio::Play("btn_close");
        boardScene.QuitLevel(true, false);
    }));
}

void BonusGamePanelController::VisitFields(FieldVisitor& fields) {
    fields.Required("quitButton", _quitButton);
    fields.Required("timerContainer", _timerContainer);
}

// --- An answer -------------------------------------------------------------------------------------------------------

void BonusGameChoiceAnswerController::SetAnswer(const std::string& text, bool isValid, Callback<bool> onAnswer) {
    Locale::TextLabelExtensions::Set(*_text, text);
    _isValid = isValid;
    _onAnswer = std::move(onAnswer);
    // Clears what OnAnswerClicked left from the question before; without this a reused button
    // would start out coloured and marked.
    _buttonImage->SetColor(_usual);
    _greenTick->SetActive(false);
    _redCross->SetActive(false);
    // ShowQuestion switches off buttons it has no answer for, so one that is needed again must be
    // switched on.
    Object().SetActive(true);
}

// Marks only the clicked button, and does so before the callback, so the mark is in place whatever
// the board does next. A wrong click doesn't point out the right button.
void BonusGameChoiceAnswerController::OnAnswerClicked() {
    _buttonImage->SetColor(_isValid ? _right : _wrong);
    _greenTick->SetActive(_isValid);
    _redCross->SetActive(!_isValid);
    _onAnswer(_isValid);
}

void BonusGameChoiceAnswerController::VisitFields(FieldVisitor& fields) {
    fields.Required("text", _text);
    fields.Required("buttonImage", _buttonImage);
    fields.Required("greenTick", _greenTick);
    fields.Required("redCross", _redCross);
    fields.Field("usualColor", _usual);
    fields.Field("rightColor", _right);
    fields.Field("wrongColor", _wrong);
    // The class doesn't attach the click to a button itself. It offers the handler to the visitor
    // under this name.
    fields.Operation<&BonusGameChoiceAnswerController::OnAnswerClicked>("OnAnswerClicked", this);
}

// --- The question ----------------------------------------------------------------------------------------------------

void BonusGameChoicePanelController::ShowQuestion(const BonusGameChoiceLevelModel& level, int questionCount,
                                                  BonusGameChoiceBoardController& board) {
    auto& texts = Service<QuestionTexts>();
    std::vector<std::string> answers;
    std::string rightAnswer;
    // Goes through the buttons, not the answers, so that spare buttons get hidden: with four
    // buttons and two answers, the last two are switched off. Answers beyond the number of buttons
    // wouldn't be shown.
    for (size_t i = 0; i < _answers.size(); ++i) {
        if (i >= level.Question.Answers.size()) {
            _answers[i]->Object().SetActive(false);
            continue;
        }
        const auto& [key, isValid] = level.Question.Answers[i];
        // The reference lasts only until the next emplace_back, which may move the strings, so it
        // is used up within this pass.
        const std::string& text = answers.emplace_back(texts.Get(key));
        if (isValid)
            rightAnswer = text;
        _answers[i]->SetAnswer(text, isValid, Bind<&BonusGameChoiceBoardController::OnAnswer>(&board));
    }
    // Comes after the loop because the buttons report their size from their own rectangle, and by
    // now they have their texts and are on or off.
    _answersGrid->Init();
    // Undoes the lock that RevealCorrectAnswer put on the group for the previous question.
    _answersGroup->SetInteractable(true);

    _progress->Init(0, questionCount, 0, questionCount);
    _progress->SetBarLocalizedTextFormat("trivia_questions_panel_goal_text");
    // Positions start at 0 and the bar counts from 1: in a run of five, the first question shows 1
    // and the last shows 5.
    _progress->SetValue(level.Level + 1);
    _prize->SetActive(Service<IBonusGameFeature>().IsPaid(board.Run().FlowData));

    _sentence = texts.Get(level.Question.QuestionTid);
    // Must be set before the sentence is shown, and stays for RevealCorrectAnswer.
    _blankText = BlankText(rightAnswer, answers);
    ShowSentence("<u><alpha=#00>" + _blankText + "</color></u>"); // keeps the room that the answer will take
    _question->SetAlpha(0);
    Sequence(this).Wait(0.08f).Append(Tween::FadeTo(_question, 1, 0.41f));
}

// Puts the very text that was hidden into the blank, padding included, so that the sentence keeps
// its line breaks when the answer appears.
void BonusGameChoicePanelController::RevealCorrectAnswer() {
    _answersGroup->SetInteractable(false);
    ShowSentence("<color=#9CD804>" + _blankText + "</color>");
}

void BonusGameChoicePanelController::ShowSentence(const std::string& blank) {
    Locale::TextLabelExtensions::Set(*_sentenceLabel, Format(_sentence, blank));
}

// Pads by half the difference to the longest answer on each side. For "go" beside "going" that is
// (5 - 2) / 2 = 1, giving " go "; an odd difference loses one space. The right answer must be
// among the answers, or the unsigned subtraction could wrap round to a huge length.
std::string BonusGameChoicePanelController::BlankText(const std::string& rightAnswer,
                                                      const std::vector<std::string>& answers) {
    size_t longest = 0;
    for (const std::string& answer : answers)
        longest = std::max(longest, CountCharacters(answer));
    const std::string room((longest - CountCharacters(rightAnswer)) / 2, ' ');
    return room + rightAnswer + room;
}

void BonusGameChoicePanelController::VisitFields(FieldVisitor& fields) {
    fields.Required("progress", _progress);
    fields.Required("prize", _prize);
    fields.Required("question", _question);
    fields.Required("sentence", _sentenceLabel);
    fields.Required("answersGroup", _answersGroup);
    fields.Required("answersGrid", _answersGrid);
    fields.Required("answers", _answers);
}

// --- The end of the time ---------------------------------------------------------------------------------------------

void BonusGameChoiceTimeoutPopupController::Init(SceneObject& timer, bool hasMissedTheDay, Callback<> onClose) {
    _missedDay->SetActive(hasMissedTheDay);
    // KeepWorld leaves the countdown where it stands on the screen while its parent changes.
    timer.SetParent(_timerContainer, Placement::KeepWorld);
    _message->GetTransform().SetLocalScale(0);
    // The message grows for 0.5 seconds and stays for 1.5, so onClose runs after about 2 seconds.
    // The popup doesn't remove itself here; that is up to the callback.
    Sequence(this).Append(Tween::ScaleTo(_message, 1, 0.5f).SetEase(Ease::OutBack)).Wait(1.5f).Call([onClose] {
        onClose();
    });
}

void BonusGameChoiceTimeoutPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("timerContainer", _timerContainer);
    fields.Required("message", _message);
    fields.Required("missedDay", _missedDay);
}

} // namespace Lexmoor
