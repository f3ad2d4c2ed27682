#pragma once

// A card of the events screen. Each source of events derives its own.

#include "game/contracts/events/EventCards.h"

#include "engine/scene/Component.h"

namespace Engine {
class Image;
}
namespace Brindle::Locale {
class LocalizedTextBase;
}

namespace Lexmoor {

class CardGlow;
class CounterComponent;

/// The card's ground and title. It shines while the card wants attention.
class BackgroundTitleController : public Component {
public:
    void Init(const std::string& backgroundAsset, const std::string& titleTid, bool glow);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _background;
    Ref<Locale::LocalizedTextBase> _title;
    Ref<CardGlow> _glow;
};

class BaseEventCardController : public Component {
public:
    Event<> OnClickCardButton;
    /// Raised when the card is gone, or has nothing more to show.
    Event<> OnCardDestroyed;

    virtual bool IsEventActive() const = 0;
    virtual bool IsEventUnlocked() const = 0;
    virtual bool HasAlert() const = 0;
    /// In seconds.
    virtual std::int64_t TimeLeft() const = 0;

    virtual void Init(const EventCard& card);
    /// Without a card it hides.
    void UpdateState(const EventCard* card);
    virtual void ClickCardAction() { OnClickCardButton(); }

    void VisitFields(FieldVisitor& fields) override;
    void OnDestroy() override { OnCardDestroyed(); }

protected:
    const EventCard& Card() const { return _card; }

    Ref<BackgroundTitleController> _backgroundTitle;
    Ref<CounterComponent> _countdown;

private:
    EventCard _card;
};

} // namespace Lexmoor
