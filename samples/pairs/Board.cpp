/*
 * Plays one level of pairs. OnStart deals two cards for each picture; a turned card reports to the
 * board, which compares it with the card already waiting. Unequal cards close after a pause, while
 * an equal pair lowers _left, and at zero Win opens the popup and then gives out the prize. The
 * scene parts are bound through VisitFields, which has to come before their use.
 */
#include "samples/pairs/Board.h"

#include "samples/pairs/Deck.h"
#include "samples/pairs/Levels.h"
#include "samples/pairs/Progress.h"

#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/Service.h"
#include "framework/ui/screens/Screens.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/ui/canvas/Image.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace Pairs {
namespace {

constexpr double kSecondsToRemember = 0.8;

} // namespace

void Card::Init(BoardScreen& board, int pair) {
    _board = &board;
    _pair = pair;
    _picture->SetSprite(Service<Deck>().Picture(pair));
}

void Card::SetOpen(bool isOpen) { _face->SetActive(isOpen); }

void Card::Turn() {
    // An open card ignores the turn. It can't become its own partner, and a matched card or one
    // about to close does not count again.
    if (_face->IsActive())
        return;
    SetOpen(true);
    _board->OnTurned(*this);
}

void Card::VisitFields(Engine::FieldVisitor& fields) {
    fields.Required("face", _face);
    fields.Required("picture", _picture);
    fields.Operation<&Card::Turn>("Turn", this);
    Component::VisitFields(fields);
}

void BoardScreen::OnStart() {
    const int level = Service<Progress>().Level();
    _title->SetLocalizedTextKey(Locale::LocalizeTextKey("pairs.level").AddParamValue(level));
    // Without a pair OnPair would never be called, and the level could not be won. The upper bound
    // is there because a pair's number picks its picture: with eight pictures, 12 pairs become 8.
    _left = std::clamp(Service<Levels>().Get(level).Pairs, 1, Service<Deck>().Size()); // whatever the table says
    std::vector<int> pairs;
    // Halving gives each number twice: three pairs make 0, 0, 1, 1, 2, 2.
    for (int card = 0; card < 2 * _left; ++card)
        pairs.push_back(card / 2);
    for (const int pair : Engine::Random::Shared().Shuffled(pairs))
        _card->Instantiate(_cards).Get<Card>()->Init(*this, pair);
}

void BoardScreen::OnTurned(Card& card) {
    // Emptied before the comparison, so a card turned while two others wait to close starts a new
    // attempt.
    Card* first = std::exchange(_open, nullptr);
    if (!first)
        _open = &card;
    else if (first->Pair() != card.Pair())
        StartRoutine(CloseSoon(first, &card));
    else
        OnPair();
}

void BoardScreen::OnPair() {
    Engine::Audio::Play("pair");
    if (--_left == 0)
        Win();
}

// The references are taken by value, since the coroutine still needs them after the wait, when
// OnTurned has long returned.
Engine::Routine BoardScreen::CloseSoon(Engine::Ref<Card> first, Engine::Ref<Card> second) {
    co_await Engine::Seconds(kSecondsToRemember);
    first->SetOpen(false);
    second->SetOpen(false);
}

void BoardScreen::Win() {
    auto& progress = Service<Progress>();
    const LevelConfig& level = Service<Levels>().Get(progress.Level());
    Service<ServerEvents::IEventTracker>().Track("pairs.level_won", {{"level", progress.Level()}}).Forget();
    const auto fill = [prize = level.Prize](WonPopup& popup) { popup.Init(prize); };
    UI::Screens().Replace(Engine::Resources::Require<Engine::Template>("screens/won"), false, false,
                          UI::WithComponent<WonPopup>(fill));
    progress.WinLevel(level.Prize); // last, as whoever hears of it may open a popup, which shall lie over this one
}

void BoardScreen::VisitFields(Engine::FieldVisitor& fields) {
    fields.Required("title", _title);
    fields.Required("cards", _cards);
    fields.Required("card", _card);
    Component::VisitFields(fields);
}

void WonPopup::Init(int prize) {
    _prize->SetLocalizedTextKey(Locale::LocalizeTextKey("pairs.coins").AddParamValue(prize));
}

void WonPopup::VisitFields(Engine::FieldVisitor& fields) {
    fields.Required("prize", _prize);
    Component::VisitFields(fields);
}

} // namespace Pairs
