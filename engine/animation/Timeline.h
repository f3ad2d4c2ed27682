#pragma once

// A longer animation in named tracks, kept in a file and played by a `TimelineDirector`:
//
//     Timeline {
//         tracks: [
//             { name: "Sparks", object: "sparks", value: Active, keys: [{ number: 1 }, { time: 1, number: 0 }] }
//             { name: "Markers", marks: [{ name: "change", time: 0.5, operation: "OnChange" }] }
//         ]
//     }

#include "engine/animation/TimelineTrack.h"
#include "engine/base/Asset.h"

namespace Engine {

class Timeline : public DataAsset {
public:
    const std::vector<TimelineTrack>& Tracks() const { return _tracks; }
    /// As told, but at least up to the last key and mark. A timeline without either has no length.
    float Duration() const;

    void VisitFields(FieldVisitor& fields) override;

private:
    std::vector<TimelineTrack> _tracks;
    float _duration = 0;
};

} // namespace Engine
