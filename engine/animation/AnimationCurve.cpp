/*
 * Evaluates a curve piece by piece between neighbouring keys. The constructor and AfterRead both
 * sort the keys, because At finds its piece by binary search and needs rising times.
 */
#include "engine/animation/AnimationCurve.h"

#include "engine/base/Fields.h"

#include <algorithm>

namespace Engine {

void AnimationCurve::Key::VisitFields(FieldVisitor& fields) {
    fields.Field("time", time);
    fields.Field("value", value);
    fields.Field("inTangent", inTangent);
    fields.Field("outTangent", outTangent);
}

AnimationCurve::AnimationCurve(std::vector<Key> keys) : _keys(std::move(keys)) { Sort(); }

void AnimationCurve::Sort() {
    const auto isBefore = [](const Key& a, const Key& b) { return a.time < b.time; };
    if (!std::is_sorted(_keys.begin(), _keys.end(), isBefore)) // steps have two keys at one time, in their order
        std::sort(_keys.begin(), _keys.end(), isBefore);
}

AnimationCurve AnimationCurve::Straight() { return AnimationCurve({{0, 0, 1, 1}, {1, 1, 1, 1}}); }

AnimationCurve AnimationCurve::Smooth() { return AnimationCurve({{0, 0, 0, 0}, {1, 1, 0, 0}}); }

float AnimationCurve::At(float time) const {
    if (_keys.empty())
        return 0;
    // Looks for the first key strictly later than `time`. At the time of a step both of its keys
    // are passed, so the second value counts and `length` below is above zero.
    const auto next = std::upper_bound(_keys.begin(), _keys.end(), time,
                                       [](float moment, const Key& key) { return moment < key.time; });
    if (next == _keys.begin())
        return next->value;
    const Key& from = *(next - 1);
    if (next == _keys.end())
        return from.value;
    // Slopes are per second, so `length` scales them to the piece. Smooth at 0.25: 0.0625 * (1 + 2
    // * 0.75) * 1 = 0.156.
    const float length = next->time - from.time;
    const float t = (time - from.time) / length;
    const float rest = 1 - t;
    // A cubic through both values with both slopes.
    return rest * rest * ((1 + 2 * t) * from.value + t * length * from.outTangent) +
           t * t * ((1 + 2 * rest) * next->value - rest * length * next->inTangent);
}

void AnimationCurve::VisitFields(FieldVisitor& fields) { fields.Field("keys", _keys); }

} // namespace Engine
