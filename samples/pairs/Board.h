/*
 * Declares the three components of a level: cards that report their turn, the board that judges
 * it, and the popup that names the prize. The board makes the cards from a template and passes
 * itself to Init, which must come before the first turn, as a card reaches the board through that
 * reference.
 */
#pragma once

#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/scene/Component.h"

#include <memory>

namespace Engine {
class Image;
class Template;
} // namespace Engine

namespace Pairs {

using namespace Brindle;

class BoardScreen;

class Card : public Engine::Component {
public:
    void Init(BoardScreen& board, int pair);
    int Pair() const { return _pair; }
    void SetOpen(bool isOpen);

    void VisitFields(Engine::FieldVisitor& fields) override;

private:
    void Turn();

    Engine::Ref<BoardScreen> _board;
    Engine::Ref<Engine::SceneObject> _face;
    Engine::Ref<Engine::Image> _picture;
    int _pair = 0;
};

/// A level: two cards are turned at a time, and equal ones stay open.
class BoardScreen : public Engine::Component {
public:
    void OnTurned(Card& card);

    void VisitFields(Engine::FieldVisitor& fields) override;
    void OnStart() override;

private:
    Engine::Routine CloseSoon(Engine::Ref<Card> first, Engine::Ref<Card> second);
    void OnPair();
    void Win();

    Engine::Ref<Locale::LocalizedTextBase> _title;
    Engine::Ref<Engine::SceneObject> _cards;
    std::shared_ptr<Engine::Template> _card;
    // The card that waits for its partner; null before the first turn of an attempt and again from
    // the second.
    Engine::Ref<Card> _open;
    // Pairs still to be found, not cards.
    int _left = 0;
};

class WonPopup : public Engine::Component {
public:
    void Init(int prize);

    void VisitFields(Engine::FieldVisitor& fields) override;

private:
    Engine::Ref<Locale::LocalizedTextBase> _prize;
};

} // namespace Pairs
