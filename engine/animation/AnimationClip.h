#pragma once

// A short animation of an object and what lies below it, kept in a file:
//
//     AnimationClip {
//         tracks: [
//             { value: Alpha, keys: [{ number: 0 }, { time: 0.2, number: 1 }] }
//             { object: "icon", value: Position, keys: [{ point: 0 -40 }, { time: 0.3, point: 0 0, ease: OutBack }] }
//         ]
//     }

#include "engine/animation/ValueTrack.h"
#include "engine/base/Asset.h"

#include <vector>

namespace Engine {

class AnimationClip : public DataAsset {
public:
    /// Seconds up to the last key.
    float Length() const;
    void Show(SceneObject& object, float time) const;

    void VisitFields(FieldVisitor& fields) override;

private:
    std::vector<ValueTrack> _tracks;
};

} // namespace Engine
