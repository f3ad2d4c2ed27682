#pragma once

// One tutorial of the board: a shade over everything, a message, and what it speaks of lifted in front.

#include "game/board/Forward.h"
#include "game/model/levels/LevelKinds.h"

#include "engine/animation/Tween.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <string>

namespace Lexmoor {

class Spotlight;

class TutorialStep : public Component {
public:
    void StartTutorial(BaseBoardController& board, Callback<> onCompleted);
    /// Gives the board back as it was, without having been completed.
    void Abandon();

    virtual void OnWordValidated(WordValidationResult) {}

    void VisitFields(FieldVisitor& fields) override;

protected:
    static constexpr float kFadeTime = 0.3f;

    virtual void CustomInit() = 0;
    /// Undoes what the step has done beyond the operations below, which are undone for it.
    virtual void CleanUp() {}
    /// Every step ends here. Harmless when it has ended already.
    void TutorialCompleted();

    BaseBoardController& Board() const;
    Spotlight& Elements() const;
    /// Fades the shade and the message in; then the message takes taps.
    void Show();
    /// The shade and the message.
    Tween Fade(float alpha);
    void HideTopBar();
    /// The board takes no other.
    void ForceWord(const std::string& word);
    /// The first open word through the collectible's tile; empty when there is none, or no collectible.
    std::string WordThrough(const ICollectible* collectible) const;
    /// The word is the text's parameter.
    static void ShowWord(Locale::LocalizedTextBase& label, const std::string& key, const std::string& word);

    Ref<CanvasGroup> _background;
    Ref<CanvasGroup> _messageGroup;

private:
    Ref<Spotlight> _elementsCanvas;

    Ref<BaseBoardController> _boardController;
    Callback<> _onCompleted;
    Tween _fade;
    bool _isRunning = false;
    bool _hidesTopBar = false;
};

} // namespace Lexmoor
