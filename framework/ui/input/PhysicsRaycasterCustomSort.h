#pragma once

#include "framework/Forward.h"

#include "engine/base/Enum.h"
#include "engine/ui/input/Raycaster.h"

namespace Brindle::EventSystems {

/// Finds the best one of the touch colliders under the pointer; the others don't count.
class PhysicsRaycasterCustomSort : public Raycaster {
public:
    /// The highest `ITouchPrioritizable`, the nearest middle, or the one that lies in front.
    enum class SortType { Priority, DistanceToCenter, Distance };

    void Raycast(const PointerData& pointer, std::vector<RaycastResult>& results) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    /// Where the hit stands among others: the lowest one wins.
    double Rank(const RaycastResult& hit) const;
    static int RaycastPriority(const SceneObject& object);

    SortType _sortType = SortType::Priority;
    /// One bit for each layer whose objects can be touched.
    std::uint32_t _eventMask = ~0u;
};

ENUM_NAMES(PhysicsRaycasterCustomSort::SortType, Priority, DistanceToCenter, Distance)

} // namespace Brindle::EventSystems
