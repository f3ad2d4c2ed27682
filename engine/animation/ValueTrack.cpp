/*
 * Shows the value of a keyed track at a given time on an object. Nothing is kept between calls, so
 * times may come in any order. Keys must be sorted by time.
 */
#include "engine/animation/ValueTrack.h"

#include "engine/base/Fields.h"

#include <algorithm>

namespace Engine {

void ValueKey::VisitFields(FieldVisitor& fields) {
    fields.Field("time", time);
    fields.Field("ease", ease);
    WrittenValue::VisitFields(fields);
}

void ValueTrack::VisitFields(FieldVisitor& fields) {
    fields.Field("object", object);
    fields.Field("value", value);
    fields.Field("keys", keys);
}

void ValueTrack::Show(SceneObject* shown, float time) const {
    const ValueAccess access = shown && !keys.empty() ? Find(value, *shown) : ValueAccess();
    if (!access)
        return;
    const auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                       [](float moment, const ValueKey& key) { return moment < key.time; });
    // Before the first key its value holds, after the last key the last one.
    const ValueKey& from = next == keys.begin() ? *next : *(next - 1);
    Numbers numbers = from.For(value);
    const bool isBetween = next != keys.begin() && next != keys.end();
    if (isBetween && value != AnimatedValue::Active) { // there is nothing between on and off
        // The ease belongs to the key ahead. That key is strictly later than `time`, so the
        // divisor is never zero. Halfway from 10 to 20, an even ease gives 15.
        const float way = EaseAt(next->ease, (time - from.time) / (next->time - from.time));
        const Numbers to = next->For(value);
        for (size_t i = 0; i < numbers.size(); ++i)
            numbers[i] += (to[i] - numbers[i]) * way;
    }
    access.set(numbers);
}

SceneObject* FindTracked(SceneObject& player, const std::string& path) {
    return path.empty() ? &player : player.Find(path);
}

} // namespace Engine
