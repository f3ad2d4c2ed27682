/*
 * Fills the parts that event cards share: picture, title, glow and countdown. Init goes through
 * the derived class, whose HasAlert decides on the glow, so what that reads must be ready before.
 * UpdateState shows and refills a card or hides it.
 */
#include "game/events/screen/EventCardController.h"

#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {

void BackgroundTitleController::Init(const std::string& backgroundAsset, const std::string& titleTid, bool glow) {
    TextureLoadManager::LoadTexture(backgroundAsset, *_background);
    _title->SetTextKey(titleTid);
    _glow->SetGlow(glow);
}

void BackgroundTitleController::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("title", _title);
    fields.Required("glow", _glow);
}

void BaseEventCardController::Init(const EventCard& card) {
    // Stored first, because HasAlert below may read it through Card().
    _card = card;
    _backgroundTitle->Init(card.CardAsset, card.Title, HasAlert());
    _countdown->SetUp(static_cast<double>(card.EndTimestamp), true, CounterComponent::DisplayType::SHORT);
}

void BaseEventCardController::UpdateState(const EventCard* card) {
    Object().SetActive(card != nullptr);
    if (card)
        Init(*card);
}

void BaseEventCardController::VisitFields(FieldVisitor& fields) {
    fields.Required("backgroundTitle", _backgroundTitle);
    fields.Required("countdown", _countdown);
    // The method is virtual, so a derived card's override runs here.
    fields.Operation<&BaseEventCardController::ClickCardAction>("ClickCardAction", this);
}

} // namespace Lexmoor
