#pragma once

// A value over time, drawn through keys. Saved in templates as a list of keys; the tangents are slopes (value per
// second) before and after the key.

#include <vector>

namespace Engine {

class FieldVisitor;

class AnimationCurve {
public:
    struct Key {
        float time = 0;
        float value = 0;
        float inTangent = 0;
        float outTangent = 0;

        void VisitFields(FieldVisitor& fields);
    };

    AnimationCurve() = default;
    explicit AnimationCurve(std::vector<Key> keys);
    /// A straight line from (0, 0) to (1, 1).
    static AnimationCurve Straight();
    /// From (0, 0) to (1, 1), slow at both ends.
    static AnimationCurve Smooth();

    /// In the order of their times.
    const std::vector<Key>& Keys() const { return _keys; }
    /// The time of the last key; 0 without keys.
    float Duration() const { return _keys.empty() ? 0 : _keys.back().time; }
    /// The first value before the first key, the last one behind the last key; 0 without keys.
    float At(float time) const;

    void VisitFields(FieldVisitor& fields);
    void AfterRead() { Sort(); }

private:
    void Sort();

    std::vector<Key> _keys;
};

} // namespace Engine
