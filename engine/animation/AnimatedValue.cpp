/*
 * Gives animations one way to read and write a property of a scene object, whatever its type. Find
 * serves the properties of the transform and the active state itself and leaves the others to
 * finders that were added beforehand with AddValueFinder. WrittenValue holds a value as written in
 * data, and its For picks the field that suits the property.
 */
#include "engine/animation/AnimatedValue.h"

#include "engine/base/Fields.h"

#include <algorithm>
#include <map>
#include <vector>

namespace Engine {
namespace {

// Created on first use, so finders can be added even while other static objects are still being
// set up.
std::map<AnimatedValue, std::vector<ValueFinder>>& Finders() {
    static std::map<AnimatedValue, std::vector<ValueFinder>> finders;
    return finders;
}

// The first finder that yields an access wins, so the order of adding decides. With none, the
// access is empty, and callers must check for that.
ValueAccess FindOnWidgets(AnimatedValue value, SceneObject& object) {
    for (const ValueFinder find : Finders()[value])
        if (ValueAccess access = find(object))
            return access;
    return {};
}

} // namespace

// Adding the same finder again changes nothing, so a registration may run more than once.
void AddValueFinder(AnimatedValue value, ValueFinder find) {
    auto& finders = Finders()[value];
    if (std::find(finders.begin(), finders.end(), find) == finders.end())
        finders.push_back(find);
}

// The accesses refer to the object and its transform and copy neither, so they must not be used
// after the object is gone.
ValueAccess Find(AnimatedValue value, SceneObject& object) {
    Transform& transform = object.GetTransform();
    switch (value) {
    case AnimatedValue::Position:
        return MakeAccess([&] { return transform.AnchoredPosition(); },
                          [&](Vector2 position) { transform.SetAnchoredPosition(position); });
    case AnimatedValue::Size:
        return MakeAccess([&] { return transform.SizeDelta(); }, [&](Vector2 size) { transform.SetSizeDelta(size); });
    case AnimatedValue::Scale:
        return MakeAccess([&] { return transform.LocalScale(); },
                          [&](Vector3 scale) { transform.SetLocalScale(scale); });
    // Keeps z as it is at the moment of writing: (2, 3) on a scale of (1, 1, 5) gives (2, 3, 5).
    case AnimatedValue::ScaleXY:
        return MakeAccess([&] { return transform.LocalScale().XY(); },
                          [&](Vector2 scale) { transform.SetLocalScale({scale, transform.LocalScale().z}); });
    case AnimatedValue::Rotation:
        return MakeAccess([&] { return transform.LocalAngle(); }, [&](float angle) { transform.SetLocalAngle(angle); });
    case AnimatedValue::Active:
        return MakeAccess([&] { return object.IsActive() ? 1 : 0; },
                          [&](int isActive) { object.SetActive(isActive != 0); });
    default:
        return FindOnWidgets(value, object);
    }
}

void WrittenValue::VisitFields(FieldVisitor& fields) {
    fields.Field("number", number);
    fields.Field("point", point);
    fields.Field("color", color);
}

// Scale, Rotation and Active fall to the default and use number; only ScaleXY takes its scale from
// point.
Numbers WrittenValue::For(AnimatedValue value) const {
    switch (value) {
    case AnimatedValue::Position:
    case AnimatedValue::Size:
    case AnimatedValue::ScaleXY:
        return ToNumbers(point);
    case AnimatedValue::Color:
        return ToNumbers(color);
    default:
        return ToNumbers(number);
    }
}

} // namespace Engine
