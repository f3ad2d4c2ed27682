#pragma once

// The tutorials that introduce a button or a part of the board, and end with a press.

#include "game/tutorials/board/TutorialStep.h"

#include <memory>

namespace Lexmoor {

class ProgressBarWithSeparators;
class TutorialPointer;

/// Points at a button, which does its own work when it is pressed.
class SimpleArrowButtonClickTutorialStep : public TutorialStep {
public:
    /// Either may be none. Pressing the second one doesn't end the tutorial.
    void SetButtons(SceneObject* button, SceneObject* secondaryButton = nullptr);
    void ButtonClicked() { TutorialCompleted(); }

    void VisitFields(FieldVisitor& fields) override;

private:
    void CustomInit() override;
    void CleanUp() override { _clicked.Reset(); }
    void Introduce(SceneObject* button, TutorialPointer* pointer);

    Ref<TutorialPointer> _topArrow;
    Ref<TutorialPointer> _secondaryArrow;
    Ref<SceneObject> _button;
    Ref<SceneObject> _secondaryButton;
    Subscription _clicked;
};

class FireflyBoosterTutorial : public TutorialStep {
public:
    void ButtonClicked() { TutorialCompleted(); }

    void VisitFields(FieldVisitor& fields) override;

private:
    void CustomInit() override;

    Ref<TutorialPointer> _topArrow;
    Ref<Text> _amountText;
};

class CoinsWordTutorial : public TutorialStep {
public:
    void ButtonClicked() { TutorialCompleted(); }

    void VisitFields(FieldVisitor& fields) override;

private:
    void CustomInit() override;

    CollectibleType _collectibleType = CollectibleType::RESOURCE;
};

/// For a mode that counts tries; none of the game's modes starts it.
class RemainingTriesTutorialStep : public TutorialStep {
public:
    void OnPress();

    void VisitFields(FieldVisitor& fields) override;

private:
    void CustomInit() override;

    Ref<TutorialPointer> _arrow;
};

/// Offers the power-up on a button of its own, and then suggests a tile.
class SelectLetterTutorialStep : public TutorialStep {
public:
    /// The board's button, over which the step's own lies.
    void SetBoardButton(SceneObject* button) { _boardButton = button; }
    void OnGotIt() { TutorialCompleted(); }
    void OnSelectLetterPowerUp();

    void VisitFields(FieldVisitor& fields) override;

private:
    void CustomInit() override;
    void CleanUp() override;
    Tile* TileToSuggest() const;

    Ref<CanvasGroup> _selectPowerUpMessage;
    Ref<SceneObject> _selectTileMessage;
    /// Holds the step's own button.
    Ref<TutorialPointer> _powerUpArrow;
    std::shared_ptr<Template> _tileArrowTemplate;

    Ref<SceneObject> _boardButton;
    Ref<SceneObject> _tileArrow;
    Subscription _picked;
};

/// A step in which something breathes.
class BouncingTutorialStep : public TutorialStep {
public:
    void VisitFields(FieldVisitor& fields) override;

protected:
    void StartAnimateCircle(SceneObject& circle);
    void StopAnimateCircle();
    void CleanUp() override { StopAnimateCircle(); }

private:
    void Bounce();

    float _bounceStrength = 1.1f;
    float _bounceDuration = 3;
    Ease _bounceEase = Ease::Linear;

    Ref<SceneObject> _circle;
    Tween _bounce;
};

/// Gives the top bar its button of the bonus words.
class BonusWordTutorial : public BouncingTutorialStep {
public:
    void ButtonClicked() { TutorialCompleted(); }

    void VisitFields(FieldVisitor& fields) override;

private:
    void CustomInit() override;
    void CleanUp() override;
    void SetButtonAnimated(bool isAnimated);

    Ref<TutorialPointer> _topArrow;
    Ref<ProgressBarWithSeparators> _progressBar;
};

/// First the butterfly on the board, then the stars that it brings.
class DailyPuzzleTutorial : public BouncingTutorialStep {
public:
    enum class State { FIRST, SECOND, END };

    void OnGotIt();

    void VisitFields(FieldVisitor& fields) override;
    void OnLateUpdate() override;

private:
    void CustomInit() override;
    void CleanUp() override;
    void Enter(State state);

    Ref<SceneObject> _circleImage;
    Ref<SceneObject> _firstStateText;
    Ref<SceneObject> _secondStateText;
    Ref<TutorialPointer> _butterflyArrow;
    Ref<TutorialPointer> _starsArrow;

    State _state = State::FIRST;
    Ref<Tile> _starTile;
};

} // namespace Lexmoor
