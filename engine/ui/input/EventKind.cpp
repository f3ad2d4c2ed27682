/*
 * Delivers an event to the components of one object, or climbs to the nearest object that has a
 * handler. Asking and delivering go through the same function pointer, which gets null for the
 * event when it only asks.
 */
#include "engine/ui/input/EventKind.h"

#include "engine/base/Console.h"

namespace Engine {

bool EventKind::Send(SceneObject* object, EventData& event) const {
    if (!object || !object->IsActiveInHierarchy())
        return false;
    bool isHandled = false;
    const auto& components = object->Components();
    for (size_t i = 0; i < components.size(); ++i) { // handlers may add components
        Component& component = *components[i];
        // Looked at when its turn comes, since an earlier handler may have switched this component
        // off.
        if (component.IsEnabled() && !component.IsDying())
            Guard([&] { isHandled |= _deliver(component, &event); });
    }
    return isHandled;
}

bool EventKind::IsHandledBy(const SceneObject& object) const {
    if (!object.IsActiveInHierarchy())
        return false;
    for (const auto& component : object.Components())
        if (component->IsEnabled() && !component->IsDying() && _deliver(*component, nullptr))
            return true;
    return false;
}

SceneObject* EventKind::FindHandler(SceneObject* object) const {
    while (object && !IsHandledBy(*object))
        object = object->Parent();
    return object;
}

SceneObject* EventKind::SendUp(SceneObject* object, EventData& event) const {
    SceneObject* handler = FindHandler(object);
    // Finds no handler up to the root: `Send` takes the null and does nothing.
    Send(handler, event);
    return handler;
}

} // namespace Engine
