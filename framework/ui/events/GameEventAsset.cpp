/*
 * Reads the two assets' fields: the event class's name, which is required, and a group's list of
 * assets.
 */
#include "framework/ui/events/GameEventAsset.h"

#include "engine/base/Fields.h"

namespace Brindle::GameEvent {

void GameEventAsset::VisitFields(FieldVisitor& fields) { fields.Required("eventName", EventName); }

void GameEventsGroup::VisitFields(FieldVisitor& fields) { fields.Field("eventAssets", EventAssets); }

} // namespace Brindle::GameEvent
