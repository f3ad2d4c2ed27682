#pragma once

// The course of one value of one object, as clips and timelines hold it:
//
//     { object: "card/icon", value: Scale, keys: [{ number: 0 }, { time: 0.3, number: 1, ease: OutBack }] }

#include "engine/animation/AnimatedValue.h"

#include <string>
#include <vector>

namespace Engine {

struct ValueKey : WrittenValue {
    float time = 0;
    Ease ease = Ease::Linear; // on the way to this key

    void VisitFields(FieldVisitor& fields);
};

struct ValueTrack {
    std::string object; // the path from the object that plays; empty for that one itself
    AnimatedValue value = AnimatedValue::Position;
    std::vector<ValueKey> keys; // in the order of their times

    float Duration() const { return keys.empty() ? 0 : keys.back().time; }
    /// Shows the value as it is at a time. An object that is not there is passed over.
    void Show(SceneObject* object, float time) const;

    void VisitFields(FieldVisitor& fields);
};

/// The object at the end of a track's path.
SceneObject* FindTracked(SceneObject& player, const std::string& path);

} // namespace Engine
