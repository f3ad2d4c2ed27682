#pragma once

// Finds what lies under a pointer. Every enabled one is asked.

#include "engine/scene/Component.h"
#include "engine/ui/input/EventData.h"

#include <vector>

namespace Engine {

class Raycaster : public Component {
public:
    static const std::vector<Raycaster*>& All();

    /// Appends what it finds, in any order.
    virtual void Raycast(const PointerData& pointer, std::vector<RaycastResult>& results) = 0;

    void OnEnable() override;
    void OnDisable() override;
};

} // namespace Engine
