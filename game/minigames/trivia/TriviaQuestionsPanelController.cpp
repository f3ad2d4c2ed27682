/*
 * Shows a trivia question above its tiles: progress, heading, and then a text, a picture or a list
 * of words, depending on the type. Loading a level sets up the whole panel, while a further gap of
 * the same question changes only the text and the arrow. Each change of text stops the routine
 * that points at the gap, and a new one is started afterwards for the new text. The final text
 * waits in a member until the answer is revealed.
 */
#include "game/minigames/trivia/TriviaQuestionsPanelController.h"

#include "game/minigames/panel/FlexibleGrid.h"
#include "game/minigames/panel/QuestionTexts.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/assets/Template.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutElement.h"

namespace Lexmoor {
namespace {

/// Seconds until the text has its place.
constexpr float kBeforeArrow = 0.2f;
// Added in the text's own coordinates, before the point is turned into a world position.
constexpr float kArrowHeight = 10;

void Show(Text& label, const std::string& key) {
    Locale::TextLabelExtensions::Set(label, Service<QuestionTexts>().Get(key));
}

} // namespace

// The minimum height serves as the height of one row: with 80 and 3 rows, 240 is preferred. It
// isn't changed here, so repeated calls don't add up. The parent is laid out again at once to give
// the tiles their new room.
void TriviaQuestionsPanelController::SetRows(int rows) const {
    auto* tiles = _backBoard->Get<LayoutElement>();
    tiles->SetPreferredHeight(tiles->MinHeight() * static_cast<float>(rows));
    Layout::Rebuild(*_backBoard->Parent());
}

void TriviaQuestionsPanelController::OnLevelLoaded(const TriviaLevelModel& question, int index, int questionCount) {
    AnimationsEnabled = true;
    _retryAppeared = false;
    // The index counts from 0: of 5 questions, index 4 is the last one. The bar below shows it as
    // 5.
    _isLastQuestion = index + 1 == questionCount;
    _progress->Init(0, questionCount, 0, questionCount);
    _progress->SetBarLocalizedTextFormat("trivia_questions_panel_goal_text");
    _progress->SetValue(index + 1);

    const TriviaType type = question.Kind.Type;
    const bool hasPicture = type == TriviaType::IDENTIFY_PICTURE, hasWords = type == TriviaType::FIND_WORD_COMMON;
    const bool isAllText = type == TriviaType::NORMAL;
    _picture->Object().SetActive(hasPicture);
    _wordsArea->SetActive(hasWords);
    _text->Object().SetActive(!hasPicture && !hasWords);
    _heading->Object().SetActive(!isAllText);

    _picture->SetSprite(nullptr); // the last question's
    if (hasPicture)
        TextureLoadManager::LoadTexture(question.PictureBundle, *_picture);
    if (hasWords)
        ShowWords(question.WordRelated);
    // With a picture or words the text is hidden, so the heading has to carry the question itself.
    // The other types with a heading put their title there and the question in the text.
    if (!isAllText)
        Show(*_heading, hasPicture || hasWords ? question.QuestionTid : question.QuestionTitle);
    // This has to come before the new routine is started, because it stops whatever _pointing
    // holds.
    ShowText(question.QuestionTid);
    _finalTextTid = question.FinalTextTid;
    _pointing = _routines.Start(PointAtGap(question.GapsIndex));
}

void TriviaQuestionsPanelController::OnNextQuestion(const TriviaLevelModel& gap) {
    ShowText(gap.QuestionTid);
    _finalTextTid = gap.FinalTextTid;
    _pointing = _routines.Start(PointAtGap(gap.GapsIndex));
}

// The key is taken out as it is used, so a second call changes nothing. Showing the final text
// also removes the arrow, whose gap belonged to the text before.
void TriviaQuestionsPanelController::RevealCorrectAnswer() {
    if (!_finalTextTid.empty())
        ShowText(std::exchange(_finalTextTid, {}));
}

void TriviaQuestionsPanelController::ShowText(const std::string& key) {
    _pointing.Stop();
    _arrow->SetActive(false);
    Show(*_text, key);
}

void TriviaQuestionsPanelController::ShowWords(const std::vector<std::string>& words) {
    // The first child is destroyed until none is left, which counts on Destroy taking it out of
    // the parent at once.
    while (_words->Object().ChildCount() > 0)
        _words->Object().Child(0).Destroy();
    for (const std::string& word : words)
        _wordTemplate->Instantiate(&_words->Object()).Get<RelatedWordController>()->UpdateView(word);
    // Half the number of words, rounded up, so that an odd one still has its place: 4 words give
    // 2, 5 give 3.
    _words->Init((words.size() + 1) / 2);
}

// The gap is taken by value, since the routine goes on after the caller's question may be gone. It
// has no end of its own once there is a gap: ShowText stops it.
Routine TriviaQuestionsPanelController::PointAtGap(std::vector<int> gap) {
    if (gap.empty())
        co_return;
    co_await Until([this] { return Object().IsActiveInHierarchy(); });
    co_await Seconds(kBeforeArrow);
    const auto centerOf = [this](int character) { return _text->CharacterBox(character).Center(); };
    const Transform& text = _text->GetTransform();
    while (true) {
        // The arrow points at the middle between the gap's first and last character: for {3, 6},
        // halfway between the centers of 3 and 6. With a single entry, min picks that one twice
        // and the point is its own center.
        const Vector2 point = (centerOf(gap.front()) + centerOf(gap[std::min<size_t>(1, gap.size() - 1)])) / 2;
        _arrow->GetTransform().SetPosition(text.ToWorld(point + Vector2{0, kArrowHeight}));
        _arrow->SetActive(true); // not for a gap that this text doesn't have
        // The window's shape may change.
        co_await Until([&text, size = text.GetRect().Size()] { return text.GetRect().Size() != size; });
    }
}

CanvasGroup* TriviaQuestionsPanelController::TryGetIntroAnimCanvas() {
    return AnimationsEnabled ? _questionGroup.Get() : nullptr;
}

// After the last question or an offered retry, the progression group goes out; between questions
// only the question does, so the progress stays in view. With animations off there is no group to
// animate.
CanvasGroup* TriviaQuestionsPanelController::TryGetOutAnimCanvas() {
    if (!AnimationsEnabled)
        return nullptr;
    return _isLastQuestion || _retryAppeared ? _progressionGroup.Get() : _questionGroup.Get();
}

void TriviaQuestionsPanelController::VisitFields(FieldVisitor& fields) {
    fields.Required("progressionGroup", _progressionGroup);
    fields.Required("questionGroup", _questionGroup);
    fields.Required("backBoard", _backBoard);
    fields.Required("progress", _progress);
    fields.Required("heading", _heading);
    fields.Required("text", _text);
    fields.Required("arrow", _arrow);
    fields.Required("picture", _picture);
    fields.Required("wordsArea", _wordsArea);
    fields.Required("words", _words);
    fields.Required("wordTemplate", _wordTemplate);
}

} // namespace Lexmoor
