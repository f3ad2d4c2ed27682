#pragma once

// The values of scene objects that animations written in files can change.

#include "engine/animation/Tween.h"
#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

enum class AnimatedValue { Position, Size, Scale, Rotation, Active, Alpha, Color, ScaleXY };
ENUM_NAMES(AnimatedValue, Position, Size, Scale, Rotation, Active, Alpha, Color, ScaleXY)

/// Empty when the object has no such value.
ValueAccess Find(AnimatedValue value, SceneObject& object);

/// The widgets say where opacities and colours are found. What was added first is looked for first.
using ValueFinder = ValueAccess (*)(SceneObject& object);
void AddValueFinder(AnimatedValue value, ValueFinder find);

template <HasAlpha Widget>
void AnimateAlphaOf() {
    AddValueFinder(AnimatedValue::Alpha, [](SceneObject& object) {
        auto* widget = object.Get<Widget>();
        return widget ? AlphaOf(*widget) : ValueAccess();
    });
}
template <HasColor Widget>
void AnimateColorOf() {
    AddValueFinder(AnimatedValue::Color, [](SceneObject& object) {
        auto* widget = object.Get<Widget>();
        return widget ? ColorOf(*widget) : ValueAccess();
    });
}

/// What a file gives for an animated value: a `point` for `Position`, `Size` and `ScaleXY` (which squashes and
/// mirrors), a `color`, and a `number` for the others.
struct WrittenValue {
    float number = 0;
    Vector2 point;
    Engine::Color color;

    void VisitFields(FieldVisitor& fields);
    Numbers For(AnimatedValue value) const;
};

} // namespace Engine
