#pragma once

// The word above the wheel. Whatever it shows is queued: a new word waits until the last one has faded.

#include "game/board/Forward.h"
#include "game/board/preview/ActionManager.h"

#include "engine/animation/Tween.h"

#include <string>

namespace Lexmoor {

class WordPreview : public Component {
public:
    /// A new word of the board.
    Event<> OnWordFoundEvent;
    /// A new bonus word.
    Event<> OnBonusWordEvent;
    /// The word, the letters shown of it, and how often.
    Event<const std::string&, int, int> HintAnimationTriggered;

    void SetBoard(BaseBoardController& board);
    /// None before the first level.
    BaseBoardController* Board() const;
    void SetColors(const Color& baseColor, const Color& textColor);
    const Color& BaseColor() const { return _baseColor; }
    /// For the points of a tournament.
    const std::shared_ptr<Template>& TournamentPointsParticle() const { return _travelPointsParticle; }

    void AddLetter(const std::string& letter);
    void RemoveLastLetter();
    void AddAction(std::shared_ptr<PooledAction> action) { _actions.Add(std::move(action)); }
    /// At once.
    void Clear();
    /// When its turn has come.
    void QueueClear();

    /// Shows the verdict on its word, and fades.
    void ReactTo(WordValidationResult result);

    /// Spells the word's first letters with the wheel, until the wheel is touched.
    void DoHintAnimation(LetterSelector& selector, const WordData& word);
    void ResetHint();

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override { Clear(); }

private:
    /// The queue waits for it.
    void QueueAnimation(Tween (WordPreview::*play)());
    void SetText(const std::string& text);
    Tween SoftClear();
    Tween Shake();
    Tween Grow();
    void QueueBonusFlight();
    void OnBonusWordArrived();
    void AnimateBonusButton(Tween (*play)(SceneObject&));

    Tween PlayHint();
    Tween HintLoop();

    /// What is shown and hidden; it has a canvas group.
    Ref<CanvasGroup> _body;
    Ref<Image> _background;
    Ref<Text> _label;
    Ref<SceneObject> _bulb;
    std::shared_ptr<Template> _travelingWord;
    std::shared_ptr<Template> _travelPointsParticle;
    /// How much wider than the text the background is.
    float _margin = 90;

    Ref<BaseBoardController> _board;
    Color _baseColor;
    Color _textColor;
    ActionManager _actions{ActionManager::UpdateBehaviour::Pooled};
    Tween _buttonMotion;
    Subscription _sceneUpdate;

    Ref<LetterSelector> _hintSelector; // none without a hint
    std::string _hintWord;
    Tween _hint;
    Subscription _wheelTouched;
};

/// Tells analytics of every first-letters hint.
class WordPreviewTracker : public Component {
public:
    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

private:
    void TrackHint(const std::string& word, int lettersRevealed, int loops);

    Ref<WordPreview> _wordPreview;
};

} // namespace Lexmoor
