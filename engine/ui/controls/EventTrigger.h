/*
 * Gathers what the UI handler interfaces deliver into one virtual `Handle`, which gets the event
 * together with its kind. Two stores say what to call: `_triggers`, a list with fields of its own
 * to visit, and `_listeners`, a map that other code fills through `Add`. The overrides keep no
 * state, so a derived class can change the answer to all events by overriding `Handle` alone.
 */
#pragma once

// Calls operations for any event that reaches its object:
//
//     triggers: [{ on: PointerEnter, call: pulse.Play }]
//
// It takes events of every kind away from the objects above, listed or not.

#include "engine/assets/BoundEvent.h"
#include "engine/ui/input/EventKind.h"

#include <map>
#include <utility>
#include <vector>

namespace Engine {

class EventTrigger : public Component,
                     public IPointerEnterHandler,
                     public IPointerExitHandler,
                     public IPointerDownHandler,
                     public IPointerUpHandler,
                     public IPointerClickHandler,
                     public IInitializePotentialDragHandler,
                     public IBeginDragHandler,
                     public IDragHandler,
                     public IEndDragHandler,
                     public IDropHandler,
                     public IScrollHandler,
                     public IUpdateSelectedHandler,
                     public ISelectHandler,
                     public IDeselectHandler,
                     public IMoveHandler,
                     public ISubmitHandler,
                     public ICancelHandler {
public:
    // The map makes an empty `Event` the first time a type is named, so nothing has to be
    // registered beforehand. Later listeners for the same type join that one `Event`.
    void Add(EventType type, Callback<EventData&> listener) { _listeners[type].Add(std::move(listener)); }
    bool HasTrigger(EventType type) const;

    void VisitFields(FieldVisitor& fields) override;

    // The kind has to be passed along because the payload doesn't tell it: eleven of these methods
    // get the same `PointerData`. A new handler needs its interface in the list of bases and a
    // line here with the matching kind.
    void OnPointerEnter(PointerData& pointer) override { Handle(Events::kPointerEnter, pointer); }
    void OnPointerExit(PointerData& pointer) override { Handle(Events::kPointerExit, pointer); }
    void OnPointerDown(PointerData& pointer) override { Handle(Events::kPointerDown, pointer); }
    void OnPointerUp(PointerData& pointer) override { Handle(Events::kPointerUp, pointer); }
    void OnPointerClick(PointerData& pointer) override { Handle(Events::kPointerClick, pointer); }
    void OnInitializePotentialDrag(PointerData& pointer) override { Handle(Events::kInitializePotentialDrag, pointer); }
    void OnBeginDrag(PointerData& pointer) override { Handle(Events::kBeginDrag, pointer); }
    void OnDrag(PointerData& pointer) override { Handle(Events::kDrag, pointer); }
    void OnEndDrag(PointerData& pointer) override { Handle(Events::kEndDrag, pointer); }
    void OnDrop(PointerData& pointer) override { Handle(Events::kDrop, pointer); }
    void OnScroll(PointerData& pointer) override { Handle(Events::kScroll, pointer); }
    void OnUpdateSelected(EventData& event) override { Handle(Events::kUpdateSelected, event); }
    void OnSelect(EventData& event) override { Handle(Events::kSelect, event); }
    void OnDeselect(EventData& event) override { Handle(Events::kDeselect, event); }
    // `Handle` sees the move only as `EventData`; a listener that wants more than the base offers
    // has to cast it back.
    void OnMove(MoveData& move) override { Handle(Events::kMove, move); }
    void OnSubmit(EventData& event) override { Handle(Events::kSubmit, event); }
    void OnCancel(EventData& event) override { Handle(Events::kCancel, event); }

protected:
    /// Every event ends here.
    virtual void Handle(const EventKind& kind, EventData& event);

private:
    struct Trigger {
        // A trigger stands for clicks until its fields name another type.
        EventType on = EventType::PointerClick;
        BoundEvent<EventData&> call;

        void VisitFields(FieldVisitor& fields);
    };

    // A list rather than a map: two triggers may name the same event, and they keep their order.
    std::vector<Trigger> _triggers;
    std::map<EventType, Event<EventData&>> _listeners;
};

} // namespace Engine
