#pragma once

// Colours over a way from 0 to 1. In a template they stand evenly apart, or at their times:
//
//     gradient: { colors: [#FFD34D, #FF8000, #FF800000], times: [0, 0.2, 1] }

#include "engine/base/Math.h"

#include <span>
#include <vector>

namespace Engine {

class FieldVisitor;

struct ColorGradient {
    std::vector<Color> colors;
    std::vector<float> times;

    /// The first colour before its time, the last one behind its time; white without colours.
    Color At(float way) const;

    void VisitFields(FieldVisitor& fields);
};

/// Where a moment lies in a row of keys: `way` (0 to 1) leads from one of them to the next.
struct KeySpan {
    size_t from = 0;
    size_t to = 0;
    float way = 0;

    /// Among `count` keys at their `times`; unless each has one, they stand evenly apart from 0 to `length`.
    static KeySpan Find(float moment, size_t count, std::span<const float> times = {}, float length = 1);
};

} // namespace Engine
