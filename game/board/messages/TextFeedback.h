#pragma once

// The bubble that says why a word was refused, and what the player is to do.

#include "game/board/Forward.h"

#include "engine/animation/Tween.h"
#include "engine/base/Event.h"

#include <string>
#include <vector>

namespace Lexmoor {

class IWordValidator;

/// On the bubble, which has a canvas group. A timed message covers the open-ended ones, which lie on a stack.
class TextFeedbackController : public Component {
public:
    void Init();
    // These return the message's id.
    int ShowForTime(const std::string& messageKey);
    int ShowIndefinitely(const std::string& messageKey);
    void Hide(int messageId);
    void HideTimedMessage();
    void HideInmediatly() { Object().SetActive(false); }

    void VisitFields(FieldVisitor& fields) override;

private:
    struct MessageInfo {
        std::string Message;
        int Id;
    };

    int BaseShow(const std::string& messageKey);
    void SetMessage(const std::string& messageKey);
    void FadeTo(float alpha);

    Ref<Locale::LocalizedTextMesh> _messageLabel;
    Ref<SceneObject> _background;

    std::vector<MessageInfo> _infiniteMsgStack;
    int _messageId = -1;
    Tween _timedLife;
    Tween _fade;
};

class BoardTextFeedbackController : public Component {
public:
    bool ShowTooShortMsg = false;

    void Init(IWordValidator& wordValidator);
    void ShowSelectPowerUpMessage();
    void HideSelectPowerUpMessage();
    void ShowForTime(const std::string& locKey);
    /// The bubble fills its new parent.
    void SetFeedbackControllerParent(SceneObject& newParent, bool worldPositionStays);

    void VisitFields(FieldVisitor& fields) override;

private:
    void OnWordValidated(WordValidationResult result, bool userWritten, const std::string& word);

    Ref<TextFeedbackController> _textFeedbackController;
    Ref<LetterSelector> _wheel;
    int _selectMessageId = -1;
    Subscription _validated;
    Subscription _inputStart;
};

} // namespace Lexmoor
