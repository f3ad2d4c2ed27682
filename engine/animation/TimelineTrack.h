#pragma once

// A line of a timeline: the course of a value, marks in time, or a group of further tracks.

#include "engine/animation/ValueTrack.h"

#include <string>
#include <vector>

namespace Engine {

/// A moment with a name. When playing comes by, it may call an operation of the track's object: "Close", or
/// "OfferPopup.Close" to name the component.
struct TimelineMark {
    std::string name;
    float time = 0;
    std::string operation;
    std::string argument;

    void VisitFields(FieldVisitor& fields);
    void Call(SceneObject& object) const;
};

struct TimelineTrack : ValueTrack {
    std::string name;
    bool isMuted = false;
    std::vector<TimelineMark> marks;
    std::vector<TimelineTrack> tracks;
    /// Takes the place of the object that the path names.
    Ref<SceneObject> bound;

    /// Also without tracks, as a variant in which nothing moves.
    bool IsGroup() const { return !tracks.empty() || (keys.empty() && marks.empty()); }
    float Duration() const;
    void VisitFields(FieldVisitor& fields);
};

} // namespace Engine
