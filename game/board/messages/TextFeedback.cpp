/*
 * Shows short texts in a bubble, either for a fixed time or until they are hidden by their id. The
 * indefinite messages form a stack, and a timed one covers them until it ends and the newest of
 * them returns. BaseShow() gives each message a new id, which lets Hide() tell the message on
 * screen from an older one. The board's controller feeds the bubble with the results of word
 * validation and clears timed messages when input starts on the wheel.
 */
#include "game/board/messages/TextFeedback.h"

#include "game/board/wheel/LetterSelector.h"
#include "game/board/words/WordValidationManager.h"

#include "framework/locale/text/LocalizedTextMesh.h"

#include "engine/animation/Sequence.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

constexpr float kLifeTime = 2;
constexpr float kFadeTime = 0.3f;

/// None for what speaks for itself.
const char* MessageOf(WordValidationResult result) {
    using enum WordValidationResult;
    switch (result) {
    case InBonusAlready:
        return "word_already_found";
    case BonusCanNotBeCollected:
        return "tid_bonus_word_cannot_be_collected";
    case BlockedWord:
        return "word_blocked";
    case TooShort:
        return "tid_word_too_short";
    case Offensive:
        return "tid_offensive_word";
    case NotInDictionary:
        return "tid_word_doesnt_exist_in_dictionary";
    case Repeated:
        return "tid_word_repeated";
    // A null result means that no message is shown, so the caller must test for it.
    default:
        return nullptr;
    }
}

} // namespace

void TextFeedbackController::Init() {
    _messageId = -1;
    _infiniteMsgStack.clear();
    _timedLife.Kill();
    Get<CanvasGroup>()->SetAlpha(0);
    HideInmediatly();
}

int TextFeedbackController::ShowForTime(const std::string& messageKey) {
    const int id = BaseShow(messageKey);
    // Any later message kills this sequence, so when it fires its id is still the current one and
    // Hide() goes through.
    _timedLife = Sequence(this).Wait(kLifeTime).Call([this, id] { Hide(id); });
    return id;
}

int TextFeedbackController::ShowIndefinitely(const std::string& messageKey) {
    // The key is kept with the id so that the text can be set again once a later message has gone.
    _infiniteMsgStack.push_back({messageKey, BaseShow(messageKey)});
    return _messageId;
}

void TextFeedbackController::Hide(int messageId) {
    // The entry is removed even if a timed message is showing, so it will not come back when that
    // one ends.
    std::erase_if(_infiniteMsgStack, [&](const MessageInfo& message) { return message.Id == messageId; });
    // With an indefinite message 0 under a timed message 1, Hide(0) stops here, while Hide(1) goes
    // on to the stack.
    if (_timedLife.IsPlaying() && messageId != _messageId)
        return; // the timed message has its time
    _timedLife.Kill();
    if (_infiniteMsgStack.empty())
        FadeTo(0);
    else
        SetMessage(_infiniteMsgStack.back().Message);
}

void TextFeedbackController::HideTimedMessage() {
    // An indefinite message stays, because the timer plays only for timed ones.
    if (_timedLife.IsPlaying())
        Hide(_messageId);
}

int TextFeedbackController::BaseShow(const std::string& messageKey) {
    // Without this, the timer of the previous message could still end and act on the bubble while
    // the new one is showing.
    _timedLife.Kill();
    Object().SetActive(true);
    SetMessage(messageKey);
    Get<CanvasGroup>()->SetAlpha(0); // also over another message, or the same one again
    FadeTo(1);
    return ++_messageId;
}

void TextFeedbackController::SetMessage(const std::string& messageKey) {
    constexpr float kMargins = 80;
    _messageLabel->SetTextKey(messageKey);
    // The bubble follows the text up to the label's own width. With a label 500 wide, a text of
    // 300 gives 380 and one of 700 gives 580.
    _background->GetTransform().SetWidth(
        std::min(_messageLabel->Label().PreferredWidth(), _messageLabel->GetTransform().Width()) + kMargins);
}

void TextFeedbackController::FadeTo(float alpha) {
    // A fade still under way must not go on changing the same alpha, as when a message arrives
    // while the bubble is vanishing.
    _fade.Kill();
    _fade = Tween::FadeTo(Get<CanvasGroup>(), alpha, kFadeTime).OnComplete([this, alpha] {
        // The object is switched off only after fading out. BaseShow() therefore activates it
        // again before it fades in.
        Object().SetActive(alpha > 0);
    });
}

void TextFeedbackController::VisitFields(FieldVisitor& fields) {
    fields.Required("label", _messageLabel);
    fields.Required("background", _background);
}

void BoardTextFeedbackController::Init(IWordValidator& wordValidator) {
    _textFeedbackController->Init();
    _validated = wordValidator.OnWordValidated.Subscribe(Bind<&BoardTextFeedbackController::OnWordValidated>(this));
    // The bubble stands where the next word is formed: higher up it would cover tiles.
    _inputStart = _wheel->OnInputStart.Subscribe([this] { _textFeedbackController->HideTimedMessage(); });
}

void BoardTextFeedbackController::ShowSelectPowerUpMessage() {
    // The id is kept because HideSelectPowerUpMessage() needs it to remove this message, even if
    // another has been shown since.
    _selectMessageId = _textFeedbackController->ShowIndefinitely("select_a_tile");
}

void BoardTextFeedbackController::HideSelectPowerUpMessage() { _textFeedbackController->Hide(_selectMessageId); }

void BoardTextFeedbackController::ShowForTime(const std::string& locKey) {
    _textFeedbackController->ShowForTime(locKey);
}

void BoardTextFeedbackController::SetFeedbackControllerParent(SceneObject& newParent, bool worldPositionStays) {
    _textFeedbackController->Object().SetParent(&newParent,
                                                worldPositionStays ? Placement::KeepWorld : Placement::KeepLocal);
    _textFeedbackController->GetTransform().Stretch();
}

void BoardTextFeedbackController::OnWordValidated(WordValidationResult result, bool, const std::string&) {
    if (const char* message = MessageOf(result);
        message && (result != WordValidationResult::TooShort || ShowTooShortMsg))
        ShowForTime(message);
}

void BoardTextFeedbackController::VisitFields(FieldVisitor& fields) {
    fields.Required("bubble", _textFeedbackController);
    fields.Required("wheel", _wheel);
}

} // namespace Lexmoor
