/*
 * Goes through the enabled touch colliders and reports one hit at most, the one with the lowest
 * rank. Rank turns the chosen sort type into a number, and Raycast keeps the smallest.
 */
#include "framework/ui/input/PhysicsRaycasterCustomSort.h"

#include "framework/ui/input/ITouchPrioritizable.h"
#include "framework/ui/input/TouchCollider.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Screen.h"

#include <optional>

namespace Brindle::EventSystems {

void PhysicsRaycasterCustomSort::Raycast(const PointerData& pointer, std::vector<RaycastResult>& results) {
    std::optional<RaycastResult> best;
    for (const TouchCollider* collider : TouchCollider::All()) {
        SceneObject& object = collider->Object();
        // The shift comes before the `&`, so this reads the bit of the object's layer: a mask of
        // 0b100 lets layer 2 through and stops layer 1.
        if (!(_eventMask >> object.Layer() & 1) || !Screen::Current().IsInside(object.GetTransform(), pointer.position))
            continue;
        RaycastResult hit;
        hit.object = &object;
        hit.raycaster = this;
        hit.distance = object.GetTransform().Position().z; // the camera looks along the depth, from far away
        hit.worldPosition = {Screen::Current().ToWorld(pointer.position), hit.distance};
        hit.worldNormal = {0, 0, -1};
        // Strictly less, so of two equal ranks the collider that was enabled first wins.
        if (!best || Rank(hit) < Rank(*best))
            best = std::move(hit);
    }
    if (best)
        results.push_back(std::move(*best));
}

double PhysicsRaycasterCustomSort::Rank(const RaycastResult& hit) const {
    switch (_sortType) {
    case SortType::Priority:
        // Negated because the lowest rank wins: priority 5 becomes -5 and beats priority 2. An
        // object without a priority counts as -1, ranks at 1 and loses to priority 0.
        return -RaycastPriority(*hit.object);
    case SortType::DistanceToCenter:
        return (hit.object->GetTransform().Position() - hit.worldPosition).XY().Length();
    case SortType::Distance:
        return hit.distance;
    }
    return 0;
}

int PhysicsRaycasterCustomSort::RaycastPriority(const SceneObject& object) {
    const auto* prioritizable = object.Get<ITouchPrioritizable>();
    return prioritizable ? prioritizable->TouchPriority() : -1;
}

void PhysicsRaycasterCustomSort::VisitFields(FieldVisitor& fields) {
    fields.Field("sortType", _sortType);
    fields.Field("eventMask", _eventMask);
}

} // namespace Brindle::EventSystems
