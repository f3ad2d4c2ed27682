#pragma once

// The cards: how the player chooses them, and how they are played.

#include "game/ui/Forward.h"

#include "engine/animation/Tween.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <optional>
#include <vector>

namespace Engine {
class GridLayout;
class ParticleEmitter;
} // namespace Engine

namespace Lexmoor {

class SimpleResourceWidget;

/// A number on a card: idle, then lit when its ball has come out, then marked.
class BingoCardNumberController : public Component {
public:
    static constexpr const char* kTemplate = "Bingo/BingoCardNumber";

    /// The player has marked it.
    Event<int> NumberSelected;

    void Init(int number);
    /// The number can be marked a moment later, when its ball has flown there.
    void Light();
    void Mark(bool silent);
    bool IsSelected() const { return _isSelected; }
    int Num() const { return _num; }

    void VisitFields(FieldVisitor& fields) override;

private:
    void OnTap() { Mark(false); }

    Ref<Button> _button;
    Ref<Image> _idle, _active, _selected;
    Ref<Text> _largeText, _smallText;
    Ref<ParticleEmitter> _sparks;

    int _num = 0;
    bool _isSelected = false;
};

/// Numbers in rows of three.
class BingoNumbersGrid : public Component {
public:
    std::vector<Ref<BingoCardNumberController>> Fill(const std::vector<int>& numbers);

    void VisitFields(FieldVisitor& fields) override;

private:
    float _gridCellDistance = 14;
};

/// A card to choose.
class BingoCardController : public Component {
public:
    Event<> CardSelected;
    Event<> CardDeselected;
    Event<> CardPurchase;

    void Init(const std::vector<int>& cardNumbers);
    /// `selectedCount` cards are selected, `allPaid` when each of them was bought.
    void Selected(bool selected, bool cardAlreadyBought, int selectedCount, bool allPaid);

    void VisitFields(FieldVisitor& fields) override;

private:
    void Select();
    void Unselect();
    void Purchase();

    Ref<BingoNumbersGrid> _numbers;
    Ref<SceneObject> _select, _unselect, _purchase;
    Ref<SceneObject> _selectedLook, _unselectedLook, _inactiveLook;
    Ref<Image> _selectedBackground, _background;
    Ref<SimpleResourceWidget> _cost;
};

class BingoCardsSelectionController : public Component {
public:
    /// Draws the balls, once.
    void Play();

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

private:
    void Refresh();
    void Purchase(int cardId);

    Ref<LocalizedTextBase> _title;
    Ref<LocalizedTextBase> _playText;
    Ref<Button> _playButton;
    std::vector<Ref<BingoCardController>> _cardsList;
    Subscription _cardsGenerated;
    Subscription _selectionUpdate;
};

/// A card in play. In the celebration it marks itself.
class BingoCardGameplayController : public Component {
public:
    /// A drawn number is on this card.
    Event<BingoCardNumberController&> NumberActivated;

    /// Without an id it is only shown.
    void Init(const std::vector<int>& cardNumbers, int cardId = -1);
    void ApplyNumber(int ballId);
    void AutoselectAnimation();
    int CardId() const { return _cardId; }
    void ShowGlow();
    // To the left (-1) or right (1), until the next `Init`.
    /// For the card that is full.
    void StepBack(float side);
    /// For the card that is left to play.
    void StepForward(float side);

    void VisitFields(FieldVisitor& fields) override;

private:
    void Step(float x, float scale);

    Ref<Image> _background;
    Ref<BingoNumbersGrid> _grid;
    Ref<SceneObject> _glow;
    Ref<CanvasGroup> _view;
    float _glowMaxScale = 1.05f;
    float _glowAnimDuration = 2;

    std::vector<Ref<BingoCardNumberController>> _numbers;
    int _cardId = -1;
    /// Where it stood before its step.
    std::optional<Vector2> _place;
};

} // namespace Lexmoor
