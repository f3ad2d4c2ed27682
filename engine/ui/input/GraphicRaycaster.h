#pragma once

// Lets the pointer reach the graphics of the canvas on the same object. A canvas without one is only seen, and so is a
// canvas inside another one that has none of its own.

#include "engine/ui/input/Raycaster.h"

namespace Engine {

class GraphicRaycaster : public Raycaster {
public:
    void Raycast(const PointerData& pointer, std::vector<RaycastResult>& results) override;
};

} // namespace Engine
