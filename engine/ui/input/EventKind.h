#pragma once

// The kinds of events, and how one reaches its handlers:
//
//     Events::kPointerDown.SendUp(Object().Parent(), pointer);     // hands an event on to those above

#include "engine/base/Enum.h"
#include "engine/ui/input/Handlers.h"

namespace Engine {

enum class EventType {
    PointerEnter,
    PointerExit,
    PointerDown,
    PointerUp,
    PointerClick,
    InitializePotentialDrag,
    BeginDrag,
    Drag,
    EndDrag,
    Drop,
    Scroll,
    EndScroll,
    UpdateSelected,
    Select,
    Deselect,
    Move,
    Submit,
    Cancel,
};
ENUM_NAMES(EventType, PointerEnter, PointerExit, PointerDown, PointerUp, PointerClick, InitializePotentialDrag,
           BeginDrag, Drag, EndDrag, Drop, Scroll, EndScroll, UpdateSelected, Select, Deselect, Move, Submit, Cancel)

class EventKind {
public:
    /// Of the handler interface's operation.
    template <auto Method>
    static constexpr EventKind Of(EventType type) {
        return EventKind(type, &Deliver<Method>);
    }

    EventType Type() const { return _type; }

    /// Calls every handler on the object itself, in component order; false when it has none or is inactive.
    /// A handler's error is logged, and the next one is called.
    bool Send(SceneObject* object, EventData& event) const;
    bool IsHandledBy(const SceneObject& object) const;
    /// The nearest object that handles the kind, from `object` upwards; none when there is none.
    SceneObject* FindHandler(SceneObject* object) const;
    /// Sends the event to what `FindHandler` finds, and returns that object.
    SceneObject* SendUp(SceneObject* object, EventData& event) const;

private:
    template <class Method>
    struct Operation;
    template <class HandlerType, class DataType>
    struct Operation<void (HandlerType::*)(DataType&)> {
        using Handler = HandlerType;
        using Data = DataType;
    };

    /// False when the component is no handler. Without an event it is only asked.
    template <auto Method>
    static bool Deliver(Component& component, EventData* event) {
        auto* handler = component.To<typename Operation<decltype(Method)>::Handler>();
        if (handler && event)
            (handler->*Method)(static_cast<typename Operation<decltype(Method)>::Data&>(*event));
        return handler;
    }

    constexpr EventKind(EventType type, bool (*deliver)(Component&, EventData*)) : _type(type), _deliver(deliver) {}

    EventType _type;
    bool (*_deliver)(Component&, EventData*);
};

namespace Events {

inline constexpr auto kPointerEnter = EventKind::Of<&IPointerEnterHandler::OnPointerEnter>(EventType::PointerEnter);
inline constexpr auto kPointerExit = EventKind::Of<&IPointerExitHandler::OnPointerExit>(EventType::PointerExit);
inline constexpr auto kPointerDown = EventKind::Of<&IPointerDownHandler::OnPointerDown>(EventType::PointerDown);
inline constexpr auto kPointerUp = EventKind::Of<&IPointerUpHandler::OnPointerUp>(EventType::PointerUp);
inline constexpr auto kPointerClick = EventKind::Of<&IPointerClickHandler::OnPointerClick>(EventType::PointerClick);
inline constexpr auto kInitializePotentialDrag =
    EventKind::Of<&IInitializePotentialDragHandler::OnInitializePotentialDrag>(EventType::InitializePotentialDrag);
inline constexpr auto kBeginDrag = EventKind::Of<&IBeginDragHandler::OnBeginDrag>(EventType::BeginDrag);
inline constexpr auto kDrag = EventKind::Of<&IDragHandler::OnDrag>(EventType::Drag);
inline constexpr auto kEndDrag = EventKind::Of<&IEndDragHandler::OnEndDrag>(EventType::EndDrag);
inline constexpr auto kDrop = EventKind::Of<&IDropHandler::OnDrop>(EventType::Drop);
inline constexpr auto kScroll = EventKind::Of<&IScrollHandler::OnScroll>(EventType::Scroll);
inline constexpr auto kEndScroll = EventKind::Of<&IEndScrollHandler::OnEndScroll>(EventType::EndScroll);
inline constexpr auto kUpdateSelected =
    EventKind::Of<&IUpdateSelectedHandler::OnUpdateSelected>(EventType::UpdateSelected);
inline constexpr auto kSelect = EventKind::Of<&ISelectHandler::OnSelect>(EventType::Select);
inline constexpr auto kDeselect = EventKind::Of<&IDeselectHandler::OnDeselect>(EventType::Deselect);
inline constexpr auto kMove = EventKind::Of<&IMoveHandler::OnMove>(EventType::Move);
inline constexpr auto kSubmit = EventKind::Of<&ISubmitHandler::OnSubmit>(EventType::Submit);
inline constexpr auto kCancel = EventKind::Of<&ICancelHandler::OnCancel>(EventType::Cancel);

} // namespace Events

} // namespace Engine
