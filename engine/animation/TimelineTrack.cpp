/*
 * Gives timeline tracks their length and their fields, and lets marks call operations by name. A
 * mark splits its text into component and operation and offers the call to the object's components
 * in order until one accepts it.
 */
#include "engine/animation/TimelineTrack.h"

#include "engine/base/Console.h"
#include "engine/base/Fields.h"

#include <algorithm>

namespace Engine {

void TimelineMark::VisitFields(FieldVisitor& fields) {
    fields.Field("name", name);
    fields.Field("time", time);
    fields.Field("operation", operation);
    fields.Field("argument", argument);
}

void TimelineMark::Call(SceneObject& object) const {
    if (operation.empty() || operation == "none")
        return;
    // "OfferPopup.Close" becomes "OfferPopup" and "Close". Without a dot, npos + 1 wraps to 0 and
    // the whole text is the operation.
    const size_t dot = operation.rfind('.');
    const std::string component = dot == std::string::npos ? "" : operation.substr(0, dot);
    const std::string called = operation.substr(dot + 1);
    const auto& components = object.Components();
    for (size_t i = 0; i < components.size(); ++i) {
        // Without a component name, whichever component answers first gets the call.
        const bool isMeant = component.empty() || ComponentRegistry::Current().NameOf(*components[i]) == component;
        if (isMeant && CallOperation(*components[i], called, argument))
            return;
    }
    Console::Warning("Nothing on '" + object.Name() + "' answers the timeline's call of '" + operation + "'.");
}

float TimelineTrack::Duration() const {
    // The base must be named, as a plain Duration() would call this method again.
    float duration = ValueTrack::Duration();
    for (const TimelineMark& mark : marks)
        duration = std::max(duration, mark.time);
    for (const TimelineTrack& track : tracks)
        duration = std::max(duration, track.Duration());
    return duration;
}

void TimelineTrack::VisitFields(FieldVisitor& fields) {
    fields.Field("name", name);
    fields.Field("muted", isMuted);
    // The base's fields sit beside the track's own. `bound` isn't visited, so it has to be set
    // from code.
    ValueTrack::VisitFields(fields);
    fields.Field("marks", marks);
    fields.Field("tracks", tracks);
}

} // namespace Engine
