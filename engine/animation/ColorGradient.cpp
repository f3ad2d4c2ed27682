/*
 * Blends the two colours on either side of a moment. KeySpan finds that pair and the share of the
 * way between them, for evenly spaced keys as well as timed ones.
 */
#include "engine/animation/ColorGradient.h"

#include "engine/base/Fields.h"

namespace Engine {

KeySpan KeySpan::Find(float moment, size_t count, std::span<const float> times, float length) {
    if (count < 2)
        return {};
    if (times.size() != count) {
        const float share = moment < length ? std::max(moment / length, 0.0f) : 1;
        const float place = share * static_cast<float>(count - 1);
        // Three keys over length 1 at 0.75: place 1.5, so halfway from key 1 to key 2. The cap
        // keeps the very end in the last pair, with way 1.
        const size_t from = std::min(static_cast<size_t>(place), count - 2);
        return {from, from + 1, place - static_cast<float>(from)};
    }
    const auto next = static_cast<size_t>(std::upper_bound(times.begin(), times.end(), moment) - times.begin());
    if (next == 0)
        return {};
    if (next == count)
        return {count - 1, count - 1, 0};
    return {next - 1, next, (moment - times[next - 1]) / (times[next] - times[next - 1])};
}

Color ColorGradient::At(float way) const {
    if (colors.empty())
        return kWhite;
    const KeySpan span = KeySpan::Find(way, colors.size(), times);
    return Lerp(colors[span.from], colors[span.to], span.way);
}

void ColorGradient::VisitFields(FieldVisitor& fields) {
    fields.Field("colors", colors);
    fields.Field("times", times);
}

} // namespace Engine
