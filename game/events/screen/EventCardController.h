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

/// A new event's card shines on the first page that shows it, until the player leaves that page. Meanwhile the page may
/// make its cards again, as when another event begins.
class EventNews {
public:
    void Begin() { _areDue = true; }
    /// No page has shown them yet.
    bool AreDue() const { return _areDue; }
    /// Whether a card that is made for this page shines.
    bool ShineOn(SceneObject& page) {
        if (std::exchange(_areDue, false))
            _page = &page;
        return _page == &page;
    }

private:
    bool _areDue = false;
    Ref<SceneObject> _page;
};

class BaseEventCardController : public Component {
public:
    Event<> OnClickCardButton;

    virtual bool IsEventActive() const = 0;
    virtual bool IsEventUnlocked() const = 0;
    virtual bool HasAlert() const = 0;
    /// In seconds.
    virtual std::int64_t TimeLeft() const = 0;

    virtual void Init(const EventCard& card);
    /// Without a card it hides until there is one again.
    void UpdateState(const EventCard* card);
    virtual void ClickCardAction() { OnClickCardButton(); }

    void VisitFields(FieldVisitor& fields) override;

protected:
    const EventCard& Card() const { return _card; }

    Ref<BackgroundTitleController> _backgroundTitle;
    Ref<CounterComponent> _countdown;

private:
    EventCard _card;
};

} // namespace Lexmoor
