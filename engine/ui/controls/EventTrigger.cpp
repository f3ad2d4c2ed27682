/*
 * Passes an event first to the calls listed in the trigger fields, in their order, then to the
 * listeners kept for its type.
 */
#include "engine/ui/controls/EventTrigger.h"

#include <algorithm>

namespace Engine {

void EventTrigger::Trigger::VisitFields(FieldVisitor& fields) {
    fields.Field("on", on);
    fields.Field("call", call);
}

void EventTrigger::VisitFields(FieldVisitor& fields) { fields.Field("triggers", _triggers); }

bool EventTrigger::HasTrigger(EventType type) const {
    return _listeners.contains(type) ||
           std::any_of(_triggers.begin(), _triggers.end(), [&](const Trigger& trigger) { return trigger.on == type; });
}

void EventTrigger::Handle(const EventKind& kind, EventData& event) {
    for (const Trigger& trigger : _triggers)
        if (trigger.on == kind.Type())
            trigger.call(event);
    // Looked up with find, as operator[] would add an empty entry and make HasTrigger say yes.
    if (const auto listeners = _listeners.find(kind.Type()); listeners != _listeners.end())
        listeners->second(event);
}

} // namespace Engine
