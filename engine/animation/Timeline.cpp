/*
 * Reports a timeline's length: the stored duration, raised to that of its longest track, so a
 * short setting can't cut keys off.
 */
#include "engine/animation/Timeline.h"

#include "engine/base/Fields.h"

#include <algorithm>

namespace Engine {

float Timeline::Duration() const {
    float duration = _duration;
    for (const TimelineTrack& track : _tracks)
        duration = std::max(duration, track.Duration());
    return duration;
}

void Timeline::VisitFields(FieldVisitor& fields) {
    fields.Field("tracks", _tracks);
    fields.Field("duration", _duration);
}

} // namespace Engine
