/*
 * Sends the event from the component's data to the dispatcher, at the start if the flag is set, or
 * through the operation `Raise`. Without an event, both do nothing.
 */
#include "framework/ui/events/GameEventRaiser.h"

#include "engine/base/Fields.h"

namespace Brindle::GameEvent {

void GameEventRaiser::Raise() {
    if (_event)
        _gameEventDispatcher->Raise(*_event);
}

void GameEventRaiser::OnStart() {
    if (_raiseOnStart)
        Raise();
}

void GameEventRaiser::VisitFields(FieldVisitor& fields) {
    fields.Required("event", _event);
    fields.Field("raiseOnStart", _raiseOnStart);
    fields.Operation<&GameEventRaiser::Raise>("Raise", this);
}

} // namespace Brindle::GameEvent
