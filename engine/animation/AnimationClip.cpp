/*
 * A clip is as long as its longest track, and showing a moment passes the same time to each track
 * along with the object that track names.
 */
#include "engine/animation/AnimationClip.h"

#include "engine/base/Fields.h"

#include <algorithm>

namespace Engine {

float AnimationClip::Length() const {
    float length = 0;
    for (const ValueTrack& track : _tracks)
        length = std::max(length, track.Duration());
    return length;
}

void AnimationClip::Show(SceneObject& object, float time) const {
    for (const ValueTrack& track : _tracks)
        track.Show(FindTracked(object, track.object), time);
}

void AnimationClip::VisitFields(FieldVisitor& fields) { fields.Field("tracks", _tracks); }

} // namespace Engine
