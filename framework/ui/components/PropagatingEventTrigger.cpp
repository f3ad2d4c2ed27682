/*
 * Handles the events it has triggers for and sends the others up from its parent. With a Drag
 * trigger but none for BeginDrag, the parents still hear of the start, yet the drag stays with its
 * present target.
 */
#include "framework/ui/components/PropagatingEventTrigger.h"

namespace Brindle::UIComponents {

void ShareBeginDrag(const SceneObject& object, PointerData& pointer) {
    const Ref<SceneObject> dragged = pointer.dragged;
    Events::kBeginDrag.SendUp(object.Parent(), pointer);
    if (pointer.dragged == dragged)
        return;
    // A handler above has taken the drag, so it is told of the end before the former target is put
    // back.
    Events::kEndDrag.Send(pointer.dragged, pointer);
    pointer.dragged = dragged;
}

void PropagatingEventTrigger::Handle(const EventKind& kind, EventData& event) {
    if (HasTrigger(kind.Type()))
        EventTrigger::Handle(kind, event);
    else if (kind.Type() == EventType::BeginDrag && HasTrigger(EventType::Drag))
        ShareBeginDrag(Object(), static_cast<PointerData&>(event));
    else
        kind.SendUp(Object().Parent(), event);
}

} // namespace Brindle::UIComponents
