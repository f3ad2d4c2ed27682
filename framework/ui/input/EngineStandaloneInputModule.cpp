/*
 * Repeats the events that the engine's module sends on the module's own object, so that a subclass
 * can hear them all in one place. The real target comes first, and the copy follows even if no
 * handler was found.
 */
#include "framework/ui/input/EngineStandaloneInputModule.h"

namespace Brindle::EventSystems {

void EngineStandaloneInputModule::Send(const EventKind& kind, SceneObject* target, EventData& event) {
    InputModule::Send(kind, target, event);
    Mirror(kind, event);
}

SceneObject* EngineStandaloneInputModule::SendUp(const EventKind& kind, SceneObject* target, EventData& event) {
    SceneObject* handler = InputModule::SendUp(kind, target, event);
    Mirror(kind, event);
    return handler;
}

void EngineStandaloneInputModule::Drag(PointerData& pointer) {
    // Silences `Mirror` for whatever the engine sends during the drag.
    _isDragging = true;
    InputModule::Drag(pointer);
    _isDragging = false;
}

void EngineStandaloneInputModule::ProcessTouchEnd(PointerData& finger) {
    InputModule::ProcessTouchEnd(finger);
    Mirror(Events::kPointerExit, finger);
}

void EngineStandaloneInputModule::Mirror(const EventKind& kind, EventData& event) {
    // Calls the engine's `Send` by name; this class's own would mirror the copy again, without
    // end.
    if (!_isDragging)
        InputModule::Send(kind, &Object(), event);
}

} // namespace Brindle::EventSystems
