#pragma once

// What a component implements to take part in the pointer's and the keys' events.
// An event goes to the nearest object, from the one concerned upwards, that has a handler; all handlers there get it.
// Enter and exit go to every object on the way up.

#include "engine/ui/input/EventData.h"

namespace Engine {

class IPointerEnterHandler {
public:
    virtual ~IPointerEnterHandler() = default;
    virtual void OnPointerEnter(PointerData& pointer) = 0;
};

class IPointerExitHandler {
public:
    virtual ~IPointerExitHandler() = default;
    virtual void OnPointerExit(PointerData& pointer) = 0;
};

class IPointerDownHandler {
public:
    virtual ~IPointerDownHandler() = default;
    virtual void OnPointerDown(PointerData& pointer) = 0;
};

/// Goes to the object that took the press, wherever the pointer is by now.
class IPointerUpHandler {
public:
    virtual ~IPointerUpHandler() = default;
    virtual void OnPointerUp(PointerData& pointer) = 0;
};

class IPointerClickHandler {
public:
    virtual ~IPointerClickHandler() = default;
    virtual void OnPointerClick(PointerData& pointer) = 0;
};

/// The pointer went down on something that can be dragged.
class IInitializePotentialDragHandler {
public:
    virtual ~IInitializePotentialDragHandler() = default;
    virtual void OnInitializePotentialDrag(PointerData& pointer) = 0;
};

class IBeginDragHandler {
public:
    virtual ~IBeginDragHandler() = default;
    virtual void OnBeginDrag(PointerData& pointer) = 0;
};

/// Without this one, an object gets no other drag event either.
class IDragHandler {
public:
    virtual ~IDragHandler() = default;
    virtual void OnDrag(PointerData& pointer) = 0;
};

class IEndDragHandler {
public:
    virtual ~IEndDragHandler() = default;
    virtual void OnEndDrag(PointerData& pointer) = 0;
};

/// Something that is being dragged was let go over the object.
class IDropHandler {
public:
    virtual ~IDropHandler() = default;
    virtual void OnDrop(PointerData& pointer) = 0;
};

class IScrollHandler {
public:
    virtual ~IScrollHandler() = default;
    virtual void OnScroll(PointerData& pointer) = 0;
};

/// For input modules that tell when scrolling stops; the standard one does not.
class IEndScrollHandler {
public:
    virtual ~IEndScrollHandler() = default;
    virtual void OnEndScroll(PointerData& pointer) = 0;
};

/// Every frame, to the selected object.
class IUpdateSelectedHandler {
public:
    virtual ~IUpdateSelectedHandler() = default;
    virtual void OnUpdateSelected(EventData& event) = 0;
};

class ISelectHandler {
public:
    virtual ~ISelectHandler() = default;
    virtual void OnSelect(EventData& event) = 0;
};

class IDeselectHandler {
public:
    virtual ~IDeselectHandler() = default;
    virtual void OnDeselect(EventData& event) = 0;
};

/// An arrow key, to the selected object.
class IMoveHandler {
public:
    virtual ~IMoveHandler() = default;
    virtual void OnMove(MoveData& move) = 0;
};

/// The enter key, to the selected object.
class ISubmitHandler {
public:
    virtual ~ISubmitHandler() = default;
    virtual void OnSubmit(EventData& event) = 0;
};

/// The escape key, to the selected object.
class ICancelHandler {
public:
    virtual ~ICancelHandler() = default;
    virtual void OnCancel(EventData& event) = 0;
};

} // namespace Engine
