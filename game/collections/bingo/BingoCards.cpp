/*
 * Lets the player choose bingo cards and then plays them. While choosing, a card only raises
 * events; the selection controller passes them on with the card's index as its id, and the shared
 * card manager's updates make it refresh the cards, the texts and the play button. In play, a card
 * looks up a drawn number among its cells and lights it; after a short delay the cell can be
 * tapped, and the tap goes back to the same manager as an event. Both sides build their cells
 * through the same grid, which replaces the old cells on each fill.
 */
#include "game/collections/bingo/BingoCards.h"

#include "game/collections/bingo/BingoFeature.h"
#include "game/contracts/store/Store.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/resources/SimpleResourceWidget.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/effects/ParticleEmitter.h"
#include "engine/ui/layout/GridLayout.h"

#include <cmath>

namespace Lexmoor {
namespace {

constexpr int kColumns = 3;
constexpr float kSparksDelay = 1.1f;
constexpr float kButtonDelay = 0.3f;
constexpr float kAutoselectDelay = 0.1f;
constexpr float kStepSeconds = 0.5f;

} // namespace

// --- A number --------------------------------------------------------------------------------------------------------

void BingoCardNumberController::Init(int number) {
    _num = number;
    _largeText->SetText(std::to_string(number));
    _smallText->SetText(std::to_string(number));
    const BingoLook& look = Bingo().Look();
    TextureLoadManager::LoadTexture(BingoLook::OfNumber(look.SquaresIdleAssets, number), *_idle);
    TextureLoadManager::LoadTexture(BingoLook::OfNumber(look.SquaresActiveAssets, number), *_active);
    TextureLoadManager::LoadTexture(look.SquareSelectedAsset, *_selected);
    _active->Object().SetActive(false);
    _selected->Object().SetActive(false);
    _sparks->Object().SetActive(false);
    _button->SetInteractable(false);
    // Old handlers go first, so a cell that is initialised again does not react twice to one tap.
    _button->clicked.RemoveAll();
    _button->clicked.Add(Bind<&BingoCardNumberController::OnTap>(this));
}

// The sparks come after 1.1 s and the button opens 0.3 s later, so a lit number can be tapped
// after 1.4 s. The wait is a sequence of the shared director and stops while the others are
// paused.
void BingoCardNumberController::Light() {
    _idle->Object().SetActive(false);
    _active->Object().SetActive(true);
    Bingo()
        .Animations.CreateSequence("BingoCardNumber", this)
        .Wait(kSparksDelay)
        .Call([this] {
            Audio::Play("btn_stars");
            ThrowSparks(*_sparks, Bingo().Run().ColorOf(_num));
        })
        .Wait(kButtonDelay)
        .Call([this] { _button->SetInteractable(true); });
}

// `silent` leaves out both the sound and the event. It serves marks that are already recorded,
// when a card is restored, and the celebration, which plays the sound itself.
void BingoCardNumberController::Mark(bool silent) {
    // A second call has no effect, so `NumberSelected` is raised at most once for a cell.
    if (std::exchange(_isSelected, true))
        return;
    for (Image* image : {_idle.Get(), _active.Get()})
        image->Object().SetActive(false);
    _largeText->Object().SetActive(false);
    _selected->Object().SetActive(true);
    _sparks->Object().SetActive(false);
    _button->SetInteractable(false);
    Tween::ScaleTo(this, 1, 0.2f).From(Vector3{0.8f, 0.8f, 1}).SetEase(Ease::OutBack);
    if (silent)
        return;
    Audio::Play("ui_node_down");
    NumberSelected(_num);
}

void BingoCardNumberController::VisitFields(FieldVisitor& fields) {
    fields.Required("button", _button);
    fields.Required("idle", _idle);
    fields.Required("active", _active);
    fields.Required("selected", _selected);
    fields.Required("largeText", _largeText);
    fields.Required("smallText", _smallText);
    fields.Required("sparks", _sparks);
}

// Returns the cells in the order of `numbers`; `AutoselectAnimation` marks them in that order.
// References from an earlier fill are no longer of use, as those cells are destroyed here.
std::vector<Ref<BingoCardNumberController>> BingoNumbersGrid::Fill(const std::vector<int>& numbers) {
    Object().DestroyChildren();
    // Rounds up, so a last row that is not full still counts: 9 numbers make (9 + 2) / 3 = 3 rows,
    // 10 make 4.
    const auto rows = static_cast<float>((numbers.size() + kColumns - 1) / kColumns);
    // Cells are square, so the tighter direction decides. A grid of 600 by 480 with 9 numbers
    // gives min(200, 160) - 14 = 146.
    const float side =
        std::nearbyint(std::min(GetTransform().Width() / kColumns, GetTransform().Height() / rows) - _gridCellDistance);
    Get<GridLayout>()->SetCellSize({side, side});
    const auto cell = Resources::Require<Template>(BingoCardNumberController::kTemplate);
    std::vector<Ref<BingoCardNumberController>> cells;
    for (const int number : numbers) {
        cells.emplace_back(cell->Instantiate(&Object()).Get<BingoCardNumberController>());
        cells.back()->Init(number);
    }
    return cells;
}

void BingoNumbersGrid::VisitFields(FieldVisitor& fields) { fields.Field("gridCellDistance", _gridCellDistance); }

// --- Choosing --------------------------------------------------------------------------------------------------------

void BingoCardController::Init(const std::vector<int>& cardNumbers) {
    const BingoLook& look = Bingo().Look();
    TextureLoadManager::LoadTexture(look.CardSelectedBackgroundAsset, *_selectedBackground);
    TextureLoadManager::LoadTexture(look.CardBackgroundAsset, *_background);
    _numbers->Fill(cardNumbers);
    _cost->Setup(Bingo().Run().ExtraCardCost.FirstElement());
}

// Decides which look and which button a card shows. With nothing selected each card offers plain
// selection. With one selected, another card is for sale unless it was bought, the selection is
// fully paid or no extra cost is set; then it can be selected as before. At the maximum the
// remaining cards turn inactive, and the selected ones lose their unselect button.
void BingoCardController::Selected(bool selected, bool cardAlreadyBought, int selectedCount, bool allPaid) {
    const bool isInactive = !selected && selectedCount >= BingoCardsManager::MaxCardsSelected;
    const bool isForSale =
        !selected && selectedCount == 1 && !allPaid && !cardAlreadyBought && !Bingo().Run().ExtraCardCost.IsEmpty();
    _selectedLook->SetActive(selected);
    _unselectedLook->SetActive(!selected && !isInactive);
    _inactiveLook->SetActive(isInactive);
    _purchase->SetActive(isForSale);
    _select->SetActive(!selected && !isInactive && !isForSale);
    _unselect->SetActive(selected && selectedCount < BingoCardsManager::MaxCardsSelected);
}

void BingoCardController::Select() {
    Audio::Play("btn_main");
    CardSelected();
}

void BingoCardController::Unselect() {
    Audio::Play("btn_close");
    CardDeselected();
}

void BingoCardController::Purchase() {
    Audio::Play("btn_main");
    CardPurchase();
}

void BingoCardController::VisitFields(FieldVisitor& fields) {
    fields.Required("numbers", _numbers);
    fields.Required("select", _select);
    fields.Required("unselect", _unselect);
    fields.Required("purchase", _purchase);
    fields.Required("selectedLook", _selectedLook);
    fields.Required("unselectedLook", _unselectedLook);
    fields.Required("inactiveLook", _inactiveLook);
    fields.Required("selectedBackground", _selectedBackground);
    fields.Required("background", _background);
    fields.Required("cost", _cost);
    fields.Operation<&BingoCardController::Select>("Select", this);
    fields.Operation<&BingoCardController::Unselect>("Unselect", this);
    fields.Operation<&BingoCardController::Purchase>("Purchase", this);
}

void BingoCardsSelectionController::OnStart() {
    auto& cards = Bingo().Cards;
    // Runs now and again whenever cards are generated. Cards without a place are logged and
    // skipped, and places without a card are hidden.
    const auto build = [this, &cards] {
        const auto& list = cards.CardsList();
        for (size_t i = 0; i < list.size(); ++i)
            if (i < _cardsList.size())
                _cardsList[i]->Init(list[i]);
            else
                Log::e("Missing bingo card in Bingo Screen. Check connection in template.");
        for (size_t i = 0; i < _cardsList.size(); ++i)
            _cardsList[i]->Object().SetActive(i < list.size());
        Refresh();
    };
    // The position in `_cardsList` is the card's id for the manager, so the order of the list in
    // the template matters. The handlers are added here and not in `build`, which may run several
    // times and would add them again.
    for (int id = 0; id < std::ssize(_cardsList); ++id) {
        BingoCardController& card = *_cardsList[static_cast<size_t>(id)];
        card.CardSelected.Add(Bind(this, [&cards, id] { cards.SelectCard(id); }));
        card.CardDeselected.Add(Bind(this, [&cards, id] { cards.DeselectCard(id); }));
        card.CardPurchase.Add(Bind(this, [this, id] { Purchase(id); }));
    }
    _cardsGenerated = cards.CardsGenerated.Subscribe(build);
    _selectionUpdate = cards.CardsSelectionUpdate.Subscribe([this] { Refresh(); });
    // The cards may have been generated before this screen subscribed, so the first build does not
    // wait for the event.
    build();
}

// A purchase that fails leads to the shop, opened with the card as the tracked source.
void BingoCardsSelectionController::Purchase(int cardId) {
    if (!Bingo().PurchaseCard(cardId))
        Service<IShop>().Open(TrackingOpenSource::BingoEvent_BuyCard);
}

void BingoCardsSelectionController::Refresh() {
    auto& bingo = Bingo();
    const int count = static_cast<int>(bingo.Progress().SelectedCardsIds.size());
    for (int id = 0; id < std::ssize(_cardsList); ++id)
        _cardsList[static_cast<size_t>(id)]->Selected(bingo.Cards.CardAlreadySelected(id),
                                                      bingo.Cards.CardAlreadyBought(id), count,
                                                      bingo.Cards.SelectedAndPurchasedIsTheSame());
    _playButton->SetInteractable(count > 0);
    // Both tables are indexed by the number of selected cards, so that number must stay between 0
    // and 2; a higher maximum needs more entries. With one card the title asks for a second while
    // the button already offers to play.
    static constexpr const char* kPlayKeys[] = {"bingo_choose_card_button", "bingo_play_one_card_button",
                                                "bingo_play_two_cards_button"};
    static constexpr const char* kTitleKeys[] = {"bingo_choose_card_title", "bingo_choose_second_card_title",
                                                 "bingo_play_two_cards_button"};
    _playText->SetTextKey(kPlayKeys[count]);
    _title->SetTextKey(kTitleKeys[count]);
}

void BingoCardsSelectionController::Play() {
    // Once balls have been drawn, a further tap neither draws again nor sends the tracking event.
    if (Bingo().Balls.BallsHaveBeenDrawn())
        return;
    Audio::Play("btn_main");
    Bingo().Balls.DrawBalls();
    Bingo().Track("bingo.gameplay_started");
}

void BingoCardsSelectionController::VisitFields(FieldVisitor& fields) {
    fields.Required("title", _title);
    fields.Required("playText", _playText);
    fields.Required("playButton", _playButton);
    fields.Field("cardsList", _cardsList);
    fields.Operation<&BingoCardsSelectionController::Play>("Play", this);
}

// --- Playing ---------------------------------------------------------------------------------------------------------

void BingoCardGameplayController::Init(const std::vector<int>& cardNumbers, int cardId) {
    _cardId = cardId;
    TextureLoadManager::LoadTexture(Bingo().Look().CardBackgroundAsset, *_background);
    _glow->SetActive(false);
    _glow->GetTransform().SetLocalScale(1);
    // Set only if the card has stepped aside. Taking the value out also clears it, so the next
    // `Init` does not move the card again.
    if (const auto place = std::exchange(_place, {})) {
        GetTransform().SetAnchoredPosition(*place);
        GetTransform().SetLocalScale(1);
        _view->SetAlpha(1);
    }
    _numbers = _grid->Fill(cardNumbers);
    // A card that is only shown gets no handlers and no restored marks.
    if (cardId < 0)
        return;
    auto& cards = Bingo().Cards;
    for (const auto& number : _numbers) {
        number->NumberSelected.Add([&cards, cardId](int num) { cards.SelectedNumber(num, cardId); });
        // The screen may have been left in the middle of the bingo.
        if (cards.IsMarked(number->Num(), cardId))
            number->Mark(true);
        else if (cards.IsDiscovered(number->Num()))
            number->Light();
    }
    if (cards.AllNumbersDiscoveredInAtLeastOneCard() == cardId)
        ShowGlow();
}

// A number that is not on this card is ignored. Otherwise the event hands over the cell itself, so
// a listener can use its place on the screen.
void BingoCardGameplayController::ApplyNumber(int ballId) {
    const auto cell = std::ranges::find_if(_numbers, [ballId](const auto& number) { return number->Num() == ballId; });
    if (cell == _numbers.end())
        return;
    (*cell)->Light();
    NumberActivated(**cell);
}

void BingoCardGameplayController::ShowGlow() {
    // An active glow is already pulsing; without this test a second loop would scale the same
    // object.
    if (_glow->IsActive())
        return;
    _glow->SetActive(true);
    Bingo()
        .Animations.CreateSequence("bingo_card_glow", _glow)
        .Append(Tween::ScaleTo(_glow, _glowMaxScale, _glowAnimDuration / 2).SetEase(Ease::InOutSine))
        .SetLoops(kForever, Loop::BackAndForth)
        .RestWhenLeftAlone();
}

void BingoCardGameplayController::StepBack(float side) {
    Step(side * 180, 0.8f);
    Tween::FadeTo(_view, 0.6f, kStepSeconds);
}

void BingoCardGameplayController::StepForward(float side) {
    // The card grows to 1.2, so it is put in front of its siblings, which it may overlap.
    Object().MoveToFront();
    Step(side * 160, 1.2f);
}

// Remembers the place for `Init` to restore. Only one step may be made between two calls of
// `Init`, since a second would store the shifted place. From x = 100, stepping back to the left
// leads to 100 - 180 = -80.
void BingoCardGameplayController::Step(float x, float scale) {
    _place = GetTransform().AnchoredPosition();
    Tween::MoveAnchoredXTo(this, _place->x + x, kStepSeconds);
    Tween::ScaleTo(this, scale, kStepSeconds);
}

// Marks the cells one after another, 0.1 s apart: the first at once, the ninth after 0.8 s. Each
// call holds its own reference to the cell, not an index, so it does not depend on `_numbers`
// staying the same.
void BingoCardGameplayController::AutoselectAnimation() {
    for (size_t i = 0; i < _numbers.size(); ++i)
        Sequence(_numbers[i].Get()).Wait(static_cast<float>(i) * kAutoselectDelay).Call([number = _numbers[i]] {
            number->Mark(true);
            Audio::Play("ui_node_down");
        });
}

void BingoCardGameplayController::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("grid", _grid);
    fields.Required("glow", _glow);
    fields.Required("view", _view);
    fields.Field("glowMaxScale", _glowMaxScale);
    fields.Field("glowAnimDuration", _glowAnimDuration);
}

} // namespace Lexmoor
