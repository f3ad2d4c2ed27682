/*
 * Asks each enabled layout element of an object for its wish and settles the minimum, the
 * preferred and the flexible length apart, so they may come from different components.
 */
#include "engine/ui/layout/Measure.h"

#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

/// One length of the wish, and how much say the component has that named it.
struct Length {
    float value = 0;
    int priority = -1;

    // With equal priority, wishes of 30 and 50 give 50; a later wish of 20 at a higher priority
    // replaces that.
    void Hear(float wish, int from) {
        if (wish < 0 || from < priority)
            return;
        value = from > priority ? wish : std::max(value, wish);
        priority = from;
    }
};

} // namespace

SizeWish MeasureObject(const SceneObject& object, Axis axis) {
    Length min, preferred, flexible;
    for (const auto& component : object.Components()) {
        const auto* element = component->IsEnabled() ? component->To<ILayoutElement>() : nullptr;
        if (!element)
            continue;
        const SizeWish wish = element->Measure(axis);
        min.Hear(wish.min, element->MeasurePriority());
        preferred.Hear(wish.preferred, element->MeasurePriority());
        flexible.Hear(wish.flexible, element->MeasurePriority());
    }
    // Lengths nobody named stay 0. A minimum of 40 lifts a preferred 25 to 40.
    return {min.value, std::max(min.value, preferred.value), flexible.value};
}

} // namespace Engine
